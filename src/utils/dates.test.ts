/*
 * Checks reading and wording of dates against a clock fixed at 10:30 on Wednesday, 15 June 2022,
 * local time. The expected texts depend on that moment.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { formatDate, intervalTime, shortTime, timeStamp, type DateValue } from './dates'

beforeEach(() => {
  // Only `Date` is faked; timers keep running.
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(new Date(2022, 5, 15, 10, 30))
})
afterEach(() => void vi.useRealTimers())

// A missing day becomes the 1st, digits alone are read as milliseconds, and 0 counts as no date.
test.each<[DateValue, string | undefined, string]>([
  ['2022-06-01 08:05:09', undefined, '2022-06-01 08:05:09'],
  ['2022-06-01 08:05:09', 'MM-dd hh:mm', '06-01 08:05'],
  ['2022/6/1', 'yy.M.d', '22.6.1'],
  ['2022-06', 'yyyy-MM-dd', '2022-06-01'],
  [new Date(2022, 0, 2, 23, 4), 'hh:mm:ss', '23:04:00'],
  [new Date(2022, 0, 2).getTime(), 'yyyy-MM-dd', '2022-01-02'],
  [String(new Date(2022, 0, 2).getTime()), 'yyyy-MM-dd', '2022-01-02'],
  [0, undefined, '-'],
  ['', undefined, '-'],
  [null, undefined, '-'],
  ['--', undefined, '--'],
  ['soon', undefined, '-'],
])('%s as %s is %s', (value, format, text) => expect(formatDate(value, format)).toBe(text))

// Days are rounded down: 23.5 hours ahead gives 0 and so answer 1, while half an hour ago gives -1
// and so answer 2.
test.each([
  ['2022-06-15 10:00:00', 2, 'past'],
  ['2022-06-16 10:00:00', 1, 'within a day'],
  ['2022-06-18 10:00:00', 2, 'within days'],
  ['2022-06-25 10:00:00', 0, 'far'],
])('%s is %i away: %s', (time, answer) => expect(intervalTime(time)).toBe(answer))

// The 9th is 6 days back and still a weekday; the 8th is 7 back and becomes a date.
test.each([
  ['', ''],
  ['2022-06-15 09:05:00', '09:05'],
  ['2023-01-01 08:00:00', '08:00'],
  ['2022-06-14 23:59:00', '昨天 '],
  ['2022-06-12 12:00:00', '星期日 '],
  ['2022-06-09 12:00:00', '星期四 '],
  ['2022-06-08 12:00:00', '06/08 '],
  ['2022-05-31 12:00:00', '05/31 '],
  ['2021-12-31 12:00:00', '2021/12/31 '],
])('a message of %s came "%s"', (time, text) => expect(timeStamp(time)).toBe(text))

test('the last day of a month is no yesterday on the first', () => {
  vi.setSystemTime(new Date(2022, 5, 1, 9))
  expect(timeStamp('2022-05-31 20:00:00')).toBe('05/31 ')
})

// A text that is already short comes back unchanged.
test.each([
  ['2022-06-01 08:05:09', '06-01 08:05'],
  ['2021-12-31 23:59:59', '2021-12-31 23:59'],
  ['06-01 08:05', '06-01 08:05'],
  ['2021-12-31 23:59', '2021-12-31 23:59'],
  [undefined, ''],
])('in a list, %s is %s', (time, shown) => expect(shortTime(time)).toBe(shown))
