/*
 * Checks how full a ring is, how amounts are written, and how rows are matched with the places of
 * the rings.
 */
import { expect, test } from 'vitest'
import { correctProgress, filterTotal, targetRings } from './target-rings'

// The scale ends at 120 per cent: 60 * 100 / 120 = 50, and 150 would give 125 but stops at 100.
// What is not a number counts as 0.
test.each([
  [60, 50],
  [120, 100],
  [150, 100],
  ['30', 25],
  [undefined, 0],
  ['--', 0],
])('%s per cent of a target fills %s of the ring', (percent, value) => {
  expect(correctProgress(percent)).toBe(value)
})

test.each([
  [9999, '9,999'],
  [10000, '1万'],
  [12000, '1.2万'],
  ['12345', '1.23万'],
  [0, '0'],
])('%s is written as %s', (amount, text) => {
  expect(filterTotal(amount)).toBe(text)
})

test('three rings have their places; team and own rings can be drawn at once', () => {
  const row = { obj_name: '签单数', total: 12345, target_total: 9999, percent: 60, unit: '单', rank: 1 }
  // Four rows go in and three rings come out. At a width of 375 the first measures 0.1466 * 2 *
  // 375 = 109.95, rounded up to 110.
  const rings = targetRings([row, row, { ...row, unit: undefined as unknown as string }, row], 375, true)
  expect(rings.map(ring => [ring.canvasId, ring.progressWidth])).toEqual([
    ['billTeam', 110],
    ['saleTeam', 140],
    ['paymentCollectionTeam', 110],
  ])
  expect(rings.map(({ done, target }) => `${done}${target}`)).toEqual([
    '完成1.23万单目标9,999单',
    '完成1.23万单目标9,999单',
    '完成1.23万目标9,999',
  ])
  expect(targetRings([row], 0, false)[0]).toMatchObject({ canvasId: 'bill', progressWidth: 110 })
})
