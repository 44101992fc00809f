// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { DayCount } from '../src/store/records/common'
import type { CustomerNews, CustomerReceivables } from '../src/store/records/customers'
import type { OfferedProduct, ProductDetail } from '../src/store/records/products'
import { ClueStatus } from '../src/utils/clue-codes'
import { day } from './frame/time'
import { visits } from './model/clock-records'
import { clues } from './model/clues'
import { members, roles } from './model/organisation'
import { permissionIds } from './model/permissions'
import { products } from './model/products'
import { sweeps } from './model/sweeps'
import {
  accepted,
  leader,
  owner,
  partTimer,
  salesman,
  storeOwner,
  testServer,
  type Caller,
  type TestServer,
} from './testing'

// A right holds on every call that carries its data, whatever module the call belongs to.

let api: TestServer
/**
 * Signed in once for the whole file. `grant` changes what this same caller may do, so the tests
 * rely on new rights holding without another login.
 */
let helper: Caller
// One server serves all tests here, so rows that a test adds are still there for the next one.
beforeAll(async () => {
  api = await testServer()
  helper = await api.as(partTimer)
})
afterAll(() => api.server.close())

/** Gives 赵三, who serves customers and leads nobody, these rights alone. */
type Rights = Parameters<typeof permissionIds>[0]
/**
 * Replacing `role_ids` with one new role is what takes the earlier rights away. Roles from former
 * calls stay in the table, but this member no longer names them.
 */
function grant(rights: Rights): void {
  const { db } = api.server
  const permission_ids = permissionIds(rights)
  const { id } = roles(db).insert({ company_id: 12, name: '试用', permission_ids, system_role_id: 0 })
  // The update goes by the id of the membership row, which is not the user's id, so the row is
  // looked up by company and user first.
  members(db).update(members(db).find({ company_id: 12, user_id: 15 })!.id, { role_ids: [id] })
}
// Puts the helper back to a known start, because rights granted in one test would otherwise last
// into the next. A test that grants its own rights replaces these.
beforeEach(() => grant({ use: ['clue', 'customer'] }))

/**
 * Returns the bare numbers in the order of the answer, which the tests below read as leads,
 * customers, signed and paid.
 */
const overview = async (user: Caller, query = '') => {
  const path = `/manage/basic/stat/getClueDealAnalyse?stat_type=2&${query}`
  return (await accepted(user<{ overview: DayCount[] }>(path))).overview.map(({ num }) => num)
}

// Each row pairs an account with the query that spells out its default choice. Two live answers
// are compared, so no figure has to be kept in step with the demonstration data.
test.each([
  ['everybody, for an administrator', owner, 'dept_ids=1'],
  ['his departments, for who leads one', leader, 'dept_ids=5'],
  ['the user alone, though he may see the data of all', salesman, 'user_ids=5'],
])('without a choice the briefing counts whom it names: %s', async (_, account, choice) => {
  const user = await api.as(account)
  expect(await overview(user)).toEqual(await overview(user, choice))
})

test("the briefing counts a colleague's leads, customers and money each by its own right", async () => {
  const [leads, customers, signed, paid] = await overview(await api.as(owner), 'user_ids=7')
  // The owner's figures are the yardstick. Were one of them 0, the zeros expected below could not
  // tell a hidden figure from an empty one.
  expect([leads, customers, signed, paid]).not.toContain(0)
  // Signed and paid money both hang on the contract right, so three rights cover four figures.
  for (const [key, expected] of [
    ['clue', [leads, 0, 0, 0]],
    ['customer', [0, customers, 0, 0]],
    ['contract', [0, 0, signed, paid]],
  ] as const) {
    grant({ data: [key] })
    expect(await overview(helper, 'user_ids=7'), key).toEqual(expected)
  }
})

test.each([
  ['customer', '/manage/customer/mall/getExportList'],
  ['contract', '/manage/contract/mall/getExportList'],
  ['clue', '/manage/clue/export/list'],
  ['target_manage', '/manage/target/stat/getExportList'],
])('the right to all data of %s exports these, and nothing else', async (key, own) => {
  grant({ data: [key] })
  // Every right is tried on all four exports, and exactly one may succeed. A right that opens too
  // much fails here just as one that opens too little.
  for (const path of [
    '/manage/customer/mall/getExportList',
    '/manage/contract/mall/getExportList',
    '/manage/clue/export/list',
    '/manage/target/stat/getExportList',
  ]) {
    // Only the HTTP status matters, so the request is sent directly with the helper's token and
    // the body is left unread.
    const answer = await fetch(api.server.url + path, { headers: { Authorization: helper.token } })
    expect(answer.ok, path).toBe(path === own)
  }
})

// `listed` holds the number of contracts and then of their papers: `[3, 0]` means three contracts
// whose file lists are all empty.
test.each([
  ['of customers alone: their totals', ['customer'], [0, 0], []],
  ['to collections: the contracts without their papers', ['customer', 'money_back'], [3, 0], ['回款']],
  ['to contracts: all of them', ['customer', 'contract'], [3, 2], ['合同', '回款']],
])('what a customer page tells of his contracts with the right %s', async (_, use, listed, news) => {
  grant({ use })
  const path = '/manage/customer'
  const { list, customer_info } = await accepted(
    helper<CustomerReceivables>(`${path}/mall/getContractReceivablesList?customer_id=101`),
  )
  // The totals are the same in all three rows, even where the list of contracts itself comes back
  // empty.
  expect(customer_info).toMatchObject({ contract_count: 3, contract_money: '56600.00' })
  const papers = list.list!.flatMap(({ basics_file_path }) => basics_file_path)
  expect([list.list!.length, papers.length]).toEqual(listed)

  const { type_list } = await accepted(helper<CustomerNews>(`${path}/dynamic/getList?customer_id=101`))
  const kinds = type_list!.map(({ name }) => name)
  // Starting from the two fixed names keeps their order stable and ignores other kinds of news.
  expect(['合同', '回款'].filter(name => kinds.includes(name))).toEqual(news)
})

// The path is a function because the table is built before `beforeAll` runs: row ids and the
// server's current month are known only later. Each pattern matches the protected value itself,
// such as a balance that starts with a digit, so a blank or masked field does not count as told.
test.each<[string, Rights, Rights, (api: TestServer) => string, RegExp]>([
  [
    'dealers: their balances',
    { use: ['dealer'] },
    { use: ['deposit_manage'] },
    () => '/account/company/dealer/list',
    /"pre_deposit":"\d/,
  ],
  [
    'attendance: the phone of who was visited',
    { data: ['workon'] },
    { data: ['workon', 'customer', 'clue'] },
    ({ server: { db } }) =>
      `/manage/clock/related/outsideDetail?id=${visits(db).find({ company_id: 12, user_id: 5 })!.id}`,
    /"obj_user_phone":"1/,
  ],
  [
    'targets: the names of customers',
    { data: ['target_manage'] },
    { data: ['target_manage', 'customer'] },
    ({ server: { clock } }) =>
      `/manage/target/stat/getTrendRecordList?data_type=2&stat_time=${day(clock.now()).slice(0, 7)}`,
    /"title":"[^*]/,
  ],
  [
    'points: the amounts of contracts',
    { data: ['task_integral'] },
    { data: ['task_integral', 'contract'] },
    () => '/manage/integral/index/detailList?user_id=5',
    /"remark":"\D*金额/,
  ],
  [
    'approvals: the contracts of others',
    { data: ['examine'] },
    { data: ['examine', 'contract'] },
    () => '/manage/approve/run/detail?id=402',
    /合同金额/,
  ],
  [
    'the report of approvals: the contracts of others',
    { data: ['examine'] },
    { data: ['examine', 'contract'] },
    () => '/manage/approve/run/getExportList?type=2',
    /李二的合同申请/,
  ],
  [
    'sweeps: the phone of a lead',
    { use: ['cleanbuild'] },
    { use: ['cleanbuild'], data: ['clue'] },
    ({ server: { db } }) =>
      `/manage/clue/visit/detail?id=${sweeps(db).find({ company_id: 12, creator_id: 5, status: 2 })!.id}`,
    /"(phone|wechat)":"\w/,
  ],
])('the right to %s needs a right of its own', async (_, narrow, wide, path, told) => {
  // The answer is searched as raw text, so the value is found wherever in the structure it sits.
  const answer = async () =>
    (await fetch(api.server.url + path(api), { headers: { Authorization: helper.token } })).text()
  grant(narrow)
  expect(await answer()).not.toMatch(told)
  // The second half guards the first: without it, a mistaken path or pattern would pass as a value
  // well hidden.
  grant(wide)
  expect(await answer()).toMatch(told)
})

test('the sweep of somebody who opens no leads becomes one that waits in the pool', async () => {
  grant({ use: ['cleanbuild'] })
  const household = { name: '业主', phone: '13700003333', region_ids: [330000, 330400, 0] }
  const { clue_id } = await accepted(helper<{ clue_id: number }>('/manage/clue/visit/addOrUpdate', household))
  // The helper made the sweep, yet the lead must not become his: a `follower_id` of 0 means that
  // nobody follows it.
  expect(clues(api.server.db).get(clue_id)).toMatchObject({ status: ClueStatus.pooled, follower_id: 0 })
})

test('who may not see purchase prices learns them from no product, and changes none', async () => {
  const goods = '/manage/goods/index'
  const [clerk, shop] = [await api.as('13800000032'), await api.as(storeOwner)]
  const detail = (user: Caller, id: number) => accepted(user<ProductDetail>(`${goods}/detail?id=${id}`))
  const save = (product: object) => accepted(clerk(`${goods}/addOrUpdate`, product))
  const costOf = async (user: Caller, id: number) => (await detail(user, id)).sku_list[0]!.cost_price

  const offers = `${goods}/getSelectionList?company_id=13`
  const prices = async (user: Caller) =>
    (await accepted(user<{ data: OfferedProduct[] }>(offers))).data.map(({ cost_price }) => cost_price)
  // The store owner must see a real price first, otherwise blanks for the clerk would prove
  // nothing.
  expect(await prices(shop)).toContain('228.00')
  // The set folds all offers into their distinct prices. It must hold the blank alone, so an empty
  // list of offers fails too.
  expect(new Set(await prices(clerk))).toEqual(new Set(['']))

  const offer = await detail(clerk, 901)
  expect(offer).toMatchObject({
    cost_price: '0.00',
    dealer_price: '0.00',
    sku_list: [{ cost_price: '0.00' }],
  })
  const sku_list = offer.sku_list.map(({ id }) => ({ supplier_sku_id: id }))
  // Sends back the `0.00` that the clerk was shown, as a form would. The product taken over must
  // still get the supplier's 228.00.
  const choice = { is_sales: 2, sales_status: 2, cost_price: offer.cost_price }
  await save({ action: 'add', create_type: 3, supplier_goods_id: 901, sku_list, ...choice })
  // Takes the last row as the product just added, so nothing else may be inserted between the save
  // and this line.
  const { id } = products(api.server.db).list().at(-1)!
  const taken = await detail(clerk, id)
  expect(taken).toMatchObject({ cost_price: '0.00', dealer_price: '0.00' })
  expect(await costOf(shop, id)).toBe('228.00')
  // Saving the masked detail unchanged is the risky case: its zeros must not overwrite the stored
  // price.
  await save({ ...taken, action: 'update' })
  expect(await costOf(shop, id)).toBe('228.00')
})
