import type { Database } from '../frame/database'
import { asOfferedProduct, asOfferedSku } from './product-offers'
import { unitNamed, units } from './product-units'
import { CreateType, NO, type Product, type ProductContent, type Sku, type SkuContent } from './products'

// A taken product is the buyer's own copy: what the supplier changes afterwards doesn't reach it.

const BOUGHT_IN = 2

/** It starts off the shelf, in the supplier's class and in the buyer's unit of the same name. */
export const takenCopy = (db: Database, offer: Product, buyer_id: number): ProductContent => ({
  ...asOfferedProduct(offer),
  create_type: CreateType.taken,
  sales_status: NO,
  goods_unit_id: unitNamed(db, buyer_id, units(db).get(offer.goods_unit_id)!.name).id,
  source_type: BOUGHT_IN,
  supplier_id: offer.company_id,
  supplier_goods_id: offer.id,
})

/** The stock stays with the supplier. */
export function takenSkuCopy(offered: Sku): SkuContent {
  const { id, ...content } = asOfferedSku(offered)
  return { ...content, supplier_sku_id: id, is_check_stock: NO, stock: 0 }
}
