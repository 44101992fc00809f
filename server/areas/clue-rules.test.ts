// @vitest-environment node
import { expect, test } from 'vitest'
import type { CpTagGroup, SystemTagRecord } from '../../src/store/records/clues'
import type { Named } from '../../src/store/records/common'
import { roles } from '../model/organisation'
import { permissionIds } from '../model/permissions'
import { freshServers } from './clues/testing'

/**
 * The tests rely on a server of their own: the first one switches add_helper off and leaves it so,
 * while a later one expects default collaborators to join.
 */
const { api, as } = freshServers()
const [wangYi, liEr, zhaoSan] = [7, 5, 15]
const partTimeRole = 3
const grab = 6

// Each change is tried by a user without the right and then by the boss. The second try matters as
// much as the first, since it proves that the body is valid and that the refusal was about the
// right.
test('only who keeps the settings changes them', async () => {
  const [li, boss] = [await as(liEr), await as(wangYi)]
  for (const [path, body] of Object.entries({
    'config/addOrUpdate': { add_helper: 0 },
    'config/setPoolLimit': { type: 2, dept_ids: '9' },
    'typePolicy/addOrUpdate': { type: 1, user_ids: [liEr] },
    'regionPolicy/addOrUpdate': { region_ids: [110000], user_ids: [liEr] },
    'systemTag/addOrUpdate': { id: '', type: 3, name: '回访' },
    'systemTag/sort': { type: 6, ids: [63, 61, 62] },
    'cpTag/addOrUpdateGroup': { id: '', name: '户型' },
    'partner/addOrUpdateTag': { id: '', name: '中介' },
    'referrer/addOrUpdateTag': { id: '', name: '保安' },
    'visit/editPoolRole': { role_ids: '2,3' },
    '/framework/building/index/addOrUpdate': { id: 81, name: '花园新村' },
  })) {
    // The path is passed as the message, so a failure in the loop tells which route let the change
    // through.
    expect((await li.call(path, body)).msg, path).toContain('权限')
    await boss.data(path, body)
  }
  // add_helper was saved alone, and recycle_day still has its 14 days.
  expect(await li.data('config/detail')).toMatchObject({ add_helper: 0, recycle_day: 14 })
  // The order sent to systemTag/sort shows up in the stages of a lead.
  expect((await li.detail(1)).follow_stage_list.map(({ id }) => id)).toEqual([63, 61, 62])
})

test('the limits of the pool hold for grabbing and for assigning to oneself', async () => {
  const [zhao, boss] = [await as(zhaoSan), await as(wangYi)]
  // Tries both ways to get lead 103, the grab step and an assignment to himself, and returns the
  // two messages.
  const takes = async () => [
    (await zhao.step(103, grab)).msg,
    (await zhao.call('index/assign', { id: 103, assign_type: 3, obj_id: zhaoSan })).msg,
  ]
  // The user is outside department 9, so the pool shows him no lead of type 2 and both attempts
  // must fail.
  await boss.data('config/setPoolLimit', { type: 2, dept_ids: '9' })
  expect(await zhao.ids('list_type=3&type=2')).toEqual([])
  // On an array toContain compares whole elements, so this says that neither message is the one
  // for success.
  expect(await takes()).not.toContain('成功')
  // Department 1 lets him in again. What stops him now is grab_limit alone, which the exact
  // message confirms.
  await boss.data('config/setPoolLimit', { type: 2, dept_ids: '1' })
  await boss.setRules({ grab_limit: 1 })
  expect(await takes()).toEqual(Array(2).fill('您还有未跟进的线索，跟进后才能抢单'))
  // One follow-up on each lead that he holds in status 2 lifts the limit, and the grab then
  // succeeds with code 0.
  for (const clue_id of await zhao.ids('status=2'))
    await zhao.data('followLog/addOrUpdate', { clue_id, content: '已联系' })
  expect((await zhao.step(103, grab)).code).toBe(0)
})

test('a pool that is limited to a deleted department is open again, as the settings show it', async () => {
  const [zhao, boss] = [await as(zhaoSan), await as(wangYi)]
  const department = '/account/user/department'
  // The new department has no members, so limiting the pool to it shuts the user out until it is
  // deleted.
  const { id } = await boss.data<Named>(`${department}/addOrUpdate`, { name: '临时组', pid: 1 })
  await boss.data('config/setPoolLimit', { type: 2, dept_ids: [id] })
  expect(await zhao.ids('list_type=3&type=2')).toEqual([])
  await boss.data(`${department}/delete`, { id })
  expect(await boss.data('config/getPoolLimit')).toContainEqual({ type: 2, type_name: 'toc', dept_list: [] })
  // The settings show no department for the type, and the pool has to agree by listing leads
  // again.
  expect(await zhao.ids('list_type=3&type=2')).not.toEqual([])
})

test('default collaborators join the new leads of the staff that the rule names', async () => {
  const helpersOfNew = async (user: number) => {
    const desk = await as(user)
    // sort without a comparison orders numbers as text, which is why 15 and 16 are expected before
    // 5 and 7.
    return (await desk.detail(await desk.add())).helpers.map(({ user_id }) => user_id).sort()
  }
  expect(await helpersOfNew(101)).toEqual([15, 16, 5, 7])
  // The rule does not name user 103, so his new lead gets nobody. After the switch is off, user
  // 101 gets nobody either.
  expect(await helpersOfNew(103)).toEqual([])
  await (await as(wangYi)).data('config/addOrUpdate', { add_helper: 0 })
  expect(await helpersOfNew(101)).toEqual([])
})

test("notices are each user's own, and a daily report comes once a day", async () => {
  const [zhao, li] = [await as(zhaoSan), await as(liEr)]
  // This saves the user's own notices. The other user must keep assign_remind at 1, and the
  // recycle_day of 3 sent along must not touch the company's 14.
  await zhao.setRules({ assign_remind: 0, daily_remind: 1, recycle_day: 3 }, 'pConfig')
  expect(await li.data('pConfig/detail')).toMatchObject({ assign_remind: 1, recycle_day: 14 })
  await li.data('index/assign', { id: 1, assign_type: 1, obj_id: zhaoSan })
  const reports = async () => (await zhao.messages(3)).filter(({ title }) => title === '线索日报').length
  // With assign_remind off, the assignment made just before leaves no message.
  expect((await zhao.messages(3)).map(({ subtitle }) => subtitle)).not.toContain('李二 指派给您')
  expect(await reports()).toBe(1)
  // On the next morning there is still one report at 07:50 and a second one at 08:10, so the new
  // report falls due between the two.
  api().server.clock.set('2026-05-07T07:50')
  expect(await reports()).toBe(1)
  api().server.clock.set('2026-05-07T08:10')
  expect(await reports()).toBe(2)
})

test("the regions' staff is listed by level, searched as regions and searched as people", async () => {
  const boss = await as(wangYi)
  // The ids run from province to city to area, and the 0 at the end means that the whole city is
  // meant: the search below finds it with area_id 0.
  await boss.data('regionPolicy/addOrUpdate', { region_ids: [330000, 330400, 0], user_ids: [110] })
  const cities = await boss.data<Named[]>('regionPolicy/getList?region_pid=330000&list_type=3')
  expect(cities.find(({ id }) => id === 330400)).toMatchObject({ users: [{ name: '员工10' }] })
  expect(await boss.data('regionPolicy/getList?list_type=2&keyword=员工10')).toMatchObject([
    { region_name: '浙江省嘉兴市', city_id: 330400, area_id: 0 },
  ])
  expect(await boss.data('regionPolicy/getList?list_type=3&keyword=嘉兴')).toMatchObject([
    { id: 110, name: '员工10' },
  ])
})

test('system tags that are locked or used stay; a deleted group of own tags comes off the leads', async () => {
  const boss = await as(wangYi)
  // Each of these tags must refuse deletion. The id serves as the message, so a failure names the
  // tag.
  for (const id of [35, 62, 31, 321, 41, 61])
    expect((await boss.call('systemTag/delete', { id })).code, `${id}`).not.toBe(0)
  expect((await boss.call('systemTag/addOrUpdate', { id: 62, name: '成交' })).code).not.toBe(0)
  // A tag that no lead uses is the counterpart: it is listed last with a count of 0, and the
  // delete call below would throw if it were refused.
  const { id } = await boss.data<Named>('systemTag/addOrUpdate', { pid: 32, name: '直播' })
  expect((await boss.data<SystemTagRecord[]>('systemTag/getList?pid=32&list_type=2')).at(-1)).toMatchObject({
    id,
    stat_clue: 0,
  })
  await boss.data('systemTag/delete', { id })

  const [urgency] = await boss.data<Required<CpTagGroup>[]>('cpTag/getList?type=2')
  expect(urgency!.tag_list[0]).toMatchObject({ name: '急', stat_clue: 3, clue_desc: '陈一、周二、冯四' })
  // The count beside a tag must match what the list finds for it. Without a status, the boss's
  // query takes the branch of findClues meant for the settings.
  for (const tag of urgency!.tag_list)
    expect(await boss.ids(`list_type=2&cp_tag_ids=${tag.id}`), tag.name).toHaveLength(tag.stat_clue!)
  await boss.data('cpTag/deleteGroup', { id: urgency!.id })
  expect((await boss.detail(101)).company_tags).toEqual([])
})

test('the stage of the conversion counts the converted leads', async () => {
  const boss = await as(wangYi)
  // Tag 62 is the stage of the conversion. The test compares before and after, so it does not
  // depend on how many leads are converted at the start.
  const count = async () =>
    (await boss.data<SystemTagRecord[]>('systemTag/getList?type=6&list_type=2')).find(({ id }) => id === 62)!
      .stat_clue!
  const before = await count()
  await boss.data('index/updateStatus', { id: 101, status_type: 2 })
  expect(await count()).toBe(before + 1)
})

test('a keeper of the settings without a team gets those leads of a tag that he may read', async () => {
  const zhao = await as(zhaoSan)
  const tags = (await zhao.data<Required<CpTagGroup>[]>('cpTag/getList')).flatMap(group => group.tag_list)
  const ofTags = `list_type=2&cp_tag_ids=${tags.map(({ id }) => id).join()}`
  // Before the role changes, the same query is an ordinary request for the team list and is
  // refused.
  await expect(zhao.ids(ofTags)).rejects.toThrow('权限')

  // The last id among the rights to lead data is the one for the team list. It is filtered out, so
  // the role keeps the settings without gaining a team.
  const teamRight = permissionIds({ data: ['clue'] }).at(-1)
  const permission_ids = permissionIds({ setting: ['clue'] }).filter(id => id !== teamRight)
  // The role is changed directly in the database, and the user who is already signed in gets the
  // new rights with his next request.
  roles(api().server.db).update(partTimeRole, { permission_ids })
  const listed = await zhao.ids(ofTags)
  expect(listed).toContain(101)
  // Opening each lead throws if the user may not read it, so the loop proves that nothing
  // unreadable was listed.
  for (const id of listed) await zhao.detail(id)
  // The boss finds more leads for the same tags, which shows that the keeper's list really is
  // narrowed to what he may read.
  expect(listed.length).toBeLessThan((await (await as(wangYi)).ids(ofTags)).length)
})
