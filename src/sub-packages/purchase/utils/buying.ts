import { computed } from 'vue'
import { commit, dispatch, state } from '@/store'
import type { Named } from '@/store/records/common'
import { newEntry } from '@/utils/entry'
import { navigate } from '@/utils/navigation'
import { NetworkFailure } from '@/utils/request'
import { retryWhenFree } from '@/utils/retry-when-free'
import { totalsOf } from './order-totals'
import type { OfferedProduct } from './sku-counts'
import type { TakenSku } from './sku-rules'

const orderLine = ({ sku, count }: TakenSku) => ({
  goods_id: sku.goods_id,
  goods_sku_id: sku.id,
  goods_count: count,
})

export function openBuyNow({ name, photo_urls }: OfferedProduct, supplier: Named[], taken: TakenSku[]): void {
  navigate({
    url: '/sub-packages/purchase/pages/my-purchase/place-order',
    data: {
      baseInfo: taken.map(({ sku }) => ({ ...sku, photo_url: sku.photo_url || photo_urls[0] })),
      goodsItem: taken.map(one => ({ ...orderLine(one), remark: '' })),
      supplier,
      name: JSON.stringify(name),
    },
  })
}

/** Answers whether they are in the cart. It waits for another product that is still on its way there. */
export async function putIntoCart(taken: TakenSku[]): Promise<boolean> {
  const entry = newEntry()
  try {
    const reply = await retryWhenFree(() => dispatch('addPurchaseCart', taken.map(orderLine), entry))
    return reply?.code === 0
  } catch (error) {
    if (error instanceof NetworkFailure) return false
    throw error
  }
}

export function addToBuyAgainOrder({ id, name, photo_urls }: OfferedProduct, taken: TakenSku[]): void {
  commit('addOrder', {
    goods: { goods_id: id, goods_name: name, photo_url: photo_urls[0] ?? '' },
    sku_list: taken.map(({ sku, count }) => ({ ...sku, goods_count: count })),
  })
}

/** The text of the button that leads back to the order that is bought again. */
export const backToOrderText = computed(() => {
  const lines = state.purchase.buyAgainOrderDetail.goods_items?.flatMap(row => row.sku_list) ?? []
  return `已选${lines.length}款${totalsOf(lines).pieces}件，返回订单`
})
