import { CollectionStatus, payTypes } from '../../src/utils/contract-codes'
import { Task } from '../../src/utils/task-codes'
import { refuse } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { stamp } from '../frame/time'
import type { Acting } from './acting'
import { inYuan } from './amounts'
import { EventKind } from './customer-events'
import { tellOfCollection } from './customer-messages'
import { addNews, customers } from './customers'
import { namesById } from './lists'
import { insertNumbered } from './numbers'
import { rewardCustomerWork } from './rewards'

// saved ──► in approval ──► passed
//   │           └─► refused or revoked ──► saved again
//   └─ where the company asks for no approval ──► passed

const { inApproval, refused, revoked, passed } = CollectionStatus

export const collectionStatusNames: Record<number, string> = {
  [inApproval]: '审批中',
  [refused]: '审批不通过',
  [revoked]: '已撤销',
  [passed]: '审批通过',
}

export const payTypeNames = namesById(payTypes)
export const payTypeIds = payTypes.map(({ id }) => id)

/** A collection: money that a customer paid against a contract. */
export interface Payment extends Row {
  company_id: number
  number: string
  contract_id: number
  customer_id: number
  /** Who recorded it. */
  creator_id: number
  status: number
  /** In cents. */
  money: number
  /** How it was paid. */
  type: number
  /** When it was paid: a day, with or without a time. */
  return_time: string
  file_paths: string[]
  remark: string
  refuse_reason: string
  /** The run that decides on it as it stands now, 0 for none. */
  approve_id: number
  created_at: string
  updated_at: string
}

export const collections = (db: Database): Table<Payment> => db.table('collection')

type PaymentFields = Pick<
  Payment,
  'company_id' | 'contract_id' | 'customer_id' | 'money' | 'type' | 'return_time' | 'file_paths' | 'remark'
>

const change = ({ db, now }: Acting, id: number, changes: Partial<Payment>) =>
  collections(db).update(id, { ...changes, updated_at: stamp(now) })

const awaitingRun = { status: inApproval, approve_id: 0, refuse_reason: '' }

/** Records a collection, which then waits for its run or to be booked without one. */
export const createCollection = (
  { db, now, user }: Acting,
  fields: PaymentFields & { id?: number },
): Payment =>
  insertNumbered(collections(db), 'HK', {
    ...fields,
    ...awaitingRun,
    creator_id: user.id,
    created_at: stamp(now),
    updated_at: stamp(now),
  })

/** Corrects a collection, which then waits as a new one does. */
export function correctCollection(acting: Acting, { id, status }: Payment, fields: PaymentFields): void {
  if (status === passed) throw refuse('已通过的回款不能修改')
  change(acting, id, { ...fields, ...awaitingRun })
}

/** From now on it counts as collected. */
export function bookCollection(acting: Acting, id: number): void {
  const payment = collections(acting.db).get(id)!
  const { customer_id, creator_id, money, type } = payment
  change(acting, id, { status: passed })
  addNews(acting, customer_id, {
    kind: EventKind.collection,
    user_id: creator_id,
    title: '回款',
    content: `收到回款 ${inYuan(money)}（${payTypeNames[type]}）`,
  })
  const customer = customers(acting.db).get(customer_id)!
  rewardCustomerWork(acting, Task.collect, customer, { creator_id, remark: `回款金额 ${inYuan(money)}` })
  tellOfCollection(acting, payment)
}

/** What happens to a collection when its approval run starts and ends. */
export const collectionRun = {
  started(acting: Acting, id: number, run_id: number): void {
    const payment = collections(acting.db).get(id)!
    if (payment.status !== inApproval || payment.approve_id) throw refuse('该回款当前不能提交审批')
    change(acting, id, { approve_id: run_id })
  },
  passed: bookCollection,
  refused: (acting: Acting, id: number, reason: string): void =>
    // The list offers to submit again only beside a reason.
    change(acting, id, { status: refused, refuse_reason: reason || '审批人未填写原因' }),
  revoked: (acting: Acting, id: number): void => change(acting, id, { status: revoked }),
}
