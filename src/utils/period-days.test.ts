/*
 * Gives `setFilterDate` a fixed today and compares the days it returns.
 */
import { expect, test } from 'vitest'
import { setFilterDate } from './period-days'

test.each([
  ['本周', '2024-03-10', ['2024-03-04', '2024-03-10']],
  ['上周', '2024-03-04', ['2024-02-26', '2024-03-03']],
  ['上月', '2024-01-31', ['2023-12-01', '2023-12-31']],
  ['上月', '2024-03-31', ['2024-02-01', '2024-02-29']],
  ['昨日', '2024-01-01', ['2023-12-31']],
  ['近7天', '2024-01-01', undefined],
])('%s on %s', (name, today, days) => {
  // Without a zone this is local time, so `getDate()` gives the row's own day.
  expect(setFilterDate(name, new Date(`${today}T00:30`))).toEqual(days)
})
