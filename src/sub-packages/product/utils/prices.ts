import type { ProductRecord } from '@/store/records/products'
import { isDecimal, toCents, type Amount } from '@/utils/money'

/** A price that a product on the shelf may have. */
export const isShelfPrice = (typed: Amount): boolean => isDecimal(typed) && toCents(typed) > 0

/** An exclusive price that is missing or zero stands for the dealer price. */
export const exclusivePrice = <T extends Amount>(sku: { dealer_price: T; old_dealer_price?: T }): T =>
  Number(sku.old_dealer_price ?? 0) === 0 ? sku.dealer_price : sku.old_dealer_price!

/** What a SKU costs a dealer. */
export interface SkuPrices {
  id: number
  dealer_price: number
  old_dealer_price: number
}

export const pricesOf = ({ sku_list }: Pick<ProductRecord, 'sku_list'>): SkuPrices[] =>
  sku_list.map(({ id, dealer_price, old_dealer_price = 0 }) => ({
    id,
    dealer_price: Number(dealer_price),
    old_dealer_price: Number(old_dealer_price),
  }))
