/*
 * Checks which picker decides the comparison.
 */
import { expect, test } from 'vitest'
import { isComparing } from './period-chooser'

const picker = (...multipleCheckList: string[]) => ({ multiple: true, multipleCheckList })

// A later picker without several choices is passed over, and the label must match as a whole, not
// as part of a longer one.
test.each([
  [undefined, false],
  [[picker('排名对比'), { multiple: false }], true],
  [[picker('积分排名对比')], false],
  [[picker('排名对比'), picker()], false],
])('the pickers %j compare rankings: %s', (pickerList, compares) => {
  expect(isComparing({ pickerList })).toBe(compares)
})
