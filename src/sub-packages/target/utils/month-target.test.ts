/*
 * Checks the rules of a target month: which indicators are open, when values are locked, how they
 * read and are sent, and how saved rows and changes are matched. The clock stands at 15 March
 * 2024, since the locks compare month keys with the current month. Indicators come from one helper
 * with open defaults, so each case spells out only what matters to it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import type { TargetIndicator } from '@/store/records/targets'
import { changeDays } from './change-days'
import {
  averageText,
  entriesOf,
  isAccepted,
  monthKey,
  openIndicators,
  personalLock,
  plainValue,
  shownValue,
  teamLock,
} from './month-target'

vi.mock('@/platform/feedback')
// Months count from 0 in this constructor, so 2 is March. Without fake timers switched on, only
// the date is replaced.
beforeEach(() => void vi.setSystemTime(new Date(2024, 2, 15)))
afterEach(() => void vi.useRealTimers())

const indicator = (id: number, field: string, more: Partial<TargetIndicator> = {}): TargetIndicator => ({
  id,
  field,
  obj_id: '',
  type: 1,
  obj_name: field,
  unit: '',
  status: 1,
  ...more,
})

// The result 2, 1 follows the groups, not the ids. Indicator 3 drops out because its status is 2.
test('the open indicators keep the order of their groups, also with a status sent as text', () => {
  const groups = [
    {
      name: '',
      list: [indicator(2, 'money', { status: '1' as never }), indicator(3, 'paid', { status: 2 })],
    },
    { name: '', list: [indicator(1, 'stage')] },
  ]
  expect(openIndicators(groups).map(({ id }) => id)).toEqual([2, 1])
})

// For the confirmed February both locks apply, and each function answers with the one it tests
// first. Keys are compared as text, which needs two-digit months: "2024-12" sorts after "2024-03",
// but would sort before "2024-3".
test.each([
  [2023, 12, false, '不能修改之前目标', '不能修改之前目标'],
  [2024, 2, true, '不能修改之前目标', '当前目标已确认,个人不允许调整'],
  [2024, 3, true, '当月目标已确定，若修改请联系店长', '当前目标已确认,个人不允许调整'],
  [2024, 3, false, '', ''],
  [2024, 12, false, '', ''],
  [2025, 1, false, '', ''],
])('the locks of %i-%i, confirmed %s, in March 2024', (year, month, isConfirmed, personal, team) => {
  expect(personalLock(monthKey(year, month), true, isConfirmed)).toBe(personal)
  expect(teamLock(monthKey(year, month), isConfirmed)).toBe(team)
})

test('without indicators that is said first', () => {
  expect(personalLock('2023-01', false, true)).toContain('编辑权限已关闭')
})

// A count loses its decimals without rounding. Otherwise the point decides: "5." has one and gets
// two decimals, while 1234 has none and stays whole.
test.each([
  [1234.5, 1, '1,234', '1234'],
  [1234.5, 0, '1,234.50', '1234.50'],
  [1234, 0, '1,234', '1234'],
  ['12000.00', 0, '12,000.00', '12000.00'],
  ['007', 0, '7', '7'],
  ['5.', 0, '5.00', '5.00'],
  ['', 0, '0', '0'],
])('the value %j, count %i, shows as %s and is sent as %s', (value, isCount, shown, plain) => {
  expect([shownValue(value, isCount), plainValue(value, isCount)]).toEqual([shown, plain])
})

// 12500 is divided by 100, rounded to 125 and divided again, giving 1.25. 9999.6 is below the
// limit, so it is cut rather than rounded up to 10,000.
test.each([
  [12500, '1.25万'],
  ['20000', '2万'],
  [9999.6, '9,999'],
  [0, '0'],
])('the average %j reads %s', (value, text) => expect(averageText(value)).toBe(text))

// Both open indicators share field and type, so only `obj_id` tells them apart. The first has no
// row and keeps its own id with 0; the second takes id 71 from its row. The saved money row yields
// no entry.
test('saved values stay with their indicators when others are opened or closed', () => {
  const [visit, measure] = [indicator(4, 'stage', { obj_id: 1 }), indicator(5, 'stage', { obj_id: 2 })]
  const saved = [
    { ...indicator(1, 'money'), id: 70, target_total: 500 },
    { ...measure, id: 71, target_total: '12000.00' },
  ]
  expect(entriesOf([visit, measure], saved)).toMatchObject([
    { id: 4, obj_id: 1, target_total: '0' },
    { id: 71, obj_id: 2, target_total: '12000' },
  ])
})

test('code 0 with another message is no success, and the message is shown', () => {
  expect(isAccepted({ code: 0, msg: '成功', data: null })).toBe(true)
  expect(isAccepted(undefined)).toBe(false)
  expect(isAccepted({ code: 0, msg: '目标已锁定', data: null })).toBe(false)
  expect(showToast).toHaveBeenCalledExactlyOnceWith('目标已锁定')
})

// The same day of two years falls under one heading, placed where it first occurs, so January
// comes second.
test('changes stand under their day of the year, with their texts apart', () => {
  const lines = ['2024-03-02 09:05:00', '2024-01-20 18:00:00', '2023-03-02 08:00:00'].map(created_at => ({
    created_at,
    username: '王一',
    desc: '修改了目标,签单数量：3单',
  }))
  expect(changeDays(lines)).toMatchObject([
    {
      createdMonth: '03',
      createdDay: '02',
      list: [
        { createTime: '09:05', creator: '王一', desc: ['修改了目标', '签单数量：3单'] },
        { createTime: '08:00' },
      ],
    },
    { createdMonth: '01', createdDay: '20' },
  ])
})
