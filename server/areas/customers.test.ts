// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Named, PageData } from '../../src/store/records/common'
import type {
  ConditionTag,
  CustomerConfig,
  CustomerDetail,
  CustomerEvent,
  CustomerRecord,
  EventKind,
} from '../../src/store/records/customers'
import { owner, partTimer, salesman, storeOwner, testServer, type Caller, type TestServer } from '../testing'

/**
 * One server serves all tests here, so what one test saves is still there for the next. A check on
 * a whole list or a count has to hold with the rows that earlier tests left behind.
 */
let running: TestServer
let boss: Caller, seller: Caller, helper: Caller
beforeAll(async () => {
  running = await testServer()
  ;[boss, seller, helper] = [await running.as(owner), await running.as(salesman), await running.as(partTimer)]
})
afterAll(() => running.server.close())

const path = '/manage/customer'
/**
 * Asks for 500 rows so that paging doesn't hide a customer, and keeps the ids in the order of the
 * reply, on which the test of pins relies.
 */
const listed = async (user: Caller, query: string) =>
  (await user<PageData<CustomerRecord>>(`${path}/mall/getList?size=500&${query}`)).data.list.map(
    ({ id }) => id,
  )
/**
 * Reads as the owner, whichever user made the change before.
 */
const detail = async (id: number) => (await boss<CustomerDetail>(`${path}/mall/detail?id=${id}`)).data
/**
 * Saves as the salesman with a form that is valid as it stands. An id among the fields makes it an
 * edit. The same wechat is sent again and again, which is allowed, because doubles are refused by
 * mobile alone.
 */
const save = (fields: object) =>
  seller<Named>(`${path}/mall/addOrUpdate`, {
    name: '林女士',
    mobile: '',
    wechat: 'lin',
    source_type_id: 31,
    source_id: '',
    tag: [],
    ...fields,
  })

// Each row is a filter and whether customer 101 passes it for the salesman. The sums probe the
// bounds: from 56600 to 56600.00 includes him and from 56600.01 doesn't, so both ends belong to
// the range and a single cent counts.
test.each([
  ['data_type=1', true],
  ['data_type=1&self=1', false],
  ['data_type=1&self=2', true],
  ['search=0000101', true],
  ['search=吴四', false],
  ['address_id=61&user_id=16&cooperation_follow_user_id=15,18', true],
  ['address_id=82', false],
  ['source_ids=31,32&tag_ids=11,12', true],
  ['tag_ids=12', false],
  ['contract_num_mini=7&contract_num_max=7', true],
  ['contract_num_max=0', false],
  ['receivables_money_mini=56600&receivables_money_max=56600.00', true],
  ['receivables_money_mini=56600.01', false],
  ['is_deal=1', true],
  ['is_deal=2', false],
])('the list with "%s" holds 周甲: %s', async (query, holds) => {
  expect((await listed(seller, query)).includes(101)).toBe(holds)
})

test('referrals are listed and counted by whether they have bought', async () => {
  // Source type 33 with source 101 names customer 101 as the one who referred the new customer,
  // who has bought nothing yet.
  const { id } = (await save({ source_type_id: 33, source_id: 101 })).data
  const bought = await listed(boss, 'recommend_id=101&recommend_is_deal=1')
  const notYet = await listed(boss, 'recommend_id=101&recommend_is_deal=2')
  expect([bought.includes(102), bought.includes(id), notYet.includes(id)]).toEqual([true, false, true])
  // The counts in the detail must equal the lengths of the two lists, so the filter and the detail
  // have to agree on who has bought.
  expect(await detail(101)).toMatchObject({
    recommend_count: bought.length + notYet.length,
    deal_count: bought.length,
  })
  expect((await detail(id)).recommend_name).toBe('周甲')
})

test("a pin is the user's own, and the same call takes it away", async () => {
  await seller(`${path}/mall/updateTop`, { id: 102 })
  expect((await listed(seller, 'data_type=2'))[0]).toBe(102)
  expect((await listed(boss, 'data_type=2'))[0]).not.toBe(102)
  // The request carries no on or off: sent a second time, it removes the pin that the first one
  // set.
  await seller(`${path}/mall/updateTop`, { id: 102 })
  expect((await listed(seller, 'data_type=2'))[0]).not.toBe(102)
})

// Each row spoils one thing in the valid form, and the reply must contain the given words. The row
// with id 101 has to be an edit, since a customer who isn't saved yet has no id that he could name
// as his own source.
test.each([
  [{ wechat: '' }, '请输入微信或者手机号码'],
  [{ mobile: '1390' }, '手机号'],
  [{ mobile: '13900000301' }, '该手机号已是客户'],
  [{ source_type_id: 31, source_id: 321 }, '来源'],
  [{ source_type_id: 33, source_id: 401 }, '来源'],
  [{ id: 101, source_type_id: 33, source_id: 101 }, '不能是客户本人'],
  [{ tag: [99_999] }, '标签'],
])('saving %j is refused', async (fields, message) => {
  expect((await save(fields)).msg).toContain(message)
})

test('an edit keeps the tags and can clear one way of contact', async () => {
  const { id } = (await save({ mobile: '13711112222', tag: [11, 21] })).data
  // The form sends an empty tag list here, yet the tags stay, because an edit doesn't write them.
  // The wechat may be emptied since the mobile remains.
  await save({ id, mobile: '13711112222', wechat: '' })
  expect(await detail(id)).toMatchObject({ wechat: '', tag_list: [{ id: 11 }, { id: 21 }] })
  // The list sent is the new set and not an addition: 11 and 21 give way to 12.
  await seller(`${path}/mall/addTag`, { customer_id: id, add_tag_ids: [12] })
  expect((await detail(id)).tag_list).toEqual([{ id: 12, name: '低意向' }])
})

test('only who serves a customer, leads those who do or sees all data reaches him', async () => {
  const { id } = (await save({})).data
  // Sends six requests that reach the customer by different routes and counts those accepted, so 0
  // means that each route refuses and 6 that each lets the user in. The last one names user 15
  // again, which keeps the helper a collaborator through his own run.
  const attempts = async (user: Caller) =>
    (
      await Promise.all([
        user(`${path}/mall/detail?id=${id}`),
        user(`${path}/dynamic/getList?customer_id=${id}`),
        user(`${path}/mall/getContractReceivablesList?customer_id=${id}`),
        user(`${path}/mall/addTag`, { customer_id: id, add_tag_ids: [] }),
        user(`${path}/follow/addOrUpdate`, { customer_id: id, content: '已联系' }),
        user(`${path}/cooperation/add`, { customer_id: id, user_ids: [15] }),
      ])
    ).filter(({ code }) => code === 0).length
  expect([await attempts(helper), await attempts(await running.as(storeOwner))]).toEqual([0, 0])
  expect(await listed(helper, 'data_type=2')).not.toContain(id)

  await seller(`${path}/cooperation/add`, { customer_id: id, user_ids: [15] })
  expect(await attempts(helper)).toBe(6)
  // An empty list removes all collaborators, the helper who sends it included, and his access ends
  // with that.
  await helper(`${path}/cooperation/add`, { customer_id: id, user_ids: [] })
  expect(await attempts(helper)).toBe(0)
})

test('follow-ups are counted by tag and head the timeline; an empty one is refused', async () => {
  const customer_id = (await save({})).data.id
  const add = (fields: object) =>
    seller(`${path}/follow/addOrUpdate`, {
      customer_id,
      content: '',
      file_path: '',
      longitude: '',
      ...fields,
    })
  // A tag without text or files isn't a follow-up.
  expect((await add({ type: 1 })).code).not.toBe(0)
  await add({ content: '没有标签' })
  await add({ type: 2, content: '看了样板' })
  const { data } = await seller<{ typeList: EventKind[]; followList: PageData<CustomerEvent> }>(
    `${path}/follow/getList?customer_id=${customer_id}`,
  )
  expect(data.followList.total).toBe(2)
  // Two follow-ups were saved but one has no tag, so it counts in the total and under no tag: the
  // first two tags show 0 and 1.
  expect(data.typeList.slice(0, 2).map(({ count }) => count)).toEqual([0, 1])
  // The third entry is the one that creating the customer left. With size 1 the page holds just
  // the newest, the tagged follow-up.
  expect((await seller(`${path}/dynamic/getList?customer_id=${customer_id}&size=1`)).data).toMatchObject({
    total: 3,
    dynamic_list: { list: [{ type_name: { name: '到店' }, content: '看了样板' }] },
  })
})

test('no follow-up tag has the number by which the app knows a call', async () => {
  const { data } = await boss<Named>(`${path}/followTag/addOrUpdate`, { id: '', name: '寄样' })
  // The follow-up list puts the number of a call and the ids of tags into one field, so a tag with
  // the id 7 would be mixed up with calls.
  expect(data.id).toBeGreaterThan(7)
  expect(running.server.db.table('customer_follow_tag').get(7)).toBeUndefined()
})

test.each([
  ['tag/addOrUpdate', { name: '新组', pid: 0 }],
  ['tag/delete', { id: 11 }],
  ['followTag/addOrUpdate', { name: '新标签' }],
  ['followTag/delete', { id: 1 }],
  ['conditionTag/addOrUpdate', []],
  ['config/addOrUpdate', { option: 1 }],
])('%s needs the right to the settings', async (call, body) => {
  // The words of the refusal are checked and not just its code, so that a body refused for another
  // reason doesn't pass for a missing right.
  expect((await seller(`${path}/${call}`, body)).msg).toContain('权限')
})

test('condition tags are replaced as a whole and follow the total of the contracts', async () => {
  const tags = async () => (await boss<ConditionTag[]>(`${path}/conditionTag/getList`)).data
  const [kept] = await tags()
  const exact = { name: '正好', type: 1, begin_price: 56_599, end_price: 56_600 }
  // With end_price 1 the range would run from 56599 down to 1, so it is refused.
  expect((await boss(`${path}/conditionTag/addOrUpdate`, [{ ...exact, end_price: 1 }])).msg).toBe(
    '金额区间不正确',
  )
  // The first tag goes back with its id and must come out unchanged, while the new one has no id
  // yet and is given one. toMatchObject also compares the length of arrays, so tags that weren't
  // sent must be gone.
  await boss(`${path}/conditionTag/addOrUpdate`, [kept, exact])
  const after = await tags()
  expect(after).toMatchObject([kept, { name: '正好', customer_list: [{ name: '周甲' }] }])
  expect(await listed(boss, `condition_tag_ids=${after[1]!.id}`)).toEqual([101])
})

test('a switch turns over its own setting only', async () => {
  // The setting is read by another user than the one who changed it. Option 2 turns off the
  // approval of receivables; the switch for contracts and the ids of both flows stay.
  await boss(`${path}/config/addOrUpdate`, { option: 2 })
  expect((await helper<CustomerConfig>(`${path}/config/detail`)).data).toMatchObject({
    is_contract_approve: 1,
    is_receivables_approve: 0,
    contract_approve_flow_id: 3,
    receivables_approve_flow_id: 4,
  })
})
