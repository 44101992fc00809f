import type { ProductSku } from '@/store/records/products'
import { PurchaseType } from '@/utils/purchase-codes'

type LimitedSku = Pick<ProductSku, 'is_check_stock' | 'stock' | 'purchase_num'>

interface LimitedProduct<Sku> {
  purchase_type: number
  purchase_num: number
  sku_list: Sku[]
}

export interface TakenSku<Sku = ProductSku> {
  sku: Sku
  count: number
}

type Refusal = 'noQuantity' | 'productStock' | 'productMinimum' | 'skuLimits'

export const hasStockLimit = (sku: Pick<LimitedSku, 'is_check_stock'>) => sku.is_check_stock === 1

/** A SKU that says neither yes nor no to a stock limit has no quantity box. */
export const isCountable = (sku: Pick<LimitedSku, 'is_check_stock'>) => [1, 2].includes(sku.is_check_stock)

export const mostOf = (sku: LimitedSku) => (hasStockLimit(sku) ? sku.stock : Infinity)

/** The SKUs that may be bought in these quantities, or why not; nothing for an unknown kind of minimum. */
export function checkQuantities<Sku extends LimitedSku>(
  { purchase_type, purchase_num, sku_list = [] }: LimitedProduct<Sku>,
  counts: readonly number[],
): TakenSku<Sku>[] | Refusal | undefined {
  const taken = sku_list
    .map((sku, index) => ({ sku, count: counts[index] ?? 0 }))
    .filter(({ sku, count }) => count && isCountable(sku))
  if (!taken.length) return 'noQuantity'

  const exceedsStock = taken.some(({ sku, count }) => count > mostOf(sku))
  if (purchase_type === PurchaseType.byProduct) {
    if (exceedsStock) return 'productStock'
    return taken.reduce((sum, { count }) => sum + count, 0) < purchase_num ? 'productMinimum' : taken
  }
  if (purchase_type === PurchaseType.bySku)
    return exceedsStock || taken.some(({ sku, count }) => count < sku.purchase_num) ? 'skuLimits' : taken
  return undefined
}

/** What the quantities are meant for; the cart's message depends on the page that it is filled from. */
export type Purpose = 'buyNow' | 'cartFromList' | 'cartFromDetail' | 'buyAgain'

const ENTER_QUANTITY = '请填写购买数量'
const REACH_MINIMUM = '请添加购买数量并且大于或等于起批数量'

export function refusalToast(
  refusal: Refusal,
  purpose: Purpose,
  minimum: number,
): { text: string; duration?: number } {
  switch (refusal) {
    case 'noQuantity':
      return { text: ENTER_QUANTITY, duration: 2500 }
    case 'skuLimits':
      return { text: '请按限购数量起购或者商品暂无库存', duration: 2500 }
    case 'productStock':
      return { text: purpose === 'buyNow' ? '起购数量未达到' : REACH_MINIMUM }
    case 'productMinimum':
      if (purpose === 'buyNow') return { text: `起购数量未达到${minimum}` }
      return { text: purpose === 'cartFromDetail' ? REACH_MINIMUM : ENTER_QUANTITY }
  }
}
