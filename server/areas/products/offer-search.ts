/*
 * Collects what a set of suppliers offers, keeps the products that pass the query's filters and
 * sorts them. The query fields stand beside the function, so that a list call can spread them into
 * its own fields and hand its input straight on; cutting out the page is left to that caller.
 */
import type { Database } from '../../frame/database'
import { latestFirst, matches, paging } from '../../frame/pages'
import * as read from '../../frame/read'
import { withChildIds } from '../../model/product-classes'
import { offersOf } from '../../model/product-offers'
import type { Product } from '../../model/products'

export const offerSearchFields = {
  ...paging,
  name: read.text(100),
  goods_type_id: read.id().optional(),
  sales_type: read.oneOf([1, 2, 3]).optional(),
}

/** What these suppliers offer of the wanted name, class and kind of sale; the latest first. */
export function foundOffers(
  db: Database,
  supplierIds: readonly number[],
  { name, goods_type_id, sales_type }: read.Input<typeof offerSearchFields>,
): Product[] {
  // Stays undefined when no class was asked for, and the filter then lets any class through.
  const classIds = goods_type_id && withChildIds(db, goods_type_id)
  const isWanted = (product: Product) =>
    matches(name, product.name, product.number) &&
    (!classIds || classIds.includes(product.goods_type_id)) &&
    (!sales_type || product.sales_type === sales_type)
  return latestFirst(supplierIds.flatMap(id => offersOf(db, id)).filter(isWanted))
}
