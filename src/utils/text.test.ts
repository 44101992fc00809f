/*
 * Tables of small cases pin down the text helpers and the character diff at their edges: exact
 * width, blanks, unescaped values.
 */
import { expect, test } from 'vitest'
import { diffChars } from './diff'
import { getParamsStr, isNull, maxTextOverflow } from './text'

// The dots don't count towards the width: in the last row 一 reaches 4 and 二 would make 6, so the
// cut falls before 二.
test.each([
  ['一二三四五六', 10, '一二三四五...'],
  ['一二三四五', 10, '一二三四五'],
  ['ab一二', 4, 'ab一...'],
])('%s in %i is %s', (text, width, shown) => expect(maxTextOverflow(text, width)).toBe(shown))

test('a query text leaves out nothing and escapes nothing', () =>
  expect(getParamsStr({ a: 0, b: null, c: [1], d: 'x&y' })).toBe('a=&b=&c=[1]&d=x&y'))

test.each([
  ['', true],
  ['   ', true],
  [' a ', false],
  ['\t', false],
])('"%s" is blank: %s', (text, blank) => expect(isNull(text)).toBe(blank))

const marks = { '@': '%##%', ' ': '&nbsp;' }
test.each([
  ['同意', '同意@', 'added', '@', '同意%##%'],
  ['同意@张三 ', '同意@张三', 'removed', ' ', '同意@张三 '],
  ['ab', 'ab', '', '', 'ab'],
  ['请看', '请 @看', 'added', ' @', '请 @看'],
  ['abcd', 'xbcdy', 'added', 'y', 'axbcdy'],
])('"%s" to "%s"', (before, after, type, value, replaceStr) => {
  const found = diffChars(before, after, marks)
  expect(found).toMatchObject({ type, value, replaceStr })
  // Without its added parts a diff must spell the old text, without its removed parts the new one.
  const side = (mark: 'added' | 'removed') =>
    found.diff
      .filter(part => !part[mark])
      .map(part => part.value)
      .join('')
  expect([side('added'), side('removed')]).toEqual([before, after])
})

test('a difference is the shortest one', () => {
  const { diff } = diffChars('ABCABBA', 'CBABAC')
  const changed = diff.filter(part => part.added || part.removed).map(part => part.value)
  // The longest common subsequence has 4 characters, so 7 + 6 - 2 * 4 = 5 change.
  expect(changed.join('')).toHaveLength(5)
})
