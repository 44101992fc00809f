import Clipboard from '~icons/ph/clipboard-text-duotone'
import { useLoad, type Ask } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { commit, signedIn } from '@/store'
import type { PurchaseOrder } from '@/store/records/purchase'
import type { Side } from './order-state'

const sidesByCompanyType: Record<number, Side> = { 1: 'selling', 2: 'buying' }

/** The side that the user's company takes as a rule. */
export const usualSide = (): Side | undefined => sidesByCompanyType[signedIn.value.user.company?.type ?? 0]

/** The side of an order on which the user's company stands. A brand buys from its own suppliers too. */
export function sideOf(order: Pick<PurchaseOrder, 'company_id'>): Side | undefined {
  return order.company_id === signedIn.value.user.company_id ? 'buying' : usualSide()
}

/**
 * Puts the price right and the user's order rights into the store. It belongs in a load, which waits for the company
 * switch of a push link: both rights are those of the company.
 */
export async function readOrderRights(ask: Ask): Promise<void> {
  commit('setShowPurchasePrice')
  commit('setOrderBtnAuthList', await ask('getPurchaseIndexUserPermission'))
}

/** The order that the query names. Once it is there, `showPurchasePrice` and `orderBtnAuthList` are up to date too. */
export function useOpenedOrder() {
  const { id, txt } = useQuery({ id: Number, txt: '' })
  const action = txt === 'placeOrder' ? 'getPurchaseIndexPaymentDetail' : 'getPurchaseIndexDetail'
  return useLoad(async (ask): Promise<PurchaseOrder | undefined> => {
    if (!id) return undefined
    const [order] = await Promise.all([ask(action, { id }), readOrderRights(ask)])
    return order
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
