import { BusinessStatus, OrderStatus, Progress } from '../../src/utils/purchase-codes'
import type { Database, Row, Table } from '../frame/database'
import { sum } from './amounts'
import type { DeliveryPlace } from './delivery-addresses'

/** Where an order goes, as the address read when it was placed. */
export interface Delivery extends DeliveryPlace {
  address_id: number
  consignee: string
  phone: string
}

/** A purchase order. The codes are those of `PurchaseOrder`. */
export interface Order extends Row {
  /** The buyer, and the person there who placed it. */
  company_id: number
  user_id: number
  supplier_id: number
  number: string
  status: number
  business_status: number
  finance_status: number
  close_type: number
  close_remark: string
  remark: string
  delivery: Delivery
  created_at: string
  /** Who submitted it, and when; 0 when it needed nobody's submission. */
  auditor_id: number
  audit_at: string
  /** When its last logistics were entered, from which the automatic receipt counts. */
  dispatched_at: string
  receipt_paths: string[]
  complete_at: string
}

/** A SKU of an order, with its names and prices as they were when it was placed. Prices are in cents. */
export interface OrderItem extends Row {
  /** The buyer. */
  company_id: number
  order_id: number
  goods_id: number
  goods_sku_id: number
  goods_name: string
  goods_photo_path: string
  sku_name: string
  photo_path: string
  goods_count: number
  dealer_price: number
  /** How many of the pieces cost the exclusive price, and that price. */
  exclusive_goods_count: number
  old_dealer_price: number
  /** The price of one that the business review has fixed, 0 before. */
  payment: number
  ship_count: number
  /** Whether its pieces were taken from the SKU's stock, to which a closed order gives them back. */
  holds_stock: boolean
}

export interface ShippedPieces {
  /** The order's item. */
  id: number
  ship_count: number
}

/** The logistics of some shipped pieces. */
export interface Waybill extends Row {
  /** The supplier. */
  company_id: number
  order_id: number
  name: string
  number: string
  phone: string
  remark: string
  photo_paths: string[]
  items: ShippedPieces[]
}

export const orders = (db: Database): Table<Order> => db.table('order')
export const orderItems = (db: Database): Table<OrderItem> =>
  db
    .table<OrderItem>('order_item')
    .indexed('company_id', 'order_id')
    .indexed('goods_id')
    .indexed('goods_sku_id')
export const waybills = (db: Database): Table<Waybill> =>
  db.table<Waybill>('waybill').indexed('company_id', 'order_id')

export const itemsOf = (db: Database, { id, company_id }: Order): OrderItem[] =>
  orderItems(db).list({ company_id, order_id: id })

export const waybillsOf = (db: Database, { id, supplier_id }: Order): Waybill[] =>
  waybills(db).list({ company_id: supplier_id, order_id: id })

export const piecesOf = (items: readonly { goods_count: number }[]): number =>
  sum(items.map(item => item.goods_count))

/** What the items take from the exclusive-price wallet and from the purchase-price wallet. */
export const amountsDue = (items: readonly OrderItem[]) => ({
  exclusive: sum(items.map(item => item.exclusive_goods_count * item.old_dealer_price)),
  purchase: sum(
    items.map(item => (item.goods_count - item.exclusive_goods_count) * (item.payment || item.dealer_price)),
  ),
})

export function totalDue(items: readonly OrderItem[]): number {
  const { exclusive, purchase } = amountsDue(items)
  return exclusive + purchase
}

export const progressOf = (done: number, whole: number): number =>
  !done ? Progress.none : done < whole ? Progress.part : Progress.all

/** An order's items, each with the number of its pieces that have logistics, and how far the whole has come. */
export function shippingOf(db: Database, order: Order) {
  const recorded = waybillsOf(db, order).flatMap(waybill => waybill.items)
  const shipped = (pieces: readonly ShippedPieces[]) => sum(pieces.map(({ ship_count }) => ship_count))
  const items = itemsOf(db, order).map(item => ({
    ...item,
    ship_logistic_count: shipped(recorded.filter(({ id }) => id === item.id)),
  }))
  return {
    items,
    ship_status: progressOf(shipped(items), piecesOf(items)),
    ship_logistic_status: progressOf(shipped(recorded), shipped(items)),
  }
}

export const awaitsBusiness = ({ status, business_status }: Order): boolean =>
  status === OrderStatus.inReview && business_status === BusinessStatus.waiting

export const awaitsFinance = (order: Order): boolean =>
  order.status === OrderStatus.inReview && !awaitsBusiness(order)

/** A closed order has been paid back. */
export const isPaid = ({ status }: Order): boolean =>
  status >= OrderStatus.toShip && status !== OrderStatus.closed

/** The pieces of a product or of a SKU in paid orders. */
export const unitsSold = (db: Database, sold: { goods_id: number } | { goods_sku_id: number }): number =>
  piecesOf(orderItems(db).list(sold, item => isPaid(orders(db).get(item.order_id)!)))
