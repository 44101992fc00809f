// @vitest-environment node
import { expect, test } from 'vitest'
import { compareNames, initialOf } from './initials'

// 曾小琴 gets its Z from the table of surnames, which is asked before the collator.
test.each(
  Object.entries({
    安然: 'A',
    白雪: 'B',
    吴四: 'W',
    左岸: 'Z',
    曾小琴: 'Z',
    kevin: 'K',
    '8栋': '#',
    '': '#',
  }),
)('"%s" is listed under %s', (name, letter) => expect(initialOf(name)).toBe(letter))

// 曾小琴 and 左岸 share Z, so pinyin decides between them.
test('names stand in the order of their letters', () =>
  expect(['曾小琴', '陈晨', 'kevin', '8栋', '左岸'].sort(compareNames)).toEqual([
    '8栋',
    '陈晨',
    'kevin',
    '曾小琴',
    '左岸',
  ]))
