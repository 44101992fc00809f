/*
 * Lists a company's orders as buyer and as supplier, and counts them by stage. The same filter
 * tables, keyed by status code, serve the lists and the counts, so a number agrees with the list
 * it leads to. Each route that reads orders first calls `receiveOverdue`, because orders received
 * that way change status and would otherwise appear under the wrong stage.
 */
import type { OrderCounts, PurchaseOrder } from '../../src/store/records/purchase'
import { BuyingFilter, isLate, OrderStatus, Progress, SellingFilter } from '../../src/utils/purchase-codes'
import type { Api, Call } from '../frame/api'
import { latestFirst, matches, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { eitherSide, isShownToSupplier, orderRightsOf } from '../model/order-access'
import { receiveOverdue } from '../model/order-life'
import { orderRecord, partiesOf } from '../model/order-replies'
import { awaitsBusiness, awaitsFinance, orders, shippingOf, type Order } from '../model/orders'
import { isBrand } from '../model/organisation'

/**
 * Takes the call as well as the order, because some stages depend on the shipping rows or the
 * current time and not on the order's status alone.
 */
type Filter = (order: Order, call: Call) => boolean

const inStatus =
  (status: number): Filter =>
  order =>
    order.status === status

const lacksLogistics: Filter = (order, { db }) => {
  // Orders outside these two stages are ruled out before their shipping is looked up.
  if (order.status !== OrderStatus.toShip && order.status !== OrderStatus.toReceive) return false
  const { ship_status, ship_logistic_status } = shippingOf(db, order)
  // Something has been shipped, but logistics are not entered for all of it. With nothing shipped
  // the first half fails, and with all entered the second does. Such an order also stays in the
  // list of its own status, so the counts overlap and must not be added up.
  return ship_status !== Progress.none && ship_logistic_status !== Progress.all
}

const anyOrder: Filter = () => true

const buyingFilters = {
  [BuyingFilter.all]: anyOrder,
  [BuyingFilter.toSubmit]: inStatus(OrderStatus.placed),
  [BuyingFilter.inReview]: inStatus(OrderStatus.inReview),
  [BuyingFilter.toShip]: inStatus(OrderStatus.toShip),
  [BuyingFilter.toReceive]: inStatus(OrderStatus.toReceive),
}

const sellingFilters = {
  [SellingFilter.all]: anyOrder,
  [SellingFilter.businessReview]: awaitsBusiness,
  [SellingFilter.financeReview]: awaitsFinance,
  [SellingFilter.toShip]: inStatus(OrderStatus.toShip),
  [SellingFilter.toEnterLogistics]: lacksLogistics,
  [SellingFilter.late]: (order: Order, { now }: Call) => isLate(order, now),
  [SellingFilter.toReceive]: inStatus(OrderStatus.toReceive),
}

/**
 * `entryOf` turns the code sent into the filter itself, so `input.status` is a function further
 * down. Without a code every order passes.
 */
const buyingFields = { ...paging, status: read.entryOf<Filter>(buyingFilters).or(anyOrder) }
const sellingFields = {
  ...paging,
  status: read.entryOf<Filter>(sellingFilters).or(anyOrder),
  order_sn: read.text(100),
  dealer_name: read.text(100),
  username: read.text(100),
}

const bought = ({ db, company }: Call) => orders(db).list({ company_id: company.id })
/**
 * What a supplier may see depends on the time as well, so an order can enter this list without
 * being changed.
 */
const sold = ({ db, now, company }: Call) =>
  orders(db).list({ supplier_id: company.id }, order => isShownToSupplier(order, now))

function pageOf(
  call: Call,
  found: Order[],
  input: read.Input<typeof paging>,
): { data: PurchaseOrder[]; total: number } {
  // The page is cut before `orderRecord` runs, so full replies are built only for the orders on
  // it.
  const { list, total } = paged(latestFirst(found), input)
  return { data: list.map(order => orderRecord(call, order)), total }
}

function countsOf(call: Call): OrderCounts {
  // This route is open to members with a right on either side. A side they may not use counts an
  // empty list, which gives zeros instead of a refusal.
  const purchases = call.may('purchase_use') ? bought(call) : []
  const sales = call.may('supply_order_use') ? sold(call) : []
  const buying = (code: keyof typeof buyingFilters) =>
    purchases.filter(order => buyingFilters[code](order, call)).length
  const selling = (code: keyof typeof sellingFilters) =>
    sales.filter(order => sellingFilters[code](order, call)).length
  // Both sides read these two, each in a meaning of its own. They are those of the usual side: a brand's is selling.
  const asBuyer = { submit: buying(BuyingFilter.toSubmit), ship: buying(BuyingFilter.toShip) }
  // For the selling side `submit` carries the late orders and `ship` those still to be received,
  // despite the names.
  const asSeller = { submit: selling(SellingFilter.late), ship: selling(SellingFilter.toReceive) }
  // With 3 late sales and 5 purchases to submit, a brand gets `submit_count` 3 and
  // `other_submit_count` 5; any other company gets them the other way round.
  const [usual, other] = isBrand(call.company) ? [asSeller, asBuyer] : [asBuyer, asSeller]
  return {
    submit_count: usual.submit,
    ship_count: usual.ship,
    other_submit_count: other.submit,
    other_ship_count: other.ship,
    review_count: buying(BuyingFilter.inReview),
    receipting_count: buying(BuyingFilter.toReceive),
    business_count: selling(SellingFilter.businessReview),
    finance_count: selling(SellingFilter.financeReview),
    supplier_count: selling(SellingFilter.toShip),
    fill_logistics_count: selling(SellingFilter.toEnterLogistics),
  }
}

export default (api: Api): void => {
  api.get('/manage/purchase/index/getList', 'purchase_use', buyingFields, (input, call) => {
    receiveOverdue(call, call.company)
    return pageOf(
      call,
      bought(call).filter(order => input.status(order, call)),
      input,
    )
  })

  api.get('/manage/purchase/index/getSupplyList', 'supply_order_use', sellingFields, (input, call) => {
    receiveOverdue(call, call.company)
    const found = sold(call).filter(order => {
      if (!input.status(order, call) || !matches(input.order_sn, order.number)) return false
      // The names of the parties need further lookups, so they are fetched only when one of them
      // is searched for. The dealer search accepts a match in the dealer's or the store's name.
      if (!input.dealer_name && !input.username) return true
      const { dealer_name, store_name, username } = partiesOf(call.db, order)
      return matches(input.dealer_name, dealer_name, store_name) && matches(input.username, username)
    })
    return pageOf(call, found, input)
  })

  api.get('/manage/purchase/index/getStat', eitherSide, {}, (_, call) => {
    receiveOverdue(call, call.company)
    return countsOf(call)
  })

  api.get('/manage/purchase/index/getUserPermission', eitherSide, {}, (_, call) => orderRightsOf(call))
}
