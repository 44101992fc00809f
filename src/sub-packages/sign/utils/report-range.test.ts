/*
 * Checks rangeRefusal against a fixed today: a range must end before it, and reversed dates are
 * reported ahead of a late end.
 */
import { expect, test } from 'vitest'
import { rangeRefusal } from './report-range'

test.each([
  ['2026-03-14', '2026-03-14', undefined],
  ['2025-12-31', '2026-03-01', undefined],
  ['2026-03-01', '2026-03-15', '只能获取当天之前的报表'],
  ['2026-03-10', '2026-03-09', '结束日期不能早于开始日期'],
  ['2026-03-16', '2026-03-15', '结束日期不能早于开始日期'],
])('on 15 March, %s to %s', (start, end, refusal) =>
  expect(rangeRefusal({ start, end }, '2026-03-15')).toBe(refusal),
)
