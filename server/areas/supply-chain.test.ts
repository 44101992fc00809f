// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import type { Named } from '../../src/store/records/common'
import type { DistributorRecord } from '../../src/store/records/dealers'
import type { PurchaseAddress, PurchaseOrder } from '../../src/store/records/purchase'
import { ReviewType, SettingType } from '../../src/utils/purchase-codes'
import { accepted, leader, owner, salesman, storeOwner, testServer, type Caller } from '../testing'

// What a brand arranges for its dealers, and what that does to their orders.

const api = await testServer()
// The server is started once and shared by the tests below, so a later test sees the records that
// earlier ones left behind.
afterAll(() => api.server.close())
const [boss, director, shop] = [await api.as(owner), await api.as(leader), await api.as(storeOwner)]
const supplier = await api.as('13800000040')

const path = '/manage/purchase'
const deposit = '/account/company/deposit'
const voucher = ['stored-files/voucher.png']
const hangzhou = { province_id: 330000, city_id: 330100, area_id: 330106, address: '文三路1号' }

/**
 * The reply is handed back unchecked, so a test can either pass it to accepted or read the code
 * and message of a refusal. The place goes into the request as it is, which lets a test swap the
 * whole address.
 */
const order = (buyer: Caller, goods_count: number, place: object = hangzhou) =>
  buyer<Named>(`${path}/index/addPayment`, { ...place, goods_item: [{ goods_sku_id: 103, goods_count }] })
const step = (who: Caller, call: string, id: number) => who(`${path}/index/${call}`, { id, status: 1 })
const dealerOf = (id: number) => accepted(boss<DistributorRecord>(`/account/company/dealer/detail?id=${id}`))
const changeCredit = (who: Caller, id: number, type: number, num: unknown) =>
  who(`${deposit}/updateCreditLine`, { id, type, num, voucher_picture: voucher })

test('a credit line pays for an order, and the money comes back though the link was dissolved meanwhile', async () => {
  const buyer = await api.register()
  const link = await accepted(buyer<Named>('/account/company/auth/add', { id: 12, type: 2 }))
  await accepted(boss('/account/company/auth/approve', { id: link.id, audit_status: 2 }))
  // The id is taken from the newest row of the table and not from the approval's reply, so nothing
  // else may add a dealer between the approval and this step.
  const dealer = api.server.db.table('dealer').list().at(-1)!.id
  const { id } = await accepted(order(buyer, 10))
  await accepted(step(buyer, 'addConfirm', id))
  await accepted(step(boss, 'addBrandConfirm', id))

  // The order costs 120.00. A line of 119.99 falls 0.01 short and the finance step is refused;
  // adding 0.01 makes it exactly enough.
  await accepted(changeCredit(boss, dealer, 1, '119.99'))
  expect((await step(boss, 'addFinanceConfirm', id)).msg).toMatch('不足')
  await accepted(changeCredit(boss, dealer, 1, '0.01'))
  await accepted(step(boss, 'addFinanceConfirm', id))
  // Type 2 lowers the line. It is limited by the line itself and not by its unused part: 120.01
  // exceeds 120.00 and is refused, while 20 is accepted although the whole line is in use, which
  // leaves 100.00 granted and 120.00 used.
  expect((await changeCredit(boss, dealer, 2, '120.01')).msg).toBe('须少于或等于信用额度')
  await accepted(changeCredit(boss, dealer, 2, 20))
  expect(await dealerOf(dealer)).toMatchObject({ credit_line: '100.00', used_credit_line: '120.00' })

  // Dissolving the link stops new orders, but the order already paid must still be cancellable.
  // The second cancellation has to fail, or the money would come back twice. It returns to the
  // credit line, so the wallet stays at 0.00.
  await accepted(boss('/account/company/auth/cancel', { id: link.id }))
  expect((await order(buyer, 10)).code).toBe(1)
  await accepted(step(buyer, 'cancel', id))
  expect((await step(buyer, 'cancel', id)).code).toBe(1)
  expect(await dealerOf(dealer)).toMatchObject({ pre_deposit: '0.00', used_credit_line: '0.00' })
})

test('no odd amount, lower role, dealer or other brand changes a wallet or a credit line', async () => {
  const before = await dealerOf(5)
  // The owner tries the odd amounts, so there only the amount can be the reason for a refusal. The
  // other three callers send a plain 5, so there it is the caller. As a number, '1e400' is
  // Infinity in JavaScript.
  const attempts: [Caller, unknown][] = [
    ...[0, -5, '0.001', '1.005', '1e400', 'NaN', 1e9, '', null].map((odd): [Caller, unknown] => [boss, odd]),
    [await api.as(salesman), 5],
    [shop, 5],
    [supplier, 5],
  ]
  for (const [who, amount] of attempts) {
    expect((await changeCredit(who, 5, 1, amount)).code, String(amount)).not.toBe(0)
    const change = { id: 5, type: 1, flow_type: 2, amount }
    expect((await who(`${deposit}/preDepositRecharge`, change)).code, String(amount)).not.toBe(0)
  }
  // Comparing the whole record also catches a call that was refused after it had already written
  // something.
  expect(await dealerOf(5)).toEqual(before)
})

test('an agreed province is enough to order to, and stays when the buyer adds a consignee', async () => {
  const agreed = { province_id: 330000, city_id: 0, area_id: 0, address: '省内自提点' }
  const agree = (who: Caller) => who(`${path}/address/addPromiseAddress`, { company_id: 20, ...agreed })
  // A place without city and district is refused as long as the brand hasn't agreed to it; the
  // same place passes at the end of the test.
  expect((await order(shop, 5, agreed)).msg).toBe('请选择收货地址')
  for (const other of [supplier, shop]) expect((await agree(other)).code).not.toBe(0)
  await accepted(agree(boss))

  const contact = { consignee: '孙五', phone: storeOwner }
  await accepted(shop(`${path}/address/addOrUpdate`, { id: 301, ...hangzhou, ...contact }))
  // Agreeing a second time must not add a second address. Matching against an array also compares
  // its length, so exactly one agreed address may be left, with the agreed place and the contact
  // that the buyer sent along with another place.
  await accepted(agree(boss))
  const book = await accepted(shop<PurchaseAddress[]>(`${path}/address/getList`))
  expect(book.filter(({ is_promise }) => is_promise === 1)).toMatchObject([{ ...agreed, ...contact }])
  const { id } = await accepted(order(shop, 5, agreed))
  expect((await shop<PurchaseOrder>(`${path}/index/detail?id=${id}`)).data.order_address).toMatchObject({
    full_address: '浙江省省内自提点',
    is_promise: 1,
  })
})

test("the staff of the buyer's province review his orders; without any who can open them, the administrators", async () => {
  const value = { review_type: ReviewType.regionStaff }
  await accepted(boss(`${path}/setting/update`, { type: SettingType.businessReview, value }))
  const name = (user_ids: number[]) =>
    boss(`${path}/policies/addOrUpdate`, { region_ids: [330000], user_ids })
  for (const outsider of [21, 30]) expect((await name([outsider])).code).toBe(1)
  const submitted = async () => {
    const { id } = await accepted(order(shop, 5))
    await accepted(step(shop, 'addConfirm', id))
    return id
  }
  // The orders are submitted before anyone is named and confirmed under different settings later,
  // which shows that the reviewer is worked out at confirmation and not at submission.
  const [first, second, third] = [await submitted(), await submitted(), await submitted()]

  // Naming 15 leaves the review with the owner, whereas naming 18 takes it away from him until the
  // status of 18 is changed below.
  await accepted(name([15]))
  await accepted(step(boss, 'addBrandConfirm', third))
  await accepted(name([18]))
  expect((await step(boss, 'addBrandConfirm', first)).msg).toMatch('没有权限')
  await accepted(step(director, 'addBrandConfirm', first))
  await accepted(boss('/account/user/index/updateStatus', { id: 18 }))
  await accepted(step(boss, 'addBrandConfirm', second))
})

test("a clerk who sees no prices in the store sees them on the brand's sales orders", async () => {
  const payment = async () =>
    (await accepted((await api.as('13800000032'))<PurchaseOrder>(`${path}/index/detail?id=401`))).payment
  // The user and the order are the same in both checks. Only the company that he has switched to
  // differs, and with it whether the payment is blank or 460.00.
  expect(await payment()).toBe('')
  await accepted((await api.as('13800000032'))('/account/company/index/switch', { company_id: 12 }))
  expect(await payment()).toBe('460.00')
})
