import { hideLoading, showLoading, showToast } from '@/platform/feedback'
import { getCurrentPages, onShow, onUnload } from '@/platform/pages'
import { dispatch } from '@/store'
import { newEntry } from '@/utils/entry'
import { navigate, navigateBack, type NavigateMode } from '@/utils/navigation'
import { askToTheEnd, failureOf, type Ask } from './ask'
import { useLoad, type Loaded } from './load'
import type { Submit } from './submit'

const settings = { contract: 'is_contract_approve', collection: 'is_receivables_approve' } as const
type ApprovedKind = keyof typeof settings

/** Who has never set it has no approval. */
const readSetting = async (ask: Ask, kind: ApprovedKind) =>
  (await ask('configDetail'))?.[settings[kind]] === 1

/**
 * Whether the company puts contracts or collections through approval, asked at each show. `data` is `undefined` as
 * long as that isn't known, which never means "no".
 */
export function useApprovalSetting(kind: ApprovedKind): Loaded<boolean> {
  const isNeeded = useLoad(ask => readSetting(ask, kind))
  onShow(() => void isNeeded.load())
  return isNeeded
}

/** The same right before a save, since it may have changed while the form was filled in. It fails like the save. */
export const needsApproval = (kind: ApprovedKind): Promise<boolean> => readSetting(askToTheEnd, kind)

/** A saved record on its way into approval; an expense claim has no `type`. */
type Application = { approveId: number; number: string; flowId: number; type?: ApprovedKind }

const SUBMISSION = '/sub-packages/contract/pages/contract/submit-audit'

/** Opens the page that starts the run. A form gives way to it, with "redirect". */
export const openSubmission = (application: Application, mode?: NavigateMode): void =>
  navigate({ url: SUBMISSION, data: application }, mode)

const isOpenFor = ({ approveId }: Application) =>
  getCurrentPages().some(
    ({ route, query }) => `/${route}` === SUBMISSION && query.approveId === String(approveId),
  )

/** For a step after the save that fails: without this it would read as if nothing had been saved. */
export function tellUnstarted(error: unknown): void {
  if (failureOf(error) === 'failed') showToast('已保存，但可能没有进入审批，请打开查看', 3000)
}

async function startRun(application: Application): Promise<void> {
  const entry = newEntry()
  try {
    await askToTheEnd(() => dispatch('submitApproval', { ...application, data: [] }, entry))
    showToast('提交审批成功', { icon: 'success' })
  } catch (error) {
    tellUnstarted(error)
  }
}

/**
 * Leads a form, after some ms, to the page that starts the run of what it has saved. The user has asked for the run:
 * when he leaves before that page is there, it starts by itself, with the people whom the process names.
 */
export function useSubmission() {
  let saved: Application | undefined
  let isLeft = false

  function startWhenLeft(): void {
    if (saved && isLeft && !isOpenFor(saved)) void startRun(saved)
  }
  // The page that takes the form's place opens right after it has closed.
  onUnload(() =>
    setTimeout(() => {
      isLeft = true
      startWhenLeft()
    }),
  )

  return (submit: Submit, application: Application, after?: number): void => {
    saved = application
    submit.leave(() => openSubmission(application, 'redirect'), after)
    startWhenLeft()
  }
}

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
