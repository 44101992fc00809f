import Clipboard from '~icons/ph/clipboard-text-duotone'
import { unlessRefused, useLoad, type Loaded } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { commit, signedIn } from '@/store'
import type { OrderRight, PurchaseOrder } from '@/store/records/purchase'
import type { Side } from './order-state'

const sidesByCompanyType: Record<number, Side> = { 1: 'selling', 2: 'buying' }

/** The side that the user's company takes as a rule. */
export const usualSide = (): Side | undefined => sidesByCompanyType[signedIn.value.user.company?.type ?? 0]

/** The side of an order on which the user's company stands. A brand buys from its own suppliers too. */
export function sideOf(order: Pick<PurchaseOrder, 'company_id'>): Side | undefined {
  return order.company_id === signedIn.value.user.company_id ? 'buying' : usualSide()
}

/**
 * Puts the user's order rights into the store, where they stay when they can't be read again. They are those of the
 * company, so they wait for the switch of a push link.
 */
export function useOrderRights(): Loaded<OrderRight[]> {
  const rights = useLoad(async ask => {
    const held = (await ask('getPurchaseIndexUserPermission')) ?? []
    commit('setOrderBtnAuthList', held)
    return held
  })
  rights.keepFresh()
  return rights
}

/**
 * The order that the query names. One that awaits its submission has a call of its own, which alone is sure to tell
 * whether the coins cover it, and may refuse one that is submitted.
 */
export function useOpenedOrder(isSubmitted = () => false) {
  const { id, txt } = useQuery({ id: Number, txt: '' })
  let awaitsSubmission = txt === 'placeOrder'
  return useLoad(async (ask): Promise<PurchaseOrder | undefined> => {
    if (!id) return undefined
    if (awaitsSubmission && !isSubmitted()) {
      const order = await unlessRefused(ask('getPurchaseIndexPaymentDetail', { id }))
      if (order) return order
      awaitsSubmission = false
    }
    return ask('getPurchaseIndexDetail', { id })
  })
}

/** What the `state-view` around an order is bound to. */
export const orderViews = {
  subject: '订单',
  icon: Clipboard,
  title: '没有找到这个订单',
  hint: '请返回列表重新打开',
}

export const linesOf = (order: Pick<PurchaseOrder, 'goods_items'>) =>
  order.goods_items.flatMap(row => row.sku_list)
