/*
 * Carries a purchase order from placing to completion or closing. A step checks the state of the
 * order it is given, does its work on items, stock, wallets or waybills, and writes the new state
 * through `change`. One call can run through several steps: where the settings skip the reviews,
 * `place` goes on to `submit`, `fixPrices` and `passFinance`. Rejection by the brand and
 * cancelling by the buyer both end in `close`, which undoes payment and stock.
 */
import {
  BusinessStatus,
  CloseType,
  FinanceStatus,
  OrderStatus,
  Progress,
  SettingType,
} from '../../src/utils/purchase-codes'
import { refuse } from '../frame/api'
import type { Row } from '../frame/database'
import { daysFrom, stamp } from '../frame/time'
import { bySystem, SYSTEM_ID, type Acting } from './acting'
import { insertNumbered } from './numbers'
import { itemFor, release, reserve, type Choice } from './order-goods'
import { charge, isCovered, refund } from './order-payment'
import { isSkipped, receiptDaysOf } from './order-settings'
import {
  awaitsBusiness,
  awaitsFinance,
  isPaid,
  itemsOf,
  orderItems,
  orders,
  shippingOf,
  waybills,
  type Order,
  type ShippedPieces,
  type Waybill,
} from './orders'

// Every step of an order. Each answers with the order as it stands afterwards.
//
//   placed ─► business review ⇄ finance review ─► to ship ─► to receive ─► completed
//
// Submitting takes the pieces from the stock, so nobody keeps them from others with an order that he never submits.
// The finance pass charges the wallets. The buyer can close the order until a piece has left, the brand in its
// business review. A review that the settings skip passes by itself.

function change({ db }: Acting, order: Order, changes: Partial<Order>): Order {
  // The order passed in isn't altered. Whoever goes on to another step must hand over the returned
  // copy, since the state checks read that object and not the table.
  orders(db).update(order.id, changes)
  return { ...order, ...changes }
}

function checkState(isDue: boolean): void {
  if (!isDue) throw refuse('订单状态已变更，请刷新后再试')
}

type OrderHead = Pick<Order, 'company_id' | 'delivery' | 'remark'>

export function place(acting: Acting, head: OrderHead, choices: readonly Choice[]): Order {
  const { db, now, user } = acting
  // The supplier is taken from the first choice, so the choices must be non-empty and of one
  // supplier, as `orderable` leaves them.
  const order = insertNumbered(orders(db), 'CG', {
    ...head,
    user_id: user.id,
    supplier_id: choices[0]!.product.company_id,
    status: OrderStatus.placed,
    business_status: BusinessStatus.waiting,
    finance_status: FinanceStatus.waiting,
    close_type: CloseType.open,
    close_remark: '',
    created_at: stamp(now),
    auditor_id: SYSTEM_ID,
    audit_at: '',
    dispatched_at: '',
    receipt_paths: [],
    complete_at: '',
  })
  for (const choice of choices)
    orderItems(db).insert({ ...itemFor(choice), company_id: order.company_id, order_id: order.id })
  // The items have to be in the table by now, because `submit` reads them from there. This setting
  // is the buyer's; those for the business and finance reviews are the supplier's.
  return isSkipped(db, order.company_id, SettingType.storeReview) ? submit(bySystem(acting), order) : order
}

export function submit(acting: Acting, order: Order): Order {
  const { db, now, user } = acting
  checkState(order.status === OrderStatus.placed)
  // Placing held nothing, so the stock may have shrunk since. `reserve` throws when it no longer
  // suffices, and the order isn't marked as submitted.
  for (const item of itemsOf(db, order)) reserve(db, item)
  const submitted = change(acting, order, {
    status: OrderStatus.inReview,
    auditor_id: user.id,
    audit_at: stamp(now),
  })
  if (!isSkipped(db, order.supplier_id, SettingType.businessReview)) return submitted
  // With no agreed prices, an item without a `payment` takes its dealer price. This must come
  // before `isCovered`, which is asked about the priced order.
  const priced = fixPrices(acting, submitted, [])
  // A buyer may submit what he can't pay yet; the order then waits for a finance pass by hand.
  const passesAlone = isSkipped(db, order.supplier_id, SettingType.financeReview) && isCovered(db, priced)
  return passesAlone ? passFinance(bySystem(acting), priced) : priced
}

/** The price of one piece of an order's item; 0 leaves it as it is. */
interface AgreedPrice {
  id: number
  payment: number
}

function fixPrices(acting: Acting, order: Order, prices: readonly AgreedPrice[]): Order {
  const items = itemsOf(acting.db, order)
  if (prices.some(price => !items.some(({ id }) => id === price.id))) throw refuse('订单中没有该商品')
  for (const { id, payment, dealer_price } of items) {
    const agreed = prices.find(price => price.id === id)?.payment
    // A price of 0 or none falls back to the one fixed earlier, then to the dealer price. At a
    // dealer price of 80, a first pass without a price gives 80; once 75 was agreed, a later pass
    // without one keeps 75.
    orderItems(acting.db).update(id, { payment: agreed || payment || dealer_price })
  }
  // This looks at the order as it came in, since the change below sets the finance status back to
  // waiting.
  const wasRejected = order.finance_status === FinanceStatus.rejected
  return change(acting, order, {
    business_status: wasRejected ? BusinessStatus.passedAgain : BusinessStatus.passed,
    finance_status: FinanceStatus.waiting,
  })
}

export function passBusiness(acting: Acting, order: Order, prices: readonly AgreedPrice[] = []): Order {
  checkState(awaitsBusiness(order))
  const priced = fixPrices(acting, order, prices)
  // The finance pass is recorded under the same `acting` as the business pass, whereas `submit`
  // hands it to the system.
  return isSkipped(acting.db, order.supplier_id, SettingType.financeReview)
    ? passFinance(acting, priced)
    : priced
}

export function rejectBusiness(acting: Acting, order: Order, reason: string): Order {
  checkState(awaitsBusiness(order))
  return close(acting, order, CloseType.brand, reason)
}

export function passFinance(acting: Acting, order: Order): Order {
  checkState(awaitsFinance(order))
  // Charging comes before the change of status, so an order whose charge throws isn't marked as
  // ready to ship.
  charge(acting, order)
  return change(acting, order, { status: OrderStatus.toShip, finance_status: FinanceStatus.passed })
}

export function rejectFinance(acting: Acting, order: Order): Order {
  checkState(awaitsFinance(order))
  // The order goes back to the business review with its stock still held. The rejected status
  // stays until `fixPrices` turns it into `passedAgain`.
  return change(acting, order, {
    business_status: BusinessStatus.waiting,
    finance_status: FinanceStatus.rejected,
  })
}

/** Refuses pieces that aren't there: `open` holds how many each of the order's items has left for this step. */
function checkPieces(pieces: readonly ShippedPieces[], open: Map<number, number>, tooMany: string): void {
  if (!pieces.length) throw refuse('请选择商品')
  for (const { id, ship_count } of pieces) {
    const left = open.get(id)
    if (left === undefined) throw refuse('订单中没有该商品')
    if (ship_count > left) throw refuse(tooMany)
    // Lowering the rest makes repeated ids count together: with 5 open, entries of 3 and 3 fail at
    // the second, which finds only 2 left.
    open.set(id, left - ship_count)
  }
}

export function ship(acting: Acting, order: Order, pieces: readonly ShippedPieces[]): Order {
  const { db } = acting
  checkState(order.status === OrderStatus.toShip)
  // Of 10 pieces ordered and 4 shipped, 6 are still open.
  const open = new Map(itemsOf(db, order).map(item => [item.id, item.goods_count - item.ship_count]))
  checkPieces(pieces, open, '发货数量不能超过待发数量')
  // The count is read afresh for each entry, so two entries for the same item add up instead of
  // overwriting each other.
  for (const { id, ship_count } of pieces)
    orderItems(db).update(id, { ship_count: orderItems(db).get(id)!.ship_count + ship_count })
  // Asked only after the counts are written. A partial shipment leaves the order in `toShip`, so
  // that the rest can follow.
  const isAllShipped = shippingOf(db, order).ship_status === Progress.all
  return isAllShipped ? change(acting, order, { status: OrderStatus.toReceive }) : order
}

export function enterLogistics(
  acting: Acting,
  order: Order,
  waybill: Omit<Waybill, 'id' | 'company_id' | 'order_id'>,
): Order {
  const { db, now } = acting
  // Pieces of a partial shipment can get their waybill before the rest has left.
  checkState(order.status === OrderStatus.toShip || order.status === OrderStatus.toReceive)
  // Only shipped pieces can go on a waybill, and each once: of 6 shipped with 4 on waybills, 2 are
  // open.
  const open = new Map(
    shippingOf(db, order).items.map(item => [item.id, item.ship_count - item.ship_logistic_count]),
  )
  checkPieces(waybill.items, open, '数量不能超过已发货且未填写物流的数量')
  waybills(db).insert({ ...waybill, company_id: order.supplier_id, order_id: order.id })
  // Each waybill overwrites the time, so the days for a receipt count from the latest one.
  return change(acting, order, { dispatched_at: stamp(now) })
}

const hasAllLogistics = ({ db }: Acting, order: Order) =>
  shippingOf(db, order).ship_logistic_status === Progress.all

export function receive(acting: Acting, order: Order, receipt_paths: string[]): Order {
  checkState(order.status === OrderStatus.toReceive)
  // `toReceive` says that all pieces were shipped, not that all of them are on a waybill.
  if (!hasAllLogistics(acting, order)) throw refuse('请等待物流更新')
  return change(acting, order, {
    status: OrderStatus.completed,
    receipt_paths,
    complete_at: stamp(acting.now),
  })
}

/** Completes what a company buys or sells once the supplier's days for a receipt have passed. */
export function receiveOverdue(acting: Acting, { id }: Row): void {
  const { db, now } = acting
  const waiting = orders(db).list({ status: OrderStatus.toReceive }, order =>
    [order.company_id, order.supplier_id].includes(id),
  )
  for (const order of waiting) {
    const days = receiptDaysOf(db, order.supplier_id)
    const due = daysFrom(new Date(order.dispatched_at.replace(' ', 'T')), days)
    // Setting 0 days turns this off. The receipt is dated to the day it fell due, not to this run:
    // sent on 1 March with 10 days, it is completed as of 11 March even if this runs on the 20th.
    if (days && due <= now && hasAllLogistics(acting, order)) receive(bySystem({ db, now: due }), order, [])
  }
}

export function checkNothingShipped({ db }: Acting, order: Order): void {
  if (itemsOf(db, order).some(item => item.ship_count)) throw refuse('订单已发货，不能取消')
}

export function cancel(acting: Acting, order: Order, reason: string): Order {
  checkState(order.status !== OrderStatus.closed)
  checkNothingShipped(acting, order)
  // The type tells whether the person who placed the order closed it or somebody else did.
  return close(acting, order, acting.user.id === order.user_id ? CloseType.orderer : CloseType.store, reason)
}

function close(acting: Acting, order: Order, close_type: number, close_remark: string): Order {
  // Payment is judged on the order as it stood before closing, so this precedes the change of
  // status. `release` skips items that hold no stock, so an order that was never submitted can be
  // closed too.
  if (isPaid(order)) refund(acting, order)
  for (const item of itemsOf(acting.db, order)) release(acting.db, item)
  // `complete_at` also keeps the time of closing, by which `isShownToSupplier` judges whether an
  // order that was never submitted was late by then.
  return change(acting, order, {
    status: OrderStatus.closed,
    close_type,
    close_remark,
    complete_at: stamp(acting.now),
  })
}
