import { fromCents, toCents, type Amount } from '@/utils/money'

/** Digits with one point at most. */
export const isDecimal = (typed: Amount): boolean => /^(\d+\.?\d*|\.\d+)$/.test(String(typed ?? ''))

/** What a field shows once it is left: a number with two decimals, anything else as it was typed. */
export const twoDecimals = (typed: string): string => (isDecimal(typed) ? fromCents(toCents(typed)) : typed)

/** A price that a product on the shelf may have. */
export const isShelfPrice = (typed: Amount): boolean => isDecimal(typed) && toCents(typed) > 0

/** An exclusive price that is missing or zero stands for the dealer price. */
export const exclusivePrice = <T extends Amount>(sku: { dealer_price: T; old_dealer_price?: T }): T =>
  Number(sku.old_dealer_price ?? 0) === 0 ? sku.dealer_price : sku.old_dealer_price!
