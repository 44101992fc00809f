/*
 * Pins which fault is reported for a list of intervals, and how typed amounts are tidied.
 */
import { expect, test } from 'vitest'
import { intervalFault, tidyAmount } from './intervals'

test.each([
  ['0-1,000 1,000-2,000', undefined],
  ['0-1,000 999-2,000', '第2组的开始区间不能小于第1组结束区间，请重新输入'],
  ['500-100', '第1组的开始区间不能大于结束区间，请重新输入'],
  ['0-5 6-', '请完善第2组的结束区间值'],
  ['-5', '请完善第1组开始区间值'],
])('the intervals %s: %s', (text, fault) => {
  // "6-" splits into "6" and an empty end, "-5" into an empty start and "5"; so the cases can show
  // unfinished rows.
  const rows = text.split(' ').map(row => row.split('-'))
  expect(intervalFault(rows.map(([min_money = '', max_money = '']) => ({ min_money, max_money })))).toBe(
    fault,
  )
})

test('a field that is left shows a whole amount', () => {
  expect(['1500', '', '12.7', '一千', '-3', '1e30'].map(tidyAmount)).toEqual([
    '1,500',
    '0',
    '12',
    '0',
    '0',
    '0',
  ])
})
