/*
 * Checks the hours left today and the labels and dates of the 42 days on offer.
 */
import { expect, test } from 'vitest'
import { reminderDays } from './reminder-times'

// Hour 14 cuts the first 14 entries, "01:00" to "14:00", which leaves 10 from "15:00" on.
test.each([
  [0, '01:00', 24],
  [14, '15:00', 10],
  [23, '24:00', 1],
])('at %i:30 today begins with %s', (hour, first, count) => {
  const [today, tomorrow] = reminderDays(new Date(2026, 11, 15, hour, 30))
  expect([today!.label, today!.hours[0], today!.hours.length]).toEqual(['今天', first, count])
  expect(tomorrow!.hours).toHaveLength(24)
})

// Position 0 is today, 1 to 29 are the next days and 30 to 41 the firsts of months. From 31
// January, 1 March therefore appears twice, at 29 and 30.
test.each([
  [new Date(2026, 0, 31), 1, '2月1日 明天', '2026-02-01'],
  [new Date(2026, 0, 31), 2, '2月2日 后天', '2026-02-02'],
  [new Date(2026, 0, 31), 29, '3月1日 周日', '2026-03-01'],
  [new Date(2026, 0, 31), 30, '2026年03月01日', '2026-03-01'],
  [new Date(2026, 0, 31), 41, '2027年02月01日', '2027-02-01'],
  [new Date(2026, 11, 15), 41, '2028年01月01日', '2028-01-01'],
])('from %s, position %i is %s', (now, position, label, date) => {
  const days = reminderDays(now)
  expect(days).toHaveLength(42)
  expect(days[position]).toMatchObject({ label, date })
})
