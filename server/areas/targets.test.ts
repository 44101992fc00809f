// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import type { LogLine, PageData } from '../../src/store/records/common'
import type {
  MonthTarget,
  TargetIndicator,
  TargetMember,
  TargetSpeedItem,
} from '../../src/store/records/targets'
import { accepted, leader, owner, partTimer, salesman, testServer, type Caller } from '../testing'

/**
 * The clock is fixed in May 2026, which makes April a past month and July a future one in the
 * tests below.
 */
const api = await testServer({ now: new Date('2026-05-20T15:00') })
afterAll(() => api.server.close())
const [boss, director, seller, helper] = [
  await api.as(owner),
  await api.as(leader),
  await api.as(salesman),
  await api.as(partTimer),
]

const mall = '/manage/target/mall'
const config = '/manage/target/config'

/**
 * Sends a target for the contract count alone and returns just the message, since success and
 * refusal are both told by it. Extra fields come last and can therefore replace the empty id.
 */
const save = async (user: Caller, user_id: number, target_time: string, count: number, more = {}) => {
  const list = [{ id: 99, field: 'contract_num', obj_id: '', type: 1, target_total: count }]
  return (await user(`${mall}/addOrUpdate`, { id: '', user_id, target_time, list, ...more })).msg
}
const monthOf = (user: Caller, month: string) =>
  accepted(user<MonthTarget>(`${mall}/detail?target_time=${month}`))
/**
 * The totals come in the order of the open indicators, with the contract count first. A reply
 * without a list would make this throw.
 */
const totalsOf = async (user: Caller, month: string) =>
  (await monthOf(user, month)).list!.map(row => row.target_total)

test('the demonstration team stands near 60 % on one indicator and above 120 % on another', async () => {
  const rings = await accepted(
    boss<TargetSpeedItem[]>('/manage/target/stat/getSpeedList?data_type=2&stat_time=2026-05'),
  )
  // A precision of -1 allows a difference of less than 5, so anything between 55 and 65 passes.
  expect(rings[1]!.percent).toBeCloseTo(60, -1)
  expect(rings[2]!.percent).toBeGreaterThan(120)
})

test('a month is set, changed and confirmed; then only a first target and leaders get through', async () => {
  // A month without a target answers with id 0 and status 0, not with a refusal.
  expect(await monthOf(helper, '2026-07')).toMatchObject({ id: 0, status: 0 })
  expect(await save(helper, 15, '2026-07', 3)).toBe('成功')
  expect(await save(helper, 15, '2026-07', 4)).toBe('成功')
  await accepted(director(`${mall}/updateStatus`, { target_time: '2026-07' }))
  expect((await director<MonthTarget>(`${mall}/teamDetail?target_time=2026-07`)).data.status).toBe(1)
  expect((await monthOf(helper, '2026-07')).status).toBe(1)
  // After the confirmation the same person can't change his own target any more. The seller has
  // none for July yet, so his first one still gets through, and the director may change a
  // confirmed one.
  expect(await save(helper, 15, '2026-07', 1)).toMatch('已确定')
  expect(await save(seller, 5, '2026-07', 1)).toBe('成功')
  expect(await save(director, 15, '2026-07', 1200)).toBe('成功')
  expect(await totalsOf(helper, '2026-07')).toEqual([1200, 0, 0])
  const log = await accepted(helper<PageData<LogLine>>(`${mall}/getOperationLogList?data_type=1&limit=15`))
  // The newest entry must come first and start from the 4 of the second save, not from the 3 of
  // the first.
  expect(log.list[0]).toMatchObject({
    username: '周六',
    desc: '修改了赵三的2026年7月目标,签单数量：4单 → 1200单',
  })
})

test('a save replaces the whole month', async () => {
  expect(await totalsOf(helper, '2027-02')).toEqual([22, 150_000, 120_000])
  // Only the contract count is sent, so the other two indicators fall to 0 instead of keeping
  // 150,000 and 120,000.
  expect(await save(helper, 15, '2027-02', 5)).toBe('成功')
  expect(await totalsOf(helper, '2027-02')).toEqual([5, 0, 0])
})

test('saves and confirmations that must not happen are refused', async () => {
  const { id } = await monthOf(helper, '2027-01')
  // The id belongs to January while the request names February, so the two contradict each other.
  expect(await save(helper, 15, '2027-02', 5, { id })).toMatch('不符')
  // Even the owner can't change a month that has passed.
  expect(await save(boss, 15, '2026-04', 5)).toBe('不能修改之前目标')
  expect(await save(helper, 15, '2026-08', 1.5)).toMatch('整数')
  // The director isn't refused for his role, as he could set a target for 15 above, but because 7
  // isn't one of his people.
  expect(await save(director, 7, '2026-08', 5)).toMatch('自己和下属')
  expect(await save(seller, 15, '2026-08', 5)).toMatch('自己和下属')
  expect((await seller(`${mall}/updateStatus`, { target_time: '2026-08' })).msg).toMatch('主管')
  expect((await helper(`${mall}/getList?target_time=2026-05`)).msg).toMatch('权限')
})

test("a department's row sums its people's", async () => {
  const table = (pid: number) =>
    accepted(boss<TargetMember[]>(`${mall}/getList?target_time=2026-05&pid=${pid}`))
  // The first row below department 5 is the group whose people are listed under 6, so both
  // requests look at the same targets from two levels.
  const [group] = await table(5)
  const counts = (await table(6)).map(({ data }) => Number(data?.list?.[0]?.target_total ?? 0))
  // Rows without a target count as 0. Expecting 19 real ones keeps the comparison of sums from
  // passing on an empty table.
  expect(counts.filter(Boolean)).toHaveLength(19)
  expect(group!.data!.list![0]!.target_total).toBe(counts.reduce((a, b) => a + b))
})

test('a new company keeps one to three indicators open', async () => {
  const founder = await api.register()
  const groups = await accepted(founder<{ list: TargetIndicator[] }[]>(`${config}/getList`))
  // The three fixed indicators start open (1) and the four for stages closed (2), so a new company
  // is already at the upper limit.
  expect(groups.map(({ list }) => list.map(({ status }) => status).join(''))).toEqual(['111', '2222'])
  const [first, second, third, stage] = groups.flatMap(({ list }) => list)
  const toggle = async (indicator?: TargetIndicator, user = founder) =>
    (await user(`${config}/updateSetting`, indicator)).msg
  expect(await toggle(stage)).toBe('最多只能选择三个指标')
  // The order keeps the number open within its limits: closing the first leaves two, opening the
  // stage makes three, and closing the second and third leaves just the stage. Closing that one
  // would leave none and is refused.
  for (const indicator of [first, stage, second, third]) expect(await toggle(indicator)).toBe('成功')
  expect(await toggle(stage)).toBe('至少选择一个指标')
  // The month offers exactly the one indicator that is still open, with a target of 0.
  expect((await monthOf(founder, '2026-05')).list).toMatchObject([{ obj_name: '初次沟通', target_total: 0 }])
  expect(await toggle(first, seller)).toMatch('权限')
})
