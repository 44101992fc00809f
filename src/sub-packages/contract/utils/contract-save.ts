import {
  leaveSubmitted,
  needsApproval,
  tellUnstarted,
  useApprovalSetting,
  useSubmission,
} from '@/flows/approval'
import { askToTheEnd } from '@/flows/ask'
import { useSaveButtons } from '@/flows/save-button'
import type { Submit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { dispatch } from '@/store'
import type { ContractToSave } from '@/store/records/contracts'
import { navigateBack } from '@/utils/navigation'

interface SavedContract {
  id: number
  number: string
}

/** What the submission page needs of a saved contract. */
export async function approvalOf({ id, number }: SavedContract) {
  const { flow_id: flowId } = await askToTheEnd('getApproveInfo')
  return { approveId: id, number, flowId, type: 'contract' } as const
}

type Purpose = 'draft' | 'submission'

interface Saving {
  /** Checks the form and tells the user what is wrong. */
  isValid(): boolean
  /** What is saved, once the pictures are stored. */
  fields(): Promise<Omit<ContractToSave, 'no_approve'>>
}

/** Saves the contract form as a draft or submits it, and leads away from the page. */
export function useContractSave({ isValid, fields }: Saving) {
  const approval = useApprovalSetting('contract')
  const enterApproval = useSubmission()
  /** A step after the save may fail: the next try must not make a second contract. */
  let saved: { contract: SavedContract; content: string } | undefined

  async function store(
    submit: Submit,
    payload: ContractToSave,
    isApproved?: boolean,
  ): Promise<SavedContract | undefined> {
    const content = JSON.stringify([payload, isApproved])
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
    if (!(await store(submit, { ...(await fields()), no_approve: 0 }))) return false
    showToast('保存草稿成功')
    submit.leave(navigateBack, 500)
    return true
  }

  async function submitContract(submit: Submit): Promise<boolean> {
    const payload: ContractToSave = { ...(await fields()), no_approve: 1 }
    const isApproved = await needsApproval('contract')
    const contract = await store(submit, payload, isApproved)
    if (!contract) return false
    if (!isApproved) {
      leaveSubmitted(submit, '正在提交合同')
      return true
    }
    const application = await approvalOf(contract).catch(tellUnstarted)
    if (application) enterApproval(submit, application)
    return !!application
  }

  const buttonFor = useSaveButtons<Purpose>(
    async (submit, purpose) =>
      isValid() && (purpose === 'draft' ? saveDraft(submit) : submitContract(submit)),
  )
  return { approval, buttonFor }
}
