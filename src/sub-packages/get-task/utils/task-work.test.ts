/*
 * Checks which page belongs to a task id, comparing only the last path segment with its query;
 * `undefined` means no page.
 */
import { expect, test } from 'vitest'
import { workPageOf } from './task-work'

test.each([
  [1, 'sweep-floor-list'],
  [2, 'clues-new?type=1'],
  [5, 'clues'],
  [6, 'my-contract'],
  [7, 'collection-list'],
  [8, undefined],
  [12, undefined],
  [13, 'clues'],
])('the work of task %i is done on %s', (id, page) => {
  expect(workPageOf(id)?.split('/').at(-1)).toBe(page)
})
