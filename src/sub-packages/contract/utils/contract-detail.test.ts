/*
 * Checks the collected share of a contract and the reading of typed amounts.
 */
import { expect, test } from 'vitest'
import { collectedShare, readAmount } from './contract-detail'

// Shares are cut, not rounded: 2000000 of 3000000 cents gives 6666 hundredths, so 66.66.
test.each([
  ['30000.00', '20000.00', 66.66],
  ['30000.00', '29999.99', 99.99],
  ['1.00', '0.29', 29],
  ['880.00', '880.00', 100],
  ['0.00', '0.00', 0],
])('of %s, %s collected is %s per cent', (money, receivables, share) => {
  expect(collectedShare({ money, receivables })).toBe(share)
})

// Commas of both widths are dropped; a third decimal makes the text invalid.
test.each([
  ['1,000', '1000'],
  [' 1，000.50 ', '1000.5'],
  ['.5', '0.5'],
  ['', ''],
  ['0.00', ''],
  ['一千', undefined],
  ['100元', undefined],
  ['-5', undefined],
  ['1e3', undefined],
  ['0.001', undefined],
])('the typed text "%s" is read as %j', (typed, amount) => {
  expect(readAmount(typed)).toBe(amount)
})
