/*
 * Turns SKU ids and piece counts into checked choices, and choices into order items, and moves
 * pieces between a SKU's stock and an item. A choice from `offeredChoice` goes through
 * `orderable`, which merges and checks a whole order, and then through `itemFor`. Checking a
 * choice takes nothing from the stock; only `reserve` does, and the item's `holds_stock` tells
 * `release` whether there is anything to give back.
 */
import { PurchaseType } from '../../src/utils/purchase-codes'
import { refuse } from '../frame/api'
import type { Database, Row } from '../frame/database'
import { groupsOf } from './lists'
import { offeredProduct } from './product-offers'
import { orderItems, piecesOf, type OrderItem } from './orders'
import { skus, YES, type Product, type Sku } from './products'

// What can be ordered, and how much of it.

export const MAX_PIECES = 99_999

/** So many pieces of a SKU. */
export interface Choice {
  product: Product
  sku: Sku
  goods_count: number
}

export function offeredChoice(db: Database, buyer: Row, goods_sku_id: number, goods_count: number): Choice {
  const sku = skus(db).get(goods_sku_id)
  const product = offeredProduct(db, sku?.goods_id, buyer)
  // The product is looked up before this test because the refusal quotes its name.
  if (!sku || sku.retired) throw refuse(`“${product.name}”的规格已变更，请重新选择`)
  return { product, sku, goods_count }
}

function checkStock({ is_check_stock, stock }: Sku, goods_count: number, name: string): void {
  // The last piece may be ordered: with a stock of 5, a count of 5 passes and 6 is refused.
  if (is_check_stock === YES && goods_count > stock) throw refuse(`${name}库存不足，仅剩${stock}件`)
}

/** The limits that a SKU has by itself. */
export function checkCount({ product, sku, goods_count }: Choice): void {
  const name = `“${product.name} ${sku.name}”`
  if (goods_count > MAX_PIECES) throw refuse(`${name}一次最多订购${MAX_PIECES}件`)
  checkStock(sku, goods_count, name)
  // A minimum per product can't be judged from one SKU, so `orderable` checks that one.
  if (product.purchase_type === PurchaseType.bySku && goods_count < sku.purchase_num)
    throw refuse(`${name}${sku.purchase_num}件起购`)
}

/** The choices as those of one order: of one supplier, each SKU once, and all within their limits. */
export function orderable(choices: readonly Choice[]): Choice[] {
  if (!choices.length) throw refuse('请选择商品')
  if (new Set(choices.map(({ product }) => product.company_id)).size > 1)
    throw refuse('一个订单只能包含同一品牌商的商品')
  // Merging comes before the limits, or a SKU listed twice would slip past them: 3 and 3 pieces
  // against a stock of 5 must be refused as 6.
  const merged = groupsOf(choices, ({ sku }) => sku.id).map(same => ({
    ...same[0],
    goods_count: piecesOf(same),
  }))
  for (const choice of merged) {
    checkCount(choice)
    const { id, name, purchase_type, purchase_num } = choice.product
    // All SKUs of the product count together: with a minimum of 10, 4 of one and 6 of another
    // pass.
    const pieces = piecesOf(merged.filter(({ product }) => product.id === id))
    if (purchase_type === PurchaseType.byProduct && pieces < purchase_num)
      throw refuse(`“${name}”${purchase_num}件起批，当前共${pieces}件`)
  }
  return merged
}

/** What an order keeps of a choice. */
export function itemFor({
  product,
  sku,
  goods_count,
}: Choice): Omit<OrderItem, 'id' | 'company_id' | 'order_id'> {
  const goods_photo_path = product.photo_paths[0] ?? ''
  // `payment` stays 0 until the business review fixes a price, and `holds_stock` false until
  // `reserve` has taken the pieces.
  return {
    goods_id: product.id,
    goods_sku_id: sku.id,
    goods_name: product.name,
    goods_photo_path,
    sku_name: sku.name,
    photo_path: sku.photo_path || goods_photo_path,
    goods_count,
    dealer_price: sku.dealer_price,
    exclusive_goods_count: 0,
    old_dealer_price: sku.old_dealer_price || sku.dealer_price,
    payment: 0,
    ship_count: 0,
    holds_stock: false,
  }
}

/** Takes an item's pieces from a stock that limits them. */
export function reserve(db: Database, item: OrderItem): void {
  const sku = skus(db).get(item.goods_sku_id)!
  // An item that already holds its pieces is passed over, so a repeated call takes nothing twice.
  // Where the stock isn't limited the flag stays false, and `release` later adds nothing.
  if (item.holds_stock || sku.is_check_stock !== YES) return
  checkStock(sku, item.goods_count, `“${item.goods_name} ${item.sku_name}”`)
  skus(db).update(sku.id, { stock: sku.stock - item.goods_count })
  orderItems(db).update(item.id, { holds_stock: true })
}

/**
 * Call this once per item: `holds_stock` stays set, so a second call would add the pieces again.
 */
export function release(db: Database, { goods_sku_id, goods_count, holds_stock }: OrderItem): void {
  const sku = skus(db).get(goods_sku_id)!
  // The limit may have been lifted since.
  if (holds_stock && sku.is_check_stock === YES) skus(db).update(sku.id, { stock: sku.stock + goods_count })
}
