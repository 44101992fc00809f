import type { CommuteRule } from '@/store/records/attendance'
import { RuleSwitch } from '@/utils/attendance-codes'
import { twoDigits } from '@/utils/dates'

/** The days as the server numbers them, in the order of the week. */
export const weekDays = [1, 2, 3, 4, 5, 6, 0].map((id, index) => ({ id, name: '一二三四五六日'[index]! }))

export const workDaysOf = (week: CommuteRule['select_week']): number[] =>
  typeof week === 'string' ? week.split(',').filter(Boolean).map(Number) : week.map(Number)

/** "周一至周三,周五,": the times follow it directly. */
export function workDaysInWords(days: readonly number[]): string {
  const isWorked = (index: number) => days.some(day => day === weekDays[index]?.id)
  return weekDays
    .map(({ name }, index) => {
      if (!isWorked(index)) return ''
      if (!isWorked(index + 1)) return `周${name},`
      return isWorked(index - 1) ? '' : `周${name}至`
    })
    .join('')
}

export const withoutSeconds = (time?: string | null): string => (time ?? '').slice(0, 5)

export const timeFields = [
  'on_work_time',
  'on_work_start_time',
  'on_work_end_time',
  'off_work_time',
  'off_work_start_time',
  'off_work_end_time',
  'break_start_time',
  'break_end_time',
] as const

export type TimeField = (typeof timeFields)[number]

/** Each is "HH:mm", or empty while it isn't set. */
export type RuleTimes = Record<TimeField, string>

export const timesOf = (rule: Partial<RuleTimes>) =>
  Object.fromEntries(timeFields.map(field => [field, withoutSeconds(rule[field])])) as RuleTimes

const LAST_MINUTE = 24 * 60 - 1

/** A time that isn't set counts as 0. */
const minuteOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5))
const startOfHour = (minute: number) => minute - (minute % 60)
const endOfHour = (minute: number) => startOfHour(minute) + 59

function timeAt(minute: number): string {
  const ofDay = Math.min(Math.max(minute, 0), LAST_MINUTE)
  return `${twoDigits(Math.floor(ofDay / 60))}:${twoDigits(ofDay % 60)}`
}

/** Why the rule can't be saved with these times. */
export function saveRefusal(rule: RuleTimes & { break_type: number }): string | undefined {
  const isLater = (one: TimeField, other: TimeField) => minuteOf(rule[one]) > minuteOf(rule[other])
  const isOffWork = (field: TimeField) => isLater('on_work_time', field) || isLater(field, 'off_work_time')

  if (isLater('on_work_time', 'off_work_time')) return '上班时间不能大于下班时间'
  if (isLater('on_work_start_time', 'off_work_time')) return '上班可打卡开始时间不能大于下班时间'
  if (isLater('on_work_start_time', 'on_work_end_time')) return '上班可打卡开始时间不能大于上班可打卡结束时间'
  if (isLater('on_work_end_time', 'off_work_time')) return '上班可打卡结束时间不能大于下班时间'
  if (rule.break_type !== RuleSwitch.on) return undefined
  if (isOffWork('break_start_time')) return '休息开始时间应在工作时间内'
  if (isLater('break_start_time', 'break_end_time')) return '休息结束时间应大于休息开始时间'
  if (isOffWork('break_end_time')) return '休息结束时间应在工作时间内'
  return undefined
}

/** What has to be set before the field's picker opens. */
export function openingRefusal(field: TimeField, times: RuleTimes): string | undefined {
  const needsWorkingHours = field === 'off_work_start_time' || field === 'break_start_time'
  if (needsWorkingHours && !(times.on_work_time && times.off_work_time)) return '请先设置上班时间和下班时间'
  if (field === 'break_end_time' && !times.break_start_time) return '请先设置开始休息时间'
  return undefined
}

/** The first and the last time that the field's picker offers. A time that isn't set bounds nothing. */
export function pickerBounds(field: TimeField, times: RuleTimes): [earliest: string, latest: string] {
  const on = minuteOf(times.on_work_time)
  const off = minuteOf(times.off_work_time)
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
    break_end_time: [startOfHour(minuteOf(times.break_start_time)), hourOfLeaving],
  }
  const [earliest, latest] = bounds[field]
  // The break may begin after a working day that has been shortened since; wheels can't be empty.
  return [timeAt(earliest), timeAt(Math.max(earliest, latest))]
}

/** Why the field can't take the picked time. */
export function pickRefusal(field: TimeField, time: string, times: RuleTimes): string | undefined {
  const picked = minuteOf(time)
  const on = minuteOf(times.on_work_time)
  const off = minuteOf(times.off_work_time)
  switch (field) {
    case 'on_work_time':
      return picked > off ? '上班时间不能大于下班时间' : undefined
    case 'on_work_start_time':
      return picked >= on ? '最晚在上班时间前一分钟打卡' : undefined
    case 'on_work_end_time':
    case 'off_work_start_time':
      if (picked <= on) return '最晚在上班时间后一分钟打卡'
      return picked >= off ? '最早在下班时间前一分钟打卡' : undefined
    case 'off_work_time':
      return picked < on ? '下班时间不能小于上班时间' : undefined
    case 'off_work_end_time':
      return picked <= off ? '最早在下班时间后一分钟打卡' : undefined
    case 'break_start_time':
      return picked < on ? '最早在上班时间后一分钟休息' : undefined
    case 'break_end_time':
      if (picked <= minuteOf(times.break_start_time)) return '最早在休息开始时间后一分钟结束'
      return picked >= off ? '最晚结束时间不能超过下班时间' : undefined
  }
}
