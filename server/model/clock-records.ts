import type { Database, Row, Table } from '../frame/database'

/** When, where and with what somebody clocked. */
export interface Clocked {
  date: string
  /** "HH:mm". */
  time: string
  /** 0 without a position. */
  longitude: number
  latitude: number
  address: string
  place_name: string
  equipment_name: string
  remark: string
  image_paths: string[]
}

export interface ClockRow extends Row, Clocked {
  company_id: number
  user_id: number
}

/** Clocking on or off: one for a person, a day and a `CommuteType`, judged by the rule of that moment. */
export interface Commute extends ClockRow {
  type: number
  /** By how much he came late or left early. */
  missed_minutes: number
  is_misplaced: boolean
}

/** An outside clock-in. It keeps the name and the number that the customer or lead had then. */
export interface Visit extends ClockRow {
  /** A `VisitedType`. */
  obj_type: number
  obj_id: number
  obj_user_name: string
  obj_user_phone: string
  /** 0 without a label. */
  clock_tag_id: number
}

interface ClockTag extends Row {
  company_id: number
  name: string
}

export const commutes = (db: Database): Table<Commute> => db.table('commute')
export const visits = (db: Database): Table<Visit> =>
  db.table<Visit>('visit').indexed('company_id', 'clock_tag_id')
export const clockTags = (db: Database): Table<ClockTag> => db.table('clock_tag')

/** What a visit is called: its label, or a general name without one. */
export const visitName = (db: Database, clock_tag_id: number): string =>
  clockTags(db).get(clock_tag_id)?.name ?? '外出打卡'

export const inOrderOfTime = <T extends Clocked>(rows: readonly T[]): T[] =>
  rows.toSorted((a, b) => (a.date + a.time).localeCompare(b.date + b.time))
