/*
 * Checks the total weight and the saved rows on one cart, in which only the first member is
 * enabled.
 */
import { expect, test } from 'vitest'
import type { ProductCartEntry } from '@/store/records/products'
import { memberRows, totalWeight } from './members'

const skus = [
  { id: 11, weight: '9.00' },
  { id: 12, weight: '0.10' },
]
const cart = [
  {
    addProducts: { id: 1, status: 1, dealer_price: '5.00', weight: '9.00', sku_list: skus },
    selectSkuId: 12,
    number: 1,
  },
  { addProducts: { id: 2, status: 2, weight: '0.10' }, selectSkuId: 21, number: 2 },
  { addProducts: { id: 3, status: 2, weight: '' }, selectSkuId: 31, number: 1 },
] as ProductCartEntry[]

test('every member weighs as its chosen SKU, as often as it is counted', () => {
  // 0.10 × 1 + 0.10 × 2 + 0 for the blank weight; unrounded, the sum would be 0.30000000000000004.
  // The 9.00 belongs to the product and another SKU.
  expect(totalWeight(cart)).toBe(0.3)
})

test('disabled members are not saved', () => {
  expect(memberRows(cart)).toEqual([{ payment: '5.00', goods_count: 1, goods_id: 1, goods_sku_id: 12 }])
})
