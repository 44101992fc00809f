import type { Named } from './common'

/** A company that brings leads; `is_top` is 1 when pinned, else 2. */
export interface PartnerRecord extends Named {
  tag_name: string
  clue_partner_tag_id: number
  position: string
  /** The contact. */
  user_name: string
  wechat: string
  phone: string
  user_id: number
  remark: string
  is_top: number
}

/** A person who recommends the company's goods to others. */
export interface ReferrerRecord extends Named {
  phone: string
  clue_referrer_tag_id: number
}

/** A visit to a building site; `status` is 1 open, 2 became a lead, 3 invalid. */
export interface SweepFloorRecord extends Named {
  wechat: string
  phone: string
  region_ids: number[]
  address: string
  status: number
  created_at: string
}
