/** A contract with a customer; `status` 5 to 8 are the stages of one in force. */
export interface ContractRecord {
  id: number
  number: string
  title: string
  type: number
  status: number
  sign_id: number
  sign_at: string
  money: string
  customer_id: number
  remark: string
}

/** Money collected against a contract; `type` is how it was paid. */
export interface CollectionRecord {
  id: number
  number: string
  type: number
  status: number
  money: string
  return_time: string
  contract_id: number
  remark: string
}
