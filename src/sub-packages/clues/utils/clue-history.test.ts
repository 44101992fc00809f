/*
 * Checks how a lead's log entries are grouped under days.
 */
import { expect, test } from 'vitest'
import { byDay } from './clue-history'

test('entries stand under their day, and the same date of another year is another day', () => {
  // The last time shares month and day with the first two but not the year, so grouping by '12-26'
  // alone would merge all three.
  const times = ['2026-12-26 09:12:00', '2026-12-26 08:40:59', '2026-11-26 10:00:00', '2025-12-26 07:00:00']
  const days = byDay(times.map(created_at => ({ created_at })))
  expect(
    days.map(day => [day.createdMonth, day.createdDay, ...day.list.map(entry => entry.createTime)]),
  ).toEqual([
    ['12', '26', '09:12', '08:40'],
    ['11', '26', '10:00'],
    ['12', '26', '07:00'],
  ])
})
