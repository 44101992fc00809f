/*
 * Adds up the pieces and the price of order lines, in whole cents so that fractions of a yuan
 * gather no rounding errors; no lines give zeros.
 */
import type { OrderLine } from '@/store/records/purchase'
import { toCents } from '@/utils/money'

export interface OrderTotals {
  pieces: number
  cents: number
}

export const totalsOf = (lines: readonly Pick<OrderLine, 'goods_count' | 'dealer_price'>[]): OrderTotals => ({
  pieces: lines.reduce((sum, line) => sum + Number(line.goods_count), 0),
  cents: lines.reduce((sum, line) => sum + line.goods_count * toCents(line.dealer_price), 0),
})
