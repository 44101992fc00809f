import type { DepositFlow } from '@/store/records/dealers'
import { DepositAuditStatus } from '@/utils/wallet-codes'

/** By audit status; the first is the filter for all of them. */
export const auditNames = ['全部', '待财务审核', '已通过', '已驳回']

export const auditName = (status: number): string | undefined => (status ? auditNames[status] : undefined)

export const isUnbooked = ({ audit_status }: DepositFlow): boolean =>
  audit_status === DepositAuditStatus.waiting || audit_status === DepositAuditStatus.refused
