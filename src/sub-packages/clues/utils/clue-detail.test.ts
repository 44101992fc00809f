/*
 * Checks which rows a lead's information shows, in which order, and in which states and lists the
 * lead can be edited.
 */
import { expect, test } from 'vitest'
import type { ClueDetail } from '@/store/records/clues'
import { informationRows, isEditable } from './clue-detail'

const clue = {
  name: '陈一',
  phone: '',
  source_name: '推荐官',
  updated_at: '2020-01-02 03:04:05',
} as ClueDetail
/**
 * Joins title and value; a row without a value is trimmed to its title, as '微信' is below.
 */
const shown = (changes: Partial<ClueDetail>, isStore = false) =>
  informationRows({ ...clue, ...changes }, isStore).map(({ title, value }) =>
    `${title} ${value ?? ''}`.trim(),
  )

test('a store is not told the type, and who brought the lead follows the source', () => {
  expect(shown({}).slice(0, 5)).toEqual(['线索类型', '客户 陈一', '微信', '线索来源 推荐官', '地址'])
  // With a `source_rel_id`, a row titled with the source's own name is added right after the
  // source.
  const referred = shown({ phone: '13900000101', source_rel_id: 4, source_rel_name: '白一' }, true)
  expect(referred.slice(0, 4)).toEqual(['客户 陈一/13900000101', '微信', '线索来源 推荐官', '推荐官 白一'])
  expect(referred.at(-1)).toBe('最后更新时间 2020-01-02 03:04')
})

// A missing `can_edit` forbids nothing, only 0 does; status 3 or 4 and lists 3 and 5 refuse even
// without it.
test.each([
  [{ status: 2 }, 1, true],
  [{ status: 2 }, 8, true],
  [{ status: 1 }, 2, true],
  [{ status: 2, can_edit: 1 }, 2, true],
  [{ status: 2, can_edit: 0 }, 2, false],
  [{ status: 2 }, 3, false],
  [{ status: 2 }, 5, false],
  [{ status: 3 }, 1, false],
  [{ status: 4 }, 2, false],
])('%j in list %i can be edited: %s', (lead, listType, expected) => {
  expect(isEditable(lead, listType)).toBe(expected)
})
