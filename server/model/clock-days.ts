import { Abnormality, CommuteType } from '../../src/utils/attendance-codes'
import type { Call } from '../frame/api'
import type { Period } from '../frame/read'
import { day } from '../frame/time'
import { commutes, inOrderOfTime, visits, type Commute, type Visit } from './clock-records'
import { isWorkDay, minutesWorked, scheduleOf, type Shift } from './clock-rules'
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

/** What the day's records lack. It shows once the day is over, and for the morning also with clocking off. */
function gapsOf(shift: Shift, isOver: boolean, on?: Commute, off?: Commute): Fault[] {
  if (on && off) return []
  if (off || (on && isOver)) return [{ abnormality: Abnormality.missingClock, minutes: 0 }]
  const minutes = minutesWorked(shift, shift.on_work_time, shift.off_work_time)
  return isOver ? [{ abnormality: Abnormality.absence, minutes }] : []
}

function workDay(
  date: string,
  shift: Shift,
  clocked: Commute[],
  isExpected: boolean,
  today: string,
): WorkDay {
  const on = clocked.find(({ type }) => type === CommuteType.onWork)
  const off = clocked.find(({ type }) => type === CommuteType.offWork)
  const isDue = isExpected || clocked.length > 0
  const gaps = isDue ? gapsOf(shift, date < today, on, off) : []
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
    isDue,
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
  const { shiftOn, isKeptOn } = scheduleOf(db, company.id)
  const today = day(now)
  const dates = daysOf(period)
  const whose = { company_id: company.id, user_id: staff.length === 1 ? staff[0]!.user_id : undefined }
  const clocked = commutes(db).list(whose, ({ date }) => within(date, period))
  const visited = inOrderOfTime(visits(db).list(whose, ({ date }) => within(date, period)))

  return staff.map(member => {
    const isHis = ({ user_id }: Commute | Visit) => user_id === member.user_id
    const hisCommutes = clocked.filter(isHis)
    // His first and his last day are no absences: he may have come in the evening, or left in the morning.
    const isEmployed = (date: string) =>
      date > member.job_at &&
      date > company.created_at.slice(0, 10) &&
      (member.status === 1 || date < member.resigned_time.slice(0, 10))
    const days = dates.map(date => {
      const shift = shiftOn(date)
      const isExpected = date <= today && isKeptOn(date) && isWorkDay(shift, date) && isEmployed(date)
      const ofDay = hisCommutes.filter(commute => commute.date === date)
      return workDay(date, shift, ofDay, isExpected, today)
    })
    return { member, days, visits: visited.filter(isHis) }
  })
}

export const hasFault = ({ faults }: WorkDay, wanted: number): boolean =>
  faults.some(({ abnormality }) => abnormality === wanted)
