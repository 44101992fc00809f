/*
 * Connects orders with the wallets of the dealer who pays: checking cover and charging take the
 * sums from the order's items, a refund passes just the order's id.
 */
import type { Database } from '../frame/database'
import type { Acting } from './acting'
import { dealerAt, type Dealer } from './dealers'
import { amountsDue, itemsOf, type Order } from './orders'
import { covers, payOrder, refundOrder } from './wallets'

/** The dealer from whose wallets an order is paid. */
export const payerOf = (db: Database, { supplier_id, company_id }: Order): Dealer =>
  dealerAt(db, supplier_id, company_id)

export const isCovered = (db: Database, order: Order): boolean =>
  covers(db, payerOf(db, order), amountsDue(itemsOf(db, order)))

/**
 * The sums come from the items as stored now, so a price fixed in review must be saved before this
 * runs.
 */
export const charge = (acting: Acting, order: Order): void =>
  payOrder(acting, payerOf(acting.db, order), order.id, amountsDue(itemsOf(acting.db, order)))

export const refund = (acting: Acting, order: Order): void =>
  refundOrder(acting, payerOf(acting.db, order), order.id)
