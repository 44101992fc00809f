// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import type { OrderCounts, PurchaseOrder, SupplierCart } from '../../src/store/records/purchase'
import { toCents } from '../../src/utils/money'
import { daysFrom } from '../frame/time'
import { dealers } from '../model/dealers'
import { skus } from '../model/products'
import { bookedFlows, fundsOf, signedCents } from '../model/wallet-flows'
import { accepted, leader, owner, storeOwner, testServer, type Caller } from '../testing'

/**
 * One server serves the whole file, so stock, wallets and settings carry over from test to test,
 * and the order of the tests matters.
 */
const api = await testServer()
afterAll(() => api.server.close())
const { db } = api.server
const [boss, shop, clerk] = [await api.as(owner), await api.as(storeOwner), await api.as('13800000032')]

const path = '/manage/purchase/index'
const settings = '/manage/purchase/setting/update'
const address = { province_id: 330000, city_id: 330100, area_id: 330106, address: '文三路1号' }
const photos = ['stored-files/voucher.png']
const dealer = dealers(db).get(5)!

/**
 * This only places the order; the store still has to confirm it with addConfirm before the brand
 * gets it.
 */
const order = (who: Caller, goods_sku_id: number, goods_count: number) =>
  who<{ id: number }>(`${path}/addPayment`, { ...address, goods_item: [{ goods_sku_id, goods_count }] })
const detail = (id: number, who = shop) => accepted(who<PurchaseOrder>(`${path}/detail?id=${id}`))
/**
 * Sends a decision with status 1 unless more overrides it, which works because more is spread
 * last.
 */
const step = (who: Caller, call: string, id: number, more = {}) =>
  who(`${path}/${call}`, { id, status: 1, ...more })

// Follows 10 pieces of one product to the end. The brand sets the price to 11.50, so the order
// costs 115.00 and the wallet must fall by 11_500 cents, once.
test('an order goes through both reviews and two shipments, and is charged once', async () => {
  const before = fundsOf(db, dealer).purchase
  const { id } = await accepted(order(clerk, 103, 10))
  // Until the store has confirmed the order, it doesn't exist for the brand.
  expect((await boss(`${path}/detail?id=${id}`)).msg).toBe('订单不存在')
  expect((await step(clerk, 'addConfirm', id)).msg).toMatch('没有权限')
  await accepted(step(shop, 'addConfirm', id))
  const line = (await detail(id)).goods_items[0]!.sku_list[0]!.id
  expect((await step(await api.as(leader), 'addBrandConfirm', id)).msg).toMatch('没有权限')
  await accepted(step(boss, 'addBrandConfirm', id))
  // Finance turns the order down, which brings it back to the business review; that is why the
  // next line can pass it a second time, now with a new price.
  await accepted(step(boss, 'addFinanceConfirm', id, { status: 2 }))
  await accepted(step(boss, 'addBrandConfirm', id, { order_item: [{ id: line, payment: 11.5 }] }))
  expect(await detail(id)).toMatchObject({ business_status: 3, finance_status: 2, payment: '115.00' })
  await accepted(step(boss, 'addFinanceConfirm', id))
  // A second pass must be refused, or the store would be charged twice.
  expect((await step(boss, 'addFinanceConfirm', id)).code).toBe(1)
  expect(fundsOf(db, dealer).purchase).toBe(before - 11_500)

  const pieces = (...counts: number[]) => ({
    order_items: counts.map(ship_count => ({ id: line, ship_count })),
  })
  // Both entries name the same line. Either 6 would fit in the 10 pieces ordered, but together
  // they make 12, so the counts must be summed per line.
  expect((await step(boss, 'addSupplierShip', id, pieces(6, 6))).code).toBe(1)
  await accepted(step(boss, 'addSupplierShip', id, pieces(4)))
  // With 4 of the 10 pieces shipped, neither a cancellation nor a late rejection by the store may
  // undo the order.
  expect((await step(shop, 'cancel', id)).msg).toBe('订单已发货，不能取消')
  expect((await step(shop, 'addConfirm', id, { status: 2 })).msg).toBe('订单已发货，不能取消')
  await accepted(step(boss, 'addSupplierShip', id, pieces(6)))
  // All 10 pieces have been shipped by now, but none is on a waybill yet, and the receipt waits
  // for that.
  expect((await step(shop, 'addReceipt', id, { receipt_paths: photos })).msg).toBe('请等待物流更新')
  await accepted(
    step(boss, 'addBrandShip', id, { ...pieces(10), name: '快运', number: '1', photo_paths: photos }),
  )
  await accepted(step(shop, 'addReceipt', id, { receipt_paths: photos }))
  // The clerk may open the order but isn't shown prices, so the payment comes back as an empty
  // string.
  expect(await detail(id, clerk)).toMatchObject({ status: 5, store_auditor: '孙五', payment: '' })
})

// Entries 201 and 202 are sent as one group and 203 as another, and the checkout answers with a
// list of order ids.
test('the cart orders once from each brand, within minimum and stock; a cancellation restocks', async () => {
  const cart = '/manage/purchase/cart'
  const checkout = () =>
    shop<{ ids: number[] }>(`${path}/addCart`, {
      ...address,
      cart_item: [{ cart_ids: [201, 202] }, { cart_ids: [203] }],
    })
  // With 7 pieces the checkout misses the minimum of 10; the later change to 8 is enough to reach
  // it.
  await accepted(shop(`${cart}/update`, { cart_item: [{ cart_id: 202, goods_count: 7 }] }))
  expect((await checkout()).msg).toMatch('10件起批')
  // The stock of 101 is 4, as the end of the test shows, so refusing 3 means that more than these
  // pieces is counted.
  expect((await shop(`${cart}/add`, { goods_item: [{ goods_sku_id: 101, goods_count: 3 }] })).msg).toMatch(
    '库存不足',
  )
  expect((await clerk(`${cart}/delete`, { ids: [201] })).code).toBe(1)
  await accepted(shop(`${cart}/update`, { cart_item: [{ cart_id: 202, goods_count: 8 }] }))
  const { ids } = await accepted(checkout())
  // The first checkout has used up the entries, so the same ids can't be ordered again.
  expect((await checkout()).code).toBe(1)
  await accepted(step(shop, 'addConfirm', ids[0]!))
  // The order holds 2 pieces of 101: confirming it lowers the stock from 4 to 2, and cancelling it
  // brings back 4.
  expect(skus(db).get(101)!.stock).toBe(2)
  await accepted(step(shop, 'cancel', ids[0]!))
  expect(skus(db).get(101)!.stock).toBe(4)
  // The arrays must match in length as well, so this proves that entry 204 alone is left in the
  // cart.
  expect((await shop<SupplierCart[]>(`${cart}/getList`)).data).toMatchObject([
    { goods_list: [{ status: 2, sku_list: [{ cart_id: 204 }] }] },
  ])
})

test('an order takes the stock when it is submitted, and never more than there is', async () => {
  const stock = skus(db).get(10091)!.stock
  const east = await api.as('13800000058')
  // Both orders can be placed although together they exceed the stock, since placing reserves
  // nothing. With a stock of 50 they would ask for 50 and 45; confirming the second leaves 5, and
  // the first then fails.
  const { id: idle } = await accepted(order(clerk, 10091, stock))
  const { id: quick } = await accepted(order(east, 10091, stock - 5))
  await accepted(step(east, 'addConfirm', quick))
  expect((await step(shop, 'addConfirm', idle)).msg).toMatch('库存不足，仅剩5件')
  await accepted(step(shop, 'cancel', idle))
  // The idle order never took any stock, so cancelling it must not give any back.
  expect(skus(db).get(10091)!.stock).toBe(5)

  // The brand has lifted the limit.
  skus(db).update(10091, { is_check_stock: 2, stock: 0 })
  // While the stock isn't checked, a cancellation must not add to it, so it stays 0.
  await accepted(step(east, 'cancel', quick))
  expect(skus(db).get(10091)!.stock).toBe(0)
})

test('the brand counts what its tabs list, and it alone can make the address of an order the agreed one', async () => {
  const counts = await accepted(boss<OrderCounts>(`${path}/getStat`))
  const { business_count, finance_count, supplier_count, submit_count, fill_logistics_count, ship_count } =
    counts
  // Maps the status filter of the list to the count that the statistics give for the same tab.
  for (const [filter, count] of Object.entries({
    1: business_count,
    11: finance_count,
    2: supplier_count,
    10: submit_count,
    12: fill_logistics_count,
    13: ship_count,
  })) {
    // Without this, a count and a list that are both empty by mistake would still agree.
    expect(count).toBeGreaterThan(0)
    expect((await boss(`${path}/getSupplyList?status=${filter}`)).data).toMatchObject({ total: count })
  }

  // The brand buys something itself here, so that its counts as a buyer have an order to show.
  await accepted(order(boss, 9071, 1))
  const { other_submit_count, other_ship_count } = await accepted(boss<OrderCounts>(`${path}/getStat`))
  expect(other_submit_count).toBeGreaterThan(0)
  for (const [filter, total] of Object.entries({ 1: other_submit_count, 3: other_ship_count }))
    expect((await boss(`${path}/getList?status=${filter}`)).data).toMatchObject({ total })

  expect((await detail(401)).order_address).toMatchObject({ is_promise: 2 })
  await accepted(step(boss, 'addPromiseAddress', 401))
  expect(await detail(401)).toMatchObject({ payment: '460.00', order_address: { is_promise: 1 } })
  // Address 304 can't be deleted any more, which shows that the order's place was matched with
  // this existing entry.
  expect((await shop('/manage/purchase/address/delete', { id: 304 })).msg).toBe('约定地址不能删除')

  const supplier = await api.as('13800000040')
  const { id } = await accepted(order(shop, 9071, 1))
  // The order has to be in review first, because the status is checked before the keeper of the
  // store; otherwise the last line would meet the other refusal.
  await accepted(step(shop, 'addConfirm', id))
  expect((await detail(id, supplier)).order_address).toMatchObject({ is_promise: 2, is_replaceable: 2 })
  expect((await step(supplier, 'addPromiseAddress', id)).msg).toBe('约定地址由门店所属的品牌商维护')
})

// Plays 30 random turns of orders, cancellations, deposits and direct changes, and keeps its own
// sum in expected. After each turn the wallets must agree with it to the cent.
test.each([1, 2, 3])(
  'after random run %i the wallets hold what their flows and the accepted calls add up to',
  async seed => {
    let state = seed
    // A multiplicative generator, so a seed repeats the same run. Seed 1 first gives 48_271, hence
    // 48_272 cents, and then 182_605_794, hence kind 2. The products stay far below the limit for
    // exact integers.
    const random = (below: number) => (state = (state * 48_271) % 2_147_483_647) % below
    // Checks that neither wallet is below zero and that the booked flows add up to both, then
    // returns the net worth. Used credit is subtracted, so it makes no difference how a payment is
    // split: 300 from a wallet and 200 on credit lower the result by 500.
    const held = () => {
      const { purchase, exclusive, usedCredit } = fundsOf(db, dealer)
      expect(Math.min(purchase, exclusive)).toBeGreaterThanOrEqual(0)
      expect(bookedFlows(db, dealer).reduce((total, flow) => total + signedCents(flow), 0)).toBe(
        purchase + exclusive,
      )
      return purchase + exclusive - usedCredit
    }
    const deposit = '/account/company/deposit'
    const paid: PurchaseOrder[] = []
    // Starts from what the earlier tests and seeds have left in the wallets.
    let expected = held()
    for (let turn = 0; turn < 30; turn++) {
      const cents = 1 + random(200_000)
      const money = { amount: cents / 100, certificate_paths: photos }
      const kind = random(4)
      if (kind === 0) {
        const { id } = await accepted(order(shop, 104, 2 + random(40)))
        await accepted(step(shop, 'addConfirm', id))
        await accepted(step(boss, 'addBrandConfirm', id))
        const priced = await detail(id)
        const { code } = await step(boss, 'addFinanceConfirm', id)
        // The flag that the reviewer sees before deciding must foretell whether the charge goes
        // through.
        expect(code === 0).toBe(priced.is_gold_available === 1)
        if (!code) paid.push(priced)
        if (!code) expected -= toCents(priced.payment)
      } else if (kind === 1 && paid.length) {
        // Cancelled orders stay in the list and may be drawn again; that second cancellation is
        // refused and leaves expected alone.
        const { id, payment } = paid[random(paid.length)]!
        if (!(await step(shop, 'cancel', id)).code) expected += toCents(payment)
      } else if (kind === 2) {
        await accepted(
          shop(`${deposit}/preDepositRecharge`, { ...money, type: 1, account: { name: '示范品牌账户' } }),
        )
        // The recharge has just added its flow, so the last row is the one to audit. The sum grows
        // by the same amount whichever wallet is drawn.
        const { id } = db.table('wallet_flow').list().at(-1)!
        await accepted(boss(`${deposit}/audit`, { id, status: 2, wallet_type: random(2) }))
        expected += cents
      } else {
        // Kind 1 ends up here too as long as no order has been paid. Type 1 adds the money and
        // type 2 takes it away, which may fail, but only for lack of balance.
        const type = 1 + random(2)
        const change = { ...money, id: dealer.id, type, flow_type: type + 1, wallet_type: 1 + random(2) }
        const { code, msg } = await boss(`${deposit}/preDepositRecharge`, change)
        if (code) expect(msg).toMatch(/不足|余额/)
        else expected += type === 1 ? cents : -cents
      }
      expect(held()).toBe(expected)
    }
  },
)

// Shows that the link is what lets a new store order: the same order is refused before the
// approval and accepted after it.
test('a store that has just registered orders once it is linked; skipped reviews wait only for its money', async () => {
  const fresh = await api.register()
  expect((await order(fresh, 103, 5)).code).toBe(1)
  await accepted(fresh('/account/company/auth/add', { id: 12, type: 2 }))
  await accepted(
    boss('/account/company/auth/approve', { id: db.table('link').list().at(-1)!.id, audit_status: 2 }),
  )
  await accepted(fresh(settings, { type: 2, value: { review_type: 3 } }))
  // These settings stay changed on the shared server. The tests above do the reviews by hand, so
  // they have to run before this one.
  for (const type of [3, 6]) await accepted(boss(settings, { type, value: { review_type: 3 } }))
  const { id } = await accepted(order(fresh, 103, 5))
  // Nobody has confirmed or reviewed anything, yet the order has moved on by itself and stops
  // where the store's money is missing.
  expect(await detail(id, fresh)).toMatchObject({ status: 2, business_status: 1, is_gold_available: 2 })
})

test('a receipt confirms itself after the days that the brand has set', async () => {
  await accepted(boss(settings, { type: 5, value: { receipt_time: 7 } }))
  expect((await detail(405)).status).toBe(4)
  // Six days are one short of the seven, so order 405 turns to received because it had been
  // waiting before, while 408 is still within its time. No job has to run: reading the detail
  // settles what is overdue.
  api.server.clock.set(daysFrom(new Date(), 6))
  expect([(await detail(405)).status, (await detail(408)).status]).toEqual([5, 4])
})
