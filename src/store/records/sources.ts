import type { Named, RegionIds } from './common'
import type { FieldGroup } from './fields'

/** What a partner or referrer has brought. */
interface Yield {
  clue_count: number
  customer_count: number
}

/** A company that brings leads; `is_top` is 1 when pinned, else 2. */
export interface PartnerRecord extends Named, Yield {
  tag_name: string
  clue_partner_tag_id: number
  position: string
  /** The contact. */
  user_name: string
  wechat: string
  phone: string
  /** Who brought the partner in, 0 for nobody. */
  user_id: number
  import_name: string
  /** Who entered the partner; a server may leave it out. */
  creator_id?: number
  remark: string
  is_top: number
  updated_at: string
}

export interface PartnerTag extends Named {
  /** The company whose own tag it is; the system's tags have 0 and can't be changed. */
  company_id: number
}

/** A kind of partners or referrers, with how many there are of it. */
export interface SourceKind extends Named {
  count: number
  content: string
}

/** A person who recommends the company's goods to others. */
export interface ReferrerRecord extends Named, Yield {
  phone: string
  /** The letter under which he is listed, "#" for none. */
  initials: string
  tag_name: string
}

/** What lists and the visit's own page tell; `status` is 1 open, 2 became a lead, 3 invalid. */
interface SweepFloorHead extends Named {
  region_name: string
  status: number
}

/** A visit to a building site, in a list. */
export interface SweepFloorRecord extends SweepFloorHead {
  status_name: string
  community_name: string
  address: string
  creator: string
  created_at: string
}

/** A visit as its own page and its form show it; the address stands among the fields. */
export interface SweepFloorDetail extends SweepFloorHead, RegionIds {
  wechat: string
  phone: string
  /** Who recorded the visit; a server may leave it out. */
  creator_id?: number
  field_groups: FieldGroup[]
}
