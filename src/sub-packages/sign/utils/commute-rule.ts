/*
 * Puts the days and times of a commute rule into the form its editor shows, and limits which times
 * can be picked. For one time field, openingRefusal tells what has to be set first, pickerBounds
 * gives the range to offer, and pickRefusal judges the picked time. Several ranges are widened to
 * whole hours, so a picker can offer minutes that pickRefusal then turns down. No state is kept
 * here; the current times are passed in.
 */
import type { CommuteRule } from '@/store/records/attendance'
import { timeFields, type RuleTimes, type TimeField } from '@/utils/commute-times'
import { minuteOfDay, timeAtMinute, weekdayName, weekFromMonday } from '@/utils/dates'

/** The days as the server numbers them, in the order of the week. */
export const weekDays = weekFromMonday.map(id => ({ id, name: weekdayName(id) }))

/**
 * Empty pieces go before the conversion, since Number('') is 0: an empty text gives no days
 * instead of [0].
 */
export const workDaysOf = (week: CommuteRule['select_week']): number[] =>
  typeof week === 'string' ? week.split(',').filter(Boolean).map(Number) : week.map(Number)

/** "周一至周三,周五,": the times follow it directly. */
export function workDaysInWords(days: readonly number[]): string {
  // Past either end of the week the id is undefined, which equals no day, so a run ends at the
  // week's edge.
  const isWorked = (index: number) => days.some(day => day === weekDays[index]?.id)
  return weekDays
    .map(({ name }, index) => {
      if (!isWorked(index)) return ''
      // The last day of a run is tested before the first, because a lone day is both and needs the
      // comma. With Monday to Wednesday and Friday worked, the pieces are "周一至", "", "周三," and
      // "周五,".
      if (!isWorked(index + 1)) return `周${name},`
      return isWorked(index - 1) ? '' : `周${name}至`
    })
    .join('')
}

export const withoutSeconds = (time?: string | null): string => (time ?? '').slice(0, 5)

export const timesOf = (rule: Partial<RuleTimes>) =>
  Object.fromEntries(timeFields.map(field => [field, withoutSeconds(rule[field])])) as RuleTimes

const LAST_MINUTE = 24 * 60 - 1

const startOfHour = (minute: number) => minute - (minute % 60)
const endOfHour = (minute: number) => startOfHour(minute) + 59
/**
 * A bound one minute off can leave the day: work starting at 00:00 gives -1, which becomes 0.
 */
const timeAt = (minute: number) => timeAtMinute(Math.min(Math.max(minute, 0), LAST_MINUTE))

/** What has to be set before the field's picker opens. */
export function openingRefusal(field: TimeField, times: RuleTimes): string | undefined {
  const needsWorkingHours = field === 'off_work_start_time' || field === 'break_start_time'
  if (needsWorkingHours && !(times.on_work_time && times.off_work_time)) return '请先设置上班时间和下班时间'
  if (field === 'break_end_time' && !times.break_start_time) return '请先设置开始休息时间'
  return undefined
}

/** The first and the last time that the field's picker offers. A time that isn't set bounds nothing. */
export function pickerBounds(field: TimeField, times: RuleTimes): [earliest: string, latest: string] {
  const on = minuteOfDay(times.on_work_time)
  const off = minuteOfDay(times.off_work_time)
  // Work from 09:30 to 18:00 gives 09:00 to 17:59: without the minute taken off, the hour from
  // 18:00 would be offered too.
  const workingHours = [
    times.off_work_time ? startOfHour(Math.min(on, off)) : startOfHour(on),
    times.off_work_time ? endOfHour(Math.max(on, off - 1)) : LAST_MINUTE,
  ] as const
  const hourOfLeaving = times.off_work_time ? endOfHour(off) : LAST_MINUTE
  const bounds: Record<TimeField, readonly [number, number]> = {
    on_work_time: [0, LAST_MINUTE],
    on_work_start_time: [0, times.on_work_time ? on - 1 : LAST_MINUTE],
    on_work_end_time: workingHours,
    off_work_time: [times.on_work_time ? on + 1 : 0, LAST_MINUTE],
    off_work_start_time: workingHours,
    off_work_end_time: [startOfHour(off), LAST_MINUTE],
    break_start_time: [startOfHour(on), hourOfLeaving],
    break_end_time: [startOfHour(minuteOfDay(times.break_start_time)), hourOfLeaving],
  }
  const [earliest, latest] = bounds[field]
  // The break may begin after a working day that has been shortened since; wheels can't be empty.
  return [timeAt(earliest), timeAt(Math.max(earliest, latest))]
}

/** Why the field can't take the picked time. */
export function pickRefusal(field: TimeField, time: string, times: RuleTimes): string | undefined {
  const picked = minuteOfDay(time)
  const on = minuteOfDay(times.on_work_time)
  const off = minuteOfDay(times.off_work_time)
  switch (field) {
    case 'on_work_time':
      return picked > off ? '上班时间不能大于下班时间' : undefined
    case 'on_work_start_time':
      return picked >= on ? '最晚在上班时间前一分钟打卡' : undefined
    case 'on_work_end_time':
    case 'off_work_start_time':
      // Both fields must lie strictly between the two times: with 09:00 and 18:00, 09:01 to 17:59
      // pass.
      if (picked <= on) return '最晚在上班时间后一分钟打卡'
      return picked >= off ? '最早在下班时间前一分钟打卡' : undefined
    case 'off_work_time':
      return picked < on ? '下班时间不能小于上班时间' : undefined
    case 'off_work_end_time':
      return picked <= off ? '最早在下班时间后一分钟打卡' : undefined
    case 'break_start_time':
      return picked < on ? '最早在上班时间后一分钟休息' : undefined
    case 'break_end_time':
      if (picked <= minuteOfDay(times.break_start_time)) return '最早在休息开始时间后一分钟结束'
      return picked >= off ? '最晚结束时间不能超过下班时间' : undefined
  }
}
