// @vitest-environment node
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Named, PageData } from '../../src/store/records/common'
import type { DepositFlow, DistributorRecord } from '../../src/store/records/dealers'
import { sumCents, toCents } from '../../src/utils/money'
import { DepositChangeType, WalletType } from '../../src/utils/wallet-codes'
import { dealers, dealersFor } from '../model/dealers'
import { companies, people } from '../model/organisation'
import { suppliersOf, supplies } from '../model/trade'
import { book, payOrder, refundOrder } from '../model/wallets'
import { accepted, owner, salesman, storeOwner, testServer, type Caller, type TestServer } from '../testing'

/**
 * Each test gets a server of its own, because the tests move money and links and compare with the
 * balances that the server starts with.
 */
let api: TestServer
let brand: Caller
beforeEach(async () => {
  api = await testServer()
  brand = await api.as(owner)
})
afterEach(() => api.server.close())

const path = '/account/company/dealer'
const auth = '/account/company/auth'
const deposit = '/account/company/deposit'
const addresses = '/manage/purchase/address'
/**
 * A recharge request that lacks just its target: the tests add an id, an account or both.
 */
const transfer = { amount: '80.50', type: 1, flow_type: 1, certificate_paths: ['stored-files/voucher.png'] }
const brandAccount = { name: '示范品牌账户' }

/**
 * Asks for 500 rows so that a whole statement comes back at once, which the sum over a wallet's
 * flows needs.
 */
const flowsOf = async (caller: Caller, query: string) =>
  (await accepted(caller<PageData<DepositFlow>>(`${deposit}/list?size=500&${query}`))).list

/** The purchase-price wallet, the exclusive-price wallet and the used credit, in yuan. */
async function fundsOf(id: number, keeper = brand) {
  const record = await accepted(keeper<DistributorRecord>(`${path}/detail?id=${id}`))
  return [record.pre_deposit, record.activity_pre_deposit, record.used_credit_line].map(Number)
}

test('a transfer waits for the audit whatever is sent with it, and is credited once', async () => {
  const store = await api.as(storeOwner)
  const [purchase, exclusive] = await fundsOf(5)
  // The store sends flow type 2 and an id along, but neither may credit anything: the funds stay
  // as they were, and the request is found among the flows of type 1 that wait for the audit.
  await accepted(
    store(`${deposit}/preDepositRecharge`, { ...transfer, flow_type: 2, id: 5, account: brandAccount }),
  )
  expect(await fundsOf(5)).toEqual([purchase, exclusive, 0])
  const [flow] = await flowsOf(brand, 'flow_type=1&audit_status=1')
  const pass = { id: flow!.id, status: 2, wallet_type: 0 }
  // Neither the store that applied nor a salesman of the brand may pass the request. Their
  // attempts must leave it waiting, or the owner's audit after them would fail.
  for (const other of [store, await api.as(salesman)])
    expect((await other(`${deposit}/audit`, pass)).code).not.toBe(0)
  await accepted(brand(`${deposit}/audit`, pass))
  expect((await brand(`${deposit}/audit`, pass)).msg).toBe('该充值申请已审核')
  // Wallet type 0 in the audit sends the money to the exclusive-price wallet. The 80.5 is there
  // once, although the audit was sent twice by the owner.
  expect(await fundsOf(5)).toEqual([purchase, exclusive! + 80.5, 0])
})

test("a brand's own transfer goes to its supplier, not to the dealer who has the brand's id", async () => {
  // The number 12 is the brand's company and also the id of a dealer. Sent by the brand it must
  // not be read as the dealer's, so that dealer's funds are compared before and after.
  const before = await fundsOf(12)
  await accepted(brand(`${deposit}/preDepositRecharge`, { ...transfer, id: 12 }))
  expect(await fundsOf(12)).toEqual(before)
  // The request turns up at the supplier instead, with the brand as his dealer.
  const [flow] = await flowsOf(await api.as('13800000040'), 'flow_type=1&audit_status=1')
  expect(flow).toMatchObject({ amount: '80.50', dealer: { name: '示范品牌' } })
})

test('orders draw on the credit, additions pay it back, and each wallet stays the sum of its flows', async () => {
  const { db } = api.server
  // Paying and refunding are called on the tables directly, without a request, so this stands in
  // for the call with what they need: the database, the time and a user.
  const acting = { db, now: new Date(), user: { id: 7 } }
  const debtor = dealers(db).get(6)!
  const change = (type: number, amount: string) =>
    brand(`${deposit}/preDepositRecharge`, { id: 6, type, amount })
  expect(await fundsOf(6)).toEqual([800, 0, 2500])
  // A deduction can't go beyond the balance of 800 by even one cent; unlike an order, it doesn't
  // draw on the credit.
  expect((await change(2, '800.01')).msg).toBe('采购价钱包余额不足')
  // A third decimal is refused and not rounded away.
  expect((await change(1, '1.005')).msg).toBe('金额最多保留两位小数')
  // These amounts are in cents, so this order costs 8300.01 yuan, more than the wallet and the
  // credit still open cover together.
  expect(() => payOrder(acting, debtor, 9001, { purchase: 8300_01, exclusive: 0 })).toThrow('不足')
  // The order of 1000 takes the 800 in the wallet first and draws the other 200 on the credit,
  // which goes from 2500 to 2700.
  payOrder(acting, debtor, 9001, { purchase: 1000_00, exclusive: 0 })
  expect(await fundsOf(6)).toEqual([0, 0, 2700])
  refundOrder(acting, debtor, 9001)
  // A second refund of the same order must change nothing. The first one went wholly to the
  // credit, 2700 less 1000, although 800 of the payment had come out of the wallet.
  refundOrder(acting, debtor, 9001)
  expect(await fundsOf(6)).toEqual([0, 0, 1700])
  // Of the 3000, 1700 pay off the credit and 1300 stay in the wallet.
  await accepted(change(1, '3000'))
  expect(await fundsOf(6)).toEqual([1300, 0, 0])
  const statement = await flowsOf(brand, 'id=6&wallet_type=1')
  // Flows with account type 1 count as plus and the others as minus. Their sum must be the
  // wallet's balance, and the newest flow, which comes first, must state the same figure.
  expect(sumCents(statement.map(flow => (flow.account_type === 1 ? 1 : -1) * Number(flow.amount)))).toBe(
    1300_00,
  )
  expect(toCents(statement[0]!.balance)).toBe(1300_00)
})

test('after an addition a dealer holds his old balance and the amount, less the credit that he had used', async () => {
  const { db } = api.server
  // The new dealer has the fields of dealer 6 without his id, so he starts with no flows of his
  // own.
  const { id: _, ...row } = dealers(db).get(6)!
  const debtor = dealers(db).insert(row)
  const drawn = { type: DepositChangeType.creditDrawn, wallet_type: WalletType.purchase, cents: 2500_00 }
  // Drawing on the credit puts the money into the wallet: afterwards 2500 lie there and 2500 of
  // credit are used. Taking off 1700 leaves the 800 expected below.
  book({ db, now: new Date(), user: { id: 7 } }, debtor, drawn)
  const change = (type: number, amount: string) =>
    accepted(brand(`${deposit}/preDepositRecharge`, { id: debtor.id, type, amount }))

  await change(2, '1700')
  expect(await fundsOf(debtor.id)).toEqual([800, 0, 2500])
  // The old 800 and the added 2000 make 2800, and paying back the 2500 of credit leaves 300.
  await change(1, '2000')
  expect(await fundsOf(debtor.id)).toEqual([300, 0, 0])
})

test("a new brand opens a store that belongs to the dealer's phone, buys from it and can recharge", async () => {
  const { db } = api.server
  const founder = await api.register({ type: 1, name: '佳美' })
  const place = { region_ids: '330000,0,0', address: '中山路1号' }
  const period = { contract_start_time: '2026-01-01', contract_end_time: '2027-01-01' }
  const form = { name: '孙记', phone: storeOwner, sale_id: founder.record.user.id, ...place, ...period }
  await accepted(founder(`${path}/addOrUpdate`, form))
  // The dealer just added is the last row of the table, and his id is needed to open the store.
  const dealer_id = dealers(db).list().at(-1)!.id
  // The form names the salesman's phone on purpose: the store must still belong to the dealer's
  // phone.
  const shop = {
    name: '孙记建材',
    store_name: '中山路店',
    phone: salesman,
    industry_id: 10,
    status: 1,
    dealer_id,
    ...place,
  }
  await accepted(founder(`${path}/addOrUpdateStore`, shop))
  const { id } = companies(db).list().at(-1)!
  expect(people(db).get(companies(db).get(id)!.user_id)!.phone).toBe(storeOwner)
  // The first brand sends the id of a store that isn't its own and is told that there is none.
  expect((await brand(`${path}/addOrUpdateStore`, { ...shop, id })).msg).toBe('门店不存在')

  await accepted((await api.as(storeOwner))('/account/company/index/switch', { company_id: id }))
  // The caller is made anew after the switch, so that what follows is done for the new store and
  // not for the one that the same phone had before.
  const store = await api.as(storeOwner)
  const [account] = await accepted(store<Named[]>(`${deposit}/accountList`))
  await accepted(store(`${deposit}/preDepositRecharge`, { ...transfer, account }))
  expect(await flowsOf(founder, 'flow_type=1')).toMatchObject([{ account: '佳美账户', audit_status: 1 }])

  // One edit both disables the store and moves it. The two regions must change together, and the
  // founder's brand no longer supplies the store.
  await accepted(founder(`${path}/addOrUpdateStore`, { ...shop, id, status: 2, region_ids: '440000,0,0' }))
  expect(companies(db).get(id)).toMatchObject({ province_id: 440000, shop_province_id: 440000 })
  expect(supplies(db, founder.record.user.company_id, { id })).toBe(false)
})

test('a store belongs to the first brand that it is linked to, whichever of the two applied', async () => {
  const { db } = api.server
  const store = await api.register()
  const supplier = await api.as('13800000040')
  const own = store.record.user.company_id
  const recharge = (name: string) =>
    store(`${deposit}/preDepositRecharge`, { ...transfer, account: { name } })
  // One side applies and the other approves. The two links below start from opposite ends, the
  // first from the brand and the second from the store, so who applied can't decide whose store it
  // is.
  const link = async (from: Caller, to: Caller, type: number) => {
    const { id } = await accepted(from<Named>(`${auth}/add`, { id: to.record.user.company_id, type }))
    await accepted(to(`${auth}/approve`, { id, audit_status: 2 }))
  }
  const storesAt = async (seller: Caller) => {
    const [dealer] = (await accepted(seller<PageData<DistributorRecord>>(`${path}/list`))).list
    return { dealer: dealer!.name, stores: dealer!.stores!.map(({ name }) => name) }
  }

  // Without a link the brand's account can't be chosen as the payee, though its name is right.
  expect((await recharge('示范品牌账户')).msg).toBe('请选择收款账号')
  await link(brand, store, 1)
  await link(store, supplier, 2)
  for (const account of ['示范品牌账户', '示范供货账户']) await accepted(recharge(account))
  expect(await flowsOf(store, '')).toHaveLength(2)
  expect((await store(`${deposit}/detail?id=501`)).code).not.toBe(0)
  // Both sellers have the store's owner as a dealer, but the store itself is listed with the first
  // alone.
  expect(await storesAt(brand)).toEqual({ dealer: '嘉兴佳美地板', stores: ['嘉兴佳美地板'] })
  expect(await storesAt(supplier)).toEqual({ dealer: '嘉兴佳美地板', stores: [] })
  const agree = { company_id: own, province_id: 330000, address: '仓库' }
  // The second seller can be paid by the store and still can't agree an address with it, as that
  // goes by whose store it is.
  expect((await supplier(`${addresses}/addPromiseAddress`, agree)).msg).toBe('门店不存在')
  await accepted(brand(`${addresses}/addPromiseAddress`, agree))
  expect(suppliersOf(db, { id: 12 }).map(({ id }) => id)).toEqual([13])
})

test('a dealer whom the brand has added is there once, also when he registers his store himself', async () => {
  const store = await api.register()
  const { phone, company_id } = store.record.user
  const place = { region_ids: '330000,0,0', address: '中山路1号' }
  const period = { contract_start_time: '2026-01-01', contract_end_time: '2027-01-01' }
  // The brand adds the dealer by his phone before his store applies. The approval then has to find
  // this row, or the phone would have two dealers under the brand.
  await accepted(brand(`${path}/addOrUpdate`, { name: '富阳建材', phone, sale_id: 7, ...place, ...period }))
  const { id } = await accepted(store<Named>(`${auth}/add`, { id: 12, type: 1 }))
  await accepted(brand(`${auth}/approve`, { id, audit_status: 2 }))
  expect(dealers(api.server.db).list({ phone })).toMatchObject([{ name: '富阳建材' }])
  // The store's company leads to the same dealer, under the name that the brand gave him.
  expect(dealersFor(api.server.db, company_id)).toMatchObject([{ name: '富阳建材' }])
})

test('a brand keeps the store that it has disabled, but not one that has left it', async () => {
  const { db } = api.server
  const store = await api.as(storeOwner)
  const place = { province_id: 330000, address: '中山路1号' }
  const names = { dealer_id: 5, name: '示范门店', store_name: '西湖店' }
  const shop = { id: 20, ...names, region_ids: '330000,0,0', address: place.address }
  const enable = (status: number) => brand(`${path}/addOrUpdateStore`, { ...shop, status })
  const agree = () => brand(`${addresses}/addPromiseAddress`, { company_id: 20, ...place })
  const move = () => store('/account/company/index/update', { shop_name: '东湖店' })
  const agreed = async () =>
    (await accepted(store<{ is_promise: number }[]>(`${addresses}/getList`))).filter(
      ({ is_promise }) => is_promise === 1,
    )

  await accepted(enable(2))
  expect(supplies(db, 12, { id: 20 })).toBe(false)
  // While it is disabled the store is still the brand's, so it can't rename its shop, and the
  // brand can enable it again.
  expect((await move()).code).not.toBe(0)
  await accepted(enable(1))
  expect(supplies(db, 12, { id: 20 })).toBe(true)

  await accepted(store(`${auth}/cancel`, { id: 5 }))
  // The four requests run one after another before the loop starts, all of them after the store
  // has cancelled. Each must answer as if the store didn't exist.
  for (const refused of [
    await enable(1),
    await agree(),
    await brand(`${path}/storeDetail?id=20`),
    await brand(`${addresses}/getPromiseAddress?company_id=20`),
  ])
    expect(refused.msg).toBe('门店不存在')
  // The refused agreement must have stored nothing.
  expect(await agreed()).toEqual([])
  await accepted(move())

  // The store applies anew and is the brand's again once approved: an address can be agreed, and
  // renaming the shop is refused as before.
  const { id } = await accepted(store<Named>(`${auth}/add`, { id: 12, type: 2 }))
  await accepted(brand(`${auth}/approve`, { id, audit_status: 2 }))
  await accepted(agree())
  expect(await agreed()).toHaveLength(1)
  expect((await store('/account/company/index/update', { shop_name: '西湖店' })).code).not.toBe(0)
})
