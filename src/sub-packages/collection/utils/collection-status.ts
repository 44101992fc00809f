import type { CollectionCounts } from '@/store/records/contracts'
import { CollectionStatus } from '@/utils/contract-codes'

/** The tabs of the list, each with the name under which the server counts it. */
export const statusTabs: readonly { name: string; status: number; counter: keyof CollectionCounts }[] = [
  { name: '审批通过', status: CollectionStatus.passed, counter: 'customer_sp_yes' },
  { name: '审批中', status: CollectionStatus.inApproval, counter: 'customer_sp_ing' },
  { name: '审批不通过', status: CollectionStatus.refused, counter: 'customer_sp_no' },
  { name: '已撤销', status: CollectionStatus.revoked, counter: 'customer_sp_revoke' },
]
