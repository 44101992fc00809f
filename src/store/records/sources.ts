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
  remark: string
  is_top: number
  updated_at: string
  /** 0 when the user only sees it; a server may leave it out. */
  can_edit?: number
}

/** What a save of a partner sends; the id of a new one is the empty text. */
export interface PartnerPayload extends Pick<
  PartnerRecord,
  'clue_partner_tag_id' | 'name' | 'position' | 'user_name' | 'wechat' | 'phone' | 'user_id' | 'remark'
> {
  id: number | ''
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

export interface ReferrerPayload {
  name: string
  phone: string
  /** Empty for none. */
  clueReferrerTagId: number | ''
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
  field_groups?: FieldGroup[]
  /** 0 when the user only sees it; a server may leave it out. */
  can_edit?: number
}

/** What a save of a visit sends; the values of the further fields stand beside the others. */
export interface SweepFloorPayload {
  /** Nothing for a new one. */
  id: number | undefined
  name: string
  wechat: string
  phone: string
  regionIds: number[]
  address: string
  field: Record<string, unknown>
}
