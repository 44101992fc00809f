import { reactive } from 'vue'
import type { RecordForm } from '@/flows/record'
import type { ProductCartEntry, ProductDetail, ProductUnit } from '@/store/records/products'
import { basicFields, blankProduct, editedProduct, type EditedProduct } from './edited-product'
import { memberRows } from './members'

// The rules of the combination editor.

export const blankCombination = (): EditedProduct => ({
  ...blankProduct(),
  create_type: 2,
  is_sales: 1,
  sales_type: 1,
  terminal_b: 2,
  terminal_c: 2,
})

export const isMissingPrice = (typed: string): boolean => typed === '' || typed === '0.00'

/** A stored combination in its form, where zeros stand as empty rows and a disabled unit has to be chosen anew. */
export function editedCombination(stored: ProductDetail, enabledUnits: ProductUnit[]): EditedProduct {
  const product = editedProduct(stored, 2)
  const sku = product.sku_list[0]!
  for (const price of ['dealer_price', 'sales_price', 'market_price'] as const)
    if (isMissingPrice(sku[price])) sku[price] = ''
  return {
    ...product,
    goods_unit: enabledUnits.find(({ id }) => id === stored.goods_unit_id)?.name ?? '',
    delivery_time: stored.delivery_time ? product.delivery_time : '',
  }
}

/** What the first step hands to the second. The description is too long for an address: that step reads it itself. */
export function handOver(product: RecordForm<EditedProduct>, members: ProductCartEntry[]) {
  const { id, is_sales, attribute, photo_urls, video_path, video_url } = product.form
  return {
    ...{ id, is_sales, attribute, photo_urls, video_path, video_url },
    /** What it saves. */
    fields: { ...product.changes(basicFields), goods_combination: memberRows(members) },
  }
}

/** The second step tells the first here, by its `draftKey`, that the new combination has been saved. */
export const addedDrafts = reactive(new Set<number>())

export type HandOver = ReturnType<typeof handOver>
