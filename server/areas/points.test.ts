// @vitest-environment node
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import type { Named, PageData, TrendDay } from '../../src/store/records/common'
import type * as Reply from '../../src/store/records/tasks'
import { ClueStatus, SystemTagType } from '../../src/utils/clue-codes'
import { ContractStatus } from '../../src/utils/contract-codes'
import { workPageOf } from '../../src/sub-packages/get-task/utils/task-work'
import { Task } from '../../src/utils/task-codes'
import { bySystem } from '../model/acting'
import { clues } from '../model/clues'
import { bookCollection, createCollection } from '../model/collections'
import { blankTerms, contractRun, createContract, signWithoutApproval } from '../model/contracts'
import { createCustomer } from '../model/customers'
import { tagsOf } from '../model/system-tags'
import { accepted, leader, owner, partTimer, storeOwner, testServer } from '../testing'
import type { Caller, TestServer } from '../testing'

const path = '/manage/integral'

let running: TestServer
let boss: Caller, director: Caller, zhao: Caller, shop: Caller
// The clock is fixed because the expected days, months and rankings depend on it. All tests share
// this one server, so what a test stores is still there for the next.
beforeAll(async () => {
  running = await testServer({ now: '2026-05-13T15:00' })
  boss = await running.as(owner)
  director = await running.as(leader)
  zhao = await running.as(partTimer)
  shop = await running.as(storeOwner)
})
afterAll(() => running.server.close())

/**
 * Yields the data of a reply that has to succeed. Required spares the tests a check on each
 * optional field.
 */
const get = <T>(caller: Caller, call: string) => accepted(caller<Required<T>>(`${path}/${call}`))
const post = <T>(caller: Caller, call: string, body: object) => accepted(caller<T>(`${path}/${call}`, body))
const dayOf = (caller: Caller) => get<Reply.DayTasks>(caller, 'task/myTaskList?type=1')
/**
 * The points of one setting by role; a role that is left out gets 0.
 */
const pays = (creator: number, follower = 0, collaborator = 0) => ({
  founder_integral: creator,
  follower_integral: follower,
  collaborator_integral: collaborator,
})

describe('the demonstration company', () => {
  test('a salesman has his day, his calendar and the rest of his daily tasks', async () => {
    // Status tells how far a task is: 1 with nothing done, 2 when begun, as here with one of
    // three, and 3 once the planned number is reached.
    expect((await dayOf(zhao)).data).toMatchObject([
      { integral_setting_id: Task.followClue, completed_num: 1, custom_num: 3, status: 2 },
    ])
    expect(await get(zhao, 'task/calendar?month=2026-05')).toEqual([
      { day: 9, status: 2 },
      { day: 12, status: 1 },
      { day: 13, status: 1 },
    ])
    // Task 3, following up a lead, is missing from this list because he has already received it
    // today.
    const quick = await get<Reply.DayTasks>(zhao, 'task/myTaskList?type=2')
    expect(quick.data.map(task => task.integral_setting_id)).toEqual([2, 4, 5])
  })

  test.each([1, 2, 3, 4, 5, 6])('twelve people are ranked in period %i', async code => {
    const { list } = await get<{ list: Reply.RankingRow[] }>(zhao, `statistics/rankingList?time_type=${code}`)
    expect(list.length).toBeGreaterThanOrEqual(12)
    // The copy matters, as sorting the reply itself would make it equal to itself. Equal points do
    // not disturb the check, since sorting keeps ties in the order of the reply.
    expect(list).toEqual([...list].sort((a, b) => b.integral - a.integral))
  })

  test('the change of rank is the old place less the new one', async () => {
    const ranked = (query: string) =>
      get<Required<Reply.TaskRankingRow>[]>(boss, `statistics/personalRankingList?${query}`)
    // People without points are taken out, as they are to have no earlier place that could be
    // compared.
    const april = (await ranked('time_type=6')).filter(row => row.integral).map(row => row.user.id)
    const compared = await ranked('is_contrast=1&target=1&time=2026-04,2026-05')
    // Both places count from 0 here, which gives the same difference as counting both from 1. From
    // index 4 to index 1 is a rise of 3.
    expect(compared.map(row => row.ranking)).toEqual(
      compared.map(({ user }, place) =>
        april.includes(user.id) ? april.indexOf(user.id) - place : '无比对',
      ),
    )
  })

  test('a reminder reaches those without tasks, and only them', async () => {
    const isReminded = async (caller: Caller) => {
      const { list } = await accepted(
        caller<PageData<{ title: string }>>('/framework/push/index/getList?type=1'),
      )
      return list.some(({ title }) => title === '任务领取提醒')
    }
    expect(await get(director, 'statistics/unclaimedDetail')).toEqual({ num: 12, status: 0 })
    await get(director, 'task/reminder')
    // The reminder changes the status but not the number: it tells people about tasks and receives
    // none for them.
    expect(await get(director, 'statistics/unclaimedDetail')).toEqual({ num: 12, status: 1 })
    expect(await isReminded(await running.as('13800000112'))).toBe(true)
    expect(await isReminded(zhao)).toBe(false)
  })

  // The last four rows carry a body and would change settings; the others only read or remind. The
  // first three ask for the figures of user 5, and the rest are calls about the whole team or the
  // company's settings.
  test.each<[string, object?]>([
    ['index/account?user_id=5'],
    ['index/detailList?user_id=5'],
    ['task/calendar?user_id=5'],
    ['statistics/account'],
    ['statistics/trendList?type=2&day=7'],
    ['statistics/personalRankingList?time_type=5'],
    ['statistics/personalTaskRankingList'],
    ['task/reminder'],
    ['setting/detail?type=3'],
    ['setting/update', { integral_setting_id: 2, ...pays(999) }],
    ['setting/updateStatus', { integral_setting_id: 2, is_open: 2 }],
    ['staffSetting/conditionDelete', { id: 1 }],
    ['staffSetting/delete', { id: 1 }],
  ])('a salesman is refused %s', async (call, body) => {
    // The caller is used directly, without accepted, because the refusal itself is what is
    // examined.
    expect((await zhao(`${path}/${call}`, body)).msg).toContain('没有权限')
  })

  test("a manager sees his people's points, another company nothing", async () => {
    expect(await get(director, 'index/account?user_id=15')).toMatchObject({ user: { name: '赵三' } })
    expect((await shop(`${path}/index/account?user_id=15`)).code).not.toBe(0)
  })

  test('empty texts give a grouping the whole company, empty lists nobody', async () => {
    const save = (name: string, scope: object) =>
      post<Named>(boss, 'staffSetting/addOrUpdate', { id: '', name, integral_setting_ids: [1], ...scope })
    // An empty text stands for a choice that was not made and falls back on department 1 with all
    // 26 people. The empty lists below are a choice of nobody.
    expect(await save('全员', { department_ids: '', user_ids: '' })).toMatchObject({
      departments: [{ id: 1 }],
      people_num: 26,
    })
    expect(await save('待定', { department_ids: [], user_ids: [] })).toMatchObject({ people_num: 0 })
    // Departments and single users add up: with the two named users making 2 of the 3 people,
    // department 9 brings in one more.
    expect(await save('售后', { department_ids: [9], user_ids: [5, 16] })).toMatchObject({
      users: [{ id: 5 }, { id: 16 }],
      people_num: 3,
    })
  })

  test('a contract pays its people by role and amount when it comes into force', async () => {
    const { db, clock } = running.server
    const acting = { db, now: clock.now(), user: { id: 109 } }
    // User 109 creates the contract and is named among the collaborators as well, to show that one
    // person is not paid for two roles.
    const people = { follow_id: 110, cooperation_user_ids: [109, 111, 21] }
    const customer = createCustomer(acting, { company_id: 12, name: '积分客户', ...people })
    const terms = { ...blankTerms, company_id: 12, customer_id: customer.id, money: 5_000_000 }
    const { id } = createContract(acting, terms)
    // The points are due when the contract comes into force, so the approval has to be started and
    // then passed. The passing is done in the name of the system.
    contractRun.started(acting, id)
    contractRun.passed(bySystem(acting), id)
    const earned = async (user_id: number) => {
      const { data } = await get<{ data: Reply.TaskCompletion[] }>(boss, `task/detail?user_id=${user_id}`)
      // The customer's name singles out the rows of this contract, as the demonstration company
      // has other completed work.
      const ofContract = data.filter(done => done.description === customer.name && done.remark)
      return Object.fromEntries(ofContract.map(({ setting, integral }) => [setting.name, integral]))
    }
    // The creator gets the highest points and nothing on top for collaborating. The follower gets
    // half of them, the other collaborator the least.
    expect(await earned(109)).toEqual({ 签订合同: 60, 签单金额奖励: 30, 条件签单: 100 })
    expect(await earned(110)).toEqual({ 签订合同: 30, 签单金额奖励: 15, 条件签单: 50 })
    expect(await earned(111)).toEqual({ 签订合同: 15, 签单金额奖励: 5, 条件签单: 20 })
    // Being named as a collaborator is not enough: user 21 is expected to get nothing.
    expect(await earned(21)).toEqual({})
  })

  test('staff read the instructions, those who send them word them', async () => {
    const call = '/manage/command/instruction'
    expect((await zhao(`${call}/addOrUpdate`, { name: '擦拭样板', type: 2 })).msg).toContain('没有权限')
    await accepted(director(`${call}/addOrUpdate`, { name: '擦拭样板', type: 2 }))
    // The salesman who was refused the change can still read the list. The second group is the
    // company's own, and the new instruction is expected at its end under that group's id.
    const [, custom] = await accepted(zhao<Reply.InstructionGroup[]>(`${call}/getList`))
    expect(custom!.instruction_list!.at(-1)).toMatchObject({ name: '擦拭样板', type: custom!.id })
  })
})

// These tests build on each other in their order: leads, receipts and points that one leaves
// behind are counted by the next. A new company starts without any work, so the expected totals
// can be exact.
describe('a company that has just registered', () => {
  let founder: Caller
  beforeAll(async () => {
    founder = await running.register()
  })

  // Raised for each new lead, so that no two leads share a number.
  let phone = 13_700_000_000
  const newClue = async () => {
    const form = { name: '林女士', phone: String(++phone), province_id: 330000, city_id: 330400 }
    // Each company has its own source tags, so the id is looked up by name within the founder's
    // company.
    const [source] = running.server.db
      .table<Named & { company_id: number }>('system_tag')
      .list({ company_id: founder.record.user.company_id, name: '自然到店' })
    return (
      await accepted(founder<Named>('/manage/clue/index/addOrUpdate', { ...form, source_id: source!.id }))
    ).id
  }
  const step = (id: number, status_type: number) =>
    accepted(founder('/manage/clue/index/updateStatus', { id, status_type }))
  // Measures work by the rise in the founder's points for the day, so earlier tests do not disturb
  // the result. Calls have to follow one another; the lists of two awaited calls below do so, as
  // the second starts after the first has ended.
  async function earnedBy(work: () => Promise<unknown>) {
    const before = (await dayOf(founder)).integral
    await work()
    return (await dayOf(founder)).integral - before
  }

  test('a task is received once a day, and work counts whether it came before or after', async () => {
    expect(await get(founder, 'task/list?type=2')).toHaveLength(13)
    const daily = await get<Named[]>(founder, 'task/list?type=1')
    expect(daily).not.toHaveLength(0)
    for (const { id, name } of daily) expect(workPageOf(id), name).toBeDefined()
    // This lead comes before the task is received. It counts as work at once, but without a
    // received task there is no rate to show.
    await newClue()
    expect(await get(founder, 'statistics/personalRankingList?time_type=1')).toMatchObject([
      { num: 1, complete_ratio: '' },
    ])
    const receipt = { id: Task.newClue, custom_num: 2 }
    await post(founder, 'task/add', [receipt])
    expect((await founder(`${path}/task/add`, [receipt])).msg).toBe('每天只允许领取一次')
    expect((await founder(`${path}/task/add`, [])).code).not.toBe(0)
    // Sending the received task again is accepted here because a new one comes with it. The day
    // then has two tasks, so the first was not added twice.
    await post(founder, 'task/add', [receipt, { id: Task.followClue, custom_num: 2 }])
    await newClue()
    await newClue()
    // All three leads count, the one before the receipt included: 3 at 10 points each make 30,
    // although only 2 were planned. The second task has no work and stays at status 1.
    expect(await dayOf(founder)).toMatchObject({
      task_num: 2,
      completed_task_num: 1,
      integral: 30,
      data: [
        { completed_num: 3, status: 3 },
        { completed_num: 0, status: 1 },
      ],
    })
  })

  test('the statistics count these rows; work beyond the plan makes up for no other task', async () => {
    expect(await get(founder, 'index/account')).toMatchObject({
      sum_month: 30,
      sum_year: 30,
      month_ranking: 1,
    })
    // Two tasks with 2 planned each make 4. Of the 3 leads only 2 count towards the rate, so it is
    // 2 of 4, or 50%; counting the third would give 75%.
    expect(await get(founder, 'statistics/personalRankingList?time_type=1')).toMatchObject([
      { integral: 30, num: 3, complete_ratio: '50%' },
    ])
    // The same limit applies to each task: 3 leads against a plan of 2 are shown as 2 completed.
    expect(await get(founder, 'statistics/completeTaskRankingList')).toMatchObject([
      { setting: { id: 2 }, task_num: 2, completed_task_num: 2, complete_ratio: '100%' },
      { setting: { id: 3 }, task_num: 2, completed_task_num: 0, complete_ratio: '0%' },
    ])
    const trend = await get<TrendDay[]>(
      founder,
      'statistics/taskTrendList?type=2&day=7&setting_ids=2,3&target=1',
    )
    // Seven days with one figure per task, in the order of setting_ids. The six days before the
    // company existed are filled with zeros, and today is last.
    expect(trend.map(({ data }) => data.map(({ num }) => num))).toEqual([...Array(6).fill([0, 0]), [30, 0]])
  })

  test('a task that is switched off pays nothing and cannot be received', async () => {
    const turn = (integral_setting_id: number, is_open: number) =>
      post(founder, 'setting/updateStatus', { integral_setting_id, is_open })
    await turn(Task.newClue, 2)
    await turn(Task.sweep, 2)
    expect(await earnedBy(newClue)).toBe(0)
    expect((await founder(`${path}/task/add`, [{ id: Task.sweep, custom_num: 1 }])).msg).toContain('已关闭')
    // Later tests expect 10 points for a new lead, so this task has to be switched on again. The
    // other one stays off.
    await turn(Task.newClue, 1)
    expect(await earnedBy(newClue)).toBe(10)
  })

  test('grabbing the same lead again earns nothing', async () => {
    const id = await newClue()
    // Returns the lead and takes it back. The lead is created outside the measured work, so its
    // own points do not enter the 3.
    const returnAndGrab = () => step(id, 3).then(() => step(id, 6))
    expect([await earnedBy(returnAndGrab), await earnedBy(returnAndGrab)]).toEqual([3, 0])
  })

  test('a stage, an activation, a customer and his contract each pay once', async () => {
    const { db, clock } = running.server
    const { id: user_id, company_id } = founder.record.user
    const id = await newClue()
    const firstTag = (type: number) => tagsOf(db, company_id, type)[0]!.id
    const stage = { clue_id: id, tag_type: SystemTagType.stage, tag_id: firstTag(SystemTagType.stage) }
    const reach = () => founder('/manage/clue/index/changeSystemTag', stage)
    expect([await earnedBy(reach), await earnedBy(reach)]).toEqual([5, 0])
    // The lead is made invalid directly in the store before each round, because the first
    // activation has ended that state. The second round therefore repeats the whole step and still
    // earns nothing.
    const revive = () => {
      clues(db).update(id, { status: ClueStatus.invalid })
      return step(id, 5)
    }
    expect([await earnedBy(revive), await earnedBy(revive)]).toEqual([5, 0])

    const acting = { db, now: clock.now(), user: { id: user_id } }
    const customer = () => createCustomer(acting, { company_id, name: '高先生' })
    expect(await earnedBy(async () => customer())).toBe(10)
    // This second customer earns points too, but outside a measured call. The contract is also
    // created beforehand, so the next check sees only what signing it brings.
    const terms = { ...blankTerms, company_id, customer_id: customer().id, sign_id: user_id, money: 90_000 }
    const contract = createContract(acting, terms)
    expect(await earnedBy(async () => signWithoutApproval(acting, contract))).toBe(50)
    // The payment covers the full amount of the contract. It is created first and booked in a
    // measured call, so the 20 points belong to the booking.
    const paid = { company_id, customer_id: terms.customer_id, contract_id: contract.id, money: 90_000 }
    const payment = createCollection(acting, {
      ...paid,
      type: 5,
      return_time: '2026-05-13',
      file_paths: [],
      remark: '',
    })
    expect(await earnedBy(async () => bookCollection(acting, payment.id))).toBe(20)
    const finish = () =>
      founder('/manage/contract/mall/updateStatus', { id: contract.id, status: ContractStatus.finished })
    expect([await earnedBy(finish), await earnedBy(finish)]).toEqual([20, 0])
  })

  // The order matters: the settings are saved for the next day, some work is done while the old
  // ones still hold, and then the clock moves on.
  test('new points and conditions hold from their day on, and leave old points alone', async () => {
    const effective_time = '2026-05-14'
    await post(founder, 'setting/update', { integral_setting_id: 2, ...pays(25), effective_time })
    // Imitates what forms send: 0 as the id of something new, numbers as texts, and an empty text
    // for points that were not filled in.
    await post(founder, 'setting/conditionUpdate', {
      id: 0,
      type: 1,
      start_integral_setting_id: Task.newClue,
      end_integral_setting_id: String(Task.convertClue),
      effective_time,
      data: [
        { min: 0, max: 1, ...pays(100) },
        { min: '2', max: '5', ...pays(7), follower_integral: '' },
      ],
    })
    // Both leads are created today, one to be converted at once and one after the clock has moved.
    const [today, later] = [await newClue(), await newClue()]
    expect(await earnedBy(newClue)).toBe(10)
    // Converted on the same day, the lead would fall into the range from 0 to 1 and bring 100
    // more. The condition does not hold yet, so only the 30 points of the conversion are paid.
    expect(await earnedBy(() => step(today, 2))).toBe(30)
    const { integral } = await dayOf(founder)

    running.server.clock.set('2026-05-15T09:00')
    expect(await earnedBy(newClue)).toBe(25)
    // Two calendar days lie between creating and converting this lead, which puts it in the range
    // from 2 to 5: 30 for the conversion and 7 for the condition make 37.
    expect(await earnedBy(() => step(later, 2))).toBe(37)
    const yesterdays = await get<Reply.DayTasks>(founder, 'task/myTaskList?type=1&date=2026-05-13')
    // The day's total was noted before the clock moved, so this shows that the new points do not
    // reach back.
    expect(yesterdays).toMatchObject({ integral })

    // Nor does the form's old date carry a change back into days that are past.
    for (const { integral_setting_id } of yesterdays.data)
      await post(founder, 'setting/update', {
        integral_setting_id,
        ...pays(99),
        effective_time: '2026-05-01',
      })
    // With an empty list the loop above would change nothing and the last check would prove
    // nothing.
    expect(yesterdays.data).not.toEqual([])
    expect(await get(founder, 'task/myTaskList?type=1&date=2026-05-13')).toEqual(yesterdays)
  })
})
