/*
 * Checks the grouping of referrers by letter and the messages for a new referrer's name and
 * number.
 */
import { expect, test } from 'vitest'
import type { ReferrerRecord } from '@/store/records/sources'
import { byInitial, referrerFault } from './referrers'

test('letters stand from A to #, their referrers as they came; an unknown letter is left out', () => {
  // The ids are the positions, so the 'a' is id 3, which must be missing below.
  const referrers = ['B', '#', 'A', 'a', 'B'].map((initials, id) => ({ id, initials }) as ReferrerRecord)
  expect(byInitial(referrers).map(group => [group.letter, ...group.referrers.map(({ id }) => id)])).toEqual([
    ['A', 2],
    ['B', 0, 4],
    ['#', 1],
  ])
})

// '1350000' is the shortest number that passes: a 1 and six digits.
test.each([
  ['', '', '未填写姓名和手机号'],
  ['', '2', '姓名不能为空'],
  ['安然', '', '手机号不能为空'],
  ['安然', '135000', '请输入正确的手机号'],
  ['安然', '23500000000', '请输入正确的手机号'],
  ['安然', '1350000x', '请输入正确的手机号'],
  ['安然', '1350000', undefined],
  ['安然', '13500000000', undefined],
])('a referrer %j with the number %j: %s', (name, phone, fault) => {
  expect(referrerFault(name, phone)).toBe(fault)
})
