/*
 * Serves the buyer's side of purchasing: the names of the company's suppliers, and a paged search
 * through what they offer. The search settles which suppliers count, leaves filtering and sorting
 * to foundOffers, and turns the products of the requested page into rows with price, stock and
 * supplier.
 */
import type { Named } from '../../src/store/records/common'
import type { PurchasableProduct } from '../../src/store/records/purchase'
import type { Api, Call } from '../frame/api'
import { mapPage, paged } from '../frame/pages'
import * as read from '../frame/read'
import { companies } from '../model/organisation'
import { shownSkus } from '../model/product-offers'
import { productRow } from '../model/product-replies'
import { NO, YES, type Product } from '../model/products'
import { checkSupplier, suppliersOf } from '../model/trade'
import { foundOffers, offerSearchFields } from './products/offer-search'

const listFields = { ...offerSearchFields, supplierId: read.id().optional() }

/**
 * The supplier in the row is the company that owns the product. The same shown SKUs feed both the
 * row and the stock flag, so the two can't disagree about which variants count. With no variants
 * at all the flag is YES, since every holds for an empty list.
 */
function purchasable(call: Call, product: Product): PurchasableProduct {
  const { id, name, number, delivery_time, purchase_type, purchase_num, company_id } = product
  const variants = shownSkus(call, product)
  const { dealer_price, photo_urls, goods_unit, stock, sku_list } = productRow(call, product, variants)
  return {
    id,
    name,
    number,
    delivery_time,
    purchase_type,
    purchase_num,
    dealer_price,
    photo_urls,
    goods_unit,
    stock,
    sku_list,
    // The sum of the stocks is a limit only when every SKU has one.
    is_check_stock: variants.every(sku => sku.is_check_stock === YES) ? YES : NO,
    supplier: [{ id: company_id, name: companies(call.db).get(company_id)!.name }],
  }
}

export default (api: Api): void => {
  api.get('/manage/goods/index/getBrandList', 'purchase_use', {}, (_, { db, company }): Named[] =>
    suppliersOf(db, company).map(({ id, name }) => ({ id, name })),
  )

  api.get(
    '/manage/goods/index/getPurchaseList',
    'purchase_use',
    listFields,
    (input, call): { data: PurchasableProduct[]; total: number } => {
      const { db, company } = call
      // A supplier named in the query is checked before his offers are read; the ids from
      // suppliersOf need no such check.
      if (input.supplierId) checkSupplier(db, input.supplierId, company)
      const supplierIds = input.supplierId ? [input.supplierId] : suppliersOf(db, company).map(({ id }) => id)
      const found = foundOffers(db, supplierIds, input)
      // Paging comes before mapping, so SKUs and supplier names are looked up just for the
      // products of one page.
      const { list, total } = mapPage(paged(found, input), product => purchasable(call, product))
      return { data: list, total }
    },
  )
}
