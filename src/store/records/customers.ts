import type { Money, Named, PageData } from './common'
import type { CollectionRecord, ContractRecord } from './contracts'

/** What lists and the customer's own page tell. */
interface CustomerHead extends Named {
  mobile: string
  wechat: string
  /** 1 when an appointment is coming up. */
  is_remind: number
  tag_list?: Named[]
  /** The lead that he came from, empty for none. */
  clue_name: string
  /** How many people he has recommended, and how many of them bought. */
  recommend_count: number
  deal_count: number
  /** How often the contact has left his details again. */
  repeat_add_num: number
}

/** A customer in a list. */
export interface CustomerRecord extends CustomerHead {
  /** "tob" or "toc". */
  typeName?: string
  condition_tag_list?: { name: string }[]
  /** The address comes first. */
  data_list?: { value: string }[]
  /** His latest news come first. */
  dynamic_list?: { type_name: string; content: string }[]
  /** When the user pinned him, 0 for never. */
  top_at: number
  updated: string
}

/** A customer as his own page shows him. */
export interface CustomerDetail extends CustomerHead {
  type: number
  /** The pages only know 3: he takes no collaborators. */
  status: number
  remark: string
  clue_id: number
  source_type_id: number
  source_id: number
  source_name: string
  /** The customer who recommended him. */
  recommend_name: string
  /** Who created him. */
  user_name: string
  follow_id: number
  follow_name: string
  cooperation_list?: { user_name: string }[]
  contract_count: number
  /** What has been collected from him. */
  receivables: Money
  updated_at: string
  /** 0 when the user only sees him; a server may leave it out. */
  can_edit?: number
}

/** What a customer's form saves, always as a whole. */
export interface CustomerToSave extends Pick<CustomerHead, 'name' | 'mobile' | 'wechat'> {
  /** Only a stored customer has one. */
  id?: number
  remark: string
  /** His source, and what stands behind it: a tag below it, a customer, a referrer or a partner. */
  source_type_id: number
  source_type_name: string
  source_id: number | ''
  source_name: string
  type: number
  /** Only a new customer takes his tags with the form. */
  tag: number[]
}

/** A follow-up of a customer or other news of him; `type` 7 is a phone call, whose files are its recordings. */
export interface CustomerEvent {
  id: number
  type: number
  type_name?: { name: string } | string
  /** Names the entry when `type_name` doesn't. */
  title: string
  content: string
  file_path?: string[]
  address: string
  longitude: number | string
  latitude: number | string
  user_name: string
  created_at: string
}

/** A kind of follow-ups or news, with how many there are of it. */
export interface EventKind extends Named {
  count: number
}

/** A page of a customer's news, and their kinds; the kind with id 0 stands for all. */
export interface CustomerNews {
  dynamic_list: PageData<CustomerEvent>
  type_list?: EventKind[]
  total: number
}

/** A page of a customer's follow-ups, and the company's follow-up tags. */
export interface CustomerFollowUps {
  typeList?: EventKind[]
  followList: PageData<CustomerEvent>
}

export interface Collaborator {
  user_id: number
  user_name: string
  /** The address of his picture, empty for none. */
  user_avatar: string
}

/** A source with the customers who came from it. */
export interface CustomerSource {
  name: string
  count: number
  user_name?: { name: string }[]
}

/** Whether contracts and collections go through approval (1), and by which template. */
export interface CustomerConfig {
  id: number
  is_contract_approve: number
  is_receivables_approve: number
  contract_approve_flow_id: number
  receivables_approve_flow_id: number
}

interface Carriers {
  /** The customers who have the tag. */
  customer_list?: { name: string }[]
}

interface CustomerTag extends Named, Carriers {
  /** Its group. */
  pid: number
}

export interface CustomerTagGroup extends Named {
  count: number
  son_list?: CustomerTag[]
}

export interface FollowTag extends Named, Carriers {}

/** A tag that the total of a customer's contracts earns him; a new one has no id. */
export interface ConditionTag extends Carriers {
  id?: number
  name: string
  /** 1 is the only kind. */
  type: number
  begin_price: Money
  end_price: Money
}

/** A range of amounts by which customers are counted. */
export interface AmountSection {
  min_money: Money
  max_money: Money
}

/** A contract with what has been collected on it. */
export interface OwedContract extends ContractRecord {
  receivables_list?: Pick<CollectionRecord, 'money' | 'return_time' | 'status'>[]
}

/** What a customer owes, contract by contract. */
export interface CustomerReceivables {
  list: { list?: OwedContract[] }
  customer_info: {
    contract_count: number
    contract_money: Money
    receivables: Money
    un_receivables: Money
    reduction_money?: Money
  }
}

/** An expense claim recorded against a customer, with the run that decides on it and that run's status. */
export interface CustomerExpense {
  id: number
  approve_id: number
  approval_status: number
  expense_usage_name: string
  price: Money
  occur_at: string
  reimburse_no: string
  commit_date: string
}
