/*
 * Checks the sums in cents for a dealer who has used 2,500 of a credit line of 10,000 and holds a
 * pre-deposit of 800.
 */
import { expect, test } from 'vitest'
import { centsText, creditLineAfter, depositAfter, fundsOf } from './funds'

const funds = fundsOf({ credit_line: '10000.00', used_credit_line: '2500.00', pre_deposit: '800.00' })

test('what a dealer can spend is his pre-deposit and his free credit', () => {
  expect([funds.freeCredit, funds.total].map(centsText)).toEqual(['7,500.00', '8,300.00'])
  expect(centsText(fundsOf().total)).toBe('0.00')
})

// Adding 3,000 leaves 800 + 3,000 - 2,500 = 1,300. A deduction ignores the used credit, and an
// empty amount counts as 0.
test.each([
  [1, '', '10,000.00', '-1,700.00'],
  [1, '3000', '13,000.00', '1,300.00'],
  [2, '', '10,000.00', '800.00'],
  [2, '799.9', '9,200.10', '0.10'],
] as const)(
  'a change of kind %i by "%s" gives a credit line of %s or a pre-deposit of %s',
  (type, amount, line, deposit) => {
    expect(centsText(creditLineAfter(funds, { type, amount }))).toBe(line)
    expect(centsText(depositAfter(funds, { type, amount }))).toBe(deposit)
  },
)
