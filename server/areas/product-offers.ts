/*
 * Lets a company browse what its suppliers offer: the suppliers themselves, their products and
 * their classes. The two supplier lists start from suppliersOf and so hold nobody else. The other
 * two calls take a company_id from the request and pass it to checkSupplier before they read
 * anything of that company.
 */
import type { Named } from '../../src/store/records/common'
import type { GoodsClass, OfferedProduct, ProductSupplier } from '../../src/store/records/products'
import type { Api } from '../frame/api'
import { mapPage, matches, paged } from '../frame/pages'
import * as read from '../frame/read'
import { unitsSold } from '../model/orders'
import { searched } from '../model/product-classes'
import { offeredClasses, offersOf } from '../model/product-offers'
import { lowestPrice } from '../model/product-replies'
import { skusOf } from '../model/products'
import { priceWriter } from '../model/supply-prices'
import { checkSupplier, suppliersOf } from '../model/trade'
import { foundOffers, offerSearchFields } from './products/offer-search'

const name = read.text(100)
const catalogueFields = { name, company_id: read.id().required('请选择企业') }
const offerFields = { ...offerSearchFields, ...catalogueFields }

export default (api: Api): void => {
  api.get('/manage/supplier/index/getList', 'product_use', { name }, (input, { db, company }): Named[] =>
    suppliersOf(db, company)
      .filter(supplier => matches(input.name, supplier.name))
      .map(({ id, name }) => ({ id, name })),
  )

  // The shelf count is worked out anew for each supplier that matches the name.
  api.get('/manage/goods/index/getSupplierList', 'product_use', { name }, (input, call): ProductSupplier[] =>
    suppliersOf(call.db, call.company)
      .filter(supplier => matches(input.name, supplier.name))
      .map(({ id, name, logo_path, type }) => ({
        id,
        name,
        logo_url: call.link(logo_path),
        type,
        goods_sta: { shelf_b_count: offersOf(call.db, id).length },
      })),
  )

  api.get('/manage/goods/index/getSelectionList', 'product_use', offerFields, (input, call) => {
    const { db, company, link } = call
    // Cost prices go through this writer, made for the caller, and not straight into the reply.
    const price = priceWriter(call)
    checkSupplier(db, input.company_id, company)
    const found = foundOffers(db, [input.company_id], input)
    // Paging comes before the mapping, so lowest prices and units sold are worked out for the
    // products of one page, while total still counts all that were found.
    const { list, total } = mapPage(paged(found, input), (product): OfferedProduct => ({
      id: product.id,
      name: product.name,
      photo_urls: product.photo_paths.map(link),
      cost_price: price(lowestPrice(skusOf(db, product), 'dealer_price')),
      sales_count: unitsSold(db, { goods_id: product.id }),
    }))
    return { data: list, total }
  })

  api.get(
    '/manage/goods/type/getBrandList',
    ['product_use', 'purchase_use'],
    catalogueFields,
    (input, { db, company }): GoodsClass[] => {
      checkSupplier(db, input.company_id, company)
      // The search runs on the whole tree first; afterwards both levels are cut down to id and
      // name.
      return searched(offeredClasses(db, input.company_id), ({ name }) => matches(input.name, name)).map(
        ({ id, name, children }) => ({ id, name, children: children.map(({ id, name }) => ({ id, name })) }),
      )
    },
  )
}
