import type { Named } from './common'

/** When and where the company's staff clock on and off. */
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

/** The rule of visits; the switches are 1 yes, 2 no. */
export interface OutsideRule {
  distance: number
  is_upload_image: number
  is_take_image: number
  is_sync_clue: number
  is_sync_client: number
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

/** A day of a person. */
export interface ClockDay {
  /** The days with an abnormality. */
  abnormal_stat: unknown
  commute_record: unknown
  outside_record: unknown
  work_length: unknown
}

export interface ExportedReport {
  content: string
  url: string
}
