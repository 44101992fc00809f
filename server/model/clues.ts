import type { Collection, Database, Row } from '../frame/database'

/** A lead: `status` is 1 in the public pool, 2 being followed, 3 converted, 4 invalid. */
export interface Clue extends Row {
  company_id: number
  name: string
  phone: string
  wechat: string
  /** 1 for companies, 2 for consumers. */
  type: number
  status: number
  province_id: number
  city_id: number
  area_id: number
  /** 0 in the public pool. */
  follower_id: number
  helper_ids: number[]
  creator_id: number
  /** Who has pinned it to the top of his lists. */
  top_user_ids: number[]
  tag_list: string[]
  last_follow_msg: string
  repeat_add_num: number
  recycle_time: string
  created_at: string
  updated_at: string
}

export const clues = (db: Database): Collection<Clue> => db.collection('clue')

export const clueTypes: Record<number, string> = { 1: 'tob', 2: 'toc' }
export const clueStatuses: Record<number, string> = { 1: '待分配', 2: '跟进中', 3: '已转化', 4: '已无效' }
