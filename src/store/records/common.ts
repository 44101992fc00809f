/** The data of a paged list. Requests carry `page` (from 1) and `size`. */
export interface PageData<T> {
  list: T[]
  total: number
  page: number
  size: number
  page_count: number
}

/** A province (level 1), city (2) or district (4); `parent_id` names the next larger one. */
export interface RegionRecord {
  id: number
  name: string
  level: 1 | 2 | 4
  parent_id: number
}

/** Where something lies; 0 for a level that wasn't chosen. */
export interface RegionIds {
  province_id: number
  city_id: number
  area_id: number
}

/** An amount in yuan: text with two decimals as the server writes it, or a number. */
export type Money = string | number

export interface UploadResult {
  /** The stored path, which forms send to the server. */
  file_path: string
  file_url: string
  name: string
}

export interface Named {
  id: number
  name: string
}

/** A person as the records of others show him. */
export interface Person extends Named {
  picture_url: string
}

/** A line of an operation log. */
export interface LogLine {
  created_at: string
  username: string
  desc: string
}

/** A count of a statistics head: its total and how much of it came today. */
export interface DayCount {
  name: string
  num: number
  day_num: number
}

/** A value of a chart or a funnel. */
export interface NamedCount {
  name: string
  num: number
}

/** One day of a trend, with a value for each line of the chart. */
export interface TrendDay {
  stat_date: string
  data: NamedCount[]
}
