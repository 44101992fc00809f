/*
 * Pins the border between June and July, and steps that cross into the year before or after.
 */
import { expect, test } from 'vitest'
import { halfYearOf } from './half-years'

test.each([
  [6, 0, 2026, 1],
  [7, 0, 2026, 7],
  [5, -1, 2025, 7],
  [5, 1, 2026, 7],
  [12, -1, 2026, 1],
  [12, 1, 2027, 1],
])('from month %d of 2026, %d steps lead to %d from month %d', (month, steps, year, firstMonth) =>
  expect(halfYearOf(2026, month, steps)).toEqual({ year, firstMonth }),
)
