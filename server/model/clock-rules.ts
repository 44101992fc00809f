import type { CommuteRule, OutsideRule } from '../../src/store/records/attendance'
import { PlaceBinding, RuleSwitch } from '../../src/utils/attendance-codes'
import { minuteOfDay } from '../../src/utils/dates'
import type { Database, Row, Table } from '../frame/database'
import { day, stamp } from '../frame/time'

/** The commute rule. Its times are "HH:mm"; one that is empty limits nothing. */
export interface Shift extends Omit<CommuteRule, 'select_week' | 'longitude' | 'latitude'> {
  select_week: number[]
  longitude: number
  latitude: number
}

/** Every saved rule is kept, so that a new work day or new hours don't change how the past is judged. */
interface SavedShift extends Row {
  company_id: number
  first_day: string
  /** "HH:mm". */
  first_time?: string
  shift: Shift
}

const savedShifts = (db: Database): Table<SavedShift> => db.table('commute_rule')

export const usualShift: Shift = {
  select_week: [1, 2, 3, 4, 5],
  on_work_time: '09:00',
  on_work_start_time: '06:00',
  on_work_end_time: '12:00',
  off_work_time: '18:00',
  off_work_start_time: '12:00',
  off_work_end_time: '23:59',
  break_type: RuleSwitch.off,
  break_start_time: '12:00',
  break_end_time: '13:00',
  clock_type: PlaceBinding.anywhere,
  longitude: 0,
  latitude: 0,
  address: '',
  distance: 1,
}

/** The rule holds from this time on. */
export function saveShift(db: Database, company_id: number, shift: Shift, time: Date): void {
  const [first_day, first_time] = [day(time), stamp(time).slice(11, 16)]
  savedShifts(db).insert({ company_id, first_day, first_time, shift })
}

interface Schedule {
  shiftOn: (date: string) => Shift
  /** When the work day's window for clocking closes, unless a rule was saved too late for it or has cut it short. */
  closingOn: (date: string, window: 'on_work_end_time' | 'off_work_end_time') => string | undefined
}

export function scheduleOf(db: Database, company_id: number): Schedule {
  const saved = savedShifts(db).list({ company_id })
  const starts = saved.map(({ first_day, first_time = '' }) => `${first_day} ${first_time}`)
  const shiftOn = (date: string) =>
    (saved.findLast(({ first_day }) => first_day <= date) ?? saved[0])?.shift ?? usualShift
  return {
    shiftOn,
    closingOn(date, window) {
      if (!isWorkDay(shiftOn(date), date)) return undefined
      const closings = saved.map(({ shift }) => `${date} ${shift[window] || '24:00'}`)
      return closings.find(
        (closing, place) =>
          isWorkDay(saved[place]!.shift, date) &&
          starts[place]! < closing &&
          closing < (starts[place + 1] ?? '9999'),
      )
    },
  }
}

export const currentShift = (db: Database, company_id: number, now: Date): Shift =>
  scheduleOf(db, company_id).shiftOn(day(now))

/** 0 for Sunday to 6 for Saturday. */
export const weekdayOf = (date: string): number => new Date(`${date}T00:00`).getDay()

export const isWorkDay = (shift: Shift, date: string): boolean => shift.select_week.includes(weekdayOf(date))

/** The minutes between two times of a day, without those of the break. */
export function minutesWorked(shift: Shift, from: string, to: string): number {
  const [start, end] = [minuteOfDay(from), minuteOfDay(to)]
  const pause =
    shift.break_type === RuleSwitch.on
      ? Math.min(end, minuteOfDay(shift.break_end_time)) -
        Math.max(start, minuteOfDay(shift.break_start_time))
      : 0
  return Math.max(0, end - start - Math.max(0, pause))
}

interface SavedOutsideRule extends Row {
  company_id: number
  rule: OutsideRule
}

const outsideRules = (db: Database): Table<SavedOutsideRule> => db.table('outside_rule')

export const usualOutsideRule: OutsideRule = {
  distance: 4,
  is_upload_image: RuleSwitch.off,
  is_take_image: RuleSwitch.off,
  is_sync_clue: RuleSwitch.on,
  is_sync_client: RuleSwitch.on,
}

export const outsideRuleOf = (db: Database, company_id: number): OutsideRule =>
  outsideRules(db).find({ company_id })?.rule ?? usualOutsideRule

export function saveOutsideRule(db: Database, company_id: number, rule: OutsideRule): void {
  const saved = outsideRules(db).find({ company_id })
  if (saved) outsideRules(db).update(saved.id, { rule })
  else outsideRules(db).insert({ company_id, rule })
}
