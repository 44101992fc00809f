import type { Database, Row, Table } from '../frame/database'
import { EventKind } from './customer-events'

interface Tag extends Row {
  company_id: number
  name: string
}

/** A tag of customers, or with `pid` 0 a group of such tags. */
interface CustomerTagRow extends Tag {
  pid: number
}

/** A customer carries it while the total of his contracts lies between the two amounts, in cents. */
interface ConditionTagRow extends Tag {
  begin_price: number
  end_price: number
}

type FollowTagRow = Tag

/** Whether a company puts contracts and collections through approval. */
interface ApprovalSwitches extends Row {
  company_id: number
  contracts: boolean
  collections: boolean
}

export const customerTags = (db: Database): Table<CustomerTagRow> => db.table('customer_tag')
export const conditionTags = (db: Database): Table<ConditionTagRow> => db.table('condition_tag')
export const followTags = (db: Database): Table<FollowTagRow> => db.table('customer_follow_tag')
export const approvalSwitches = (db: Database): Table<ApprovalSwitches> => db.table('approval_switches')

/** Both are off until the company turns them on. */
export const switchesOf = (db: Database, company_id: number): ApprovalSwitches =>
  approvalSwitches(db).find({ company_id }) ??
  approvalSwitches(db).insert({ company_id, contracts: false, collections: false })

/** Who has no contract in force earns no tag, not even one that begins at nothing. */
export const earnsTag = ({ begin_price, end_price }: ConditionTagRow, total: number): boolean =>
  total > 0 && total >= begin_price && total <= end_price

export const FIRST_FOLLOW_TAGS = ['电话沟通', '到店', '上门量房', '售后回访']

/** What a company needs before its first customer. */
export function startCustomerSettings(db: Database, company_id: number): void {
  // Among follow-ups the app takes this id for a recorded call.
  followTags(db).reserveId(EventKind.call)
  for (const name of FIRST_FOLLOW_TAGS) followTags(db).insert({ company_id, name })
  const pid = customerTags(db).insert({ company_id, pid: 0, name: '意向' }).id
  for (const name of ['高意向', '低意向']) customerTags(db).insert({ company_id, pid, name })
}
