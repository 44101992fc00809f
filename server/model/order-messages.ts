/*
 * Turns the state of an order into notices for the people who must act on it next and for the
 * person who placed it. The exported functions choose wording and audience, two helpers resolve
 * that audience to user ids, and `tell` sends the notices with a link to the order's page.
 * Everything is read from the order passed in, so `tellProgress` needs it as it stands after the
 * change, while `tellCancelled` needs the earlier state.
 */
import { FinanceStatus, OrderStatus } from '../../src/utils/purchase-codes'
import type { Acting } from './acting'
import { companyLink, MessageType, notify } from './messages'
import { handlersOf } from './order-access'
import { partiesOf } from './order-replies'
import { awaitsBusiness, awaitsFinance, type Order, type Waybill } from './orders'
import type { OrderRight } from '../../src/store/records/purchase'

// Messages name no amounts: whoever gets one may lack the right to see prices.

const orderPage = (id: number, company_id: number): string =>
  `/sub-packages/purchase/pages/purchase-order-center/order-detail?id=${id}&${companyLink(company_id)}`

/** Nobody is told what he did himself. */
function tell(
  { db, now, user }: Acting,
  order: Order,
  company_id: number,
  user_ids: number[],
  title: string,
  content: string,
) {
  const page = orderPage(order.id, company_id)
  for (const user_id of user_ids)
    if (user_id !== user.id)
      notify(db, now, { company_id, user_id, type: MessageType.order, title, content, page })
}

const tellOrderer = (acting: Acting, order: Order, title: string, news: string) =>
  tell(acting, order, order.company_id, [order.user_id], title, `采购订单${order.number}${news}`)

/**
 * The right decides the company: `store_review` is looked up at the buyer, the other rights at the
 * supplier. That company also goes into the page link, while the text names the buyer's store.
 */
function tellHandlers(acting: Acting, order: Order, right: OrderRight, title: string, news: string) {
  const company_id = right === 'store_review' ? order.company_id : order.supplier_id
  const content = `“${partiesOf(acting.db, order).store_name}”的订单${order.number}${news}`
  tell(acting, order, company_id, handlersOf(acting.db, order, right), title, content)
}

/**
 * Supplies the end of the sentence, so callers add no full stop: '缺货' gives '，理由：缺货', an empty
 * reason gives '。'.
 */
const because = (reason: string) => (reason ? `，理由：${reason}` : '。')

/** Tells those whose turn it is now, and the orderer what the brand has decided. */
export function tellProgress(acting: Acting, order: Order, reason = ''): void {
  if (order.status === OrderStatus.placed)
    tellHandlers(acting, order, 'store_review', '采购订单待提交', '等待您确认提交。')
  // An order that finance has rejected can wait for business again, and then this notice carries
  // the reason. `awaitsFinance` is false as long as this holds, so one call never notifies both
  // reviews.
  if (awaitsBusiness(order)) {
    const news =
      order.finance_status === FinanceStatus.rejected ? `被财务驳回${because(reason)}` : '等待您审核。'
    tellHandlers(acting, order, 'business_review', '订单待商务审核', news)
  }
  if (awaitsFinance(order)) tellHandlers(acting, order, 'finance_review', '订单待财务审核', '等待您审核。')
  if (order.status === OrderStatus.toShip) {
    tellHandlers(acting, order, 'supplier_ship', '订单待发货', '已通过审核，请安排发货。')
    tellOrderer(acting, order, '采购订单已通过审核', '已通过审核，等待品牌商发货。')
  }
  if (order.status === OrderStatus.completed)
    tellHandlers(acting, order, 'supplier_ship', '订单已完成', '已确认收货。')
  if (order.status === OrderStatus.closed)
    tellOrderer(acting, order, '采购订单被驳回', `被品牌商驳回${because(reason)}`)
}

export const tellShipped = (acting: Acting, order: Order): void =>
  tellHandlers(acting, order, 'business_logistics', '订单待填写物流', '已发货，请填写物流。')

export const tellDispatched = (
  acting: Acting,
  order: Order,
  { name, number }: Pick<Waybill, 'name' | 'number'>,
): void => tellOrderer(acting, order, '采购订单已发货', `已由${name}发出，物流单号${number}。`)

/** `before` is the order as it stood when it was cancelled: the brand hears only of those that it was working on. */
export function tellCancelled(acting: Acting, before: Order, reason: string): void {
  const news = `已取消${because(reason)}`
  tellOrderer(acting, before, '采购订单已取消', news)
  if (before.status === OrderStatus.placed) return
  // The earlier status tells whose work stops: `toShip` concerns the shippers, a wait for finance
  // its reviewers, and whatever remains falls to business review.
  const right =
    before.status === OrderStatus.toShip
      ? 'supplier_ship'
      : awaitsFinance(before)
        ? 'finance_review'
        : 'business_review'
  tellHandlers(acting, before, right, '订单已取消', news)
}
