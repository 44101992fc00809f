/*
 * Puts the supplier's and the brand's catalogues on the shelf, then lets companies take products
 * from one another: the brand from the supplier, and the store from both. Taking copies the
 * product and each of its SKUs under the buyer's ids and raises the dealer price. The offers must
 * be inserted before anyone takes them.
 */
import { multiplyCents } from '../../src/utils/money'
import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { categories } from '../model/product-classes'
import { takenCopy, takenSkuCopy } from '../model/product-taking'
import { products, skus, skusOf, YES, type Product } from '../model/products'
import { brand, store, supplier } from './organisation'
import { combinations, paintingTools, singleProducts } from './products/brand'
import { addProducts, skuId } from './products/catalogue'
import { supplierProducts } from './products/supplier'

export const after = ['links', 'company-set-up']

/** The buyer sells it on at a fifth more. */
function take(
  { db, now }: Seeding,
  id: number,
  company_id: number,
  offerId: number,
  more?: Partial<Product>,
) {
  const offer = products(db).get(offerId)!
  const updated_at = stamp(daysFrom(now, -2, '11:20'))
  const common = { company_id, updated_at }
  // Later spreads win: the copy is the base, then the buyer's company, date and id, and last the
  // caller's overrides.
  products(db).insert({ ...takenCopy(db, offer, company_id), ...common, id, created_at: updated_at, ...more })
  // Product 1201 copies 902, so its first SKU becomes 12011 and its price goes from 256 to 307.20
  // yuan.
  for (const [sort, offered] of skusOf(db, offer).entries())
    skus(db).insert({
      ...takenSkuCopy(offered),
      ...common,
      id: skuId(id, sort),
      goods_id: id,
      dealer_price: multiplyCents(offered.dealer_price, 1.2),
      sort,
      retired: false,
    })
}

export default (seeding: Seeding): void => {
  addProducts(seeding, supplier, supplierProducts)
  addProducts(seeding, brand, [...singleProducts(seeding), ...combinations, ...paintingTools(seeding)])

  // The brand files the taken floors under its own class, as the offer's class belongs to the
  // supplier.
  const woodenFloors = categories(seeding.db).find({ company_id: brand, name: '木地板' })!
  take(seeding, 1201, brand, 902, { goods_type_id: woodenFloors.id })
  take(seeding, 1202, brand, 908, { goods_type_id: woodenFloors.id })

  for (const [place, offerId] of [1001, 1003, 1004, 1007, 903].entries())
    take(seeding, 1301 + place, store, offerId, { sales_status: YES })
  // Passes no sales_status, unlike the five above, so this one keeps whatever the copy brings.
  take(seeding, 1306, store, 1006)
}
