/*
 * Tests the checks of the single-product form and the making of SKUs from spec groups. `stored`
 * builds a product that passes the first step, so each case names only what it changes.
 */
import { describe, expect, test } from 'vitest'
import { blankProduct, type EditedProduct } from './edited-product'
import { combinedSkus, firstStepFault, specsFault } from './single-rules'
import { newSkuRow, type SkuRow } from './sku-rows'

const sku = newSkuRow
/**
 * `fields` is spread last, so `id: undefined` turns the stored product into one being created.
 */
const stored = (fields: Partial<EditedProduct>): EditedProduct => ({
  ...blankProduct(),
  ...{ id: 1, name: '刷子', goods_unit: '个', goods_type: '五金', is_sales: 1, sales_type: 1, terminal_b: 1 },
  sku_list: [sku({ dealer_price: '5' })],
  ...fields,
})
const priced = (dealer_price: string) => ({ sku_list: [sku({ dealer_price })] })

// Where two things are wrong, the earlier check answers. A stored price passes through `Number`
// first, so '.5' becomes '0.5' and is accepted; a new product's price is tested as typed and must
// begin with a digit, which '12.' does.
test.each<[Partial<EditedProduct>, string | undefined]>([
  [{}, undefined],
  [{ sales_type: undefined, name: '' }, '销售类型为必填'],
  [{ goods_type: '' }, '请输入名称,单位,分类'],
  [{ specs: 2, sku_list: [] }, '请填写产品规格'],
  [{ delivery_time: '.5' }, '请正确输入预计发货天数'],
  [{ delivery_time: '.5', sales_type: 3 }, undefined],
  [priced('-1'), '请正确输入B端供应价类型'],
  [priced('.5'), undefined],
  [{ ...priced('.5'), id: undefined }, '请正确输入B端供应价类型'],
  [{ ...priced('12.'), id: undefined }, undefined],
  [{ ...priced(''), terminal_b: 0 }, undefined],
  [{ ...priced(''), is_sales: 2 }, undefined],
  [{ terminal_c: 1 }, '请正确输入C端供应价类型'],
  [{ sku_list: [sku({ dealer_price: '5', photo_url: 'blob:1' })] }, '规格图还没有上传成功，请重试或删除'],
])('the first step, case %#: %j', (fields, fault) => {
  expect(firstStepFault(stored(fields))).toBe(fault)
})

test('every spec needs its prices, and its cost only where that can be typed', () => {
  const rows = [sku(), sku({ dealer_price: '5', cost_price: '3' })]
  expect(specsFault(stored({ sku_list: rows }))).toBe('请输入成本价和B端供应价')
  // The first row still has no cost: that passes for a stored product, but not for the same rows
  // without an id.
  rows[0]!.dealer_price = '4'
  expect(specsFault(stored({ sku_list: rows }))).toBeUndefined()
  expect(specsFault(stored({ sku_list: rows, id: undefined }))).toBe('请输入成本价')
})

describe('SKUs of spec groups', () => {
  const colours = (name: string, ...value: string[]) => [{ name, value }]
  // 红 gets id 1 and 蓝 id 2, which the tests below look for.
  const known = combinedSkus(colours('颜色', '红', '蓝'), []).map((row, place) => ({ ...row, id: place + 1 }))
  const idsOf = (rows: SkuRow[]) => rows.map(({ id, sku_name }) => [sku_name, id])

  test('stay themselves while their combination survives', () => {
    expect(idsOf(combinedSkus(colours('颜色', '绿', '蓝'), known))).toEqual([
      ['颜色:绿', undefined],
      ['颜色:蓝', 2],
    ])
    // The group has a new name, yet 红 keeps id 1 and its data takes the new name.
    expect(combinedSkus(colours('色号', '红'), known)).toMatchObject([
      { id: 1, sku_data: [{ name: '色号', value: '红' }] },
    ])
  })

  test('are none while a group has no value', () => {
    expect(combinedSkus([...colours('颜色', '红'), ...colours('尺寸')], known)).toEqual([])
    expect(combinedSkus([], known)).toEqual([])
  })

  test('keep a value with a colon whole in their name only', () => {
    // The value is cut at its first colon, so '1:2' leaves '1' in `sku_data`.
    expect(combinedSkus(colours('比例', '1:2'), [])).toMatchObject([
      { sku_name: '比例:1:2', sku_data: [{ value: '1' }] },
    ])
  })
})
