/*
 * Serves the order detail to either side of a purchase, and to the seller the payer's funds, the
 * business and finance decisions and the choice of the agreed address. The seller's routes load
 * the order through soldOrder, and those that change something then check the caller's right to
 * that step before they touch the data. The changes of state themselves are made by the order-life
 * functions, whose results go on to tellProgress.
 */
import type { OrderDeposit } from '../../src/store/records/purchase'
import { OrderDecision, OrderStatus } from '../../src/utils/purchase-codes'
import { refuse, type Api } from '../frame/api'
import * as read from '../frame/read'
import { keeperOf } from '../model/dealers'
import {
  blankAddress,
  deliveryAddresses,
  isSamePlace,
  makeAgreed,
  placeOf,
} from '../model/delivery-addresses'
import { checkOrderRight, eitherSide, holdsOrderRight, soldOrder, visibleOrder } from '../model/order-access'
import { passBusiness, passFinance, receiveOverdue, rejectBusiness, rejectFinance } from '../model/order-life'
import { tellProgress } from '../model/order-messages'
import { payerOf } from '../model/order-payment'
import { orderRecord } from '../model/order-replies'
import { companies } from '../model/organisation'
import { NO, YES } from '../model/products'
import { priceWriter, seesPrices } from '../model/supply-prices'
import { fundsOf } from '../model/wallet-flows'
import { byId, decisionFields } from './orders/fields'

const businessFields = {
  ...decisionFields,
  order_item: read.list(read.record({ ...byId, payment: read.money({ max: 9_999_999.99 }).or(0) }), 500),
}

export default (api: Api): void => {
  // Overdue receipts are settled before the order is read, so the reply already shows the status
  // that the passing of time has brought about.
  api.get('/manage/purchase/index/detail', eitherSide, byId, ({ id }, call) => {
    receiveOverdue(call, call.company)
    return orderRecord(call, visibleOrder(call, id))
  })

  api.get('/manage/purchase/index/getDeposit', 'supply_order_use', byId, ({ id }, call): OrderDeposit => {
    const order = soldOrder(call, id)
    // The funds are those of the payer worked out from the order, not of the company that is
    // calling. The total leaves the free credit out: 100_000 and 25_000 cents give 125_000,
    // however much credit there is.
    const { purchase, exclusive, freeCredit } = fundsOf(call.db, payerOf(call.db, order))
    const price = priceWriter(call)
    return {
      is_permission: holdsOrderRight(call, order, 'business_review', 'finance_review') ? YES : NO,
      dealer_list: [
        {
          pre_deposit: price(purchase),
          activity_pre_deposit: price(exclusive),
          available_credit_line: price(freeCredit),
          total_deposit: price(purchase + exclusive),
        },
      ],
    }
  })

  api.post(
    '/manage/purchase/index/addBrandConfirm',
    'supply_order_use',
    businessFields,
    ({ id, status, reason, order_item }, call) => {
      const order = soldOrder(call, id)
      checkOrderRight(call, order, 'business_review')
      // A reviewer who isn't shown the prices can't change them.
      const prices = seesPrices(call) ? order_item : []
      const passes = status === OrderDecision.pass
      // The decision runs first, as an argument, so a refusal thrown by it leaves no message
      // behind. A rejection hands over the reason and drops the prices.
      tellProgress(
        call,
        passes ? passBusiness(call, order, prices) : rejectBusiness(call, order, reason),
        reason,
      )
    },
  )

  api.post(
    '/manage/purchase/index/addFinanceConfirm',
    'supply_order_use',
    decisionFields,
    ({ id, status, reason }, call) => {
      const order = soldOrder(call, id)
      checkOrderRight(call, order, 'finance_review')
      // Both functions take the same two arguments, so the decision just picks one; here the
      // reason reaches the message alone.
      tellProgress(call, (status === OrderDecision.pass ? passFinance : rejectFinance)(call, order), reason)
    },
  )

  api.post('/manage/purchase/index/addPromiseAddress', 'supply_order_use', byId, ({ id }, call) => {
    const order = soldOrder(call, id)
    checkOrderRight(call, order, 'business_review', 'finance_review')
    if (order.status !== OrderStatus.inReview) throw refuse('只有审核中的订单可以替换约定地址')
    const { company_id, supplier_id, delivery } = order
    // A store without a keeper gives undefined here, which doesn't equal the supplier either, so
    // that case is refused too.
    if (keeperOf(call.db, companies(call.db).get(company_id))?.company_id !== supplier_id)
      throw refuse('约定地址由门店所属的品牌商维护')
    const { consignee, phone } = delivery
    const book = deliveryAddresses(call.db)
    // The buyer may have changed or deleted the entry since he ordered.
    const [entry] = book.list({ company_id }, entry => isSamePlace(entry, delivery))
    // If several entries match the place, the first is taken. A new entry starts from the blank
    // one, and the order's own values are spread over it.
    makeAgreed(
      call.db,
      entry ?? book.insert({ ...blankAddress, ...placeOf(delivery), company_id, consignee, phone }),
    )
  })
}
