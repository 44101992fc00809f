import type { Collection, Database, Row } from '../frame/database'

export interface Customer extends Row {
  company_id: number
  name: string
  mobile: string
  wechat: string
  remark: string
  address: string
  follow_id: number
  cooperation_user_ids: number[]
  /** The lead that he came from, 0 for none. */
  clue_id: number
  /** The tags of his records. */
  tag_list: { id: number; name: string }[]
  /** The latest first. */
  dynamic_list: { type_name: string; content: string }[]
  recommend_count: number
  deal_count: number
  /** When he was pinned to the top of the lists, 0 for never. */
  top_at: number
  created_at: string
  updated_at: string
}

export const customers = (db: Database): Collection<Customer> => db.collection('customer')
