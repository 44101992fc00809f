import { computed, reactive, ref } from 'vue'
import { showToast } from '@/platform/feedback'
import type { PurchasableProduct } from '@/store/records/purchase'
import { fromCents, toCents } from '@/utils/money'
import { checkQuantities, refusalToast, type Purpose, type TakenSku } from './sku-rules'

/** What the product list and a product's own page both know of it. */
export type OfferedProduct = Omit<PurchasableProduct, 'supplier' | 'is_check_stock'>

/** The quantities that are being entered for the SKUs of a product. */
export function useSkuCounts(product: () => OfferedProduct | undefined) {
  /** By the SKU's position. */
  const counts = ref<number[]>([])
  const clear = () => void (counts.value = [])
  const sumOf = (perPiece: (index: number) => number) =>
    counts.value.reduce((sum, count, index) => sum + count * perPiece(index), 0)

  /** The SKUs to buy; nothing when the user has been told why not, and the boxes are back at 0. */
  function take(purpose: Purpose): TakenSku[] | undefined {
    const offered = product()
    if (!offered) return undefined
    const outcome = checkQuantities(offered, counts.value)
    if (Array.isArray(outcome)) return outcome
    clear()
    if (!outcome) return undefined
    const { text, duration } = refusalToast(outcome, purpose, offered.purchase_num)
    showToast(text, duration)
    return undefined
  }

  return reactive({
    counts,
    total: computed(() => sumOf(() => 1)),
    totalPrice: computed(() => fromCents(sumOf(index => toCents(product()?.sku_list[index]?.dealer_price)))),
    set: (index: number, count: number) => void (counts.value[index] = count),
    clear,
    take,
  })
}
