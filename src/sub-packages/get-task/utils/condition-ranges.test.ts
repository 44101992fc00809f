/*
 * Checks how typed amounts are shown and how a range is made ready for saving.
 */
import { expect, test } from 'vitest'
import { blankRange, rangeToSave, shownAmount } from './condition-ranges'

// Old separators are dropped before new ones are set: `1,23,4.` becomes 1234, and its point alone
// brings the two decimals.
test.each([
  ['12.5', '12.50'],
  ['12.50', '12.50'],
  ['1234567', '1,234,567'],
  ['1,234,567', '1,234,567'],
  ['1,23,4.', '1,234.00'],
  ['', '0'],
  [49999.99, '49,999.99'],
])('the amount %j reads %j when its field is left', (typed, shown) => {
  expect(shownAmount(typed)).toBe(shown)
})

test.each([
  ['amounts lose their separators', true, { max: '50,000' }, { min: 0, max: 50000 }],
  ['a loaded amount stays', true, { min: 0.5, max: '1,200.50' }, { min: 0.5, max: 1200.5 }],
  ['days go as typed, also reversed', false, { min: '7', max: 3 }, { min: '7', max: 3 }],
])('%s, and blanks become 0', (_, isAmount, typed, sent) => {
  // The `id` is there to prove that only the five listed fields are sent.
  const range = { ...blankRange(), id: 4, follower_integral: '5', ...typed }
  expect(rangeToSave(range, isAmount)).toEqual({
    ...sent,
    founder_integral: 0,
    follower_integral: '5',
    collaborator_integral: 0,
  })
})
