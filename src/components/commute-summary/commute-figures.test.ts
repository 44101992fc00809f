/*
 * Checks the share and the fault counts with the gaps and the numbers in strings that the figures
 * allow for.
 */
import { expect, test } from 'vitest'
import { faultCounts, totalsOf, type CommuteStat } from './commute-figures'

test.each<[object, number]>([
  [{ normal_count: 18, abnormal_count: 2 }, 90],
  [{ normal_total: '6', abnormal_total: '2' }, 75],
  [{ normal_total: 10, abnormal_total: 0 }, 100],
  [{ normal_total: 0, abnormal_total: 0 }, 0],
  [{}, 0],
])('the normal share of %o is %d', (stat, share) => expect(totalsOf(stat as CommuteStat).share).toBe(share))

// A day leaves out 旷工 and 地点异常 when they are zero and drops all minutes; a month lists all five.
test.each<['day' | 'month', object, string]>([
  ['day', { late_count: null, position_abnormal_count: '0' }, '迟到0 早退0 缺卡0'],
  ['day', { late_count: 1, late_minute: 9, position_abnormal_count: 3 }, '迟到1 早退0 缺卡0 地点异常3'],
  ['day', { not_working_count: 26, not_working_minute: 480 }, '迟到0 早退0 旷工26 缺卡0'],
  ['month', { late_count: '2', late_minute: 31 }, '迟到2/31 早退0 旷工0 缺卡0 地点异常0'],
])('the counts of a %s with %o', (period, stat, expected) => {
  const counts = faultCounts(stat as CommuteStat, period)
  const words = counts.map(({ name, count, minutes }) => `${name}${count}${minutes ? `/${minutes}` : ''}`)
  expect(words.join(' ')).toBe(expected)
})
