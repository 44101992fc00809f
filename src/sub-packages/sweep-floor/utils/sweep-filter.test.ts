/*
 * Checks the messages for a faulty range of days and the query that a filter turns into.
 */
import { expect, test } from 'vitest'
import { CUSTOM_PERIOD, filterQuery, noFilter, rangeFault } from './sweep-filter'

test.each([
  ['', '', undefined],
  ['', '2026-03-02', '请选择开始时间'],
  ['2026-03-02', '', '请选择结束时间'],
  ['2026-03-02', '2026-02-28', '开始时间不能大于结束时间'],
  ['2026-03-02', '2026-03-02', undefined],
])('the range from "%s" to "%s": %s', (start, end, fault) => expect(rangeFault({ start, end })).toBe(fault))

// The comparison skips undefined keys, so {} stands for a query that narrows nothing. A custom
// period without days asks for nothing, and its code isn't sent either.
test.each([
  [{}, {}],
  [{ regionIds: [310000, 0, 0] }, { regionIds: '310000,0,0' }],
  [
    { community: { id: 81, name: '花园小区' }, status: 3, period: 5 },
    { communityId: 81, status: 3, timeType: 5 },
  ],
  [{ period: CUSTOM_PERIOD }, {}],
  [{ period: CUSTOM_PERIOD, start: '2026-03-01', end: '2026-03-02' }, { timeRange: '2026-03-01,2026-03-02' }],
])('%j asks for %j', (chosen, query) => expect(filterQuery({ ...noFilter(), ...chosen })).toEqual(query))
