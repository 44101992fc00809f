/*
 * Opens a page with one query text per row and checks what `useQuery` makes of it. A plain value
 * sets both the kind and the fallback, whereas a function reads the text itself and gives
 * `undefined` for NaN.
 */
import { expect, test } from 'vitest'
import { useQuery } from './query'
import { openTestPage } from './test-page'

test.each<[unknown, string | undefined, unknown]>([
  ['a', 'A#B & 1', 'A#B & 1'],
  ['a', undefined, 'a'],
  [1, '0', 0],
  [1, '', 1],
  [1, '12ab', 1],
  [false, 'true', true],
  [false, 'false', false],
  [[], '[1,2]', [1, 2]],
  [[], '{"a":1}', []],
  [{ id: 0 }, '{"id":', { id: 0 }],
  [{ id: 0 }, 'null', { id: 0 }],
  [Number, '7', 7],
  [Number, '', undefined],
  [Number, 'x', undefined],
])('declared as %o, %j is read as %j', (wanted, text, value) => {
  const [query] = openTestPage(() => useQuery({ name: wanted }), text === undefined ? {} : { name: text })
  expect(query.name).toEqual(value)
})
