/*
 * Takes a company's purchases from checkout to receipt: orders are placed from chosen goods or
 * from the cart, then submitted, rejected, cancelled or given receipts. Routes for an existing
 * order fetch it through `boughtOrder`, let the order-life functions change it and then send the
 * messages. Both ways of placing share `placeOrder`, and rejecting and cancelling share
 * `cancelOrder`, so each pair changes and notifies alike.
 */
import { OrderDecision, OrderStatus } from '../../src/utils/purchase-codes'
import { own, refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { cartLines, ownCartLine } from '../model/carts'
import { agreedAddressOf, deliveryAddresses, isSamePlace } from '../model/delivery-addresses'
import { boughtOrder, checkOrderRight } from '../model/order-access'
import { offeredChoice, orderable, type Choice } from '../model/order-goods'
import { cancel, checkNothingShipped, place, receive, submit } from '../model/order-life'
import { tellCancelled, tellProgress } from '../model/order-messages'
import { orderRecord } from '../model/order-replies'
import type { Delivery, Order } from '../model/orders'
import { checkSupplier } from '../model/trade'
import { addressFields, byId, chosenGoods, decisionFields, exactPlace, reason } from './orders/fields'

const remark = read.text(200).called('备注')
/**
 * An `address_id` of 0 stands for an address that is not from the address book, and
 * `checkedDelivery` then skips the lookup.
 */
const deliveryFields = { ...addressFields, address_id: read.id().or(0) }

const buyNowFields = { ...deliveryFields, remark, goods_item: chosenGoods }
const checkoutFields = {
  ...deliveryFields,
  cart_item: read.list(read.record({ cart_ids: read.ids(500), remark }), 50).required('请选择商品'),
}
const receiptFields = { ...byId, receipt_paths: read.storedPaths(3).required('请上传收款凭证') }

/** The order goes where the buyer saw it go, also when the address book has been changed since. */
function checkedDelivery({ db, company }: Call, delivery: Delivery): Delivery {
  // Only checks that the entry still exists for this company. The address used is the one sent
  // with the order, not the one in the book.
  if (delivery.address_id)
    own(deliveryAddresses(db), delivery.address_id, company, '收货地址已删除，请重新选择')
  const agreed = agreedAddressOf(db, company.id)
  // A place equal to the agreed address is taken as sent. For any other, the fields from
  // `exactPlace` override those sent.
  return agreed && isSamePlace(agreed, delivery) ? delivery : { ...delivery, ...exactPlace(delivery) }
}

function placeOrder(call: Call, delivery: Delivery, remark: string, choices: Choice[]): number {
  const head = { company_id: call.company.id, delivery: checkedDelivery(call, delivery), remark }
  // Address and goods are both checked before `place` runs, since its arguments are evaluated
  // first. A refusal by either therefore comes before this order exists.
  const order = place(call, head, orderable(choices))
  tellProgress(call, order)
  return order.id
}

function cancelOrder(call: Call, order: Order, reason: string): void {
  cancel(call, order, reason)
  tellCancelled(call, order, reason)
}

export default (api: Api): void => {
  api.post(
    '/manage/purchase/index/addPayment',
    'purchase_use',
    buyNowFields,
    ({ goods_item, remark, ...delivery }, call) => {
      const choices = goods_item.map(item =>
        offeredChoice(call.db, call.company, item.goods_sku_id, item.goods_count),
      )
      return { id: placeOrder(call, delivery, remark, choices) }
    },
  )

  api.post(
    '/manage/purchase/index/addCart',
    'purchase_use',
    checkoutFields,
    ({ cart_item, ...delivery }, call) => ({
      ids: cart_item.map(({ cart_ids, remark }) => {
        const lines = cart_ids.map(id => ownCartLine(call, id))
        // The lines are read first, as their goods and counts are still needed below. They are
        // gone before the next item is handled, so a later item naming the same line no longer
        // finds it in the cart.
        for (const { id } of lines) cartLines(call.db).remove(id)
        const choices = lines.map(line =>
          offeredChoice(call.db, call.company, line.goods_sku_id, line.goods_count),
        )
        return placeOrder(call, delivery, remark, choices)
      }),
    }),
  )

  api.get('/manage/purchase/index/paymentDetail', 'purchase_use', byId, ({ id }, call) =>
    orderRecord(call, boughtOrder(call, id)),
  )

  api.post(
    '/manage/purchase/index/addConfirm',
    'purchase_use',
    decisionFields,
    ({ id, status, reason }, call) => {
      const order = boughtOrder(call, id)
      // Stands before the status check so that rejecting an order with shipped goods gets its own
      // refusal, not the general one about a changed status.
      if (status === OrderDecision.reject) checkNothingShipped(call, order)
      if (order.status !== OrderStatus.placed) throw refuse('订单已提交或已关闭，请刷新后再试')
      // Rejecting ends here. The right to review and the supplier are checked only for an order
      // that is to be submitted.
      if (status === OrderDecision.reject) return cancelOrder(call, order, reason)
      checkOrderRight(call, order, 'store_review')
      checkSupplier(call.db, order.supplier_id, call.company)
      // The message is built from the order that `submit` returns, not from the one read above.
      tellProgress(call, submit(call, order))
    },
  )

  api.post('/manage/purchase/index/cancel', 'purchase_use', { ...byId, reason }, ({ id, reason }, call) =>
    cancelOrder(call, boughtOrder(call, id), reason),
  )

  api.post(
    '/manage/purchase/index/addReceipt',
    'purchase_use',
    receiptFields,
    ({ id, receipt_paths }, call) => tellProgress(call, receive(call, boughtOrder(call, id), receipt_paths)),
  )
}
