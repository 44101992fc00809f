import type { Named } from './common'

/** When and where the company's staff clock on and off. Times come with seconds and are saved without. */
export interface CommuteRule {
  /** The work days, 0 Sunday to 6 Saturday. */
  select_week: string | number[]
  on_work_time: string
  off_work_time: string
  // When clocking on and off is accepted.
  on_work_start_time: string
  on_work_end_time: string
  off_work_start_time: string
  off_work_end_time: string
  /** 1 with a break, 2 without. */
  break_type: number
  break_start_time: string
  break_end_time: string
  /** 1 bound to the place, 2 anywhere. */
  clock_type: number
  longitude: number | string
  latitude: number | string
  address: string
  /** Radius code: 1 is 50 m, 2 100 m, 4 300 m, 5 500 m, 6 1000 m. */
  distance: number
}

/** The commute rule as it is saved, with times as "HH:mm". */
export interface CommuteRuleToSave {
  selectWeek: string
  onWorkTime: string
  onWorkStartTime: string
  onWorkEndTime: string
  offWorkTime: string
  offWorkStartTime: string
  offWorkEndTime: string
  breakType: number
  breakStartTime: string
  breakEndTime: string
  clockType: number
  longitude: number
  latitude: number
  address: string
  distance: number
}

/** The rule of visits; the switches are 1 yes, 2 no. */
export interface OutsideRule {
  /** How far the place may be moved by hand, as a radius code. */
  distance: number
  is_upload_image: number
  /** Only pictures taken on the spot. */
  is_take_image: number
  is_sync_clue: number
  is_sync_client: number
}

export interface OutsideRuleToSave {
  distance: number
  isUploadImage: number
  isTakeImage: number
  isSyncClue: number
  isSyncClient: number
}

/** When and where somebody clocks, as it is sent. Without a position there are no coordinates. */
interface Clocking {
  clockAt: string
  longitude?: number
  latitude?: number
  address: string
  placeName: string
}

/** Clocking on (`type` 1) or off (2). */
export interface CommuteClocking extends Clocking {
  type: number
  remark?: string
  imagePaths?: string[]
  abnormalType?: number
  positionType?: number
}

/** Clocking a visit to a customer (`objType` 1) or lead (2). */
export interface VisitClocking extends Clocking {
  remark: string
  imagePaths: string[]
  equipmentName: string
  objType: number
  objId: number
  objUserName: string
  objUserPhone: string
  /** Empty without a label. */
  clockTagId: number | ''
}

/** The customer (`type` 1) or lead (2) that a visit is for. */
export interface VisitedPerson extends Named {
  title: string
  phone?: string
  mobile?: string
  type: number
}

export interface ClockLabel extends Named {
  company_id: number
  count: number
}

interface ClockRecord {
  clock_at: string
  place_name: string
  address: string
  longitude: number | string
  latitude: number | string
  equipment_name: string
  username: string
  remark: string
  /** The addresses of its pictures, or records with them. */
  image_url?: (string | { src: string })[]
}

/** Who clocked on (`type` 1) or off (2), and where. */
export interface CommuteRecord extends ClockRecord {
  type: number
}

/** A visit to a customer (`obj_type` 1) or lead (2). */
export interface OutsideRecord extends ClockRecord {
  clock_tag?: { name: string }
  obj_type: number
  obj_id: number
  obj_user_name: string
  obj_user_phone: string
}

/** A day of a person, in words ready to be shown. */
export interface ClockDay {
  /** The days on which something was wrong, in all weeks that touch the month. */
  abnormal_stat?: string[]
  /** Clocking on and off; `id` is 0 for what is missing, `abnormal_type` empty when all was well. */
  commute_record: { id: number; type: string; time: string; clock_at: string; abnormal_type: string }[]
  outside_record?: { id: number; name: string; clock_at: string; place_name: string; image_url?: string[] }[]
  work_length: string
}

/** How often something was wrong. */
interface AbnormalCounts {
  late_count: number
  leaving_early_count: number
  miss_card_count: number
  /** Clocked in the wrong place. */
  position_abnormal_count: number
}

/** A day of the user's team. */
export interface TeamClockDay {
  commute_stat: AbnormalCounts & { normal_total: number; abnormal_total: number }
  /** Who made visits. */
  user_datas?: (Named & { picture: string })[]
  outside_total: number
}

/** A month of a person or a team, whose totals have different names. */
export interface ClockMonth<Total extends string> {
  commute_stat: AbnormalCounts &
    Record<
      Total | 'late_minute' | 'leaving_early_minute' | 'not_working_count' | 'not_working_minute',
      number
    >
  /** Visits by label. */
  outside_stat?: { clock_tag_id: number; clock_tag_name: string; number: number }[]
}

/** A member of the team with what he clocked, in words. */
export interface TeamClockRow extends Named {
  picture: string
  department_name: string
  content: string
  /** In a month's visits a person has one row for each label, so `id` repeats; 0 is no label. */
  clock_tag_id?: number
}

/** A day of a person's month of clocking, in words. */
interface CommuteLine {
  date_watch: string
  content: string
}

/** A person's month of clocking on and off; `month` is in words. */
export interface CommuteMonth {
  username: string
  month: string
  list?: CommuteLine[]
}

/** A person's visits of a month under one label. */
export interface VisitMonth {
  username: string
  tag_name: string
  list?: { date: string; content: string }[]
}

/** A `ClockStatus`, and once the day is done the time of clocking off. */
export interface TodayClockStatus {
  status: number
  date: string
}

export interface ExportedReport {
  content: string
  url: string
}
