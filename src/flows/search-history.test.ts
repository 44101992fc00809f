/*
 * Checks order, duplicates and blanks in the search history by opening the page anew, so that what
 * was stored counts and not what the first page shows.
 */
import { beforeEach, expect, test } from 'vitest'
import { clearStorage } from '@/utils/storage'
import { useSearchHistory } from './search-history'
import { openTestPage } from './test-page'

const open = (order: 'newestFirst' | 'oldestFirst') => openTestPage(() => useSearchHistory('texts', order))[0]

beforeEach(clearStorage)

test.each([
  ['newestFirst', 'ckjihgfedb'],
  ['oldestFirst', 'abcdefghijk'],
] as const)('%s: the next visit finds each text once, and no blank one', (order, kept) => {
  const history = open(order)
  for (const text of 'abcdefghijk c') history.add(text)
  // With `newestFirst`, the eleventh text pushes "a" out and the repeated "c" moves to the front;
  // the space is skipped.
  expect(open(order).view.list.join('')).toBe(kept)
})

test('typing brings matches forward; only a search keeps that order', () => {
  const history = open('oldestFirst')
  for (const text of ['李二', '小王', '王一', '王']) history.add(text)
  history.rankBy('王')
  expect(open('oldestFirst').view.list[0]).toBe('李二')
  history.add('王')
  // Ranks 0 to 3: equal, begins with it, holds it, no match.
  expect(open('oldestFirst').view.list).toEqual(['王', '王一', '小王', '李二'])
})
