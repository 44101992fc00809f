import { Task } from '../../src/utils/task-codes'
import type { Database, Row, Table } from '../frame/database'
import { stamp } from '../frame/time'
import type { Acting } from './acting'
import type { Clue } from './clues'
import { addEvent, EventKind } from './customer-events'
import { logOperation } from './operation-log'
import { personName } from './organisation'
import { rewardCustomerWork } from './rewards'
import { systemTags } from './system-tags'

export interface Customer extends Row {
  company_id: number
  name: string
  mobile: string
  wechat: string
  remark: string
  /** 0 where it isn't known. */
  community_id: number
  address: string
  /** His first-level source tag. */
  source_type_id: number
  /** What that source asks for: a tag below it, a customer, a referrer or a partner; 0 for nothing. */
  source_id: number
  /** The lead that he came from, 0 for none. */
  clue_id: number
  creator_id: number
  follow_id: number
  cooperation_user_ids: number[]
  tag_ids: number[]
  /** Who has pinned him to the top of his lists, and when. */
  pins: { user_id: number; at: number }[]
  created_at: string
  updated_at: string
}

export const customers = (db: Database): Table<Customer> => db.table('customer')

/** The company's customer with this number; a number belongs to one customer only. */
export const customerWithMobile = (db: Database, company_id: number, mobile: string): Customer | undefined =>
  mobile ? customers(db).find({ company_id, mobile }) : undefined

export type NewCustomer = Pick<Customer, 'company_id' | 'name'> & Partial<Customer>

/** Enters a customer, whom the acting user follows unless a follower is named. */
export function createCustomer(acting: Acting, fields: NewCustomer): Customer {
  const { db, now, user } = acting
  const follow_id = fields.follow_id || user.id
  const customer = customers(db).insert({
    mobile: '',
    wechat: '',
    remark: '',
    community_id: 0,
    address: '',
    source_type_id: 0,
    source_id: 0,
    clue_id: 0,
    creator_id: user.id,
    tag_ids: [],
    pins: [],
    created_at: stamp(now),
    updated_at: stamp(now),
    ...fields,
    follow_id,
    cooperation_user_ids: fields.cooperation_user_ids?.filter(id => id !== follow_id) ?? [],
  })
  const content = customer.clue_id ? '由线索转为客户' : '新建了客户'
  addEvent(acting, customer, { kind: EventKind.customer, title: '建档', content })
  logOperation(acting, 'customer', customer, content)
  if (!customer.clue_id) rewardCustomerWork(acting, Task.newCustomer, customer)
  return customer
}

export function createCustomerFromClue(acting: Acting, clue: Clue): Customer {
  const { company_id, name, wechat, community_id, address } = clue
  // The sources of a company that handed the lead over mean nothing among this one's customers.
  const hasOwnSource = systemTags(acting.db).get(clue.source_id)?.company_id === company_id
  return createCustomer(acting, {
    company_id,
    name,
    mobile: clue.phone,
    wechat,
    community_id,
    address,
    source_type_id: hasOwnSource ? clue.source_id : 0,
    source_id: hasOwnSource ? clue.source_rel_id : 0,
    clue_id: clue.id,
    follow_id: clue.follower_id,
    cooperation_user_ids: clue.helper_ids,
  })
}

/** Changes a customer, which moves him up in the lists. */
export const updateCustomer = (
  { db, now }: Acting,
  id: number,
  changes: Partial<Omit<Customer, 'id'>> = {},
): void => customers(db).update(id, { ...changes, updated_at: stamp(now) })

/** The heir of somebody who left follows the customer, and so is no longer one of his collaborators. */
export function inheritCustomer(acting: Acting, id: number, follow_id: number): void {
  const customer = customers(acting.db).get(id)!
  const cooperation_user_ids = customer.cooperation_user_ids.filter(user_id => user_id !== follow_id)
  customers(acting.db).update(id, { follow_id, cooperation_user_ids })
  const heir = personName(acting.db, customer.company_id, follow_id)
  logOperation(acting, 'customer', customer, `将离职员工的客户分配给${heir}`)
}

/** Adds a follow-up, a call or other news to a customer's timeline. */
export function addNews(acting: Acting, customer_id: number, news: Parameters<typeof addEvent>[2]): void {
  const customer = customers(acting.db).get(customer_id)!
  addEvent(acting, customer, news)
  updateCustomer(acting, customer_id)
  if (news.kind === EventKind.followUp) rewardCustomerWork(acting, Task.followCustomer, customer)
}

/** Notes a call to the customer, with the stored paths of its recordings. */
export const addCustomerCall = (acting: Acting, customer_id: number, recordings: string[]): void =>
  addNews(acting, customer_id, { kind: EventKind.call, title: '云电话', file_paths: recordings })

/** Whether one of these people follows the customer or collaborates on him. */
export const isServedBy = (customer: Customer, people: ReadonlySet<number>): boolean =>
  people.has(customer.follow_id) || customer.cooperation_user_ids.some(id => people.has(id))
