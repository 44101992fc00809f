/*
 * Names the time fields of the commute rule and checks the order of its times before a save. The
 * checks run in turn and the first broken one gives its message; `undefined` means that none of
 * them objects.
 */
import { RuleSwitch } from './attendance-codes'
import { minuteOfDay } from './dates'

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

/** The times of the commute rule. Each is "HH:mm", or empty while it isn't set. */
export type RuleTimes = Record<TimeField, string>

/** Why the rule can't be saved with these times. */
export function saveRefusal(rule: RuleTimes & { break_type: number }): string | undefined {
  // Equal times pass. An empty time counts as 00:00, and a shift from 22:00 to 06:00 is refused,
  // as 1320 > 360.
  const isLater = (one: TimeField, other: TimeField) => minuteOfDay(rule[one]) > minuteOfDay(rule[other])
  const isOffWork = (field: TimeField) => isLater('on_work_time', field) || isLater(field, 'off_work_time')

  if (isLater('on_work_time', 'off_work_time')) return '上班时间不能大于下班时间'
  if (isLater('on_work_start_time', 'off_work_time')) return '上班可打卡开始时间不能大于下班时间'
  if (isLater('on_work_start_time', 'on_work_end_time')) return '上班可打卡开始时间不能大于上班可打卡结束时间'
  if (isLater('on_work_end_time', 'off_work_time')) return '上班可打卡结束时间不能大于下班时间'
  // Break times left over from a break that is switched off must not block the save.
  if (rule.break_type !== RuleSwitch.on) return undefined
  if (isOffWork('break_start_time')) return '休息开始时间应在工作时间内'
  if (isLater('break_start_time', 'break_end_time')) return '休息结束时间应大于休息开始时间'
  if (isOffWork('break_end_time')) return '休息结束时间应在工作时间内'
  return undefined
}
