import { refuse } from '../frame/api'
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

/** What has happened can't lie ahead. The time is a day, with or without a time of day. */
export function checkNotAhead(time: string, now: Date, name: string): void {
  if (time.slice(0, 10) > day(now)) throw refuse(`${name}不能晚于今天`)
}

/** A period of the chooser, or two days, which go before it. */
export const periodFields = { time_type: read.whole(0, 12).or(0), time_range: read.period() }

export function inPeriod({ time_type, time_range }: read.Input<typeof periodFields>, now: Date) {
  const period = time_range ?? periodOf(time_type, now)
  return (time: string): boolean => within(time, period)
}

/** What a period code means. Each card of the app numbers its periods in its own way. */
type PeriodCodes = Record<number, (now: Date) => Period>

const calendar = (type: number) => (now: Date) => periodOf(type, now)!

/** So many days that end with today. */
export const lastDays =
  (count: number) =>
  (now: Date): Period => [day(daysFrom(now, 1 - count)), day(now)]

const recent = {
  1: calendar(PeriodType.today),
  2: calendar(PeriodType.yesterday),
  3: calendar(PeriodType.week),
}

export const periodCodes = {
  customerDistribution: { ...recent, 4: calendar(PeriodType.month) },
  customerTrend: { 1: lastDays(7), 2: lastDays(30) },
  clueRanking: { ...recent, 5: calendar(PeriodType.month) },
  /** Of leads and of targets. */
  trend: { 11: lastDays(7), 10: lastDays(30) },
  pointsRanking: {
    ...recent,
    4: calendar(PeriodType.lastWeek),
    5: calendar(PeriodType.month),
    6: calendar(PeriodType.lastMonth),
  },
  pointsTrend: { 7: lastDays(7), 30: lastDays(30) },
} satisfies Record<string, PeriodCodes>

/** The field that carries one of these codes; it is empty for a range of the user's own. */
export const periodCode = (codes: PeriodCodes) => read.entryOf(codes).called('时间范围').optional()

/** The period of the code, or without one the range; with neither the last 30 days. */
export const chosenPeriod = (code: PeriodCodes[number] | undefined, range: Period | undefined, now: Date) =>
  code?.(now) ?? range ?? lastDays(30)(now)

/** The days of a month, which is written "yyyy-MM". */
export const monthPeriod = (month: string): Period =>
  periodOf(PeriodType.month, new Date(`${month}-01T00:00`))!

export const monthOf = (date: Date): string => day(date).slice(0, 7)

const LONGEST_TREND_DAYS = 3 * 366

/** Every day of the period, for a trend. */
export function daysOf([from, to]: Period): string[] {
  const days: string[] = []
  for (let date = new Date(`${from}T12:00`); day(date) <= to; date = daysFrom(date, 1))
    if (days.push(day(date)) > LONGEST_TREND_DAYS) throw refuse('时间范围不能超过三年')
  return days
}
