import { askAgain, leaveSubmitted, openSubmission, useApprovalSetting } from '@/flows/approval'
import { useSaveButtons } from '@/flows/save-button'
import type { Submit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { dispatch } from '@/store'
import type { ContractToSave } from '@/store/records/contracts'
import { navigateBack, type NavigateMode } from '@/utils/navigation'

interface SavedContract {
  id: number
  number: string
}

/** Opens the submission for a saved contract; false when the server doesn't name the process. */
export async function enterApproval(
  submit: Submit,
  { id, number }: SavedContract,
  mode?: NavigateMode,
): Promise<boolean> {
  const reply = await dispatch('getApproveInfo')
  if (reply?.code !== 0) return false
  const flowId = reply.data.flow_id
  submit.leave(() => openSubmission({ approveId: id, number, flowId, type: 'contract' }, mode))
  return true
}

type Purpose = 'draft' | 'submission'

interface Saving {
  /** Checks the form and tells the user what is wrong. */
  isValid(): boolean
  /** What is saved, once the pictures are stored. */
  fields(): Promise<ContractToSave>
}

/** Saves the contract form as a draft or submits it, and leads away from the page. */
export function useContractSave({ isValid, fields }: Saving) {
  const approval = useApprovalSetting('contract')
  /** A step after the save may fail: the next try must not make a second contract. */
  let saved: { contract: SavedContract; content: string } | undefined

  async function store(submit: Submit, purpose: Purpose): Promise<SavedContract | undefined> {
    const payload = { ...(await fields()), no_approve: purpose === 'draft' ? 0 : 1 }
    const content = JSON.stringify([payload, approval.data])
    if (saved?.content === content) return saved.contract
    const reply = await dispatch(
      'addContract',
      saved ? { ...payload, id: saved.contract.id } : payload,
      submit.entry,
    )
    if (reply?.code !== 0) return undefined
    saved = { contract: reply.data, content }
    return reply.data
  }

  async function saveDraft(submit: Submit): Promise<boolean> {
    if (!(await store(submit, 'draft'))) return false
    showToast('保存草稿成功')
    submit.leave(navigateBack, 500)
    return true
  }

  async function submitContract(submit: Submit): Promise<boolean> {
    const contract = (await askAgain(approval)) && (await store(submit, 'submission'))
    if (!contract) return false
    if (approval.data) return enterApproval(submit, contract, 'redirect')
    leaveSubmitted(submit, '正在提交合同')
    return true
  }

  const buttonFor = useSaveButtons<Purpose>(
    async (submit, purpose) =>
      isValid() && (purpose === 'draft' ? saveDraft(submit) : submitContract(submit)),
  )
  return { approval, buttonFor }
}
