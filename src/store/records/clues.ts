import type { Named, Person, RegionIds } from './common'
import type { FieldGroup } from './fields'

/** What lists and the lead's own page tell; `status` is 1 in the public pool, 2 being followed, 3 converted, 4 invalid. */
interface ClueHead extends Named {
  type_name: string
  wechat: string
  phone: string
  status: number
  status_name: string
  /** 1 when an appointment is coming up. */
  is_remind: number
  /** 1 when the user is one of its collaborators. */
  is_helper: number
  /** How often the contact has left his details again. */
  repeat_add_num: number
  updated_at: string
  /** 0 when the user only sees it; a server may leave it out. */
  can_edit?: number
  /** 0 when he can't take it from a pool, as when it lies in a store's; a server may leave it out. */
  can_grab?: number
}

/** A lead in a list. */
export interface ClueRecord extends ClueHead {
  is_top: number
  /** The names of its region, joined by "_". */
  address: string
  last_follow_msg?: string
  /** Its follower's name. */
  lfs_username: string
  tag_list?: string[]
  /** When it returns to the pool, empty for never. */
  recycle_time: string
}

/** A lead as its own page shows it. */
export interface ClueDetail extends ClueHead, RegionIds {
  type: number
  region_name: string
  source_id: number
  source_name: string
  /** The second level of its source, or the partner, referrer or customer behind it. */
  source_rel_id: number
  source_rel_name: string
  follower_id: number
  /** The follower's name. */
  follow_user: string
  helpers?: { user_id: number; name: string; picture: string }[]
  /** 1 when it may have collaborators. */
  open_helper: number
  creator: string
  created_at: string
  company_tags?: Named[]
  /** How many follow-ups and lines of its log there are. */
  follow_stat: number
  operate_stat?: number
  /** All stages in order; those that it has reached tell who set them and when. */
  follow_stage_list?: (Named & { creator?: string; created_at?: string })[]
  /** How far the decoration is, of `decorate_cdt_list`. */
  decorate_cdt_id: number
  decorate_cdt_list?: Named[]
  field_groups?: FieldGroup[]
}

/** What a save of a lead sends; the values of its type's fields stand beside the others. */
export interface CluePayload {
  /** Nothing for a new one. */
  id: number | undefined
  type: number | ''
  name: string
  wechat: string
  phone: string
  regionIds: number[]
  regionName: string
  sourceId: number | undefined
  /** The second level, empty where there is none. */
  sourceRelId: number | ''
  sourceRelName: string
  field: Record<string, unknown>
}

/** A follow-up of a lead; `type` 2 is a phone call, whose files are its recordings. */
export interface ClueFollowUp {
  id: number
  type: number
  content: string
  tag_name: string
  file_urls: string[]
  location: string
  longitude: number | string
  latitude: number | string
  creator: string
  created_at: string
}

export interface ClueLogLine {
  created_at: string
  username: string
  content: string
  desc: string[]
}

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
  /** How many of the user's own return to the pool within three days. */
  td_recycle_num: number
}

/** Rules of the lead pool, or a user's own notices; all but the days are switches, 1 on and 0 off. */
export interface ClueConfig {
  id: number
  /** Days before an unfollowed lead returns to the pool, 0 for never. */
  recycle_day: number
  /** Who has unfollowed leads may grab no more. */
  grab_limit: number
  grab_remind: number
  /** Lead types have default collaborators. */
  add_helper: number
  assign_remind: number
  recycle_remind: number
  daily_remind: number
  week_remind: number
}

/** A save sends all rules, but for the switch of the default collaborators, which is saved alone. */
export type ClueRulesPayload =
  | { addHelper: number }
  | {
      recycleDay: number
      grabLimit: number
      grabRemind: number
      assignRemind: number
      recycleRemind: number
      dailyRemind: number
      weekRemind: number
    }

/** A housing estate or village, with the leads and customers who live there. */
export interface CommunityRecord extends Named {
  address: string
  clue_num?: number
  client_num?: number
}

export interface ClueTypeRecord {
  type: number
  name: string
  field_groups?: FieldGroup[]
}

/** A tag as the settings list it: whether it can be changed (0 for no), and the leads that carry it. */
interface ListedTag extends Named {
  can_edit?: number
  stat_clue?: number
  clue_desc?: string
}

/** A tag that the system's forms offer. */
export interface SystemTagRecord extends ListedTag {
  /** The source above it, 0 on the first level. */
  pid?: number
  /** What stands behind a source: 2 a customer, 4 a referrer, 5 a partner, else one of `child`. */
  sub_type?: number
  child?: SystemTagRecord[]
}

/** A group of the company's own tags. */
export interface CpTagGroup extends Named {
  can_edit?: number
  tag_list?: ListedTag[]
}

/** Which departments may use a lead pool; all when none is named. */
export interface PoolLimitRow {
  type: number
  type_name: string
  dept_list?: Named[]
}

/** A region with the staff responsible for it. */
export interface RegionPolicyNode extends Named, Partial<RegionIds> {
  users?: Person[]
  children?: RegionPolicyNode[]
  /** The region that a search found, with all its levels. */
  region_name?: string
  /** A search for whom to assign a lead to finds people. */
  picture_url?: string
}

/** A lead type that has default collaborators. */
export interface TypePolicyRow {
  type: number
  type_name: string
  stat_user: number
  user_desc: string
}

/** A lead type's default collaborators, and whose new leads get them by themselves (`auto_assign` 1). */
export interface TypePolicyRecord {
  type: number
  type_name: string
  user_list?: Person[]
  auto_assign: number
  auto_user_list?: Person[]
}

/** The default collaborators of a lead type as they are saved, all at once. */
export interface TypePolicyPayload {
  type: number | undefined
  userIds: number[]
  autoAssign: 0 | 1
  autoUserIds: number[]
}
