/*
 * Checks on which status tab a list opens, and what the tabs show before and after their counts
 * arrive.
 */
import { expect, test } from 'vitest'
import { openingStatus, statusTabs } from './clue-lists'

// List 1 has no tab for pooled leads, so a pooled lead seen last falls back to 2.
test.each([
  ['no lead seen', 1, undefined, 2],
  ['the related leads begin with the pooled', 5, undefined, 1],
  ['a converted lead seen', 1, { status: 3 }, 3],
  ['an invalid lead seen', 5, { status: 4 }, 4],
  ['a pooled lead seen', 1, { status: 1 }, 2],
])('opening tab: %s', (_, listType, lastSeen, status) => {
  expect(openingStatus(listType, lastSeen)).toBe(status)
})

test('a count that the server leaves out is 0, one that has not arrived is not', () => {
  // List 5 has four tabs, list 1 three.
  expect(statusTabs(5, { pool_total: 4 }).map(tab => tab.num)).toEqual([4, 0, 0, 0])
  expect(statusTabs(1).map(tab => tab.num)).toEqual(['--', '--', '--'])
})
