// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import type { DayCount, NamedCount, PageData, TrendDay } from '../../src/store/records/common'
import type { TargetDetail, TargetRankingRow, TargetSpeedItem } from '../../src/store/records/targets'
import { ClueStatus } from '../../src/utils/clue-codes'
import { ContractStatus } from '../../src/utils/contract-codes'
import { actingAt } from '../model/acting'
import { blankClue, clues } from '../model/clues'
import { bookCollection, createCollection } from '../model/collections'
import { blankTerms, contracts, createContract, setStage, signWithoutApproval } from '../model/contracts'
import { createCustomer } from '../model/customers'
import { blankMember, departments, members, people, roles, rootOf } from '../model/organisation'
import { permissionIds } from '../model/permissions'
import { accepted, owner, partTimer, testServer, type Caller } from '../testing'

/**
 * The clock stands at 20 May 2026, which fixes "today" and "this month" for every figure. All
 * tests share this server and run in order, so those that add deals or leads have to stay behind
 * those that compare exact totals.
 */
const api = await testServer({ now: new Date('2026-05-20T15:00') })
afterAll(() => api.server.close())
const { db } = api.server

// A new company: its founder, and a shop with a manager and a salesman who hold no right to all data.
const founder = await api.register()
const { id: founderId, company_id } = founder.record.user
const root = rootOf(db, company_id).id
const shop = departments(db).insert({ company_id, pid: root, name: '门店', sort: 1, leader_ids: [] }).id
/**
 * These rights open the modules without granting sight of all data, so what the two see follows
 * from their place in the shop.
 */
const permission_ids = permissionIds({ use: ['clue', 'customer', 'target_manage'] })
const role = roles(db).insert({ company_id, name: '导购', permission_ids, system_role_id: 0 }).id
async function hire(name: string, phone: string) {
  // The stored password of person 7 is copied, so the new account can be signed in to with the
  // same password as his.
  const { id } = people(db).insert({ phone, password: people(db).get(7)!.password, company_id })
  const place = { company_id, user_id: id, department_ids: [shop], role_ids: [role] }
  members(db).insert({ ...blankMember, ...place, name, nickname: name })
  return [await api.as(phone), id] as const
}
const [manager, managerId] = await hire('店长', '13955550001')
const [seller, sellerId] = await hire('导购', '13955550002')
// The shop is created without a leader because the manager needs it to be hired into; only now
// does his id exist.
departments(db).update(shop, { leader_ids: [managerId] })

/**
 * The name looks like a spreadsheet formula on purpose: the export test expects it with an
 * apostrophe in front, so that it is shown as text and not calculated.
 */
const lead = (follower_id: number, date: string, status: number) =>
  clues(db).insert({
    ...blankClue(company_id, follower_id, `${date} 10:00:00`),
    name: '=1+1',
    follower_id,
    status,
  })

/**
 * Amounts go in as hundredths and come back as whole units: 500_050 is reported as 5000.5. Without
 * a signature the deal leaves a customer and an unsigned contract, which must not count as money.
 */
function deal(sign_id: number, date: string, money: number, paid: number, isSigned = true) {
  const acting = actingAt(db, sign_id, `${date} 11:00:00`)
  const customer_id = createCustomer(acting, { company_id, name: '林先生' }).id
  const contract = createContract(acting, {
    ...blankTerms,
    company_id,
    customer_id,
    sign_id,
    sign_at: date,
    money,
  })
  if (!isSigned) return
  signWithoutApproval(acting, contract)
  const payment = { company_id, customer_id, contract_id: contract.id, type: 5, file_paths: [], remark: '' }
  // The first collection is booked and counts. The second, of 1, is only created, so a total that
  // is off by 0.01 reveals that unbooked money was counted.
  bookCollection(acting, createCollection(acting, { ...payment, money: paid, return_time: date }).id)
  createCollection(acting, { ...payment, money: 1, return_time: date })
}

lead(sellerId, '2026-05-20', ClueStatus.followed)
lead(sellerId, '2026-05-19', ClueStatus.converted)
lead(sellerId, '2026-04-30', ClueStatus.invalid)
lead(managerId, '2026-05-19', ClueStatus.followed)
lead(founderId, '2026-05-01', ClueStatus.followed)
deal(sellerId, '2026-05-20', 500_050, 10_010)
deal(sellerId, '2026-04-30', 200_000, 200_000)
deal(sellerId, '2026-05-20', 900_000, 0, false)
// Seen by the manager, this deal adds 8000 signed and 200.2 collected to the salesman's, giving
// 15,000.5 and 2300.3; the founder's own deal then brings his view to 35,000.5 and 7300.3.
deal(managerId, '2026-05-19', 800_000, 20_020)
deal(founderId, '2026-05-01', 2_000_000, 500_000)

const get = <T>(user: Caller, path: string) => accepted(user<T>(`/manage/${path}`))
const nums = (rows: { num: number }[]) => rows.map(({ num }) => num)
/**
 * The reply is a file and not the usual data, so it is fetched directly with the caller's token.
 */
const download = ({ token }: Caller, path: string) =>
  fetch(`${api.server.url}/manage/${path}`, { headers: { Authorization: token } })

test.each([
  {
    who: 'a salesman',
    user: seller,
    view: 1,
    leads: [1, 1, 1],
    all: [3, 3, 0, 0, 2, 7000.5, 2100.1, 4900.4],
    may: [2, 2, 5000.5, 100.1],
    signed: 1,
    lastDays: [1, 1],
  },
  {
    who: 'a manager',
    user: manager,
    view: 2,
    leads: [2, 1, 1],
    all: [4, 4, 0, 0, 3, 15_000.5, 2300.3, 12_700.2],
    may: [3, 3, 13_000.5, 300.3],
    signed: 2,
    lastDays: [2, 1],
  },
  {
    who: 'an administrator',
    user: founder,
    view: 2,
    leads: [3, 1, 1],
    all: [5, 5, 0, 0, 4, 35_000.5, 7300.3, 27_700.2],
    may: [4, 4, 33_000.5, 5300.3],
    signed: 3,
    lastDays: [2, 1],
  },
])('$who finds the figures as counted by hand', async ({ user, view, leads, all, may, signed, lastDays }) => {
  // The numbers match the seeded leads by status, followed, converted and invalid: the manager and
  // the founder each add one followed lead.
  expect(nums(await get(user, `clue/stat/overview?stat_type=${view}`))).toEqual(leads)
  const keyFigures = await get<DayCount[]>(user, `customer/stat/getBriefingList?data_type=${view}`)
  expect(nums(keyFigures)).toEqual(all)
  // Today's figures are alike for all three users because every deal of 20 May is the salesman's:
  // two customers, one of them with a signed contract of 5000.5, of which 100.1 is paid.
  expect(keyFigures.map(({ day_num }) => day_num)).toEqual([2, 2, 0, 0, 1, 5000.5, 100.1, 4900.4])

  const briefing = await get<Record<string, NamedCount[]>>(user, 'basic/stat/getClueDealAnalyse?time_type=5')
  expect(nums(briefing.overview!)).toEqual(may)
  // The last step counts signed contracts, not customers: the salesman has two customers in May
  // but one signature.
  expect(nums(briefing.clue_funnel!)).toEqual([may[0], may[1], signed])
  // The new company has five stages, and the one converted lead of 19 May stands at the last.
  expect(nums(briefing.follow_stage_funnel!)).toEqual([0, 0, 0, 0, 1])

  const trend = await get<TrendDay[]>(
    user,
    `clue/stat/clueTrend?stat_type=${view}&trend_types=1,4&time_type=11`,
  )
  // Seven days end with today, so the last two places are 19 and 20 May. The manager sees two new
  // leads on the 19th, his own and the salesman's.
  expect(trend.map(({ data }) => data[0]!.num)).toEqual([0, 0, 0, 0, 0, ...lastDays])
  // The second line holds conversions, and the only one is the salesman's on the 19th.
  expect(trend.map(({ data }) => data[1]!.num)).toEqual([0, 0, 0, 0, 0, 1, 0])

  const month = `data_type=${view}&stat_time=2026-05`
  const rings = await get<TargetSpeedItem[]>(user, `target/stat/getSpeedList?${month}`)
  // The monthly rings must agree with the May figures of the briefing: number of contracts, their
  // amount and the money collected.
  expect(rings.map(({ total }) => total)).toEqual([signed, may[2], may[3]])
  const { total_list = [], list } = await get<TargetDetail>(user, `target/stat/getTrendRecordList?${month}`)
  expect(total_list.map(({ total }) => total)).toEqual([signed, may[2], may[3]])
  // The signed May deals lie on different days, the 1st, 19th and 20th, so there are as many rows
  // as signatures.
  expect(list).toHaveLength(signed)
})

test('a choice of people narrows what the user sees and never widens it', async () => {
  const overview = async (user: Caller, query: string) =>
    nums(
      (await get<{ overview: DayCount[] }>(user, `basic/stat/getClueDealAnalyse?stat_type=2&${query}`))
        .overview,
    )
  // Choosing the shop leaves out the founder's own lead and his deal of 20,000, though he may see
  // both.
  expect(await overview(founder, `dept_ids=${shop}`)).toEqual([4, 4, 15_000.5, 2300.3])
  // Accumulated figures run up to and including the given day, so the lead and the deal of 30
  // April are in and everything from May is out.
  expect(await overview(founder, 'stat_date=2026-04-30')).toEqual([1, 1, 2000, 2000])
  // Naming somebody outside his reach gives the manager zeros rather than an error or the
  // founder's figures.
  expect(await overview(manager, `user_ids=${founderId}`)).toEqual([0, 0, 0, 0])
  // A view that is too wide for the user is refused outright, unlike a choice of people, which is
  // only cut down.
  expect((await seller('/manage/customer/stat/getBriefingList?data_type=2')).msg).toMatch('权限')
  expect((await manager('/manage/clue/stat/overview?stat_type=3')).msg).toMatch('权限')
})

test("a manager's ranking and table hold his people only", async () => {
  // The target of 10,001 is twice the salesman's 5000.5, hence his 50 percent. The manager has no
  // target and shows 0, yet ranks first by amount.
  const list = [{ field: 'contract_money', target_total: '10001' }]
  await accepted(
    manager('/manage/target/mall/addOrUpdate', { user_id: sellerId, target_time: '2026-05', list }),
  )
  const path = 'target/stat/getStatToBTopList?stat_time=2026-05&field=contract_money'
  expect((await get<PageData<TargetRankingRow>>(manager, path)).list).toMatchObject([
    { user_name: '店长', value: 8000, percent: 0 },
    { user_name: '导购', value: 5000.5, percent: 50 },
  ])
  // Asked for everything below the root, the manager gets his shop alone.
  expect(await get(manager, `target/mall/getList?target_time=2026-05&pid=${root}`)).toMatchObject([
    { name: '门店' },
  ])
})

test('deals are grouped by the intervals that the company has saved', async () => {
  const save = (user: Caller, ...bounds: number[][]) =>
    user('/manage/customer/stat/updateDistributionConfig', {
      data: bounds.map(([min_money, max_money]) => ({ min_money, max_money })),
    })
  expect((await save(manager, [0, 5000])).msg).toMatch('权限')
  // The second interval starts at 4000, inside the first one that ends at 5000, and the message
  // names the group at fault.
  expect((await save(founder, [0, 5000], [4000, 9000])).msg).toMatch('第2组')
  await accepted(save(founder, [0, 5000], [5001, 9000]))
  const groups = await get<NamedCount[]>(
    founder,
    'customer/stat/getDistributionList?data_type=2&index=2&time_type=4',
  )
  // Sorting makes the comparison independent of the order in which the groups arrive. Amounts
  // outside both intervals are gathered under 其他金额.
  expect(groups.map(({ name, num }) => `${name}: ${num}`).sort()).toEqual([
    '0-5,000: 1',
    '5,001-9,000: 1',
    '其他金额: 1',
  ])
})

// Row counts by hand: three shop leads in May, the founder's single customer, and three signed
// contracts of the shop, where the unsigned one is missing.
test.each([
  [`clue/export/list?dept_ids=${shop}&time_range=2026-05-01,2026-05-31`, 3, `"'=1+1"`],
  ['customer/mall/getExportList?data_type=1', 1, '"20000.00","5000.00","15000.00"'],
  [`contract/mall/getExportList?data_type=2&department_id=${shop}`, 3, '"5000.50","100.10"'],
  ['target/stat/getExportList?time=2026-05-01,2026-05-31&export_type=3', 3, '"合同金额","元"'],
])('the report %s is for holders of the right to all data', async (path, rows, cells) => {
  const text = await (await download(founder, path)).text()
  // Lines end with CRLF; one more than the rows is expected for the headings.
  expect(text.trim().split('\r\n')).toHaveLength(rows + 1)
  expect(text).toContain(cells)
  // The manager is refused even where the report would cover only his own shop.
  expect((await download(manager, path)).status).toBe(400)
})

test('the funnel of stages ends with the conversion, though a stage was added behind it', async () => {
  const { follow_stage_funnel } = await get<{ follow_stage_funnel: NamedCount[] }>(
    await api.as(owner),
    'basic/stat/getClueDealAnalyse?stat_type=2',
  )
  // The comparison is exact in order: 转客户 has to come last, after 到店, wherever the tags themselves
  // place it.
  expect(follow_stage_funnel.map(({ name }) => name)).toEqual(['初次沟通', '到店', '转客户'])
})

test("the demonstration brand has long rankings, and its dealers' figures", async () => {
  const boss = await api.as(owner)
  const places = await get<NamedCount[]>(boss, 'clue/stat/community?stat_type=2&cmt_type=3&time_type=1')
  expect(places.length).toBeGreaterThanOrEqual(12)
  // A name with an ampersand, a hash, a space and a percent sign must come through unchanged.
  expect(places.map(({ name }) => name)).toContain('阳光&花园#1 50%')
  const groups = await get<unknown[]>(
    boss,
    'customer/stat/getDistributionList?data_type=2&index=2&time_type=4',
  )
  expect(groups).toHaveLength(13)
  const [first] = await get<NamedCount[]>(
    boss,
    'clue/stat/companyClueRank?ccr_wd=1&ccr_type=1&time_range=2020-01-01,2026-12-31',
  )
  // The expected number is counted from the database, so the test holds when the demonstration
  // data grows, as long as the wide time range covers it.
  expect(first).toMatchObject({ name: '示范门店', num: clues(db).list({ company_id: 20 }).length })
  expect(await get(await api.as(partTimer), 'basic/stat/getPrivilegeMenu?module_type=workon')).toEqual([
    'person',
  ])
})

test('a refund lowers the collected amount of its month alike in briefing, rings and report', async () => {
  // A contract of 1000 with 600 booked on the 10th, then ended on the 12th with 250.5 paid back:
  // 600 − 250.5 = 349.5.
  deal(managerId, '2026-03-10', 100_000, 60_000)
  // deal returns nothing, so the contract is found by its signing date, which no other deal of
  // this company has.
  const contract = contracts(db).find({ company_id, sign_at: '2026-03-10' })!
  setStage(actingAt(db, managerId, '2026-03-12 10:00:00'), contract, ContractStatus.terminated, 25_050)

  const march = '2026-03-01,2026-03-31'
  const { overview } = await get<{ overview: DayCount[] }>(
    manager,
    `basic/stat/getClueDealAnalyse?time_range=${march}`,
  )
  expect(overview.at(-1)).toMatchObject({ name: '回款金额', num: 349.5 })
  const month = 'data_type=1&stat_time=2026-03'
  const rings = await get<TargetSpeedItem[]>(manager, `target/stat/getSpeedList?${month}`)
  // Ending the contract takes nothing from the count or the signed amount: still 1 and 1000. Only
  // the collected money falls.
  expect(rings.map(({ total }) => total)).toEqual([1, 1000, 349.5])
  const { list } = await get<TargetDetail>(manager, `target/stat/getTrendRecordList?${month}`)
  // The day of the refund stands first and carries the refund as a positive amount under its own
  // type.
  expect(list[0]).toMatchObject({ stat_time: '2026-03-12', data: [{ type: 2, total: 250.5 }] })
  // A period that cuts the month counts all of it, as the targets do.
  for (const time of [march, '2026-03-11,2026-03-11']) {
    // The second range, 11 March alone, holds neither the payment nor the refund, and still has to
    // report 349.5.
    const report = await download(founder, `target/stat/getExportList?time=${time}`)
    // The dot does not match a line break, so name, measure and amount must stand in the same row.
    expect(await report.text()).toMatch(/店长.*回款金额.*349\.5/)
  }
})

test('10,000 leads and 2,000 contracts are counted quickly', { timeout: 120_000 }, async () => {
  const sample = clues(db).get(104)!
  // All inserts run inside a single write instead of 10,000 separate ones.
  db.write(() => {
    for (let turn = 0; turn < 10_000; turn++) {
      // The remainder spreads the leads evenly over 10 to 19 May, 1000 on each day.
      const date = `2026-05-${10 + (turn % 10)}`
      const own = { company_id, follower_id: sellerId, created_at: `${date} 10:00:00` }
      // The undefined id replaces the one copied from the sample, so that the insert doesn't reuse
      // it.
      clues(db).insert({ ...sample, ...own, id: undefined, status: ClueStatus.followed })
      if (turn < 2000) deal(sellerId, date, 100_000 + turn, 50_000)
    }
  })
  const month = 'data_type=2&stat_time=2026-05'
  for (const path of [
    'basic/stat/getDealAnalyseBrief?time_type=5',
    'basic/stat/getClueDealAnalyse?time_type=5',
    'clue/stat/overview?stat_type=2',
    'clue/stat/clueTrend?stat_type=2&trend_types=1,4&time_type=10',
    'clue/stat/community?stat_type=2&cmt_type=7&time_type=5',
    'customer/stat/getBriefingList?data_type=2',
    'customer/stat/getTrendList?data_type=2&type=4,7&time_type=2',
    'customer/stat/getDistributionList?data_type=2&index=2&time_type=4',
    `target/stat/getSpeedList?${month}`,
    `target/stat/getStatToBTopList?${month}&field=collection_money`,
    `target/stat/getTrendRecordList?${month}&size=20`,
  ]) {
    // Processor time, with room, since other programs may keep the machine busy.
    const before = process.cpuUsage()
    await get(founder, path)
    // cpuUsage gives microseconds, so each request may use one second of processor time. The
    // measure covers the server because it runs in the same process as the test.
    expect(process.cpuUsage(before).user / 1000, path).toBeLessThan(1000)
  }
})
