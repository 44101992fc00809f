/*
 * Builds the order record that a client receives, joining the stored order with names, shipping
 * progress, wallet cover and its address. Prices pass through the writer made for the call and
 * pictures through its link function, so neither leaves in stored form. Nothing is written to the
 * database here.
 */
import type { PurchaseOrder } from '../../src/store/records/purchase'
import { PaymentStatus } from '../../src/utils/purchase-codes'
import type { Call } from '../frame/api'
import type { Database } from '../frame/database'
import { sum } from './amounts'
import { keeperOf } from './dealers'
import { agreedAddressOf, isSamePlace } from './delivery-addresses'
import { groupsOf } from './lists'
import { isCovered, payerOf } from './order-payment'
import { isPaid, piecesOf, shippingOf, totalDue, type Order } from './orders'
import { companies, personName } from './organisation'
import { NO, YES } from './products'
import { regionText } from './region-choice'
import { priceWriter } from './supply-prices'

/**
 * The buyer and supplier must exist, or reading their names throws. A person without a member row,
 * such as an auditor_id of 0, gets an empty name.
 */
export const partiesOf = (db: Database, order: Order) => ({
  store_name: companies(db).get(order.company_id)!.name,
  dealer_name: payerOf(db, order).name,
  supplier_name: companies(db).get(order.supplier_id)!.name,
  username: personName(db, order.company_id, order.user_id),
  store_auditor: personName(db, order.company_id, order.auditor_id),
})

function addressOf(
  db: Database,
  { company_id, supplier_id, delivery }: Order,
): PurchaseOrder['order_address'] {
  const agreed = agreedAddressOf(db, company_id)
  const isAgreed = !!agreed && isSamePlace(agreed, delivery)
  // Without a keeper the comparison is with undefined and fails, so the address is marked as not
  // replaceable. When the supplier is the keeper, `is_replaceable` is left out altogether rather
  // than set to YES.
  const isKept = keeperOf(db, companies(db).get(company_id))?.company_id === supplier_id
  return {
    ...delivery,
    id: delivery.address_id,
    full_address: regionText(delivery, '') + delivery.address,
    is_default: NO,
    is_promise: isAgreed ? YES : NO,
    ...(!isKept && { is_replaceable: NO }),
  }
}

export function orderRecord(call: Call, order: Order): PurchaseOrder {
  const { db, link } = call
  const price = priceWriter(call)
  // `items` is kept out of the spread because its prices are still raw; `progress` holds just the
  // two shipping states.
  const { items, ...progress } = shippingOf(db, order)
  // The two totals differ: for 3 pieces at 1000, one of them exclusive at 800 and no fixed price,
  // `total_dealer_price` starts from 3000 and `payment` from 800 + 2 × 1000 = 2800. A paid order
  // counts as covered without asking the wallets, which its own payment may have emptied. Lines
  // are grouped by product, and the first line of a group supplies the product's name and photo.
  return {
    ...partiesOf(db, order),
    ...progress,
    id: order.id,
    order_sn: order.number,
    company_id: order.company_id,
    supplier_id: order.supplier_id,
    status: order.status,
    business_status: order.business_status,
    finance_status: order.finance_status,
    close_type: order.close_type,
    close_remark: order.close_remark,
    remark: order.remark,
    created_at: order.created_at,
    audit_at: order.audit_at,
    complete_at: order.complete_at,
    payment_status: isPaid(order) ? PaymentStatus.paid : PaymentStatus.unpaid,
    is_gold_available: isPaid(order) || isCovered(db, order) ? YES : NO,
    goods_count: piecesOf(items),
    total_kind_count: items.length,
    total_dealer_price: price(sum(items.map(item => item.goods_count * item.dealer_price))),
    payment: price(totalDue(items)),
    order_address: addressOf(db, order),
    goods_items: groupsOf(items, item => item.goods_id).map(lines => ({
      goods: {
        goods_id: lines[0].goods_id,
        goods_name: lines[0].goods_name,
        photo_url: link(lines[0].goods_photo_path),
      },
      sku_list: lines.map(item => ({
        id: item.id,
        goods_id: item.goods_id,
        goods_sku_id: item.goods_sku_id,
        goods_name: item.goods_name,
        goods_number: item.sku_name,
        sku_name: item.sku_name,
        photo_url: link(item.photo_path),
        goods_count: item.goods_count,
        exclusive_goods_count: item.exclusive_goods_count,
        dealer_price: price(item.dealer_price),
        old_dealer_price: price(item.old_dealer_price),
        payment: price(item.payment),
      })),
    })),
  }
}
