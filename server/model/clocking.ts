import {
  Abnormality,
  abnormalityNames,
  ClockStatus,
  CommuteType,
  commuteTypeNames,
  metresBetween,
  PlaceBinding,
  radiusMetres,
} from '../../src/utils/attendance-codes'
import { minuteOfDay } from '../../src/utils/dates'
import { refuse, type Call } from '../frame/api'
import { minutes, stamp } from '../frame/time'
import type { Acting } from './acting'
import { commutes, type Clocked, type Commute } from './clock-records'
import { isWorkDay, scheduleOf, type Shift } from './clock-rules'
import { MessageType, notify } from './messages'

// A work day goes from `onWorkNext` to `offWorkNext` by clocking on, or by missing the window for it, and from there
// to `done` by clocking off. Clocking off again replaces that record; clocking on is possible once.

/** How far the time of a tap may lie from the server's: the way over a weak network takes a while. */
const CLOCK_TOLERANCE = minutes(2)

type Moment = Pick<Clocked, 'date' | 'time'>

const momentOf = (time: string): Moment => ({ date: time.slice(0, 10), time: time.slice(11, 16) })

/** The minute that the phone names, unless its clock is wrong or was put back: then the server's. */
export function trustedMoment(clock_at: string, now: Date): Moment {
  const apart = Math.abs(new Date(clock_at.replace(' ', 'T')).getTime() - now.getTime())
  return momentOf(apart <= CLOCK_TOLERANCE ? clock_at : stamp(now))
}

const hasClosed = (window_end: string, time: string) => window_end !== '' && time > window_end

function standingAt({ db, company, user }: Call, { date, time }: Moment) {
  const shift = scheduleOf(db, company.id).shiftOn(date)
  const clocked = commutes(db).list({ company_id: company.id, user_id: user.id, date })
  const on = clocked.find(({ type }) => type === CommuteType.onWork)
  const off = clocked.find(({ type }) => type === CommuteType.offWork)
  const status = () => {
    if (!isWorkDay(shift, date)) return ClockStatus.dayOff
    if (off) return ClockStatus.done
    return on || hasClosed(shift.on_work_end_time, time) ? ClockStatus.offWorkNext : ClockStatus.onWorkNext
  }
  return { shift, on, off, status: status() }
}

export const standingNow = (call: Call) => standingAt(call, momentOf(stamp(call.now)))

export function judge(
  shift: Shift,
  type: number,
  clocked: Clocked,
): Pick<Commute, 'missed_minutes' | 'is_misplaced'> {
  const minute = minuteOfDay(clocked.time)
  const missed =
    type === CommuteType.onWork
      ? minute - minuteOfDay(shift.on_work_time)
      : minuteOfDay(shift.off_work_time) - minute
  return {
    missed_minutes: Math.max(0, missed),
    is_misplaced:
      shift.clock_type === PlaceBinding.bound && metresBetween(shift, clocked) > radiusMetres(shift.distance),
  }
}

/** Something that is wrong with a day: an `Abnormality`, and the working time that it cost. */
export interface Fault {
  abnormality: number
  minutes: number
}

export function faultsOf({ type, missed_minutes, is_misplaced }: Commute): Fault[] {
  const unpunctual = type === CommuteType.onWork ? Abnormality.late : Abnormality.earlyLeave
  return [
    ...(missed_minutes ? [{ abnormality: unpunctual, minutes: missed_minutes }] : []),
    ...(is_misplaced ? [{ abnormality: Abnormality.wrongPlace, minutes: 0 }] : []),
  ]
}

/** "迟到12分钟、定位异常"; nothing for no fault. */
export function faultsInWords(faults: readonly Fault[]): string {
  const words = faults.map(({ abnormality, minutes }) => {
    const length = minutes && abnormality !== Abnormality.absence ? `${minutes}分钟` : ''
    return abnormalityNames[abnormality] + length
  })
  return [...new Set(words)].join('、')
}

export function tellOfFaults({ db, now }: Acting, commute: Commute): void {
  const { company_id, user_id, type, time } = commute
  const faults = faultsInWords(faultsOf(commute))
  if (faults)
    notify(db, now, {
      company_id,
      user_id,
      type: MessageType.clock,
      title: '打卡异常提醒',
      content: `您在${time}的${commuteTypeNames[type]}打卡记为${faults}。`,
      page: '/sub-packages/sign/pages/stat?currentIndex=1',
    })
}

export function clockOnOrOff(call: Call, type: number, clocked: Clocked): Commute {
  const { db, company, user } = call
  const { shift, on, off, status } = standingAt(call, clocked)
  if (status === ClockStatus.dayOff) throw refuse('今日不上班，无需打卡')

  if (type === CommuteType.onWork) {
    if (on) throw refuse('今日已打过上班卡')
    if (status !== ClockStatus.onWorkNext) throw refuse('已过上班打卡时间')
    if (clocked.time < shift.on_work_start_time) throw refuse('未到可打卡时间')
  } else {
    if (status === ClockStatus.onWorkNext) throw refuse('请先打上班卡')
    if (!off && clocked.time < shift.off_work_start_time) throw refuse('未到可打卡时间')
    if (hasClosed(shift.off_work_end_time, clocked.time)) throw refuse('已过下班打卡时间')
    if (off) commutes(db).remove(off.id)
  }

  const whose = { company_id: company.id, user_id: user.id }
  const commute = commutes(db).insert({ ...whose, type, ...clocked, ...judge(shift, type, clocked) })
  tellOfFaults(call, commute)
  return commute
}
