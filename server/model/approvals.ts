import type { Collection, Database, Row } from '../frame/database'

/** A run of an approval: `type` is 1 for a contract, 2 for a collection, 3 for an expense claim. */
export interface Approval extends Row {
  company_id: number
  type: number
  title: string
  /** 1 waiting, 2 in progress, 3 passed, 4 refused, 5 revoked. */
  status: number
  /** Who applied. */
  user_id: number
  /** Whose decision is waited for. */
  waiting_user_ids: number[]
  created_at: string
}

export const approvals = (db: Database): Collection<Approval> => db.collection('approval')

export const approvalTypes: Record<number, string> = { 1: '合同', 2: '回款', 3: '报销' }
export const approvalStatuses: Record<number, string> = {
  1: '待审批',
  2: '审批中',
  3: '已通过',
  4: '已拒绝',
  5: '已撤销',
}
