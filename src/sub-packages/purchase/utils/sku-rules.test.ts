/*
 * Holds checkQuantities to its answers for entered quantities, and refusalToast to its words for a
 * missed minimum. One base product has a shared minimum of 10, the other a minimum for each SKU;
 * the cases spread changes over them.
 */
import { expect, test } from 'vitest'
import { checkQuantities, refusalToast } from './sku-rules'

/**
 * Only a left-out stock means no limit; a stock of 0 passed in would still be checked.
 */
const sku = (name: string, purchase_num: number, stock?: number) => ({
  name,
  purchase_num,
  stock: stock ?? 0,
  is_check_stock: stock === undefined ? 2 : 1,
})
const byProduct = { purchase_type: 1, purchase_num: 10, sku_list: [sku('A', 99, 4), sku('B', 99)] }
const bySku = { purchase_type: 2, purchase_num: 99, sku_list: [sku('A', 5), sku('B', 2), sku('C', 5, 3)] }

// With bySku, C can't be bought at all: 3 is within its stock but under its minimum of 5, and 5
// exceeds the stock.
test.each([
  [byProduct, [4, 6], ['A4', 'B6']],
  [byProduct, [0, 10], ['B10']],
  [byProduct, [5, 6], 'productStock'],
  [byProduct, [3, 5], 'productMinimum'],
  [byProduct, [0, 0], 'noQuantity'],
  [{ ...byProduct, sku_list: [] }, [], 'noQuantity'],
  [{ ...byProduct, purchase_type: 0 }, [4, 6], undefined],
  [bySku, [0, 2], ['B2']],
  [bySku, [4, 2], 'skuLimits'],
  [bySku, [0, 0, 3], 'skuLimits'],
  [bySku, [0, 0, 5], 'skuLimits'],
  [{ ...bySku, sku_list: [{ ...sku('A', 1), is_check_stock: 0 }] }, [3], 'noQuantity'],
])('quantities are held against minimum and stock (case %#)', (product, counts, expected) => {
  const outcome = checkQuantities(product, counts)
  expect(Array.isArray(outcome) ? outcome.map(({ sku, count }) => sku.name + count) : outcome).toEqual(
    expected,
  )
})

test.each([
  ['buyNow', '起购数量未达到10'],
  ['cartFromDetail', '请添加购买数量并且大于或等于起批数量'],
  ['cartFromList', '请填写购买数量'],
  ['buyAgain', '请填写购买数量'],
] as const)('a missed minimum is told in the words of its button: %s', (purpose, text) => {
  expect(refusalToast('productMinimum', purpose, 10).text).toBe(text)
})
