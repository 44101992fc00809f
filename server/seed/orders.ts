/*
 * Plays out purchase orders as short stories: who bought what, how long ago, and which steps
 * followed. Every order is placed and moved on through the model's order functions, with buyer or
 * seller acting, so stock, wallets and states come about as they would in use. Steps follow one
 * another an hour apart, and each takes the order that the last one returned. Ids are reserved
 * beforehand because other places rely on fixed numbers.
 */
import { DepositChangeType, RECHARGE_SUBJECT, WalletType } from '../../src/utils/wallet-codes'
import type { Seeding } from '../frame/api'
import { minutes } from '../frame/time'
import type { Acting } from '../model/acting'
import { deliveryAddresses, placeOf } from '../model/delivery-addresses'
import * as life from '../model/order-life'
import { payerOf } from '../model/order-payment'
import { itemsOf, orderItems, orders, shippingOf, totalDue, type Delivery, type Order } from '../model/orders'
import { companies, people, personName } from '../model/organisation'
import { products, skus } from '../model/products'
import { bankAccounts } from '../model/wallet-flows'
import { book } from '../model/wallets'
import { eastStore } from './downstream-stores'
import { brand, store } from './organisation'

/**
 * Needs the products and skus that can be bought, and the dealers whose wallets pay.
 */
export const after = ['purchasing', 'dealers']

/**
 * The order of these names is the order in which an order advances; upTo cuts the list by
 * position, so they cannot be rearranged.
 */
const road = ['submit', 'business', 'finance', 'ship', 'logistics', 'receive'] as const
type Step = (typeof road)[number] | 'shipHalf' | 'financeRejects' | 'businessRejects' | 'cancel'
/**
 * For example, upTo('finance', 'shipHalf') gives submit, business, finance, shipHalf. The extra
 * steps are added as they stand, so a detour such as a rejection has to fit the state reached by
 * then.
 */
const upTo = (last: (typeof road)[number], ...then: Step[]): Step[] => [
  ...road.slice(0, road.indexOf(last) + 1),
  ...then,
]

/**
 * Maps sku id to the number of pieces. Integer keys are walked in ascending order, so { 103, 104,
 * 102 } yields its items as 102, 103, 104.
 */
type Goods = Record<number, number>
/**
 * hoursAgo should be at least the number of steps, or the last ones would fall in the future.
 * Without by, the buyer's owner places the order.
 */
type Story = [
  buyer: number,
  hoursAgo: number,
  countsBySku: Goods,
  steps: Step[],
  more?: { by?: number; address_id?: number; remark?: string },
]

/**
 * Stories pick these by index, so a new basket belongs at the end. Even there, it changes the
 * generated stories, which take place modulo the length.
 */
const baskets: Goods[] = [
  { 10051: 24, 10071: 30 },
  { 103: 20, 104: 6, 102: 12 },
  { 821: 4, 824: 4 },
  { 10072: 60 },
  { 104: 10 },
]

// Their ids count up from 401.
const stories: Story[] = [
  [store, 5, { 104: 5 }, upTo('submit'), { address_id: 304, remark: '工地周五进场，请尽量周四前送到。' }],
  [store, 2, { 103: 5 }, []],
  [store, 26, { 103: 500 }, [], { by: 32 }],
  [store, 30, { 103: 5 }, upTo('finance')],
  [store, 50, { 103: 10, 104: 2 }, upTo('logistics')],
  [store, 9, baskets[2]!, upTo('business')],
  [
    store,
    54,
    baskets[1]!,
    upTo('finance', 'shipHalf', 'logistics'),
    { by: 7, remark: '同一批次，避免色差。' },
  ],
  [store, 60, baskets[3]!, upTo('ship')],
  [store, 75, baskets[4]!, upTo('submit', 'businessRejects'), { address_id: 304 }],
  [store, 98, baskets[2]!, ['cancel']],
  [store, 120, baskets[3]!, upTo('submit', 'cancel'), { by: 32 }],
  [store, 70, { 9041: 120 }, upTo('logistics')],
  [store, 200, { 105: 20, 121: 11 }, upTo('receive')],
  [brand, 72, { 9041: 120 }, upTo('logistics')],
  [brand, 7, { 9061: 200, 9071: 10 }, upTo('submit')],
  [brand, 340, { 9031: 40 }, upTo('receive')],
  [eastStore, 11, baskets[0]!, upTo('business', 'financeRejects')],
  [eastStore, 28, baskets[1]!, upTo('business', 'financeRejects', 'business')],
  [eastStore, 49, baskets[4]!, upTo('finance', 'shipHalf')],
  ...Array.from({ length: 18 }, (_, place): Story => [
    place % 3 ? store : eastStore,
    144 + place * 96,
    baskets[place % baskets.length]!,
    place % 4 ? upTo('receive') : upTo('finance', 'shipHalf', 'logistics', 'ship', 'logistics', 'receive'),
  ]),
]

/**
 * Chosen by order id: 401 leaves 2 when divided by 3 and gets the last one.
 */
const carriers = ['沪杭专线物流', '江南快运', '华东家居配送']

/**
 * Takes the address asked for, else one of the company's own entries, else the company's address
 * with address_id 0. A missing consignee or phone is filled in from the company's owner.
 */
function deliveryOf({ db }: Seeding, company_id: number, address_id?: number): Delivery {
  const entry = deliveryAddresses(db).get(address_id) ?? deliveryAddresses(db).find({ company_id })
  const company = companies(db).get(company_id)!
  return {
    ...placeOf(entry ?? company),
    address_id: entry?.id ?? 0,
    consignee: entry?.consignee || personName(db, company_id, company.user_id),
    phone: entry?.phone || people(db).get(company.user_id)!.phone,
  }
}

/** The buyer transfers what the order costs, so paying it leaves his wallets as they were. */
function transferFor(acting: Acting, order: Order): void {
  const { db } = acting
  book(acting, payerOf(db, order), {
    type: DepositChangeType.addition,
    flow_type: RECHARGE_SUBJECT,
    wallet_type: WalletType.purchase,
    cents: totalDue(itemsOf(db, order)),
    account: bankAccounts(db).find({ company_id: order.supplier_id })!.name,
    applicant_company_id: order.company_id,
  })
}

function takeStep({ db, picture }: Seeding, order: Order, step: Step, now: Date): Order {
  const ownerOf = (id: number): Acting => ({ db, now, user: { id: companies(db).get(id)!.user_id } })
  const [buyer, seller] = [ownerOf(order.company_id), ownerOf(order.supplier_id)]
  // Read again at every step, so the counts include what earlier steps have shipped.
  const { items } = shippingOf(db, order)
  const pieces = (count: (item: (typeof items)[number]) => number) =>
    items.map(item => ({ id: item.id, ship_count: count(item) }))
  // These are functions, so building the table does nothing yet; just the chosen step runs, at the
  // end.
  const steps: Record<Step, () => Order> = {
    submit: () => life.submit(buyer, order),
    cancel: () => life.cancel(buyer, order, '客户改了配色，稍后重新下单'),
    business: () => life.passBusiness(seller, order),
    businessRejects: () => life.rejectBusiness(seller, order, '不可快递至此地址'),
    financeRejects: () => life.rejectFinance(seller, order),
    // The transfer has to be booked before finance passes, so that the money is there when the
    // order is paid.
    finance() {
      transferFor(seller, order)
      return life.passFinance(seller, order)
    },
    // Rounds up, so that even a single piece would be shipped: 24 pieces give 12, and 1 gives 1.
    shipHalf: () =>
      life.ship(
        seller,
        order,
        pieces(item => Math.ceil(item.goods_count / 2)),
      ),
    // Sends what is left. After half of 24 pieces that is 12; with nothing shipped before, it is
    // the full count.
    ship: () =>
      life.ship(
        seller,
        order,
        pieces(item => item.goods_count - item.ship_count),
      ),
    // A waybill carries the pieces shipped but not yet on an earlier one. With 24 pieces in two
    // halves, both waybills hold 12. The number comes from the time of the step, so the two
    // differ.
    logistics: () =>
      life.enterLogistics(seller, order, {
        name: carriers[order.id % carriers.length]!,
        number: `WL${Math.floor(now.getTime() / 1000)}`,
        phone: order.id % 2 ? '021-64880018' : '',
        remark: order.id % 3 ? '' : '到货前一小时电话联系',
        photo_paths: [picture('paper', order.id)],
        items: pieces(item => item.ship_count - item.ship_logistic_count),
      }),
    receive: () => life.receive(buyer, order, [picture('paper', 1)]),
  }
  return steps[step]()
}

export default (seeding: Seeding): void => {
  const { db, now } = seeding
  orders(db).reserveId(400)
  orderItems(db).reserveId(450)
  for (const [company_id, hoursAgo, goods, steps, { by, address_id, remark = '' } = {}] of stories) {
    // Counts from the time of placing: in a story of 50 hours ago, hoursLater(0) is 50 hours back
    // and hoursLater(5) is 45.
    const hoursLater = (hours: number) => new Date(now.getTime() - minutes((hoursAgo - hours) * 60))
    const choices = Object.entries(goods).map(([id, goods_count]) => {
      const sku = skus(db).get(Number(id))!
      return { sku, product: products(db).get(sku.goods_id)!, goods_count }
    })
    const orderer = { db, now: hoursLater(0), user: { id: by ?? companies(db).get(company_id)!.user_id } }
    let order = life.place(
      orderer,
      { company_id, remark, delivery: deliveryOf(seeding, company_id, address_id) },
      choices,
    )
    // The first step comes one hour after placing. The returned order is kept, since the next step
    // must start from the new state.
    for (const [place, step] of steps.entries()) order = takeStep(seeding, order, step, hoursLater(place + 1))
  }
  // Item 451 is the first one after the reserved ids: the five pieces of sku 104 in the first
  // story, two of which become exclusive.
  orderItems(db).update(451, { exclusive_goods_count: 2 })
}
