/*
 * Tables of flows and the exact texts that they must give, for the amount, the time and the
 * wallet's balance.
 */
import { expect, test } from 'vitest'
import { bookingTime, signedAmount, walletBalance } from './flow-texts'

// 1.005 has to become 1.01, where plain `toFixed(2)` gives "1.00". A flow without an account type
// counts as outgoing.
test.each([
  [{ account_type: 1, amount: '1000' }, '+1,000.00'],
  [{ account_type: 2, amount: '1.005' }, '-1.01'],
  [{ amount: '8.5' }, '-8.50'],
  [{ account_type: 1, amount: '0' }, '+0.00'],
  [{ account_type: 1 }, ''],
])('the amount of %o reads "%s"', (flow, text) => expect(signedAmount(flow)).toBe(text))

test.each([
  [1, 'audited'],
  [2, 'changed'],
  [5, '---'],
])('a flow of kind %i shows the time "%s"', (type, time) =>
  expect(bookingTime({ type, audit_time: 'audited', account_changes_time: 'changed' })).toBe(time),
)

test.each([
  [1, '采购价钱包余额:20.50'],
  [2, '专享价钱包余额:20.50'],
  [0, ''],
])('a flow of wallet %i shows the balance "%s"', (wallet_type, text) =>
  expect(walletBalance({ wallet_type, balance: '20.50' })).toBe(text),
)
