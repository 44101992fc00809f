import { ref } from 'vue'
import { leaveSubmitted, openSubmission, useApprovalSetting } from '@/flows/approval'
import { useLastTap } from '@/flows/last-tap'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { onEnter } from '@/platform/pages'
import { dispatch } from '@/store'
import { navigateBack, type NavigateMode } from '@/utils/navigation'

interface SavedContract {
  id: number
  number: string
}

/** Opens the submission for a saved contract; false when the server doesn't name the process. */
export async function enterApproval({ id, number }: SavedContract, mode?: NavigateMode): Promise<boolean> {
  const reply = await dispatch('getApproveInfo')
  if (reply?.code !== 0) return false
  openSubmission({ approveId: id, number, flowId: reply.data.flow_id, type: 'contract' }, mode)
  return true
}

type Purpose = 'draft' | 'submission'

interface Saving {
  /** That of the contract which is edited. */
  id?: number
  /** Checks the form and tells the user what is wrong. */
  isValid(): boolean
  /** What is saved, once the pictures are stored. */
  fields(): Promise<object>
}

/** Saves the contract form as a draft or submits it, and leads away from the page. */
export function useContractSave({ id, isValid, fields }: Saving) {
  const approval = useApprovalSetting('contract')
  const submit = useSubmit()
  /** The button that was tapped and is at work. */
  const pending = ref<Purpose>()
  /** A step after the save may fail: the next try must not make a second contract. */
  let saved: { contract: SavedContract; content: string } | undefined

  async function store(purpose: Purpose): Promise<SavedContract | undefined> {
    const payload = { ...(await fields()), no_approve: purpose === 'draft' ? 0 : 1 }
    const content = JSON.stringify([payload, approval.data])
    if (saved?.content === content) return saved.contract
    const reply = await dispatch('addContract', { ...payload, id: saved?.contract.id ?? id ?? '' })
    if (reply?.code !== 0) return undefined
    saved = { contract: reply.data, content }
    return reply.data
  }

  async function saveDraft(): Promise<boolean> {
    if (!(await store('draft'))) return false
    showToast('保存草稿成功')
    submit.leave(navigateBack, 500)
    return true
  }

  async function submitContract(): Promise<boolean> {
    // The setting may have changed while the form was filled in.
    const contract = (await approval.load()) && (await store('submission'))
    if (!contract) return false
    if (approval.data) return enterApproval(contract, 'redirect')
    leaveSubmitted(submit, '正在提交合同')
    return true
  }

  const saveAfterLastTap = useLastTap(async (purpose: Purpose) => {
    await submit.run(async () => isValid() && (purpose === 'draft' ? saveDraft() : submitContract()))
    if (!submit.busy) pending.value = undefined
  })
  // A tap comes to nothing when the user opens a picker right after it.
  onEnter(() => void (pending.value = undefined))

  function save(purpose: Purpose): void {
    pending.value = purpose
    saveAfterLastTap(purpose)
  }

  return { approval, submit, pending, save }
}
