import type { PurchaseCartLine, SupplierCart } from '@/store/records/purchase'
import { fromCents } from '@/utils/money'
import { PurchaseType } from '@/utils/purchase-codes'
import { totalsOf } from './order-totals'
import { hasStockLimit } from './sku-rules'

const VALID = 1
const INVALID = 2

export interface CartLine extends PurchaseCartLine {
  goods_name: string
  /** The lowest quantity that its box allows. */
  least: number
}

export interface CartGroup {
  name: string
  /** The company no longer buys from this brand. */
  isDissolved: boolean
  valid: CartLine[]
  invalid: CartLine[]
}

/** The cart as the page shows it; `changedCount` tells the quantities that the user has changed since the load. */
export function cartGroups(
  cart: readonly SupplierCart[],
  changedCount: (cartId: number) => number | undefined,
): CartGroup[] {
  return cart.map(({ supplier, status, goods_list }) => {
    const linesOf = (productStatus: number) =>
      goods_list
        .filter(product => product.status === productStatus)
        .flatMap(({ goods_name, purchase_type, sku_list }) =>
          sku_list.map(line => ({
            ...line,
            goods_name,
            goods_count: changedCount(line.cart_id) ?? line.goods_count,
            least:
              purchase_type === PurchaseType.byProduct && hasStockLimit(line)
                ? 1
                : Math.max(1, line.purchase_num),
          })),
        )
    const isDissolved = status !== VALID
    return {
      name: supplier.name,
      isDissolved,
      valid: isDissolved ? [] : linesOf(VALID),
      invalid: linesOf(INVALID),
    }
  })
}

export const linesOfGroup = ({ valid, invalid }: CartGroup): CartLine[] => [...valid, ...invalid]

export const idsOf = (lines: readonly CartLine[]): number[] => lines.map(line => line.cart_id)

/** What the marked lines come to. Invalid ones can be deleted, but not bought. */
export function cartSums(marked: readonly CartLine[]) {
  const bought = marked.filter(line => line.status === VALID)
  const { pieces, cents } = totalsOf(bought)
  return {
    cartIds: idsOf(bought),
    cartIdsInvalid: idsOf(marked.filter(line => line.status === INVALID)),
    pieces,
    piecesWithInvalid: totalsOf(marked).pieces,
    total: fromCents(cents),
  }
}
