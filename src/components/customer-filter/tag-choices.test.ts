/*
 * Checks the rebuilding of an id list when one chip is turned. Each row lays a partial filter over
 * the empty one and compares the whole result, so a change to another field fails too.
 */
import { expect, test } from 'vitest'
import { noTags, type TagFilter } from './filters'
import { withTurned, type TagGroup } from './tag-choices'

const group = (field: keyof TagFilter, ...ids: number[]): TagGroup => ({
  title: field,
  field,
  tags: ids.map(id => ({ id, name: `标签${id}` })),
})
/**
 * The chips put 11 before 1, so the expected "11,1" shows chip order, not numeric order.
 */
const groups = [group('source_ids', 1, 11), group('tag_ids', 11, 1), group('tag_ids', 21)]

test.each<[string, Partial<TagFilter>, keyof TagFilter, number, Partial<TagFilter>]>([
  ['ids follow the chips, over all groups', { tag_ids: '21' }, 'tag_ids', 11, { tag_ids: '11,21' }],
  ['1 is no part of 11', { tag_ids: '11' }, 'tag_ids', 1, { tag_ids: '11,1' }],
  ['a second tap takes the id out', { tag_ids: '11' }, 'tag_ids', 11, {}],
  ['a source may have the id of a tag', { tag_ids: '1' }, 'source_ids', 1, { tag_ids: '1', source_ids: '1' }],
  ['a tag that is gone is dropped', { tag_ids: '99' }, 'tag_ids', 21, { tag_ids: '21' }],
])('%s', (_, before, field, id, after) => {
  expect(withTurned({ ...noTags, ...before }, groups, field, id)).toEqual({ ...noTags, ...after })
})
