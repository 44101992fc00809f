import { day, daysFrom } from '../frame/time'

// Periods by the numbers of the period chooser.
const today = 1
const yesterday = 2
const week = 3
const lastWeek = 4
const month = 5
const lastMonth = 6
const quarter = 7
const lastQuarter = 8
const year = 9
const lastYear = 12

/** The first and the last day of a period, as texts that compare with times; nothing for no period. */
export function periodOf(type: number, range: string, now: Date): [from: string, to: string] | undefined {
  const [start, end] = range.split(',')
  if (start && end) return [start, end]
  const [y, m] = [now.getFullYear(), now.getMonth()]
  const monday = daysFrom(now, -((now.getDay() + 6) % 7))
  const firstOfQuarter = m - (m % 3)
  const days = (from: Date, to: Date): [string, string] => [day(from), day(to)]
  const months = (from: number, count: number) => days(new Date(y, from, 1), new Date(y, from + count, 0))
  switch (type) {
    case today:
      return days(now, now)
    case yesterday:
      return days(daysFrom(now, -1), daysFrom(now, -1))
    case week:
      return days(monday, daysFrom(monday, 6))
    case lastWeek:
      return days(daysFrom(monday, -7), daysFrom(monday, -1))
    case month:
      return months(m, 1)
    case lastMonth:
      return months(m - 1, 1)
    case quarter:
      return months(firstOfQuarter, 3)
    case lastQuarter:
      return months(firstOfQuarter - 3, 3)
    case year:
      return months(0, 12)
    case lastYear:
      return months(-12, 12)
    default:
      return undefined
  }
}

export const within = (time: string, period?: [from: string, to: string]): boolean =>
  !period || (time.slice(0, 10) >= period[0] && time.slice(0, 10) <= period[1])
