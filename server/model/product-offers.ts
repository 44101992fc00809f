import { refuse, type Call } from '../frame/api'
import type { Database, Row } from '../frame/database'
import { classTree, pruned, type Branch } from './product-classes'
import { CreateType, products, productsOf, skusOf, YES, type Product, type Sku } from './products'
import { seesPrices } from './supply-prices'
import { supplies } from './trade'

// What a company gets to see of the catalogues of others.

export const isOffered = ({ status, sales_status, is_sales, terminal_b }: Product) =>
  [status, sales_status, is_sales, terminal_b].every(flag => flag === YES)

export const offersOf = (db: Database, company_id: number): Product[] =>
  productsOf(db, company_id).filter(isOffered)

/** The product with this id, if it is offered to the buyer; else the call is refused. */
export function offeredProduct(db: Database, id: number | undefined, buyer: Row): Product {
  const product = products(db).find({ id, deleted: false })
  if (!product || !supplies(db, product.company_id, buyer)) throw refuse('产品不存在或已删除')
  if (!isOffered(product)) throw refuse('该商品已下架')
  return product
}

/** A buyer's cost is what he pays; the supplier's own cost, exclusive price and source are none of his business. */
export const asOfferedSku = (sku: Sku): Sku => ({
  ...sku,
  cost_price: sku.dealer_price,
  old_dealer_price: 0,
  supplier_sku_id: 0,
})

/** A product's SKUs as the user may see them: what his company pays for one needs the right to purchase prices. */
export function shownSkus(call: Call, product: Product): Sku[] {
  const all = skusOf(call.db, product)
  const isOffer = product.company_id !== call.company.id
  const unpriced = { cost_price: 0, ...(isOffer && { dealer_price: 0 }) }
  const isBought = isOffer || product.create_type === CreateType.taken
  const shown = isOffer ? all.map(asOfferedSku) : all
  return isBought && !seesPrices(call) ? shown.map(sku => ({ ...sku, ...unpriced })) : shown
}

export const asOfferedProduct = (product: Product): Product => ({
  ...product,
  members: [],
  supplier_id: 0,
  supplier_goods_id: 0,
})

export const offeredClasses = (db: Database, company_id: number): Branch[] =>
  pruned(classTree(db, company_id), ({ status, is_show_b }) => status === YES && is_show_b === YES)
