import type { Named } from './common'

export interface CustomerRecord {
  id: number
  name: string
  mobile: string
  wechat: string
  remark: string
  source_type_id: number
  source_type_name: string
  source_id: number
  source_name: string
  type: number
}

/** Whether contracts and collections go through approval (1), and by which template. */
export interface CustomerConfig {
  id: number
  is_contract_approve: number
  is_receivables_approve: number
  contract_approve_flow_id: number
  receivables_approve_flow_id: number
}

/** A tag that the total of a customer's contracts earns him; a new one has no id. */
export interface ConditionTag {
  id?: number
  name: string
  type: number
  begin_price: number | string
  end_price: number | string
}

/** A range of amounts by which customers are counted. */
export interface AmountSection {
  min_money: number | string
  max_money: number | string
}

export interface CustomerTagGroup extends Named {
  count: number
  son_list: (Named & { pid: number; customer_list: unknown[] })[]
}

/** An expense claim recorded against a customer. */
export interface CustomerExpense {
  id: number
  approve_id: number
  expense_usage_name: string
  price: string
  approval_status: number
  occur_at: string
  reimburse_no: string
  commit_date: string
}
