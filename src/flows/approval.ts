import { effectScope } from 'vue'
import { hideLoading, showLoading, showToast } from '@/platform/feedback'
import { dispatch } from '@/store'
import { navigate, navigateBack, type NavigateMode } from '@/utils/navigation'
import { useLoad, type Loaded } from './load'
import type { Submit } from './submit'

const settings = { contract: 'is_contract_approve', collection: 'is_receivables_approve' } as const
type ApprovedKind = keyof typeof settings

/**
 * Whether the company puts contracts or collections through approval, asked at each show. `data` is `undefined` as
 * long as that isn't known, which never means "no".
 */
export function useApprovalSetting(kind: ApprovedKind): Loaded<boolean> {
  // Outside the page's own scope: a save that the user didn't wait for still has to learn it.
  const isNeeded = effectScope(true).run(() =>
    useLoad(async ask => Number((await ask('configDetail'))[settings[kind]]) === 1),
  )!
  isNeeded.keepFresh()
  return isNeeded
}

/** Right before a save: the setting may not have come yet, or have changed while the form was filled in. */
export function askAgain(setting: Loaded<boolean>): Promise<boolean> {
  showLoading()
  return setting.load().finally(hideLoading)
}

/** A saved record on its way into approval; an expense claim has no `type`. */
type Application = { approveId: number; number: string; flowId: number; type?: ApprovedKind }

/** Opens the page that starts the run. A form gives way to it, with "redirect". */
export const openSubmission = (application: Application, mode?: NavigateMode): void =>
  navigate({ url: '/sub-packages/contract/pages/contract/submit-audit', data: application }, mode)

const SUBMITTING_TIME = 3000

/** The way out for what has taken effect without an approval. */
export function leaveSubmitted(submit: Submit, text: string): void {
  submit.leave(() => {
    showLoading(text)
    setTimeout(hideLoading, SUBMITTING_TIME)
  })
  submit.leave(navigateBack, SUBMITTING_TIME)
}

/** Reminds those whose turn it is in a run, and goes back. */
export const urgeRun = (submit: Submit, runId: number): Promise<void> =>
  submit.run(async () => {
    if ((await dispatch('urgeApprove', { id: runId }))?.code !== 0) return false
    showToast('催办成功')
    submit.leave(navigateBack, 1500)
    return true
  })
