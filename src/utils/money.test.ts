/*
 * Checks the way from yuan to whole cents and back, above all where binary fractions are inexact:
 * 1.005 * 100 falls just short of 100.5, yet must give 101.
 */
import { expect, test } from 'vitest'
import { filterMoneys, fromCents, multiplyCents, sumMoney, toCents, type Amount } from './money'

test.each<[Amount, number, string]>([
  ['1234.5', 123450, '1,234.50'],
  [1.005, 101, '1.01'],
  [-1.005, -101, '-1.01'],
  ['99999999999.99', 9999999999999, '99,999,999,999.99'],
  [1100.1 - 1000 - 100.1, 0, '0.00'],
  [null, 0, '0.00'],
  ['.', 0, '0.00'],
])('%s yuan are %s cents, shown as %s', (amount, cents, shown) => {
  expect(toCents(amount)).toBe(cents)
  expect(filterMoneys(amount)).toBe(shown)
})

test('sums and products are exact to the cent', () => {
  // In cents: 10 + 20 + 0 + 0 - 100 = -70.
  expect(sumMoney([0.1, '0.2', null, '', -1])).toBe('-0.70')
  expect(sumMoney([])).toBe('0.00')
  expect(fromCents(multiplyCents(toCents('1.00'), 1.005))).toBe('1.01')
})
