import { expect, test } from 'vitest'
import type { SpecGroup } from '@/store/records/products'
import type { SkuRow } from './sku-rows'
import { generatedRows, groupFault } from './spec-groups'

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

test('the SKUs of a renamed value stay themselves, and one that takes its former name gets new ones', () => {
  const [colours, sizes] = [group('颜色', '红', '蓝'), group('尺寸', '大', '小')]
  const stored = rowsOf([colours, sizes]).map((row, place) => ({ ...row, id: place + 1 }))
  const idsOf = (rows: SkuRow[]) => rows.map(({ id }) => id)
  const renamed = generatedRows([{ ...group('颜色', '大红', '蓝'), former: colours.value }, sizes], stored)
  expect(idsOf(renamed)).toEqual([1, 2, 3, 4])
  const withRed = generatedRows([group('颜色', '大红', '蓝', '红'), sizes], [...renamed, ...stored])
  expect(idsOf(withRed)).toEqual([1, 2, 3, 4, undefined, undefined])
})

test.each([
  [[group('', '红')], '请正确填写规格信息'],
  [[group('颜色', '红', '', '')], '请正确填写规格信息'],
  [[group('颜色', '红'), group('尺寸', '大'), group('颜色', '蓝')], '请正确填写规格组'],
  [[group('颜色', '红', '蓝', '红')], '请正确填写规格组'],
  [[group('里', '红', '红 '), group('外', '红')], false],
])('%j is answered with %s', (groups, fault) => expect(groupFault(groups)).toBe(fault))
