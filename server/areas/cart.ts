/*
 * Serves the purchase cart: listing, counting, checkout, adding, changing and deleting. A stored
 * line gives an SKU and a count, so replies join it afresh with its product and supplier in
 * entryOf, which also decides whether it can still be bought. bySupplier then groups the entries
 * and lineReply shapes each one for the client. Writing takes another path: offeredChoice and
 * checkCount test the resulting count before it is stored, and line ids from the client are
 * resolved by ownCartLine.
 */
import type { PurchaseCartLine, SupplierCart, SupplierCheckout } from '../../src/store/records/purchase'
import { PurchaseType } from '../../src/utils/purchase-codes'
import { refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { sum } from '../model/amounts'
import { cartLines, cartOwner, ownCartLine, type CartLine } from '../model/carts'
import { groupsOf } from '../model/lists'
import { checkCount, offeredChoice, type Choice } from '../model/order-goods'
import { piecesOf } from '../model/orders'
import { companies } from '../model/organisation'
import { isOffered } from '../model/product-offers'
import { isAvailable, NO, products, skus, skusOf, YES } from '../model/products'
import { priceWriter } from '../model/supply-prices'
import { supplies } from '../model/trade'
import { chosenGoods, pieceCount } from './orders/fields'

const chosenLines = read.ids(500).required('请选择商品')
const changedLines = read.list(read.record({ cart_id: read.id(), goods_count: pieceCount }), 500)

/** A line with its goods; `status` is 2 once they can't be bought. */
type Entry = Choice & { cart_id: number; status: number }

/**
 * Joins a cart line with its present SKU and product. Both rows are asserted to exist: goods that
 * can't be bought are told by status, not by a missing row.
 */
function entryOf({ db, company }: Call, { id, goods_sku_id, goods_count }: CartLine): Entry {
  const sku = skus(db).get(goods_sku_id)!
  const product = products(db).get(sku.goods_id)!
  // All three must hold: the SKU is available, the product is on offer, and its company still
  // supplies the buyer. Losing any one turns the line to NO but leaves it in the cart.
  const canBeBought =
    isAvailable(product, sku) && isOffered(product) && supplies(db, product.company_id, company)
  return { cart_id: id, product, sku, goods_count, status: canBeBought ? YES : NO }
}

/** A product's minimum bounds a line only when no other SKU could make up for it. */
function leastCount({ db }: Call, { product, sku }: Entry): number {
  // Goods bought by SKU use the SKU's own minimum. Otherwise, with a product minimum of 10 and
  // three SKUs, a line may go down to 1, as the others can supply the rest; with a single SKU the
  // line itself must reach 10.
  if (product.purchase_type === PurchaseType.bySku) return sku.purchase_num
  return skusOf(db, product).length === 1 ? product.purchase_num : 1
}

/** Who no longer supplies the company keeps his present price and stock to himself. */
const currentTerms = (call: Call, { product, sku }: Entry) =>
  supplies(call.db, product.company_id, call.company)
    ? { dealer_price: priceWriter(call)(sku.dealer_price), stock: sku.stock }
    : { dealer_price: '', stock: 0 }

const lineReply = (call: Call, entry: Entry): PurchaseCartLine => ({
  ...currentTerms(call, entry),
  cart_id: entry.cart_id,
  status: entry.status,
  goods_count: entry.goods_count,
  sku_name: entry.sku.name,
  sku_photo_url: call.link(entry.sku.photo_path || (entry.product.photo_paths[0] ?? '')),
  photo_urls: entry.product.photo_paths.map(call.link),
  purchase_num: leastCount(call, entry),
  is_check_stock: entry.sku.is_check_stock,
})

/** The entries by supplier and then by product; a product stands twice when only some of its lines can be bought. */
const bySupplier = ({ db }: Call, entries: Entry[]) =>
  groupsOf(entries, ({ product }) => product.company_id).map(group => {
    // The entries of a group share one company, so the first names the supplier for all.
    const { id, name } = companies(db).get(group[0].product.company_id)!
    return {
      supplier: { company_id: id, name },
      goods: groupsOf(group, ({ product, status }) => `${product.id} ${status}`),
    }
  })

export default (api: Api): void => {
  api.get('/manage/purchase/cart/getList', 'purchase_use', {}, (_, call): SupplierCart[] => {
    const entries = cartLines(call.db)
      .list(cartOwner(call))
      .map(line => entryOf(call, line))
    // The supplier's status rests on the supply relation alone, while each product has its own. A
    // supplier marked YES can therefore still hold goods marked NO.
    return bySupplier(call, entries).map(({ supplier, goods }) => ({
      supplier,
      status: supplies(call.db, supplier.company_id, call.company) ? YES : NO,
      goods_list: goods.map(lines => ({
        goods_name: lines[0].product.name,
        purchase_type: lines[0].product.purchase_type,
        status: lines[0].status,
        sku_list: lines.map(line => lineReply(call, line)),
      })),
    }))
  })

  api.get('/manage/purchase/cart/getStat', 'purchase_use', {}, (_, call) => ({
    cart_count: cartLines(call.db).list(cartOwner(call)).length,
  }))

  api.get(
    '/manage/purchase/cart/getOrderDetail',
    'purchase_use',
    { ids: chosenLines },
    ({ ids }, call): SupplierCheckout[] => {
      const entries = ids.map(id => entryOf(call, ownCartLine(call, id)))
      // One line that can't be bought refuses the whole checkout, naming its product. Past this
      // point every entry has status YES, so the groups split by product alone.
      const invalid = entries.find(({ status }) => status === NO)
      if (invalid) throw refuse(`“${invalid.product.name}”已失效，请返回采购车重新选择`)
      // Totals are per product: lines of 3 at 1250 and 2 at 800 sum to 5350 in the stored unit,
      // which the price writer then receives as one amount. total_kind_count is the number of
      // lines, here 2.
      return bySupplier(call, entries).map(({ supplier, goods }) => ({
        supplier,
        goods_list: goods.map(lines => ({
          total_piece_count: piecesOf(lines),
          total_kind_count: lines.length,
          total_price_sum: priceWriter(call)(
            sum(lines.map(line => line.goods_count * line.sku.dealer_price)),
          ),
          sku_list: lines.map(line => ({ ...lineReply(call, line), goods_name: line.product.name })),
        })),
      }))
    },
  )

  api.post(
    '/manage/purchase/cart/add',
    'purchase_use',
    { goods_item: chosenGoods },
    ({ goods_item }, call) => {
      const { db, company } = call
      for (const { goods_sku_id, goods_count: added } of goods_item) {
        // Looked up again for each item, so an SKU named twice in one request adds to the line
        // that its first mention left. Reading the lines once before the loop would insert a
        // second line for it.
        const line = cartLines(db).find({ ...cartOwner(call), goods_sku_id })
        // The check is on the total, not on the addition: with 4 in the cart and 3 added, 7 is
        // tested and stored.
        const goods_count = (line?.goods_count ?? 0) + added
        checkCount(offeredChoice(db, company, goods_sku_id, goods_count))
        if (line) cartLines(db).update(line.id, { goods_count })
        else cartLines(db).insert({ ...cartOwner(call), goods_sku_id, goods_count })
      }
    },
  )

  api.post(
    '/manage/purchase/cart/update',
    'purchase_use',
    { cart_item: changedLines },
    ({ cart_item }, call) => {
      for (const { cart_id, goods_count } of cart_item) {
        // The count sent replaces the stored one. ownCartLine must run before the update, which
        // goes by cart_id alone and knows nothing of the owner.
        checkCount(offeredChoice(call.db, call.company, ownCartLine(call, cart_id).goods_sku_id, goods_count))
        cartLines(call.db).update(cart_id, { goods_count })
      }
    },
  )

  api.post('/manage/purchase/cart/delete', 'purchase_use', { ids: chosenLines }, ({ ids }, call) => {
    // remove takes a bare id, so the line is first resolved for this caller.
    for (const id of ids) cartLines(call.db).remove(ownCartLine(call, id).id)
  })
}
