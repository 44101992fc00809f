import { refuse, type Call } from '../../frame/api'
import { definedFields } from '../../frame/database'
import { offeredProduct } from '../../model/product-offers'
import { lowestPrice } from '../../model/product-replies'
import { takenCopy, takenSkuCopy } from '../../model/product-taking'
import { NO, skusOf, type ProductContent, type SkuContent } from '../../model/products'
import { seesPrices } from '../../model/supply-prices'
import type { SaveInput } from './fields'

/** The copy is made from the supplier's rows; of what was sent, only the buyer's own choices count. */
export function takenProduct(call: Call, input: SaveInput) {
  const { db, company } = call
  const knowsPrices = seesPrices(call)
  const offer = offeredProduct(db, input.supplier_goods_id, company)
  const offeredSkus = skusOf(db, offer)
  const copy = takenCopy(db, offer, company.id)

  const { is_sales, sales_status, terminal_b, terminal_c } = input
  const product: ProductContent = {
    ...copy,
    ...definedFields({ is_sales, sales_status, terminal_b, terminal_c }),
    goods_type_id: input.goods_type_id || copy.goods_type_id,
  }

  // A product with one spec that isn't for sale has a single field for its cost, which starts at the offer's price.
  const hasOwnCost =
    knowsPrices &&
    is_sales === NO &&
    offer.specs === 1 &&
    input.cost_price !== lowestPrice(offeredSkus, 'dealer_price')
  const cost_price = hasOwnCost ? input.cost_price : undefined

  const drafts = input.sku_list.map((row): SkuContent => {
    const offered = offeredSkus.find(({ id }) => id === row.supplier_sku_id)
    if (!offered) throw refuse('该商品的规格已变更，请重新打开后再选品')
    const { number, dealer_price, sales_price, market_price } = row
    return {
      ...takenSkuCopy(offered),
      ...(!knowsPrices && { dealer_price: 0 }),
      ...definedFields({ number, cost_price, dealer_price, sales_price, market_price }),
    }
  })
  return { product, drafts, copy }
}
