import { Abnormality, CommuteType } from '../../src/utils/attendance-codes'
import type { Call } from '../frame/api'
import type { Period } from '../frame/read'
import { day } from '../frame/time'
import { commutes, inOrderOfTime, visits, type Commute, type Visit } from './clock-records'
import { minutesWorked, scheduleOf, type Shift } from './clock-rules'
import { clockersOf } from './clockers'
import { faultsOf, type Fault } from './clocking'
import type { Member } from './organisation'
import { daysOf, within } from './periods'

// How the days of people went. Every figure, list and export of attendance is counted from these.

/** Clocking on or off on a day. */
export interface Slot {
  type: number
  /** When the rule wants it. */
  due_at: string
  commute?: Commute
  faults: Fault[]
}

export interface WorkDay {
  date: string
  shift: Shift
  slots: [on: Slot, off: Slot]
  faults: Fault[]
  /** Whether he had to work that day, or did. */
  isDue: boolean
  /** Normal, or abnormal with faults; neither is a day on which nothing has happened yet. */
  isJudged: boolean
}

/** Whether somebody had to clock on, and off. */
interface Duty {
  on: boolean
  off: boolean
}

/** What the day's records lack. It shows once the day is over, and for the morning also with clocking off. */
function gapsOf(shift: Shift, duty: Duty, isOver: boolean, on?: Commute, off?: Commute): Fault[] {
  const isMissing = on ? duty.off && isOver && !off : duty.on && (isOver || off)
  if (!isMissing) return []
  if (on || off) return [{ abnormality: Abnormality.missingClock, minutes: 0 }]
  const minutes = minutesWorked(shift, shift.on_work_time, shift.off_work_time)
  return [{ abnormality: Abnormality.absence, minutes }]
}

function workDay(date: string, shift: Shift, duty: Duty, clocked: Commute[], today: string): WorkDay {
  const on = clocked.find(({ type }) => type === CommuteType.onWork)
  const off = clocked.find(({ type }) => type === CommuteType.offWork)
  const gaps = gapsOf(shift, duty, date < today, on, off)
  const slot = (type: number, due_at: string, commute?: Commute): Slot => ({
    type,
    due_at,
    commute,
    faults: commute ? faultsOf(commute) : gaps,
  })
  const faults = [...clocked.flatMap(faultsOf), ...gaps]
  return {
    date,
    shift,
    slots: [
      slot(CommuteType.onWork, shift.on_work_time, on),
      slot(CommuteType.offWork, shift.off_work_time, off),
    ],
    faults,
    isDue: duty.on || clocked.length > 0,
    isJudged: clocked.length > 0 || faults.length > 0,
  }
}

export interface Attendance {
  member: Member
  /** Every day of the period. */
  days: WorkDay[]
  visits: Visit[]
}

export function attendanceOf({ db, company, now }: Call, staff: Member[], period: Period): Attendance[] {
  const { shiftOn, closingOn } = scheduleOf(db, company.id)
  const mayClock = clockersOf(db, company.id)
  const today = day(now)
  const dates = daysOf(period).map(date => ({
    date,
    shift: shiftOn(date),
    closing: { on: closingOn(date, 'on_work_end_time'), off: closingOn(date, 'off_work_end_time') },
  }))
  const whose = { company_id: company.id, user_id: staff.length === 1 ? staff[0]!.user_id : undefined }
  const clocked = commutes(db).list(whose, ({ date }) => within(date, period))
  const visited = inOrderOfTime(visits(db).list(whose, ({ date }) => within(date, period)))

  return staff.map(member => {
    const isHis = ({ user_id }: Commute | Visit) => user_id === member.user_id
    const hisCommutes = clocked.filter(isHis)
    // His first and his last day are no absences: he may have come in the evening, or left in the morning.
    const isExpected = (date: string) =>
      date <= today &&
      date > member.job_at &&
      date > company.created_at.slice(0, 10) &&
      (member.status === 1 || date < member.resigned_time.slice(0, 10))
    const days = dates.map(({ date, shift, closing }) => {
      const mustClock = (time?: string) =>
        time !== undefined && isExpected(date) && mayClock(member.user_id, time)
      const ofDay = hisCommutes.filter(commute => commute.date === date)
      return workDay(date, shift, { on: mustClock(closing.on), off: mustClock(closing.off) }, ofDay, today)
    })
    return { member, days, visits: visited.filter(isHis) }
  })
}

export const hasFault = ({ faults }: WorkDay, wanted: number): boolean =>
  faults.some(({ abnormality }) => abnormality === wanted)
