import type { DayCount, Money, Named, PageData } from './common'

/** A field that only contracts of one type have. */
export interface ContractField {
  name: string
  field: string
  value: string
  /** 1 a text, 2 a community, 3 a region. */
  type: number
  /** The ids of the community or region. */
  obj_id?: number[]
}

/** A contract with a customer. */
export interface ContractRecord {
  id: number
  number: string
  title: string
  /** 1 services, 2 an agency, 3 a purchase, 4 products, 5 others; 6 to 8 are agencies and services of some companies. */
  type: number
  /** 1 draft, 2 in approval, 3 and 4 without effect; then in force: 5 signed, 6 in execution, 7 finished; 8 terminated. */
  status: number
  status_name: string
  /** The name of its stage. */
  index_name: string
  client?: Named & { mobile: string }
  sign_id: number
  sign_name?: string
  sign_at: string
  money: Money
  /** What has been collected, what is still owed, and what was waived. */
  receivables: Money
  unreceivables: Money
  reduction_money: Money
  service_money: Money
  ensure_money: Money
  /** 2 when a first payment came with the contract; then its amount and how it was paid, as for collections. */
  is_first: number
  first_price: Money
  pay_type: number
  /** The addresses of what is attached to the contract and to the first payment. */
  basics_file_path?: string[]
  pay_file_path?: string[]
  data_list?: ContractField[]
  /** Only in lists. */
  address?: string
  remark: string
  /** What asks for the contract's collections. */
  first_id: number
}

/** What the contract form saves, always as a whole; amounts as they were typed. */
export interface ContractToSave extends Pick<
  ContractRecord,
  'title' | 'type' | 'sign_id' | 'sign_at' | 'is_first' | 'pay_type' | 'remark'
> {
  /** Only a stored contract has one. */
  id?: number
  customer_id: number
  money: string
  service_money: string
  ensure_money: string
  first_price: string
  basics_file_path: string[]
  pay_file_path: string[]
  data: ContractField[]
  /** 1 when it is submitted, 0 for a draft. */
  no_approve: 0 | 1
}

/** A contract's next stage, with the refund where it ends early. */
export interface ContractStage {
  status: number
  refundMoney?: string
}

/** An amount that needn't be paid any more. */
export interface Waiver {
  id: number
  reductionMoney: string
}

/** A contract as its own page shows it: with how many collections, approval runs and lines of its log it has. */
export interface ContractDetail extends ContractRecord {
  returned_money_count: number
  approve_count: number
  operate_count: number
}

/** A page of contracts, with the sums of all that match. */
export interface ContractList extends PageData<ContractRecord> {
  money: Money
  receivables: Money
}

/** A tab of the contract list; its id is the `status` by which the list is asked. */
export interface ContractTab extends DayCount {
  id: number
}

/** Money collected against a contract. */
export interface CollectionRecord {
  id: number
  number: string
  /** How it was paid: 1 cheque, 2 cash, 3 bank transfer, 4 and 5 by phone, 6 card. */
  type: number
  type_name: string
  /** 1 in approval, 2 refused, 3 revoked, 4 passed. */
  status: number
  status_name: string
  refuse_reason: string
  /** The run that decides on it, 0 for none. */
  approve_id?: number
  money: Money
  return_time: string
  contract: Pick<ContractRecord, 'id' | 'title' | 'number' | 'money' | 'unreceivables'>
  customer: Named
  file_path?: string[]
  remark: string
}

/** What the collection form saves, always as a whole. */
export interface CollectionToSave extends Pick<CollectionRecord, 'type' | 'return_time' | 'remark'> {
  /** Only a stored collection has one. */
  id?: number
  contract_id: number
  money: string
  file_path: string[]
}

/** Collections by their status. */
export interface CollectionCounts {
  customer_sp_yes: number
  customer_sp_ing: number
  customer_sp_no: number
  customer_sp_revoke: number
}

/** A page of collections, with the counts of all and of today's; `money` is the sum of those in the status asked for. */
export interface CollectionList extends PageData<CollectionRecord> {
  stat_list: CollectionCounts & { money: Money }
  stat_day_list: CollectionCounts
}
