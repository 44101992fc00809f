import { isDecimal, toCents, type Amount } from '@/utils/money'

/** A price that a product on the shelf may have. */
export const isShelfPrice = (typed: Amount): boolean => isDecimal(typed) && toCents(typed) > 0

/** An exclusive price that is missing or zero stands for the dealer price. */
export const exclusivePrice = <T extends Amount>(sku: { dealer_price: T; old_dealer_price?: T }): T =>
  Number(sku.old_dealer_price ?? 0) === 0 ? sku.dealer_price : sku.old_dealer_price!

/** The prices with which a SKU goes on the shelf; one that is missing stays as it is. */
export interface ShelfPrices {
  goods_sku_id: number
  dealer_price?: number
  old_dealer_price?: number
}
