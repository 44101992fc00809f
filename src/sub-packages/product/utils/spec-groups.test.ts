/*
 * Checks how SKU rows are made from groups of spec values and which stored rows survive an edit.
 * Cases run groups through `generatedRows`, at times twice with ids added between, and compare
 * names or ids: a kept id means the same SKU, undefined a new one. The last table covers the texts
 * by which `groupFault` turns groups down.
 */
import { expect, test } from 'vitest'
import type { SpecGroup } from '@/store/records/products'
import { newSkuRow } from './sku-rows'
import { generatedRows, groupFault, newGroupRow } from './spec-groups'

const rowsOf = (groups: SpecGroup[]) => generatedRows(groups, [])
const group = (name: string, ...value: string[]) => ({ name, value })

test.each([
  [[group('颜色', '红', '蓝')], ['颜色:红', '颜色:蓝']],
  [
    [group('颜色', '红', '蓝'), group('尺寸', '大', '小')],
    ['颜色:红;尺寸:大', '颜色:红;尺寸:小', '颜色:蓝;尺寸:大', '颜色:蓝;尺寸:小'],
  ],
  [[group('颜色', '红'), group('尺寸')], []],
])('%j gives the SKUs %j', (groups, names) => expect(rowsOf(groups).map(row => row.sku_name)).toEqual(names))

test('values may hold the signs by which a name is joined', () => {
  expect(rowsOf([group('比例', '16:9;宽')])[0]!.sku_data).toEqual([{ name: '比例', value: '16:9;宽' }])
})

// In the last case 大红 has neither a place nor a successor, so the stored rows 1 and 2 count again
// and match 红, giving 3, 4, 1, 2.
test.each([
  ['the other value stays', ['大红', '蓝'], ['大红', '蓝'], [1, 2, 3, 4]],
  [
    'another value takes the former name',
    ['大红', '蓝', '红'],
    ['大红', '蓝'],
    [1, 2, 3, 4, undefined, undefined],
  ],
  ['the other one gets the former name', ['大红', '红'], ['大红', '蓝'], [1, 2, 3, 4]],
  ['the former name is entered anew', ['蓝', '红'], ['蓝'], [3, 4, 1, 2]],
])('the SKUs of a renamed value stay themselves when %s', (_, value, former, ids) => {
  const [colours, sizes] = [group('颜色', '红', '蓝'), group('尺寸', '大', '小')]
  // Ids start at 1 because a row with a falsy id counts as unsaved and is never dropped as a
  // double.
  const stored = rowsOf([colours, sizes]).map((row, place) => ({ ...row, id: place + 1 }))
  const renamed = generatedRows([{ ...group('颜色', '大红', '蓝'), former: colours.value }, sizes], stored)
  // Both lists carry the same ids. The renamed rows must come first, since a later double is
  // dropped when an earlier one still has a place.
  const rows = generatedRows([{ ...colours, value, former }, sizes], [...renamed, ...stored])
  expect(rows.map(({ id }) => id)).toEqual(ids)
})

// With 大, 小 turned into 小, 特大, position alone would make 大 become 小. As 小 was there before, SKU 2
// keeps it and 特大 starts anew.
test.each([
  [
    ['小', '大'],
    ['小', '中', '大'],
    [1, undefined, 2, 3, undefined, 4],
  ],
  [
    ['大', '小'],
    ['小', '特大'],
    [2, undefined, 4, undefined],
  ],
])('beside a renamed colour, SKUs keep to their sizes when %j become %j', (former, value, ids) => {
  const colours = ['红', '蓝']
  const stored = rowsOf([group('颜色', ...colours), group('尺寸', ...former)])
  const changed = [
    { ...group('颜色', '大红', '蓝'), former: colours },
    { ...group('尺寸', ...value), former },
  ]
  const rows = generatedRows(
    changed,
    stored.map((row, place) => ({ ...row, id: place + 1 })),
  )
  expect(rows.map(({ id }) => id)).toEqual(ids)
})

test('SKUs without spec values belong to none of a new group', () => {
  const named = { ...newSkuRow({ sku_name: '大桶' }), id: 5, sku_data: [{ name: '', value: '' }] }
  const rows = generatedRows([{ ...newGroupRow(), ...group('颜色', '红', '蓝') }], [named])
  expect(rows.map(({ id }) => id)).toEqual([undefined, undefined])
})

test.each([
  [[group('', '红')], '请正确填写规格信息'],
  [[group('颜色', '红', '', '')], '请正确填写规格信息'],
  [[group('颜色', '红'), group('尺寸', '大'), group('颜色', '蓝')], '请正确填写规格组'],
  [[group('颜色', '红', '蓝', '红')], '请正确填写规格组'],
  [[group('里', '红', '红 '), group('外', '红')], false],
])('%j is answered with %s', (groups, fault) => expect(groupFault(groups)).toBe(fault))
