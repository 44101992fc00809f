// @vitest-environment node
import { afterAll, describe, expect, test } from 'vitest'
import type {
  ClockDay,
  ClockLabel,
  ClockMonth,
  CommuteMonth,
  CommuteRule,
  OutsideRecord,
  OutsideRule,
  TeamClockDay,
  TeamClockRow,
  TodayClockStatus,
  VisitMonth,
} from '../../src/store/records/attendance'
import type { PageData } from '../../src/store/records/common'
import { daysFrom, stamp } from '../frame/time'
import { commutes, visits } from '../model/clock-records'
import { clueFollowUps, clues } from '../model/clues'
import { customerEvents } from '../model/customer-events'
import { messages } from '../model/messages'
import { roles } from '../model/organisation'
import {
  accepted,
  changeRole,
  leader,
  owner,
  partTimer,
  salesman,
  storeOwner,
  testServer,
  type Caller,
} from '../testing'

const path = '/manage/clock'

// A Monday. Each test that clocks has a later day of its own.
const api = await testServer({ now: new Date('2026-03-16T08:30') })
// One server, with one database and one clock, serves all the tests, so records and rules left by
// one test are still there in the next.
afterAll(() => api.server.close())
const { db } = api.server
const [wang, zhou, li, zhao, sun] = [
  await api.as(owner),
  await api.as(leader),
  await api.as(salesman),
  await api.as(partTimer),
  await api.as(storeOwner),
]

const door = { latitude: 31.23, longitude: 121.47 }
/**
 * Takes times as the calls write them: '2026-03-16 09:12' becomes '2026-03-16T09:12' for the
 * server's clock.
 */
const setTime = (time: string) => api.server.clock.set(time.replace(' ', 'T'))
const get = <T>(user: Caller, call: string) => accepted(user<Required<T>>(`${path}/${call}`))
/**
 * The tests meet status 1 before any clock of the day, 2 after clocking on, 3 after clocking off,
 * with that time in date, and 4 on a day without work.
 */
const statusOf = (user: Caller) => get<TodayClockStatus>(user, 'related/getStatus')
const dayOf = (user: Caller, date: string) => get<ClockDay>(user, `stat/statPersonalDayList?date=${date}`)
/**
 * Gives two texts, for clocking on and then for clocking off; an empty one means that no fault is
 * shown for that slot.
 */
const faultsOn = async (user: Caller, date: string) =>
  (await dayOf(user, date)).commute_record.map(slot => slot.abnormal_type)
const monthOf = (user: Caller, month: string) =>
  get<ClockMonth<'normal_count' | 'abnormal_count'>>(user, `stat/statPersonalMonthList?date=${month}`)

/**
 * Moves the server's clock to clock_at before sending, and leaves it there for whatever follows.
 * As more is spread last, it can replace the clock_at that is sent, and passing {} sends no
 * position at all, since door is only the default.
 */
function clock(user: Caller, type: number, clock_at: string, more: object = door) {
  setTime(clock_at)
  return user<{ abnormal_type: number }>(`${path}/related/addOrUpdateCommuteRecord`, {
    type,
    clock_at,
    ...more,
  })
}

/** The rule is saved as a whole, so the changes are laid over the present one. */
const saveRule = async (changes: object) =>
  wang(`${path}/config/addOrUpdateCommute`, {
    ...(await get<CommuteRule>(wang, 'config/commuteDetail')),
    ...changes,
  })

/**
 * Fetches directly because the answer is plain text with a row to a line. Quotes are dropped and
 * the last line end is trimmed, so that no empty row follows; the first row is the heading.
 */
async function exported(user: Caller, call: string): Promise<string[]> {
  const answer = await fetch(`${api.server.url}${path}/${call}`, { headers: { Authorization: user.token } })
  return (await answer.text()).replaceAll('"', '').trim().split('\r\n')
}

describe('the demonstration rows', () => {
  test('lie in the past, and leave today to 王一 and 赵三', async () => {
    const rows = [...commutes(db).list(), ...visits(db).list()]
    // Dates and times padded with zeros sort as text in the order of time, so comparing strings is
    // enough here.
    expect(rows.filter(({ date, time }) => `${date} ${time}` > '2026-03-16 08:30')).toEqual([])
    for (const user of [wang, zhao]) expect(await statusOf(user)).toEqual({ status: 1, date: '' })
    expect(await get(zhao, 'related/statGoOutDetail')).toBe(0)
  })

  test.each([
    [0, 'position_abnormal_count'],
    [2, 'late_count'],
    [3, 'leaving_early_count'],
    [4, 'miss_card_count'],
    [5, 'not_working_count'],
  ] as const)('show abnormality %i, with as many rows as its figure says', async (type, figure) => {
    const query = `month=2026-02&type=${type}`
    const his = await get<CommuteMonth>(zhao, `stat/getPersonalCommuteList?${query}`)
    // Without this, a figure of 0 and an empty list would agree and prove nothing.
    expect(his.list.length).toBeGreaterThan(0)
    expect((await monthOf(zhao, '2026-02')).commute_stat[figure]).toBe(his.list.length)
    const team = await get<ClockMonth<never>>(wang, 'teamStat/statTeamMonthList?date=2026-02')
    expect(await get(wang, `teamStat/getTeamCommuteList?${query}`)).toHaveLength(team.commute_stat[figure])
  })

  test('a week across the month’s end is marked alike from both of its months', async () => {
    // The week runs from Monday 23 February to Sunday 1 March. Asking for either day must mark the
    // same days in it, although the two dates belong to different months.
    const marked = async (date: string) =>
      (await dayOf(zhao, date)).abnormal_stat.filter(day => day >= '2026-02-23' && day <= '2026-03-01')
    expect(await marked('2026-03-01')).toEqual(await marked('2026-02-28'))
    expect(await marked('2026-02-28')).not.toEqual([])
  })

  test('a row of the month of visits leads to its visits, also without a label', async () => {
    const { list } = await get<PageData<TeamClockRow>>(
      wang,
      'teamStat/getTeamOutsideList?month=2026-02&size=200',
    )
    expect(list.length).toBeGreaterThan(20)
    // Tries the first row and the first one without a label. The latter has clock_tag_id 0, which
    // the query must pass on as 0, because an empty value would ask for visits of any label.
    for (const { id, clock_tag_id, content } of [list[0]!, list.find(row => row.clock_tag_id === 0)!]) {
      const query = `month=2026-02&user_id=${id}&clock_tag_id=${clock_tag_id}`
      const month = await get<VisitMonth>(wang, `teamStat/getPersonalOutsideList?${query}`)
      expect(content).toBe(`${month.tag_name}${month.list.length}次`)
    }
  })
})

describe('clocking on and off', () => {
  test('a late and short day is seen again in the day, the lists and the export', async () => {
    // Work starts at 09:00, so 09:12 is 12 minutes late, which is code 2; leaving at 17:59 instead
    // of 18:00 is code 3.
    expect((await clock(zhao, 1, '2026-03-16 09:12')).data).toEqual({ abnormal_type: 2 })
    expect(messages(db).list({ user_id: 15, type: 5 }).at(-1)?.content).toContain('迟到12分钟')
    expect((await statusOf(zhao)).status).toBe(2)
    expect(await faultsOn(zhao, '2026-03-16')).toEqual(['迟到12分钟', ''])
    expect((await clock(zhao, 2, '2026-03-16 17:59')).data).toEqual({ abnormal_type: 3 })
    expect(await statusOf(zhao)).toEqual({ status: 3, date: '17:59' })

    const day = await dayOf(zhao, '2026-03-16')
    // From 09:12 to 17:59 is 8 hours 47 minutes; the expected length is an hour less, so the break
    // does not count as work.
    expect(day.work_length).toBe('7小时47分钟')
    expect(day.abnormal_stat).toContain('2026-03-16')
    const { list } = await get<CommuteMonth>(zhao, 'stat/getPersonalCommuteList?month=2026-03&type=3')
    // The list is filtered by leaving early, yet the row names both faults of the day.
    expect(list.at(-1)).toEqual({ date_watch: '3月16日 周一', content: '迟到12分钟、早退1分钟' })
    const lines = await exported(
      zhao,
      'stat/exportPersonal?start_date=2026-03-16&end_date=2026-03-16&clock_type=1',
    )
    expect(lines.slice(1)).toEqual([
      '赵三,销售部,2026-03-16,周一,上班,09:12,09:00,迟到12分钟,,,',
      '赵三,销售部,2026-03-16,周一,下班,17:59,18:00,早退1分钟,,,',
    ])
  })

  // Clocking off at 17:40 would be 20 minutes early. The later clock at 18:00 takes its place, so
  // the day ends with two records and no fault.
  test('clocking off again replaces the record, clocking on again is refused', async () => {
    expect((await clock(zhao, 1, '2026-03-17 09:00')).data).toEqual({ abnormal_type: 0 })
    expect((await clock(zhao, 1, '2026-03-17 09:05')).msg).toBe('今日已打过上班卡')
    await accepted(clock(zhao, 2, '2026-03-17 17:40'))
    expect((await clock(zhao, 2, '2026-03-17 18:00')).data).toEqual({ abnormal_type: 0 })
    expect(commutes(db).list({ user_id: 15, date: '2026-03-17' })).toHaveLength(2)
    expect(await faultsOn(zhao, '2026-03-17')).toEqual(['', ''])
  })

  test.each([
    [1, '2026-03-18 07:59', '未到可打卡时间'],
    [2, '2026-03-18 10:00', '请先打上班卡'],
    [1, '2026-03-18 10:01', '已过上班打卡时间'],
    [2, '2026-03-18 17:29', '未到可打卡时间'],
    [2, '2026-03-18 20:01', '已过下班打卡时间'],
    [1, '2026-03-22 09:00', '今日不上班，无需打卡'],
  ])('type %i at %s: %s', async (type, time, message) => {
    // The edges show that clocking on is open from 08:00 to 10:00 and clocking off from 17:30 to
    // 20:00; 22 March is a Sunday. Every row is refused and leaves no record, so they can share 18
    // March without affecting each other.
    expect((await clock(zhao, type, time)).msg).toBe(message)
  })

  test('missing clocks and absence show when they can no longer be made up for', async () => {
    // Clocking off without having clocked on is accepted here, whereas at 10:00 it was refused: by
    // now the time for clocking on has passed, and the gap shows as a missing clock.
    await accepted(clock(zhao, 2, '2026-03-23 18:10'))
    expect(await faultsOn(zhao, '2026-03-23')).toEqual(['缺卡', ''])
    await accepted(clock(zhao, 1, '2026-03-24 08:50'))
    setTime('2026-03-25 23:00')
    expect(await faultsOn(zhao, '2026-03-24')).toEqual(['', '缺卡'])
    // At 23:00 nothing can be clocked any more, but the day is not yet judged. Only after midnight
    // do both slots turn into absence, while the Sunday stays without a fault.
    expect(await faultsOn(zhao, '2026-03-25')).toEqual(['', ''])
    setTime('2026-03-26 00:01')
    expect(await faultsOn(zhao, '2026-03-25')).toEqual(['旷工', '旷工'])
    expect(await faultsOn(zhao, '2026-03-22')).toEqual(['', ''])
  })

  test.each([
    ['2026-03-26', '54 m away', { ...door, latitude: 31.230485 }, ''],
    ['2026-03-27', '56 m away', { ...door, latitude: 31.230505 }, '定位异常'],
    ['2026-03-28', 'without a position', {}, '定位异常'],
  ])('on %s, %s', async (date, _, place, fault) => {
    // A degree of latitude is about 111 km, so 0.000485 degrees from the door is 54 m and 0.000505
    // is 56 m, with the limit between them. A clock too far away or without a position is accepted
    // all the same, but marked.
    await accepted(clock(zhao, 1, `${date} 08:55`, place))
    expect((await faultsOn(zhao, date))[0]).toBe(fault)
  })

  test.each([
    ['2026-03-30', 'a slow network costs no minute', '09:01:20', '09:00'],
    ['2026-03-31', "a phone's clock that was put back gains nothing", '09:30:00', '09:30'],
  ])('on %s, %s', async (date, _, arrival, recorded) => {
    // The arrival sets the server's clock, while the phone claims 09:00 in both cases. A delay of
    // 80 seconds keeps the phone's time; one of 30 minutes is recorded at the server's 09:30.
    await accepted(clock(zhao, 1, `${date} ${arrival}`, { ...door, clock_at: `${date} 09:00` }))
    expect((await dayOf(zhao, date)).commute_record[0]!.clock_at).toBe(recorded)
  })
})

describe('visits', () => {
  // A complete visit to customer 412 without a label, stamped with the server's present time. The
  // refusals below lay a single wrong field over it, so the message can only come from that field.
  const visit = (more: object = {}) =>
    zhao(`${path}/related/addOutsideRecord`, {
      clock_at: stamp(api.server.clock.now()),
      remark: '量了客厅',
      image_paths: ['stored-files/room.png'],
      obj_type: 1,
      obj_id: 412,
      clock_tag_id: '',
      ...more,
    })

  test('are counted, and copied to the customer or lead as the rule says', async () => {
    setTime('2026-04-01 11:00')
    const firstTag = async () => (await get<PageData<ClockLabel>>(zhao, 'tag/getList')).list[0]!
    const tag = await firstTag()
    const lead = clues(db).find({ company_id: 12, follower_id: 15, status: 2 })!
    // The name sent along is not believed: the detail read below shows the customer's own name
    // instead.
    await accepted(visit({ clock_tag_id: tag.id, obj_user_name: '别人' }))
    await accepted(visit({ obj_type: 2, obj_id: lead.id }))
    const rule = await get<OutsideRule>(wang, 'config/outsideDetail')
    // Saved between the second and the third visit, so only the third falls under the changed
    // rule.
    await accepted(wang(`${path}/config/addOrUpdateOutside`, { ...rule, is_sync_client: 2 }))
    await accepted(visit())

    expect(await get(zhao, 'related/statGoOutDetail')).toBe(3)
    expect((await firstTag()).count).toBe(tag.count + 1)
    // Customer 412 was visited twice, but the second of those visits came after the rule changed
    // and was not copied. All three visits still count for the day, and only the first adds to the
    // label's count.
    expect(customerEvents(db).list({ customer_id: 412, content: '量了客厅' })).toHaveLength(1)
    expect(clueFollowUps(db).list({ clue_id: lead.id }).at(-1)?.content).toContain('量了客厅')
    const [first] = (await dayOf(zhao, '2026-04-01')).outside_record
    expect(await get<OutsideRecord>(zhou, `related/outsideDetail?id=${first!.id}`)).toMatchObject({
      username: '赵三',
      clock_at: '2026-04-01 11:00',
      clock_tag: { name: tag.name },
      obj_user_name: '陈晨',
    })
    const team = await get<TeamClockDay>(zhou, 'teamStat/statTeamDayList?date=2026-04-01')
    // The team's total counts people, not visits: three visits by one person make 1.
    expect(team).toMatchObject({ outside_total: 1, user_datas: [{ id: 15 }] })
  })

  test.each([
    [{ remark: ' ' }, '请添加打卡备注'],
    [{ image_paths: [] }, '请上传备注图片'],
    [{ obj_id: 301 }, '您不是该客户的跟进人或协作人'],
    [{ obj_id: 401 }, '客户不存在或已删除'],
  ])('%j is refused', async (more, message) => {
    expect((await visit(more)).msg).toBe(message)
  })
})

describe('rights', () => {
  test.each([
    'teamStat/statTeamDayList?date=2026-03-10',
    'teamStat/statTeamMonthList?date=2026-03',
    'teamStat/getTeamCommuteList?month=2026-03',
    'teamStat/getTeamOutsideList?month=2026-03',
    'teamStat/exportTeam?start_date=2026-03-01&end_date=2026-03-10',
    'teamStat/statPersonalDayList?date=2026-03-10&user_id=5',
    'teamStat/getPersonalCommuteList?month=2026-03&user_id=5',
    'teamStat/getPersonalOutsideList?month=2026-03&user_id=5',
    'stat/statPersonalMonthList?date=2026-03&user_id=5',
    `related/commuteDetail?id=${commutes(db).find({ user_id: 5 })!.id}`,
    `related/outsideDetail?id=${visits(db).find({ user_id: 5 })!.id}`,
  ])('plain staff may not read %s', async call => {
    // The ids in the last two calls belong to real records of user 5, so the refusal is about
    // rights and not about a record that does not exist.
    expect((await zhao(`${path}/${call}`)).msg).toContain('权限')
  })

  test("a team holds nobody of another company, and a department's list only its people", async () => {
    expect((await sun(`${path}/stat/statPersonalMonthList?date=2026-03&user_id=15`)).msg).toContain('权限')
    const rows = await get<TeamClockRow[]>(li, 'teamStat/getTeamCommuteList?date=2026-03-10&department_id=9')
    // The match also fixes the number of rows at two. Somebody in several departments appears
    // once, with all their names.
    expect(rows).toMatchObject([{ name: '钱四', department_name: '销售部、售后部' }, { name: '吴七' }])
  })

  test.each(['config/addOrUpdateCommute', 'config/addOrUpdateOutside', 'tag/addOrUpdate'])(
    '%s needs the right to settings',
    async call => {
      // This user could read the team's list in the test before, so looking at attendance does not
      // include changing its settings.
      expect((await li(`${path}/${call}`, { distance: 6, name: '新标签' })).msg).toContain('权限')
    },
  )
})

describe('the commute rule', () => {
  test.each([
    [{ on_work_time: '18:30' }, '上班时间不能大于下班时间'],
    [{ on_work_start_time: '10:30' }, '上班可打卡开始时间不能大于上班可打卡结束时间'],
    [{ on_work_time: '10:30' }, '上班可打卡结束时间不能小于上班时间'],
    [{ on_work_time: '07:30' }, '上班可打卡开始时间不能大于上班时间'],
    [{ off_work_time: '21:00' }, '下班可打卡结束时间不能小于下班时间'],
    [{ off_work_time: '17:00' }, '下班可打卡开始时间不能大于下班时间'],
    [{ latitude: 0, longitude: 0 }, '请选择打卡位置'],
    [{ break_start_time: '' }, '休息开始时间应在工作时间内'],
  ])('refuses %j', async (changes, message) => {
    // A refused rule is not kept, so each row starts from the same one. The order of the checks
    // matters too: 18:30 is past both the end of work and the end of the window for clocking on,
    // and the first of these is reported, while 10:30 is past the window only.
    expect((await saveRule(changes)).msg).toBe(message)
  })

  test('holds from today on and leaves the past as it was', async () => {
    setTime('2026-04-05 09:10')
    const before = await monthOf(zhao, '2026-03')
    // 5 April is a Sunday, day 0 in select_week, and becomes a work day at once. With work now
    // starting at 09:30, clocking on at 09:20 is not late, and the figures for March must not
    // move.
    await accepted(saveRule({ select_week: '1,2,0', on_work_time: '09:30' }))
    expect(await get<CommuteRule>(zhao, 'config/commuteDetail')).toMatchObject({
      select_week: '1,2,0',
      on_work_time: '09:30:00',
      off_work_time: '18:00:00',
    })
    expect((await clock(zhao, 1, '2026-04-05 09:20')).data).toEqual({ abnormal_type: 0 })
    expect(await monthOf(zhao, '2026-03')).toEqual(before)

    // An empty week has no work days at all. The cases below rely on this and restore it at their
    // end, so that only the Sunday they name can count.
    await accepted(saveRule({ select_week: '' }))
    expect((await statusOf(li)).status).toBe(4)
  })

  // The window for clocking on closes at 10:00.
  test.each([
    ['2026-04-12', '09:59', '旷工'],
    ['2026-04-19', '10:00', ''],
    ['2026-04-26', '20:30', ''],
  ])('that makes %s a work day at %s leaves who did nothing with "%s"', async (sunday, time, fault) => {
    setTime(`${sunday} ${time}`)
    await accepted(saveRule({ select_week: '0' }))
    // Absence shows only once the day is over, so the clock goes to 00:10 of the next day before
    // the faults are read.
    api.server.clock.set(daysFrom(api.server.clock.now(), 1, '00:10'))
    expect(await faultsOn(zhao, sunday)).toEqual([fault, fault])
    await accepted(saveRule({ select_week: '' }))
  })
})

test('nobody is absent on a day on which he had no right to clock, or was no member yet', async () => {
  const partTime = 3
  const { permission_ids } = roles(db).get(partTime)!
  const setRights = (permission_ids: number[]) => accepted(changeRole(wang, partTime, { permission_ids }))
  const absences = async (user_id: number) => {
    const query = `month=2026-06&type=5&user_id=${user_id}`
    const { list } = await get<CommuteMonth>(wang, `teamStat/getPersonalCommuteList?${query}`)
    return list.map(({ date_watch }) => date_watch)
  }
  // Saved on a Sunday evening, so that Monday 1 June is the first day it can count.
  setTime('2026-05-31 20:00')
  await accepted(saveRule({ select_week: '1,2,3,4,5' }))
  setTime('2026-06-02 12:00')
  // The right goes at noon on Tuesday, when the time for clocking on has already passed, so that
  // day remains an absence. It returns at noon on Thursday, again too late to clock on, so
  // Wednesday and Thursday are both left out.
  await setRights([])
  setTime('2026-06-04 12:00')
  await setRights(permission_ids)
  const newcomer = { name: '新人', phone: '13911113333', department_ids: [5], job_at: '2026-06-01' }
  const { id } = await accepted(
    wang<{ id: number }>('/account/user/index/addOrUpdate', { ...newcomer, user_role_ids: [partTime] }),
  )
  setTime('2026-06-06 00:10')
  expect(await absences(15)).toEqual(['6月1日 周一', '6月2日 周二', '6月5日 周五'])
  // The newcomer was added on Thursday at noon. His job_at of 1 June does not reach back: only
  // Friday counts against him.
  expect(await absences(id)).toEqual(['6月5日 周五'])
})

test('a company that has just registered clocks at once, and nobody was absent before he came', async () => {
  // The clock goes back here from June to May, which the new company does not notice, as it has no
  // records yet. It registers on a Wednesday after work.
  setTime('2026-05-13 19:00')
  const founder = await api.register()
  expect(await get(founder, 'config/commuteDetail')).toMatchObject({
    select_week: '1,2,3,4,5',
    clock_type: 2,
  })
  expect(await get(founder, 'tag/getNoPageList')).not.toEqual([])
  await accepted(clock(founder, 1, '2026-05-14 08:40', {}))
  await accepted(clock(founder, 2, '2026-05-14 18:20', {}))
  setTime('2026-05-18 08:00')
  const { department_ids } = founder.record.user
  const newcomer = { id: '', name: '新人', phone: '13911112222', department_ids, job_at: '2026-05-18' }
  await accepted(founder('/account/user/index/addOrUpdate', newcomer))

  // Thursday is the normal day, even without a position. Friday has no clocks and is the one
  // absence, worth the 540 minutes from 09:00 to 18:00. Wednesday and the Monday still under way
  // are not judged.
  expect((await monthOf(founder, '2026-05')).commute_stat).toMatchObject({
    normal_count: 1,
    abnormal_count: 1,
    not_working_count: 1,
    not_working_minute: 540,
  })
  // Only the founder is listed: the newcomer joined on Monday and is not absent for the Friday
  // before.
  expect(await get(founder, 'teamStat/getTeamCommuteList?month=2026-05&type=5')).toHaveLength(1)
})
