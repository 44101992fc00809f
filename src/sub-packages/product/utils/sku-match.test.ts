/*
 * Tests finding a SKU by the digest of its chosen values.
 */
import { expect, test } from 'vitest'
import type { MemberProduct } from '@/store/records/products'
import { matchingSku, type ChosenValues } from './sku-match'

const paint = {
  sku_unit_data: [
    { name: '颜色', value: ['红', '蓝'] },
    { name: '尺寸', value: ['S', 'M'] },
  ],
  // The digest of "红-M" in UTF-8.
  sku_list: [{ id: 7, md5_key: '8a431bfe57808b2e803460a01e6f95b0' }],
} as MemberProduct

// The first choice reads 红-M in group order; 蓝-M has no SKU, and a missing group finds nothing.
test.each<[ChosenValues, number | undefined]>([
  [{ 1: 1, 0: 0 }, 7],
  [{ 0: 1, 1: 1 }, undefined],
  [{ 1: 1 }, undefined],
])('the choice %o finds SKU %s', (chosen, id) => expect(matchingSku(paint, chosen)?.id).toBe(id))
