/*
 * Checks the calendar arithmetic on written days at its edges: months that begin or end inside a
 * week, Sundays, leap years and the turn of a year.
 */
import { expect, test } from 'vitest'
import { addDays, addMonths, weekOf, weeksOfMonth } from './weeks'

// May 2022 begins on a Sunday and ends on a Tuesday, so it touches six weeks, while February 2021
// fills exactly four.
test.each([
  ['2022-08-17', '2022-08-01', '2022-09-04', 5],
  ['2022-05-31', '2022-04-25', '2022-06-05', 6],
  ['2021-02-01', '2021-02-01', '2021-02-28', 4],
  ['2016-02-10', '2016-02-01', '2016-03-06', 5],
  ['2027-01-01', '2026-12-28', '2027-01-31', 5],
])('the month of %s runs from Monday %s to Sunday %s', (day, first, last, rows) => {
  const weeks = weeksOfMonth(day)
  expect([weeks[0]![0], weeks.at(-1)![6], weeks.length]).toEqual([first, last, rows])
})

test('a Sunday ends its week', () => {
  expect(weekOf('2022-06-05')[0]).toBe('2022-05-30')
})

test('the day before the 1st is the last of the month before', () => {
  expect(addDays('2024-03-01', -1)).toBe('2024-02-29')
})

// The 31st falls back to the last day of a shorter month instead of running over into March.
test.each([
  ['2024-01-31', 1, '2024-02-29'],
  ['2025-03-31', -1, '2025-02-28'],
  ['2025-01-15', -1, '2024-12-15'],
])('from %s, %d months lead to %s', (day, count, expected) => expect(addMonths(day, count)).toBe(expected))
