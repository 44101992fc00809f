import * as read from '../frame/read'
import type { Period } from '../frame/read'
import { day, daysFrom } from '../frame/time'

/** The periods of the period chooser. */
export const PeriodType = {
  today: 1,
  yesterday: 2,
  week: 3,
  lastWeek: 4,
  month: 5,
  lastMonth: 6,
  quarter: 7,
  lastQuarter: 8,
  year: 9,
  lastYear: 12,
} as const

/** The days of a `PeriodType`; nothing for any other number. */
export function periodOf(type: number, now: Date): Period | undefined {
  const [y, m] = [now.getFullYear(), now.getMonth()]
  const monday = daysFrom(now, -((now.getDay() + 6) % 7))
  const firstOfQuarter = m - (m % 3)
  const days = (from: Date, to: Date): Period => [day(from), day(to)]
  const months = (from: number, count: number) => days(new Date(y, from, 1), new Date(y, from + count, 0))
  switch (type) {
    case PeriodType.today:
      return days(now, now)
    case PeriodType.yesterday:
      return days(daysFrom(now, -1), daysFrom(now, -1))
    case PeriodType.week:
      return days(monday, daysFrom(monday, 6))
    case PeriodType.lastWeek:
      return days(daysFrom(monday, -7), daysFrom(monday, -1))
    case PeriodType.month:
      return months(m, 1)
    case PeriodType.lastMonth:
      return months(m - 1, 1)
    case PeriodType.quarter:
      return months(firstOfQuarter, 3)
    case PeriodType.lastQuarter:
      return months(firstOfQuarter - 3, 3)
    case PeriodType.year:
      return months(0, 12)
    case PeriodType.lastYear:
      return months(-12, 12)
    default:
      return undefined
  }
}

/** Without a period every time counts; one that ends before it starts holds none. */
export const within = (time: string, period?: Period): boolean =>
  !period || (time.slice(0, 10) >= period[0] && time.slice(0, 10) <= period[1])

/** A period of the chooser, or two days, which go before it. */
export const periodFields = { time_type: read.whole(0, 12).or(0), time_range: read.period() }

export function inPeriod({ time_type, time_range }: read.Input<typeof periodFields>, now: Date) {
  const period = time_range ?? periodOf(time_type, now)
  return (time: string): boolean => within(time, period)
}
