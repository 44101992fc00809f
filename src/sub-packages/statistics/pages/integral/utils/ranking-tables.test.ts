/*
 * Checks the cells of the staff ranking and its order after taps on the column heads. The four
 * rows cover rates and rank changes given as text, as numbers and not at all.
 */
import { expect, test } from 'vitest'
import { afterSortTap, cellsOf, Indicator, staffColumns, type PointsTable } from './ranking-tables'

const row = (name: string, complete_ratio: string | number, ranking: string | number) => ({
  user: { id: 1, name },
  integral: 10,
  num: 1,
  complete_ratio,
  ranking,
})
const table: PointsTable = {
  columns: staffColumns([Indicator.rankChange, Indicator.rate, Indicator.points]),
  rows: [row('甲', '50%', '无比对'), row('乙', '100%', -2), row('丙', 12.5, 3), row('丁', '', 0)],
}
/**
 * Place cells carry sort and the others num, so one of the two is the visible content.
 */
const lines = (shown: PointsTable) => cellsOf(shown).map(cells => cells.map(({ sort, num }) => sort ?? num))

test('the staff ranking shows the chosen indicators, with rates and rank changes in words', () => {
  expect(table.columns.map(({ title }) => title)).toEqual(['TOP', '姓名', '积分', '完成率', '积分排名对比'])
  expect(lines(table)).toEqual([
    [1, '甲', 10, '50.00%', '无比对'],
    [2, '乙', 10, '100.00%', '下降2名'],
    [3, '丙', 10, '12.50%', '上升3名'],
    [4, '丁', 10, '', '不变'],
  ])
})

test.each([
  ['rates as numbers', [3], '1乙2甲3丙4丁'],
  ['the other way round at the second tap', [3, 3], '1丁2丙3甲4乙'],
  ['as at first at the third', [3, 3, 3], '1乙2甲3丙4丁'],
  ['rows without a comparison below every change', [4], '1丙2丁3乙4甲'],
  ['largest first again in another column', [3, 4], '1丙2丁3乙4甲'],
  ['equal rows as they stood', [3, 2], '1乙2甲3丙4丁'],
  ['nothing by name', [1], '1甲2乙3丙4丁'],
])('sorts %s', (_, taps, order) => {
  // Each tap works on the table left by the one before. That is why equal points, tapped after the
  // rates, keep the order by rate.
  const sorted = lines(taps.reduce(afterSortTap, table))
  expect(sorted.flatMap(cells => cells.slice(0, 2)).join('')).toBe(order)
})
