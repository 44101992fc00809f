/*
 * Checks where a new search lands in a history that is short or full, and that a repeated text
 * changes nothing.
 */
import { expect, test } from 'vitest'
import { withSearch } from './order-search'

/**
 * One letter makes one entry, so 'ABCDEFGH' is a full history of eight.
 */
const historyOf = (names: string) => [...names].map(name => ({ name, index: 0 }))

test.each([
  ['ABC', 'X', 'ABCX'],
  ['ABCDEFGH', 'X', 'XBCDEFGH'],
  ['XBCDEFGH', 'Y', 'YBCDEFGH'],
])('the history %s with a search for %s is %s', (before, name, after) =>
  expect(withSearch(historyOf(before), { name, index: 0 })).toEqual(historyOf(after)),
)

test('a text that is searched for again keeps its first kind', () =>
  expect(withSearch(historyOf('AB'), { name: 'B', index: 2 })).toEqual(historyOf('AB')))
