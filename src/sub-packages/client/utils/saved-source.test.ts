/*
 * Checks how a customer's saved source ids are matched with the list of sources, and which names
 * come out for both levels.
 */
import { expect, test } from 'vitest'
import { savedSource } from './saved-source'

/**
 * The ids 329 and 39 are absent here, so they stand for deleted tags and sources; 321 exists as a
 * tag under 32 only.
 */
const sources = [
  { id: 0, name: '请选择' },
  { id: 32, name: '线上推广', child: [{ id: 321, name: '短视频', pid: 32 }] },
  { id: 31, name: '自然到店', child: [] },
  { id: 33, name: '老客户介绍', sub_type: 2 },
  { id: 34, name: '推荐官', sub_type: 4 },
  { id: 35, name: '合作伙伴', sub_type: 5 },
]

test.each([
  ['a plain source', 31, 0, '', ['自然到店', undefined, '自然到店']],
  ['a tag below, renamed since', 32, 321, '视频', ['线上推广', '短视频', '短视频']],
  ['a tag below that was deleted', 32, 329, '传单', ['线上推广', undefined, '']],
  ['a customer with the id of a tag', 33, 321, '周甲', ['老客户介绍', '周甲', '周甲']],
  ['a referrer', 34, 7, '刘工', ['推荐官', '刘工', '刘工']],
  ['a partner', 35, 7, '木石（设计师）', ['合作伙伴', '木石（设计师）', '合作伙伴']],
  ['a deleted source', 39, 321, '', undefined],
  ['no source', 0, 0, '', undefined],
])('%s', (_, source_type_id, source_id, source_name, shown) => {
  // Each expectation holds the first level's name, the second's and the single text; undefined
  // means that no source was found.
  const found = savedSource({ source_type_id, source_id, source_name, recommend_name: source_name }, sources)
  expect(found && [found.first.name, found.second?.name, found.text]).toEqual(shown)
})
