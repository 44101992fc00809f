/*
 * Runs two pure functions through tables of cases: which contract takes the next money, and how a
 * share is rounded.
 */
import { expect, test } from 'vitest'
import { firstToCollect, roundedShare } from './receivables'

test.each([
  ['a terminated contract is passed over', ['8 5000.00', '6 20000.00'], 1],
  ['so is one that is paid up', ['7 0.00', '5 0.01', '5 9.00'], 1],
  ['a finished one may still be owed', ['7 10.00'], 0],
  ['none is in force', ['1 9.00', '2 9.00', '3 9.00', '4 9.00'], undefined],
  ['there are none', [], undefined],
])('money goes to the first open contract: %s', (_, rows, position) => {
  // A row is a status digit, a space and what is still owed: '8 5000.00' gives status 8 and
  // 5000.00.
  const contracts = rows.map((row, at) => ({ at, status: Number(row[0]), unreceivables: row.slice(2) }))
  expect(firstToCollect(contracts)?.at).toBe(position)
})

// 1.45 of 1000.00 is 145 * 10000 / 100000 = 14.5, rounded to 15, hence 0.15.
test.each([
  ['20000.00', '30000.00', 66.67],
  ['1.45', '1000.00', 0.15],
  ['300.00', '300.00', 100],
  ['0.00', '0.00', 0],
])('%s of %s is %d per cent', (receivables, money, share) => {
  expect(roundedShare({ receivables, money })).toBe(share)
})
