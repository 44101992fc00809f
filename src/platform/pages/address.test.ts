/*
 * Checks that query values survive being written into an address and read back, and how
 * false-like, structured and unescaped ones come out.
 */
import { expect, test } from 'vitest'
import { addressText, parseAddress, queryText, withQuery } from './address'

// `%E4%BD` is half a character: written as `%25E4%25BD`, it is decoded once and comes back
// unchanged.
test.each(['a&b=c', '100%', '#/pages/x?id=1', '上海 浦东', 'a+b', '', '%E4%BD', '"{}"'])(
  'the value %j arrives as it was given',
  value => {
    const url = withQuery('/pages/a', queryText({ value, other: 1 }))
    expect(parseAddress(url)).toEqual({ path: '/pages/a', query: { value, other: '1' } })
    expect(parseAddress(addressText(parseAddress(url)))).toEqual(parseAddress(url))
  },
)

test('values are written as the opened page expects them', () => {
  const data = { type: 2, none: 0, no: false, empty: '', ids: [1, 2], is: true, missing: undefined }
  expect(parseAddress(`/p?${queryText(data)}`).query).toEqual({
    type: '2',
    none: '',
    no: '',
    empty: '',
    ids: '[1,2]',
    is: 'true',
    missing: '',
  })
})

// `50%` makes `decodeURIComponent` throw, so the raw text is kept; the empty pair in `&&` is
// skipped.
test('an address that was never escaped is taken as it stands', () => {
  expect(parseAddress('pages/a?name=50%&flag&&id=7')).toEqual({
    path: '/pages/a',
    query: { name: '50%', flag: '', id: '7' },
  })
})
