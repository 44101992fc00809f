/*
 * Checks the wallet helpers on plain values: totals, the size of long amounts, valid input and the
 * limit of a deduction.
 */
import { expect, test } from 'vitest'
import { exceedsBalance, isCoinAmount, sizeStep, walletList } from './wallets'

// The totals stand as exclusive, purchase, sum; in the last row one balance is missing, so the sum
// is missing too.
test.each([
  [{ activity_pre_deposit: '100.5', pre_deposit: '20' }, ['100.50', '20.00', '120.50']],
  [{ activity_pre_deposit: '0.10', pre_deposit: '0.20' }, ['0.10', '0.20', '0.30']],
  [{ pre_deposit: '0' }, [undefined, '0.00', undefined]],
])('the wallets of %o', (dealer, totals) =>
  expect(walletList(dealer).map(({ total }) => total)).toEqual(totals),
)

test('long amounts are written smaller, from a million on', () =>
  expect(['999999.99', '1000000.00', '10000000.00', '100000000.00'].map(sizeStep)).toEqual([0, 1, 2, 3]))

// `Number` would read '1e3' as 1000, yet it is refused as not plainly written.
test('coins are a plain number above 0', () =>
  expect(['', '0', '-1', 'abc', '1e3', '.', '0.5', '12'].filter(isCoinAmount)).toEqual(['0.5', '12']))

// Wallet 1 is measured against 800.00 and wallet 2 against 100.00; the exact balance may still be
// deducted.
test.each([
  ['800', 1, false],
  ['800.01', 1, true],
  ['90', 2, false],
  ['800', 2, true],
] as const)('deducting %s from wallet %i is too much: %s', (coins, wallet, isTooMuch) => {
  const dealer = { id: 6, name: '甲', pre_deposit: '800.00', activity_pre_deposit: '100.00' }
  expect(exceedsBalance(coins, dealer, wallet)).toBe(isTooMuch)
})
