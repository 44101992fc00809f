import { signedIn } from '@/store'
import type { ApprovalField, ApprovalProgressNode, ApprovalRunDetail } from '@/store/records/approvals'
import { amountFields, ApprovalKind, RunStatus } from '@/utils/approval-codes'
import { formatDate } from '@/utils/dates'
import { filterMoneys } from '@/utils/money'

const FieldType = { text: 1, pictures: 2 } as const

export const isUnderWay = (status: number) => status < RunStatus.passed

/** The applicant follows a run that is under way, by revoking or urging it, and edits a claim that was refused. */
export type ApplicantAction = 'follow' | 'edit'

export function applicantAction(kind: number, status: number): ApplicantAction | undefined {
  if (isUnderWay(status)) return 'follow'
  return kind === ApprovalKind.claim && status === RunStatus.refused ? 'edit' : undefined
}

/** What tells whether a step of a run's course has been decided since, by all its approvers or by the user. */
export const stepState = ({ status, sign_list }: ApprovalProgressNode) => [
  isUnderWay(status),
  sign_list?.filter(signer => signer.user_name === signedIn.value.user.name).map(signer => signer.status),
]

const shortTime = (time: string) => formatDate(time, 'MM-dd hh:mm')

export const withShortTimes = ({ info, levelList, msgList }: ApprovalRunDetail): ApprovalRunDetail => ({
  info,
  levelList: levelList?.map(node => ({
    ...node,
    sign_list: node.sign_list?.map(signer => ({ ...signer, updated_at: shortTime(signer.updated_at) })),
  })),
  msgList: msgList?.map(remark => ({ ...remark, created_at: shortTime(remark.created_at) })),
})

const fileFields = ['附件', '合同附件']

/** A field of an application as it is shown: a text, or the addresses of pictures and files. */
export function shownField({ name, type, value = [] }: ApprovalField, kind: number): string | string[] {
  const entries = value.map(entry => (typeof entry === 'string' ? entry : (entry.src ?? entry.value ?? '')))
  if (kind === ApprovalKind.claim && name === '附件') return entries
  if (type === FieldType.text)
    return amountFields.includes(name) ? filterMoneys(entries[0]) : (entries[0] ?? '')
  return type === FieldType.pictures || kind === ApprovalKind.claim || fileFields.includes(name)
    ? entries
    : []
}
