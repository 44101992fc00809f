import { computed } from 'vue'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { commit, dispatch, state } from '@/store'
import type { Named } from '@/store/records/common'
import { newEntry } from '@/utils/entry'
import { navigate } from '@/utils/navigation'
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
      baseInfo: taken.map(({ sku }) => ({ ...sku, photo_url: sku.photo_url || photo_urls?.[0] })),
      goodsItem: taken.map(one => ({ ...orderLine(one), remark: '' })),
      supplier,
      name: JSON.stringify(name),
    },
  })
}

/** Puts what a sheet has taken into the cart. The sheet closes on the answer, so that a lost network keeps its quantities. */
export function useCartSheet(close: () => void) {
  const submit = useSubmit()
  return {
    submit,
    begin: () => void (submit.entry = newEntry()),
    add: (taken: TakenSku[]) =>
      submit.run(async () => {
        const { entry } = submit
        const reply = await dispatch('addPurchaseCart', taken.map(orderLine), entry)
        // The sheet of another product may be open by now.
        if (submit.entry === entry) close()
        if (reply?.code === 0) showToast('成功加入购物车', { icon: 'success', duration: 1000 })
      }),
  }
}

export function addToBuyAgainOrder({ id, name, photo_urls }: OfferedProduct, taken: TakenSku[]): void {
  commit('addOrder', {
    goods: { goods_id: id, goods_name: name, photo_url: photo_urls?.[0] ?? '' },
    sku_list: taken.map(({ sku, count }) => ({ ...sku, goods_count: count })),
  })
}

/** The text of the button that leads back to the order that is bought again. */
export const backToOrderText = computed(() => {
  const lines = state.purchase.buyAgainOrderDetail.goods_items?.flatMap(row => row.sku_list) ?? []
  return `已选${lines.length}款${totalsOf(lines).pieces}件，返回订单`
})
