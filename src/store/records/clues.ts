import type { Named } from './common'
import type { FieldGroup } from './fields'

/** A lead; `status` is 1 in the public pool, 2 being followed, 3 converted, 4 invalid. */
export interface ClueRecord {
  id: number
  name: string
  type: number
  type_name: string
  wechat: string
  phone: string
  status: number
  status_name: string
  is_top: number
  is_remind: number
  is_helper: number
  address: string
  last_follow_msg: string
  tag_list: string[]
  recycle_time: string
  updated_at: string
}

/** The lead that the next page works on; the reminder list opens one with its reminder. */
export type OpenClue = Partial<ClueRecord & { remindId: number; remind_at: string }>

/** Totals and today's increments by status. */
export interface ClueListStat {
  follow_total: number
  follow_incr: number
  complete_total: number
  complete_incr: number
  invalid_total: number
  invalid_incr: number
  pool_total: number
  pool_incr: number
  /** How many return to the pool today. */
  td_recycle_num: number
}

/** Rules of the lead pool, or a user's own notices; all but the days are switches, 1 on and 0 off. */
export interface ClueConfig {
  /** Days before an unfollowed lead returns to the pool, 0 for never. */
  recycle_day: number
  grab_limit: number
  grab_remind: number
  add_helper: number
  assign_remind: number
  recycle_remind: number
  daily_remind: number
  week_remind: number
}

/** A housing estate or village. */
export interface CommunityRecord extends Named {
  address: string
}

export interface ClueTypeRecord {
  type: number
  name: string
  field_groups: FieldGroup[]
}

/** A tag that the system's forms offer; sources have a second level. */
export interface SystemTagRecord extends Named {
  sub_type?: number
  child?: SystemTagRecord[]
}

export interface CpTagGroup extends Named {
  tag_list: Named[]
}

export interface PoolLimitRow {
  type: number
  type_name: string
  dept_list: Named[]
}

/** A region with the staff responsible for it. */
export interface RegionPolicyNode extends Named {
  users: (Named & { picture_url: string })[]
  children?: RegionPolicyNode[]
}

/** A lead type's default collaborators, and whose new leads get them by themselves. */
export interface TypePolicyRecord {
  type: number
  user_list: Named[]
  auto_assign: number
  auto_user_list: Named[]
}
