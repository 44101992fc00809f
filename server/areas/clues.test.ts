// @vitest-environment node
import { expect, test } from 'vitest'
import type {
  ClueDetail,
  ClueFollowUp,
  ClueListStat,
  ClueLogLine,
  ClueTypeRecord,
  SystemTagRecord,
} from '../../src/store/records/clues'
import { customers } from '../model/customers'
import { links } from '../model/links'
import { clueDesk, freshServers } from './clues/testing'

/**
 * Every test gets a newly seeded server, so what one does to lead 103 or 101 can't reach the next.
 */
const { api, as } = freshServers()
/**
 * Ids of seeded people, which as() turns into the phone numbers to sign in with. Person 15 shares
 * his number with a company, and two tests below depend on that.
 */
const [wangYi, liEr, zhaoSan, qianSi, zhouLiu, stranger, eastOwner] = [7, 5, 15, 16, 18, 116, 58]
/**
 * These are the steps that index/updateStatus takes, not the statuses that follow from them:
 * giveBack is 3, yet it leaves the lead with status 1.
 */
const [convert, giveBack, invalidate, activate, grab] = [2, 3, 4, 5, 6]

/**
 * Lays the fields of all groups side by side under their keys, so that a test needn't know which
 * group holds a field.
 */
const fieldsOf = ({ field_groups }: Required<ClueDetail>) =>
  Object.fromEntries(field_groups.flatMap(group => group.group_fields).map(field => [field.key, field]))

// The steps build on each other: each one needs the status that the step before it left, so they
// can't be reordered.
test('a lead is grabbed once, followed up, returned, made invalid, activated and converted', async () => {
  const [zhao, li] = [await as(zhaoSan), await as(liEr)]
  expect(await zhao.ids('list_type=3&status=2')).toContain(103)
  // The lead is still in the pool, and nobody can convert it before grabbing it.
  expect((await zhao.step(103, convert)).msg).toContain('请先抢单')
  expect((await zhao.step(103, grab)).code).toBe(0)
  // The first grab took the lead out of the pool, so the second person comes too late.
  expect((await li.step(103, grab)).msg).toContain('已不在公海')

  // The tag id goes out as text and the longitude empty. Both must be accepted, and the tag comes
  // back as the number 41 further down.
  await zhao.data('followLog/addOrUpdate', {
    clue_id: 103,
    tag_id: '41',
    content: '约了量房',
    file_paths: ['stored-files/a.png'],
    longitude: '',
  })
  // The tag's name is put in front of the text. The server's clock stands on 6 May, so the lead is
  // due to go back 14 days later.
  expect((await zhao.cards('search_val=郑三'))[0]).toMatchObject({
    last_follow_msg: '#首次沟通 约了量房',
    recycle_time: expect.stringMatching(/^2026-05-20/),
  })
  // The picture was sent as a stored path and has to come back as a full address.
  expect(await zhao.rows<ClueFollowUp>('followLog/getPageList?clue_id=103&tag_id=41')).toMatchObject([
    { creator: '赵三', tag_name: '首次沟通', file_urls: [expect.stringMatching(/^http.*a\.png$/)] },
  ])
  expect(await zhao.data('followLog/getTagStat?clue_id=103')).toEqual([
    { tag_id: 41, tag_name: '首次沟通', total: 1 },
  ])

  await zhao.step(103, giveBack)
  expect(await zhao.detail(103)).toMatchObject({ status: 1, follower_id: 0 })
  await zhao.step(103, grab)
  // Tag 41 exists, but it marks follow-ups, as used above. Only a tag from the list of type 2 is a
  // reason for making a lead invalid.
  expect((await zhao.step(103, invalidate, { invalid_tag_id: 41 })).msg).toBe('请选择无效类型')
  const [reason] = await zhao.data<SystemTagRecord[]>('systemTag/getList?type=2')
  await zhao.step(103, invalidate, { invalid_tag_id: reason!.id })
  expect((await zhao.step(103, convert)).msg).toContain('已无效')
  // The 25 leads are those that he followed from the start, as the test of the lists counts them
  // too. Lead 103 has left that figure and appears under the invalid ones.
  expect(await zhao.data<ClueListStat>('index/getListStat?list_type=1')).toMatchObject({
    follow_total: 25,
    invalid_total: 1,
    invalid_incr: 1,
  })
  await zhao.step(103, activate)

  const { client_id } = (await zhao.step(103, convert)).data
  // The customer keeps the lead's name and source and points back to it, and its follower becomes
  // his.
  expect(customers(api().server.db).get(client_id)).toMatchObject({
    name: '郑三',
    clue_id: 103,
    follow_id: zhaoSan,
    source_type_id: 31,
  })
  // Conversion is the end of the road: the lead can be neither converted again nor returned,
  // activated or grabbed.
  for (const step of [convert, giveBack, activate, grab])
    expect((await zhao.step(103, step)).code).not.toBe(0)
  const log = await zhao.rows<ClueLogLine>('index/getOpLogPageList?clue_id=103')
  // The newest line comes first. Neither the refused steps nor the follow-up have left a line in
  // this log.
  expect(log.map(({ content }) => content).join()).toBe(
    '转化为客户,激活了线索,转为无效,从公海抢单,退回公海,从公海抢单,创建了线索',
  )
})

test("a lead with a customer's number isn't converted, and names him", async () => {
  const zhao = await as(zhaoSan)
  // The refusal carries the customer's details as data, beside any message.
  expect((await zhao.step(102, convert)).data).toEqual({
    client_info: { name: '吴四', mobile: '13900000301', follow_name: '李二' },
  })
  expect((await zhao.detail(102)).status).toBe(2)
})

// Each row holds a title, the person who asks, and whether he may read lead 101 and work on it.
// The last one owns company 15 while the lead's follower is person 15, so he would get in if the
// two kinds of id were mixed up.
test.each([
  ['its follower', zhaoSan, true, true],
  ['its collaborator', qianSi, true, true],
  ["its follower's leader", zhouLiu, true, true],
  ['an administrator', wangYi, true, true],
  ['who sees all data', liEr, true, false],
  ['any other colleague', stranger, false, false],
  ['the company with the id of its follower', eastOwner, false, false],
])('%s (%i) reads a lead: %s, works on it: %s', async (_, id, reads, works) => {
  const user = await as(id)
  // Each path ends with the name of its parameter, so that adding =101 completes it.
  for (const path of [
    'index/detail?list_type=2&id',
    'followLog/getPageList?clue_id',
    'index/getOpLogPageList?clue_id',
  ])
    expect((await user.call(`${path}=101`)).code === 0, path).toBe(reads)
  // Assigning stands last because it passes the lead on to person 102, while the calls before it
  // count on the first follower and his collaborator.
  for (const [path, body] of Object.entries({
    'index/addOrUpdate': { id: 101, name: '陈一一', source_id: 31 },
    'followLog/addOrUpdate': { clue_id: 101, content: '已联系' },
    'index/changeSystemTag': { clue_id: 101, tag_id: 63, tag_type: 6 },
    'cpTag/clueRelMultiTag': { clue_id: 101, ids: [] },
    'index/addHelper': { id: 101, user_ids: [qianSi, 101] },
    '/manage/basic/aptRemind/addOrUpdate': {
      type: 1,
      obj_id: 101,
      title: '陈一',
      remind_at: '2026-05-07 09:00',
    },
    'index/assign': { id: 101, assign_type: 3, obj_id: 102 },
  }))
    expect((await user.call(path, body)).code === 0, path).toBe(works)
})

test('lists hold what is theirs and are filtered, sorted and pinned', async () => {
  const [zhao, boss] = [await as(zhaoSan), await as(wangYi)]
  expect((await zhao.call('index/getPageList?list_type=2')).code).not.toBe(0)
  // Zeros for the region, both types at once and an empty stage hold nothing back, so all 25
  // followed leads remain.
  expect(
    await zhao.ids('list_type=1&status=2&region_ids=0,0,0&type=1,2&is_repeat_add=0&follow_stage='),
  ).toHaveLength(25)
  const urgent = (await zhao.detail(101)).company_tags[0]!.id
  expect(await zhao.ids(`cp_tag_ids=${urgent}`)).toEqual([101, 102, 104])
  // He follows none of these leads himself; 101 is the one on which he collaborates.
  expect(await (await as(qianSi)).ids('user_type=3')).toEqual([101])
  expect(await zhao.ids('region_ids=330000,0,0')).toEqual([])
  // A range that ends before it starts is answered with an empty list and not refused.
  expect(await zhao.ids('time_range=2026-05-06,2026-05-01')).toEqual([])
  expect(await zhao.ids('follow_stage=63')).toContain(104)
  expect(await zhao.ids('follow_stage=63')).not.toContain(101)
  // A stage written as status_3 wins over the status sent beside it, so the result is that of
  // status=3.
  expect(await boss.ids('status=2&follow_stage=status_3')).toEqual(await boss.ids('status=3'))
  expect(await zhao.ids('status=2&follow_stage=61,63,status_3')).toEqual(await zhao.ids('status=2'))
  // Lead 101 comes first while nothing is pinned, so 104 can take its place below only because of
  // the pin.
  expect((await zhao.ids('sort_type=4'))[0]).toBe(101)

  await zhao.data('index/top', { id: 104, top_type: 1 })
  expect((await zhao.cards('sort_type=4'))[0]).toMatchObject({ id: 104, is_top: 1 })
  // A pin belongs to the person who set it, so the same lead isn't pinned for a colleague.
  expect((await boss.cards('list_type=2&search_val=冯四'))[0]).toMatchObject({ is_top: 0 })
})

test('a form saves the fields of its type, keeps pictures that are not sent, and notes a repeated number', async () => {
  const [li, other] = [await as(liEr), await as(stranger)]
  const [houseType] = await li.data<SystemTagRecord[]>('systemTag/getList?type=4')
  // The empty type counts as not sent, and the lead is saved with type 2. The community goes out
  // as JSON text and is read back as an object.
  const id = await li.add({
    ...{ type: '', phone: '13700001111', region_ids: [310000, 310100, 0], source_id: 32, source_rel_id: 321 },
    ...{
      community_id: '{"code":81,"value":"花园小区"}',
      house_type: houseType!.id,
      company_name: '别的类型的',
    },
    ...{
      plan_pictures: ['stored-files/plan.png'],
      site_pictures: ['stored-files/site.png'],
      remark: '两行\n备注',
    },
  })
  // The empty list clears the site pictures, while the plan pictures, which this change doesn't
  // name, must survive.
  expect((await li.edit(id, { name: '改名', site_pictures: [] })).code).toBe(0)
  const saved = await li.detail(id)
  expect(saved).toMatchObject({
    name: '改名',
    type: 2,
    status: 2,
    follow_user: '李二',
    source_rel_name: '短视频',
    region_name: '上海市',
  })
  expect(fieldsOf(saved)).toMatchObject({
    community_id: { value: { code: 81, value: '花园小区' } },
    house_type: { value: houseType!.id, ext_val: houseType!.name },
    plan_pictures: { ext_val: [expect.stringMatching(/plan\.png$/)] },
    site_pictures: { ext_val: [] },
    remark: { value: '两行\n备注' },
  })
  // Each change pairs things that don't belong together: 321 was saved under source 32, tag 41
  // marks follow-ups and isn't a house type, and 310100 lies in 310000.
  for (const wrong of [
    { source_id: 31, source_rel_id: 321 },
    { house_type: 41 },
    { region_ids: [330000, 310100, 0] },
  ])
    expect((await li.edit(id, wrong)).code).not.toBe(0)

  const again = await other.call('index/addOrUpdate', { name: '再来', phone: '13700001111', source_id: 31 })
  expect(again).toMatchObject({ code: 45049, data: { id } })
  // Entering the number again lets this colleague read the lead, which keeps its name and only
  // counts the repeat. Working on it stays refused, as the next step shows.
  expect(await other.detail(id)).toMatchObject({ name: '改名', repeat_add_num: 1 })
  expect((await other.step(id, giveBack)).code).not.toBe(0)
})

test('person 15 and company 15 are told apart; the sender reads what he handed on while the link lasts', async () => {
  const [li, zhao, dealer] = [await as(liEr), await as(zhaoSan), await as(eastOwner)]
  const project = { company_name: '城东中学', project_area: '1200', expect_price: '30万' }
  const toPerson = await li.add({ name: '给人' })
  const toCompany = await li.add({ name: '给店', type: 1, ...project })
  // Type 3 sends the lead to a person and type 2 to a company. Both calls use the id 15, so only
  // the type tells the receivers apart.
  await li.data('index/assign', { id: toPerson, assign_type: 3, obj_id: 15 })
  expect((await zhao.messages(3))[0]).toMatchObject({
    subtitle: '李二 指派给您',
    page: expect.stringContaining(`id=${toPerson}&`),
  })
  for (const [assign_type, obj_id] of [
    [2, 13],
    [3, 21],
    [3, 32], // who may not use leads
  ])
    expect((await li.call('index/assign', { id: toCompany, assign_type, obj_id })).code).not.toBe(0)
  await li.data('index/assign', { id: toCompany, assign_type: 2, obj_id: 15 })

  expect(await li.data('index/getRecentAssign')).toEqual({
    inner: {},
    company: { id: 15, name: '城东店' },
    department: { id: 15, name: '赵三' },
  })
  // Both leads match the search, so a lead of company 15 that landed with person 15 would show up
  // here.
  expect(await zhao.ids('search_val=给')).toEqual([toPerson])
  // The lead reaches the dealer in its pool, where someone has to grab it before it can be edited.
  expect(await dealer.ids('list_type=3&search_val=给')).toEqual([toCompany])
  await dealer.step(toCompany, grab)
  expect((await dealer.edit(toCompany, { name: '给店了' })).code).toBe(0)
  // The fields of a business lead have to outlast the dealer's edit, and the sender reads the same
  // values as the dealer.
  for (const reader of [li, dealer])
    expect(fieldsOf(await reader.detail(toCompany))).toMatchObject({
      company_name: { value: '城东中学' },
      project_area: { value: '1200' },
      expect_price: { value: '30万' },
    })
  expect(await li.ids('list_type=5&search_val=给')).toEqual([toCompany, toPerson])
  expect(await li.detail(toCompany)).toMatchObject({ follow_user: '顾海燕', creator: '李二' })
  expect((await li.step(toCompany, convert)).msg).toContain('只能查看')
  expect((await dealer.step(toCompany, convert)).code).toBe(0)

  const boss = await as(wangYi)
  const leadsOfSource = async () => {
    const sources = await boss.data<SystemTagRecord[]>('systemTag/getList?type=1&list_type=2')
    return sources.find(({ id }) => id === 31)!.stat_clue!
  }
  const counted = await leadsOfSource()
  const { db } = api().server
  const link = links(db).find({ company_id: 12, authorize_company_id: 15, in_force: true })!
  await dealer.data('/account/company/auth/cancel', { id: link.id })
  // The count was taken while the link was in force. Once it is cancelled, leads handed over
  // through it no longer count for the sender, nor can he open them.
  expect(await leadsOfSource()).toBeLessThan(counted)
  expect(await li.ids('list_type=5&search_val=给')).toEqual([toPerson])
  expect((await li.call(`index/detail?id=${toCompany}`)).code).not.toBe(0)
  expect((await li.call(`followLog/getPageList?clue_id=${toCompany}`)).code).not.toBe(0)
})

test('what is not followed up in time returns to the pool, but not from those who left', async () => {
  const [zhao, boss] = [await as(zhaoSan), await as(wangYi)]
  // The server started at 10:00, and the time allowed for lead 101 runs out between then and
  // 15:30.
  api().server.clock.set('2026-05-06T15:30')
  expect((await zhao.messages(3))[0]).toMatchObject({
    title: '线索已回收',
    content: expect.arrayContaining(['客户：陈一']),
  })
  expect(await zhao.detail(101)).toMatchObject({ status: 1, helpers: [] })

  await boss.setRules({ recycle_day: 3 })
  // One of the 25 leads has gone back. The shorter term takes none of the others yet, as the clock
  // hasn't moved.
  expect(await zhao.ids('status=2')).toHaveLength(24)
  // More than three days have now passed since the last reading, so the new rule catches
  // everything that he still followed.
  api().server.clock.set('2026-05-09T16:00')
  expect(await zhao.ids('status=2')).toEqual([])
  // The 26 leads of a person who left stay with him, though the same time has passed for them.
  expect(await boss.ids('list_type=2&resign_uid=21')).toHaveLength(26)
})

test('a company that has just registered goes the whole road', async () => {
  const me = clueDesk(await api().register())
  expect(await me.data<ClueTypeRecord[]>('type/getList')).toMatchObject([{ type: 2, name: 'toc' }])
  const tags = (type: number) => me.data<SystemTagRecord[]>(`systemTag/getList?type=${type}`)
  // Each of the seven kinds of tags must have a first set, since the steps below pick from it.
  for (let type = 1; type <= 7; type++) expect(await tags(type)).not.toEqual([])

  const [kind] = await me.data<{ id: number }[]>('partner/getTagList')
  const partner = await me.data<{ id: number }>('partner/addOrUpdate', {
    name: '南湖设计',
    clue_partner_tag_id: kind!.id,
  })
  // The source with sub_type 5 takes a partner as its detail, so the new partner's id goes into
  // source_rel_id.
  const source_id = (await tags(1)).find(({ sub_type }) => sub_type === 5)!.id
  const id = await me.add({ source_id, source_rel_id: partner.id })
  expect((await me.detail(id)).source_rel_name).toBe('南湖设计（设计师）')
  expect(await me.ids(`list_type=8&source_type=5&source_rel_id=${partner.id}`)).toEqual([id])
  await me.data('index/changeSystemTag', { clue_id: id, tag_id: (await tags(6))[0]!.id, tag_type: 6 })
  expect((await me.step(id, convert)).data.client_id).toBeGreaterThan(0)

  await me.data('visit/addOrUpdate', { name: '业主', wechat: 'wx', region_ids: [330000, 330400, 0] })
  // The match covers the whole list: the converted lead is gone from it, and the visitor is
  // followed at once without being grabbed.
  expect(await me.cards('status=2')).toMatchObject([{ name: '业主' }])
})
