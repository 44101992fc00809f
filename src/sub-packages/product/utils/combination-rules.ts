import type { ProductDetail, ProductUnit } from '@/store/records/products'
import { blankProduct, editedProduct, type EditedProduct } from './edited-product'

// The rules of the older combination editor.

export const blankCombination = (): EditedProduct => ({
  ...blankProduct(),
  create_type: 2,
  is_sales: 1,
  sales_type: 1,
  sales_status: 1,
  terminal_b: 2,
})

export const isMissingPrice = (typed: string): boolean => typed === '' || typed === '0.00'

/** A stored combination in its form, where zeros stand as empty rows and a disabled unit has to be chosen anew. */
export function editedCombination(stored: ProductDetail, enabledUnits?: ProductUnit[]): EditedProduct {
  const product = editedProduct(stored)
  const sku = product.sku_list[0]!
  for (const price of ['dealer_price', 'sales_price', 'market_price'] as const)
    if (isMissingPrice(sku[price])) sku[price] = ''
  const hasUnit = !enabledUnits || enabledUnits.some(({ id }) => id === stored.goods_unit_id)
  return {
    ...product,
    goods_unit: hasUnit ? product.goods_unit : '',
    delivery_time: stored.delivery_time ? product.delivery_time : '',
  }
}
