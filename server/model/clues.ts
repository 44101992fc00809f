import type { RegionIds } from '../../src/store/records/common'
import { ClueStatus } from '../../src/utils/clue-codes'
import type { Database, Row, Table } from '../frame/database'

export const clueStatusNames: Record<number, string> = { 1: '待分配', 2: '跟进中', 3: '已转化', 4: '已无效' }

export const ClueType = { business: 1, consumer: 2 } as const
/** The app's cards test these names. */
export const clueTypeNames: Record<number, string> = { 1: 'tob', 2: 'toc' }

/** Who was met and where he lives, as leads and sweeps know it. */
export interface Household extends RegionIds {
  name: string
  phone: string
  wechat: string
  /** 0 for none. */
  community_id: number
  address: string
  /** The other fields of its type, by key: a text, a tag's id, or the stored paths of pictures. */
  values: Record<string, string | number | string[]>
}

export interface Clue extends Row, Household {
  company_id: number
  /** A `ClueType`. */
  type: number
  /** A `ClueStatus`, and since when it has it. */
  status: number
  status_at: string
  /** A tag of the sources, 0 for none. */
  source_id: number
  /** The tag below that source, or the customer, referrer or partner behind it; 0 for none. */
  source_rel_id: number
  /** 0 in the public pool. */
  follower_id: number
  helper_ids: number[]
  /** Who may read it without working on it: he had it before, or entered the same number again. */
  reader_ids: number[]
  creator_id: number
  /** The company that entered it; another than its own after it was handed to a dealer. */
  origin_company_id: number
  /** Who has pinned it to the top of his lists. */
  top_user_ids: number[]
  /** The company's own tags. */
  tag_ids: number[]
  /** The stages that it has reached. */
  stages: { tag_id: number; user_id: number; created_at: string }[]
  /** How far the decoration is; a tag, 0 for unknown. */
  decorate_cdt_id: number
  /** Why it is invalid; a tag, 0 while it isn't. */
  invalid_tag_id: number
  last_follow_msg: string
  /** The latest follow-up since its follower got it, empty for none. */
  followed_at: string
  /** When it returns to the pool, empty for never. */
  recycle_time: string
  repeat_add_num: number
  created_at: string
  updated_at: string
}

export const blankHousehold: Household = {
  name: '',
  phone: '',
  wechat: '',
  province_id: 0,
  city_id: 0,
  area_id: 0,
  community_id: 0,
  address: '',
  values: {},
}

/** A lead that has just been entered and that nobody follows. */
export const blankClue = (company_id: number, creator_id: number, created_at: string): Omit<Clue, 'id'> => ({
  ...blankHousehold,
  company_id,
  type: ClueType.consumer,
  status: ClueStatus.pooled,
  status_at: created_at,
  source_id: 0,
  source_rel_id: 0,
  follower_id: 0,
  helper_ids: [],
  reader_ids: [],
  creator_id,
  origin_company_id: company_id,
  top_user_ids: [],
  tag_ids: [],
  stages: [],
  decorate_cdt_id: 0,
  invalid_tag_id: 0,
  last_follow_msg: '',
  followed_at: '',
  recycle_time: '',
  repeat_add_num: 0,
  created_at,
  updated_at: created_at,
})

export const FollowUpType = { written: 1, call: 2 } as const

/** It stays with its lead when that goes to a dealer; `company_id` is its writer's. */
export interface FollowUp extends Row {
  company_id: number
  clue_id: number
  user_id: number
  /** A `FollowUpType`. */
  type: number
  tag_id: number
  content: string
  /** Pictures, or the recording of a call. */
  file_paths: string[]
  location: string
  longitude: number
  latitude: number
  created_at: string
}

/** Somebody handed a lead on; `company_id` is his. */
interface Assignment extends Row {
  company_id: number
  clue_id: number
  user_id: number
  /** An `AssignType`. */
  type: number
  /** A person, or the dealer's company. */
  receiver_id: number
}

export const clues = (db: Database): Table<Clue> =>
  db.table<Clue>('clue').indexed('company_id', 'status', 'recycle_time')
export const clueFollowUps = (db: Database): Table<FollowUp> => db.table('clue_follow_up')
export const assignments = (db: Database): Table<Assignment> => db.table('clue_assignment')
