/*
 * Checks the three-way merge of what was loaded, what the form holds and what the server has now.
 * The later tests call layOver repeatedly with the same `loaded`, because it notes there what the
 * user has changed, and the next try depends on that.
 */
import { expect, test } from 'vitest'
import { layOver } from './merge'

const sku = (id: number | undefined, price: string, stock: number) => ({ id, price, stock })
/**
 * Options get their ids by place, so 'C' instead of 'A' is an edit of option 1 and not a new
 * option.
 */
const attribute = (attribute_id: number, ...values: string[]) => ({
  attribute_id,
  attribute_options: values.map((value, place) => ({ attribute_option_id: place + 1, value })),
})

// Each row gives the loaded record, the form, the server's present record and the expected merge.
// In the row of those added by both, 8 stands at place 1 on the server and is put in there,
// between 5 and 7.
test.each([
  [
    'a field',
    { name: '锁', remark: '' },
    { name: '指纹锁', remark: '' },
    { name: '锁', remark: '新' },
    { name: '指纹锁', remark: '新' },
  ],
  [
    'a record in a list',
    { list: [sku(1, '10', 5), sku(2, '20', 5)] },
    { list: [sku(1, '12', 5), sku(2, '20', 5)] },
    { list: [sku(1, '10', 3), sku(2, '25', 5), sku(3, '30', 1)] },
    { list: [sku(1, '12', 3), sku(2, '25', 5), sku(3, '30', 1)] },
  ],
  [
    'a value of an attribute',
    { attribute: [attribute(1, 'A', 'B')] },
    { attribute: [attribute(1, 'C', 'B')] },
    { attribute: [attribute(1, 'A', 'D')] },
    { attribute: [attribute(1, 'C', 'D')] },
  ],
  [
    'a removed and a new record',
    { list: [sku(1, '10', 5), sku(2, '20', 5)] },
    { list: [sku(2, '20', 5), sku(undefined, '9', 1)] },
    { list: [sku(1, '10', 3), sku(2, '20', 4)] },
    { list: [sku(2, '20', 4), sku(undefined, '9', 1)] },
  ],
  [
    'whoever was added, also by both,',
    { list: [] },
    { list: [{ id: 5 }, { id: 7 }] },
    { list: [{ id: 7 }, { id: 8 }] },
    { list: [{ id: 5 }, { id: 8 }, { id: 7 }] },
  ],
  ['a list of ids', { ids: [1, 2] }, { ids: [2] }, { ids: [1, 2, 3] }, { ids: [2] }],
  [
    'a map',
    { field: { a: '1', b: '' } },
    { field: { a: '2', b: '' } },
    { field: { a: '1', b: 'x' } },
    { field: { a: '2', b: 'x' } },
  ],
])('%s that was changed is laid over what others have saved', (_, loaded, form, now, merged) => {
  expect(layOver<object>(form, loaded, now)).toEqual(merged)
})

test("a new record of mine stands beside a colleague's; one that came since my first try may be my own", () => {
  const [loaded, form] = [{ list: [{ id: 5 }] }, { list: [{ id: 5 }, { name: '大' }] }]
  const now = { list: [{ id: 5 }, { id: 7, name: '小' }] }
  const merged = { list: [{ id: 5 }, { id: 7, name: '小' }, { name: '大' }] }
  expect(layOver<object>(form, loaded, now)).toEqual(merged)
  // The first try noted the ids 5 and 7 in `loaded`. Since 8 isn't among them, it may be the
  // user's own 大 and is left out, or 大 would be there twice.
  const arrived = { list: [...now.list, { id: 8, name: '大' }] }
  expect(layOver<object>(form, loaded, arrived)).toEqual(merged)
  expect(layOver<object>(form, loaded, now)).toEqual(merged)
})

test.each([
  ['a name', { name: '锁' }, { name: '指纹锁' }],
  ['one who was added', { list: [{ id: 5 }] }, { list: [{ id: 5 }, { id: 7 }] }],
  ['one who was removed', { list: [{ id: 5 }, { id: 7 }] }, { list: [{ id: 5 }] }],
])('%s and taken back after a save whose reply was lost is a change too', (_, first, second) => {
  for (const arrived of [true, false]) {
    // layOver alters `loaded`, so each round needs its own copy of the table's record.
    const loaded = structuredClone(first)
    expect(layOver<object>(second, loaded, first)).toEqual(second)
    const now = arrived ? second : first
    expect(layOver<object>(second, loaded, now)).toEqual(second)
    // The first try deleted the name from `loaded`, so 锁 still counts as a change and replaces a
    // 指纹锁 that did arrive.
    expect(layOver<object>(first, loaded, now)).toEqual(first)
  }
})
