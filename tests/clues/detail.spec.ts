/*
 * Tests a lead from its detail page outwards: stages and tags, editing, turning invalid, the pool,
 * conversion, follow-ups, reminders, collaborators and assignment. Tests that change a lead
 * usually create one through `newLead`, which also returns functions that act on the server with
 * the creator's token. The page is then driven as a user would, and the result is read back from
 * the server or from the posts that were recorded. Many cases cut off or hold back requests, to
 * check that nothing typed is lost and nothing is sent twice or for the wrong lead.
 */
import type { Page } from '@playwright/test'
import type { ClueDetail, ClueFollowUp } from '../../src/store/records/clues'
import type { Named, PageData } from '../../src/store/records/common'
import {
  button,
  call,
  choosePicture,
  detailHead,
  expect,
  field,
  holdBack,
  isAt,
  leaveAndReturn,
  loseReply,
  owner,
  partTimer,
  person,
  postsTo,
  registerCompany,
  row,
  salesman,
  search,
  signedIn,
  storeOwner,
  tab,
  test,
  timelineEntries,
  toast,
  top,
} from '../app'

const pages = '/sub-packages/clues/pages/clues'
const detail = `${pages}/clues-detail`
const detailOf = (id: number, listType = 1) => `${detail}?id=${id}&listType=${listType}`

const qianSi = { id: 16, mobile: '13800000016' }

/**
 * Compared as a list of texts, this shows both which actions are offered and that there are no
 * others.
 */
const foot = (page: Page) => top(page).locator('.page-foot').getByRole('button')
/**
 * A dialog that has been closed can remain in the document, hidden, so only the visible one
 * counts.
 */
const question = (page: Page) => page.locator('.van-dialog:visible')
/**
 * `exact` keeps 确认 from also matching a longer label such as 确认转化.
 */
const answer = (page: Page, name: string) => question(page).getByRole('button', { name, exact: true }).tap()
/**
 * Moves within the running app. Its memory survives, and the page before stays in the history for
 * `goBack`.
 */
const go = (page: Page, address: string) => page.evaluate(to => (location.hash = to), address)

async function more(page: Page, entry: string): Promise<void> {
  await button(page, '更多').tap()
  await button(page, entry).tap()
}

/**
 * Gives every lead made in this worker a phone number of its own: the first gets 13700000001, the
 * second 13700000002. Four digits are reserved for it.
 */
let leadCount = 0

/** A new lead that this person follows. */
async function newLead(url: string, mobile: string) {
  const { token } = await signedIn(url, mobile)
  const post = <T>(path: string, body: object) => call<T>(url, `/manage/clue/${path}`, token, body)
  const get = <T>(path: string) => call<T>(url, `/manage/clue/${path}`, token)
  const phone = `1370000${String(++leadCount).padStart(4, '0')}`
  const [source] = await get<Named[]>('systemTag/getList?type=1')
  const region_ids = [310000, 310100, 310112]
  const form = { name: '林晚', phone, type: 2, source_id: source!.id, region_ids }
  const { id } = await post<Named>('index/addOrUpdate', form)
  // These functions keep the creator's token, so they go on acting as that person whoever is
  // signed in on the page.
  return {
    id,
    post,
    // Sends the whole original form with the changes laid over it. A field changed by an earlier
    // `save` goes back to its first value unless it is named again.
    save: (changes: object) => post('index/addOrUpdate', { ...form, id, ...changes }),
    read: () => get<ClueDetail>(`index/detail?id=${id}`),
    followUps: async () => (await get<PageData<ClueFollowUp>>(`followLog/getPageList?clue_id=${id}`)).list,
  }
}

// --------------------------------------------------------------------------------------------------- detail

test('the lead, its follow-ups and their counts are asked for side by side', async ({ page, signIn }) => {
  await signIn(partTimer)
  const held: (() => Promise<void>)[] = []
  // The handler only stores a way to let the request go on, so each one hangs until it is
  // released. The route is set after signing in, to count nothing but the requests of the detail.
  await page.route('**/manage/clue/**', route => void held.push(() => route.continue()))
  await go(page, detailOf(101))
  // Three can be waiting together only if none of them needs the answer of another.
  await expect.poll(() => held.length).toBe(3)
  await Promise.all(held.map(release => release()))
  await expect(timelineEntries(page)).toHaveCount(2)
  // Checked again at the end, as an answer could have caused a further request.
  expect(held).toHaveLength(3)
})

test('a follow tag stays in force across the tabs, until it is tapped again', async ({ page, signIn }) => {
  await signIn(partTimer, detailOf(101))
  await button(page, '首次沟通(1)').tap()
  await expect(timelineEntries(page)).toHaveCount(1)
  await tab(page, '基础信息').tap()
  await expect(top(page).getByText('陈一/13900000101')).toBeVisible()
  await tab(page, '操作记录').tap()
  await expect(timelineEntries(page).last()).toContainText('创建了线索')
  await tab(page, '跟进详情').tap()
  // The entries are limited as before although the tab was left twice; the second tap on the tag
  // below lifts the limit.
  await expect(timelineEntries(page)).toHaveText([/#首次沟通#/])
  await button(page, '首次沟通(1)').tap()
  await expect(timelineEntries(page)).toHaveCount(2)
})

test('stages, the decoration and tags are set on the page', async ({ page, signIn, server }) => {
  const lead = await newLead(server.url, salesman)
  await signIn(salesman, detailOf(lead.id))
  await button(page, '到店').tap()
  await expect(question(page)).toContainText('是否完成此【到店】阶段')
  await answer(page, '确定')
  await expect(top(page).getByText('跟进阶段：到店')).toBeVisible()
  // With the later stage reached, the earlier one can no longer be chosen.
  await expect(button(page, '初次沟通')).toBeDisabled()

  await button(page, '左滑查看装修进度').tap()
  await button(page, '水电').tap()
  await expect(top(page).getByText('装修进度：水电')).toBeVisible()
  const marks = postsTo(page, '/changeSystemTag')
  const release = await holdBack(page, /changeSystemTag/)
  // 水电 is in force and the first answer is held, so the taps pile up. Four taps make three posts,
  // since the last repeats what was chosen just before, and the final choice 泥木 has to win.
  for (const name of ['泥木', '水电', '泥木', '泥木']) await button(page, name).tap()
  release()
  await expect.poll(() => marks).toHaveLength(3)
  await expect(top(page).getByText('装修进度：泥木')).toBeVisible()

  await button(page, '+添加标签').tap()
  await expect(button(page, '地暖')).toBeVisible()
  await button(page, '确定').tap()
  // Nothing has been ticked yet, so the sheet must refuse and stay open for the next tap.
  await expect(toast(page)).toHaveText('请选择标签')
  await button(page, '地暖').tap()
  await button(page, '确定').tap()
  await expect(detailHead(page)).toContainText('地暖+修改标签')
})

test('an edit sends the whole lead over what a colleague has saved, and nothing when that is unknown', async ({
  page,
  signIn,
  server,
}) => {
  const lead = await newLead(server.url, salesman)
  const saves = postsTo(page, '/clue/index/addOrUpdate')
  // The regions are refused while the form is opened. The region name sent at the end must
  // therefore come from a later lookup.
  await page.route('**/region/index/getList*', route => route.fulfill({ json: { code: 1, msg: '系统繁忙' } }))
  await signIn(salesman, detailOf(lead.id))
  await button(page, '编辑').tap()
  await field(page, '微信').fill('linwan_home')
  // The colleague saves while the form is already open, and changes only fields that the user does
  // not touch. Both sets of changes have to survive.
  await lead.save({ name: '林晚晚', region_ids: [330000, 330400, 0], brand_grade: '北美橡木' })

  // Submitting reads the lead once more. If that fails, a save would overwrite unknown changes, so
  // none may be sent.
  await page.route('**/clue/index/detail*', route => route.abort())
  await button(page, '提交').tap()
  await expect(toast(page)).toContainText('网络错误')
  expect(saves).toEqual([])
  await page.unrouteAll()
  await button(page, '提交').tap()
  await isAt(page, detail)
  const { phone, type, source_id } = await lead.read()
  // The typed wechat is joined with the colleague's name, regions and grade. The region name
  // follows his ids, in which the closing 0 adds no part, and fields without a value are sent as
  // empty strings.
  expect(saves).toMatchObject([
    {
      ...{ id: lead.id, type, phone, source_id, source_rel_id: '', source_rel_name: '' },
      ...{ name: '林晚晚', wechat: 'linwan_home', region_ids: [330000, 330400, 0] },
      ...{ region_name: '浙江省_嘉兴市', brand_grade: '北美橡木', remark: '' },
    },
  ])
})

test('a lost network closes no sheet, and loses nothing that was typed there', async ({
  page,
  signIn,
  server,
}) => {
  const lead = await newLead(server.url, salesman)
  await signIn(salesman, detailOf(lead.id))
  await more(page, '转无效')
  await button(page, '号码有误').tap()
  await top(page).getByPlaceholder('请输入备注').fill('三次都是空号')
  await page.route('**/manage/clue/**', route => route.abort())
  await button(page, '确定').tap()
  await expect(toast(page)).toContainText('网络错误')
  // Nothing is typed or ticked again from here on: the second 确定 has to work with what the sheet
  // kept.
  await page.unrouteAll()
  await expect(top(page).getByPlaceholder('请输入备注')).toHaveValue('三次都是空号')
  await button(page, '确定').tap()
  // In these tests a lead has status 1 in the pool, 2 while somebody follows it and 4 when it is
  // invalid.
  await expect.poll(async () => (await lead.read()).status).toBe(4)
})

test('a lead turns invalid only with a reason, is activated and returned to the pool', async ({
  page,
  signIn,
  server,
}) => {
  // Triples the time limit, as the test walks through three changes of state in turn.
  test.slow()
  const lead = await newLead(server.url, salesman)
  await signIn(salesman, detailOf(lead.id))
  await more(page, '转无效')
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('请选择无效标签')
  await button(page, '号码有误').tap()
  await button(page, '确定').tap()
  await expect(foot(page)).toHaveText(['激活'], { timeout: 10000 })
  await expect(button(page, '编辑')).toHaveCount(0)

  await button(page, '激活').tap()
  await more(page, '退回公海')
  await answer(page, '确认')
  await expect(foot(page)).toHaveText(['指派', '抢单'])
  await expect(button(page, '编辑')).toHaveCount(0)
})

test('a grab shows its wait, and counts though the user leaves at once', async ({ page, signIn, server }) => {
  const lead = await newLead(server.url, salesman)
  // Puts the lead into the pool, where it can be grabbed.
  await lead.post('index/updateStatus', { id: lead.id, status_type: 3 })
  // Signs in on the start page first, so that `goBack` has the workbench to return to.
  await signIn(salesman)
  await go(page, detailOf(lead.id, 3))
  await expect(foot(page)).toHaveText(['指派', '抢单'])
  await page.clock.install()
  // The page's timers stand still from here, so the wait after the tap lasts until `resume`. The
  // moment lies ten seconds ahead because the clock can only be paused at a time it has not
  // passed.
  await page.clock.pauseAt(Date.now() + 10_000)
  await button(page, '抢单').tap()
  await expect(foot(page).last()).toHaveClass(/loading/)
  await page.goBack()
  await page.clock.resume()
  await isAt(page, '/pages/index/workbench')
  // Read from the server, since the page that showed the lead is already gone.
  await expect.poll(async () => (await lead.read()).status).toBe(2)
})

test('a refused conversion names the customer, as plain text', async ({ page, signIn }) => {
  // The server's refusal is real; only its message is replaced. The tags must appear as letters,
  // which they would not if the text were put in as HTML.
  await page.route('**/updateStatus', async route => {
    const reply = (await (await route.fetch()).json()) as { msg: string }
    await route.fulfill({ json: { ...reply, msg: '<b>吴四</b>已是客户' } })
  })
  await signIn(partTimer, detailOf(102))
  await more(page, '转化客户')
  await answer(page, '确认转化')
  await expect(question(page).filter({ hasText: '已存在客户' })).toContainText(
    '<b>吴四</b>已是客户 客户:吴四(13900000301) 跟进人:李二',
  )
})

test('back from a customer, with the reload lost, the actions still mean this lead', async ({
  page,
  signIn,
  server,
}) => {
  const lead = await newLead(server.url, salesman)
  await signIn(salesman, detailOf(lead.id))
  await expect(detailHead(page)).toContainText('林晚')
  await go(page, '/sub-packages/client/pages/client/client-detail?id=301')
  await expect(detailHead(page)).toContainText('吴四')
  // The lead cannot be loaded again on the way back. What the customer page showed must not
  // linger, or the action below would be sent for customer 301.
  await page.route('**/clue/index/detail*', route => route.abort())
  await page.goBack()
  await isAt(page, detail)
  await more(page, '退回公海')
  await answer(page, '确认')
  await expect.poll(async () => (await lead.read()).status).toBe(1)
})

test('a push link waits for the other company before it asks for anything', async ({
  page,
  signIn,
  server,
}) => {
  const lead = await newLead(server.url, storeOwner)
  await lead.post('followLog/addOrUpdate', { clue_id: lead.id, content: '已约到店' })
  await lead.post('index/assign', { id: lead.id, assign_type: 3, obj_id: 7 })
  // The link names a company other than the one he is in. Asked too early, the queries would run
  // in the old company and would not bring the follow-up written above.
  await signIn(owner, `${detailOf(lead.id)}&from=1&company_id=20`)
  await expect(timelineEntries(page)).toHaveText([/已约到店/])

  // The other tests find him in the brand.
  await go(page, `${detailOf(101, 2)}&from=1&company_id=12`)
  await expect(detailHead(page)).toContainText('陈一')
})

test("somebody else's lead is not shown, and a lost network offers another try", async ({
  page,
  signIn,
  server,
}) => {
  // The lead exists but belongs to somebody else, and that must read differently from the lost
  // network tested below.
  const lead = await newLead(server.url, salesman)
  await signIn(partTimer, detailOf(lead.id))
  await expect(top(page).getByText('没有取到线索')).toBeVisible()
  await expect(foot(page)).toHaveCount(0)

  await page.route('**/manage/clue/**', route => route.abort())
  await go(page, detailOf(101))
  await expect(top(page).getByText('网络连接不上')).toBeVisible()
  await page.unrouteAll()
  await button(page, '重新加载').tap()
  await expect(timelineEntries(page)).toHaveCount(2)
})

test("who only sees a colleague's lead is offered nothing that he would be refused", async ({
  page,
  signIn,
  server,
}) => {
  const lead = await newLead(server.url, partTimer)
  await signIn(salesman, detailOf(lead.id, 2))
  await expect(detailHead(page)).toContainText('林晚')
  await expect(foot(page)).toHaveCount(0)
  await expect(detailHead(page).getByRole('button', { name: /编辑|标签|协作人/ })).toHaveCount(0)
  // The stages remain visible as information, but they cannot be tapped.
  await expect(button(page, /^到店/)).toBeDisabled()

  const handedOn = await newLead(server.url, salesman)
  // Hands the lead to company 15. Its former follower can still open it, but has no action left.
  await handedOn.post('index/assign', { id: handedOn.id, assign_type: 2, obj_id: 15 })
  await go(page, detailOf(handedOn.id, 8))
  await expect(detailHead(page)).toContainText('待分配')
  await expect(foot(page)).toHaveCount(0)
})

// ---------------------------------------------------------------------------------- follow-ups and reminders

test('a follow-up is not saved without its picture, and keeps what was written', async ({
  page,
  signIn,
  server,
}) => {
  const lead = await newLead(server.url, salesman)
  await signIn(salesman, detailOf(lead.id))
  await button(page, '添加记录').tap()
  await top(page).getByRole('textbox').fill('去了3#楼 502量房\n周六来看样')
  // The pattern allows for a leading "#" in the label.
  await button(page, /^#?首次沟通/).tap()
  await choosePicture(page)
  await expect(top(page).getByText('1/9')).toBeVisible()
  await page.route('**/attachment/index/upload', route => route.abort())
  await button(page, '提交').tap()
  await expect(button(page, '上传失败，重试')).toBeVisible()
  // The upload comes before the save, so a failed picture leaves no follow-up without it.
  expect(await lead.followUps()).toEqual([])

  await page.unrouteAll()
  // Submitting again also repeats the failed upload; the picture need not be chosen a second time.
  await button(page, '提交').tap()
  await isAt(page, detail)
  expect(await lead.followUps()).toMatchObject([
    { content: '去了3#楼 502量房\n周六来看样', tag_name: '首次沟通', file_urls: [expect.any(String)] },
  ])
  // `innerText` keeps the line break as it is displayed, whereas `toHaveText` would treat it like
  // a blank.
  expect(await timelineEntries(page).locator('p').innerText()).toContain('502量房\n周六来看样')
})

test('a follow-up can be written when its tags are refused', async ({ page, signIn, server }) => {
  const lead = await newLead(server.url, salesman)
  // The refusal arrives as a regular answer with an error code, not as a failed request. The tags
  // are optional, so the form must remain usable.
  await page.route('**/systemTag/getList*', route => route.fulfill({ json: { code: 1, msg: '没有权限' } }))
  await signIn(salesman, `${pages}/clues-follow?id=${lead.id}`)
  await top(page).getByRole('textbox').fill('约了周六看样')
  await button(page, '提交').tap()
  await expect.poll(lead.followUps).toMatchObject([{ content: '约了周六看样' }])
})

test('a reminder needs a time, and a double tap saves it once', async ({ page, signIn }) => {
  // The form returns to the page before it after saving, so the test needs one to come back to.
  await signIn(salesman, '/pages/remind/remind')
  await go(page, `${pages}/clues-remind?objId=301&type=2&title=吴四`)
  const saves = postsTo(page, '/aptRemind/addOrUpdate')
  await button(page, '设置提醒').tap()
  await expect(toast(page)).toHaveText('请选择预约时间')
  await row(page, '预约时间').tap()
  await top(page)
    .getByText(/日 明天$/)
    .tap()
  await button(page, '确定').tap()
  await expect(row(page, '预约时间')).toContainText(/明天\d\d:00/)
  await top(page).getByRole('textbox').fill('带上色卡')
  // The second tap of the pair comes before the form has closed, yet one post is all that may be
  // recorded.
  await button(page, '设置提醒').dblclick()
  await isAt(page, '/pages/remind/remind')
  expect(saves).toMatchObject([{ type: 2, obj_id: 301, title: '吴四', remark: '带上色卡' }])
})

test('a reminder form that stays open over night knows which day it is', async ({ page, signIn }) => {
  const saves = postsTo(page, '/aptRemind/addOrUpdate')
  await page.clock.install({ time: new Date('2030-03-04T20:30') })
  await signIn(salesman, `${pages}/clues-remind?objId=301&type=2&title=吴四`)
  await expect(row(page, '预约时间')).toBeVisible()
  // The form was opened the evening before. The days must be worked out when the choice opens:
  // tomorrow is now 6 March, and 09:00 can still be chosen.
  await page.clock.setFixedTime(new Date('2030-03-05T08:30'))
  await row(page, '预约时间').tap()
  await expect(top(page).getByText('09:00', { exact: true })).toBeVisible()
  await top(page).getByText('3月6日 明天').tap()
  await button(page, '确定').tap()
  await expect(row(page, '预约时间')).toContainText('3月6日 明天')

  // Another night passes with the choice made. What was called tomorrow is now today, so the form
  // asks again instead of sending it.
  await page.clock.setFixedTime(new Date('2030-03-06T08:30'))
  await button(page, '设置提醒').tap()
  await expect(toast(page)).toHaveText('请选择预约时间')
  await expect(row(page, '预约时间')).not.toContainText('明天')
  expect(saves).toEqual([])
})

test('a saved reminder is only shown, also after a reload', async ({ page, signIn, server }) => {
  const lead = await newLead(server.url, qianSi.mobile)
  const { token } = await signedIn(server.url, qianSi.mobile)
  // A day in the coming year lies ahead whenever the test runs.
  const remind_at = `${new Date().getFullYear() + 1}-01-20 10:00`
  const reminder = { type: 1, obj_id: lead.id, title: '林晚', remind_at, remark: '问工期' }
  await call(server.url, '/manage/basic/aptRemind/addOrUpdate', token, reminder)
  await signIn(qianSi.mobile, '/pages/remind/remind')
  await button(page, /问工期/).tap()
  await isAt(page, `${pages}/clues-remind`)
  // The reload takes away all that the list handed over, so the form has to get the reminder again
  // by itself.
  await page.reload()
  await expect(row(page, '预约时间')).toContainText(remind_at)
  await expect(top(page).getByRole('textbox')).toHaveValue('问工期')
  await expect(top(page).getByRole('textbox')).toBeDisabled()
  await expect(foot(page)).toHaveCount(0)
})

// ------------------------------------------------------------------------------- collaborators and assigning

test('the follower is never offered as a collaborator, and who takes himself off is warned', async ({
  page,
  signIn,
  server,
}) => {
  const lead = await newLead(server.url, partTimer)
  await lead.post('index/addHelper', { id: lead.id, user_ids: [qianSi.id] })
  await signIn(qianSi.mobile, detailOf(lead.id))
  await button(page, '协作人1人').tap()
  await expect(person(page, '默认协作人')).toHaveText([/李二/, /王一/, /钱四/])
  await person(page, '李二').tap()
  // The follower is left out of the default list and cannot be found by searching either.
  await search(page, '赵三')
  await expect(top(page).getByText('这里没有员工')).toBeVisible()
  await button(page, '移除钱四').tap()
  // 钱四 was the only helper. Adding 李二 makes two and removing 钱四 leaves one, which is the count on
  // the button.
  await button(page, '确定 · 1').tap()
  await expect(question(page)).toContainText('取消自己作为协作人后，将看不到该线索')
  await answer(page, '确认')
  await isAt(page, detail)
  // Read with the follower's token, because 钱四 can no longer see the lead.
  expect((await lead.read()).helpers).toMatchObject([{ name: '李二' }])
})

test('a company is not taken for the person of its number, and only that lead reads as handed on', async ({
  page,
  signIn,
  server,
}) => {
  const [lead, other] = [await newLead(server.url, owner), await newLead(server.url, owner)]
  await signIn(owner)
  await go(page, `${pages}/clues-designate?cluesId=${lead.id}`)
  await tab(page, '外部策略').tap()
  await search(page, '奉贤')
  // 城南店 has the user's own number, 城东店 that of 赵三.
  await expect(top(page).locator('.c-person-row:has(.c-avatar)')).toHaveText([/城南店/])
  await tab(page, '通讯录').tap()
  await button(page, /^销售部/).tap()
  await expect(person(page, '赵三')).toBeVisible()
  await leaveAndReturn(page)
  await person(page, '城东店').tap()
  // 赵三 and 城东店 both have the number 15, so the tick has to be kept by kind as well as by number.
  await expect(person(page, '赵三').getByRole('checkbox')).not.toBeChecked()
  const assignments = postsTo(page, '/index/assign')
  await button(page, '确定 · 1').tap()
  await isAt(page, '/pages/index/workbench')
  // `assign_type` 2 says that 15 is a company.
  expect(assignments).toEqual([{ id: lead.id, assign_type: 2, obj_id: 15 }])

  await go(page, detailOf(other.id))
  await expect(button(page, '编辑')).toBeVisible()
  // Set up before the address changes, so that the request cannot be missed.
  const asked = page.waitForRequest(/clue\/index\/detail/)
  await go(page, detailOf(lead.id))
  // The address still says 1, yet the lead just handed on is asked for with 5. The other lead,
  // opened first, keeps its edit button.
  expect((await asked).url()).toContain('list_type=5')
})

test('an assignment whose reply was lost is not refused at the next tap', async ({
  page,
  signIn,
  server,
}) => {
  const lead = await newLead(server.url, salesman)
  await signIn(salesman, `${pages}/clues-designate?cluesId=${lead.id}`)
  await search(page, '钱四')
  await person(page, '钱四').tap()
  await loseReply(page, /index\/assign/)
  await button(page, '确定 · 1').tap()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  // The button takes one tap a second.
  await expect(toast(page)).toHaveCount(0)
  await button(page, '确定 · 1').tap()
  // The server carried out the first assignment although the page never heard of it. Repeating it
  // must count as success. The old message was waited out above, so this one is new.
  await expect(toast(page)).toHaveText('指派成功')
})

test('regions that failed to load are asked for again, and the tabs stay', async ({
  page,
  signIn,
  server,
}) => {
  const lead = await newLead(server.url, owner)
  await signIn(owner)
  await go(page, `${pages}/clues-designate?cluesId=${lead.id}`)
  const loseRegions = () => page.route('**/regionPolicy/getList*', route => route.abort())
  // The tabs must stay while the list fails, so that the user can still go another way. The routes
  // are lifted before the retry.
  const retry = async () => {
    await expect(top(page).getByText('网络连接不上')).toBeVisible()
    await expect(tab(page, '通讯录')).toBeVisible()
    await page.unrouteAll()
    await button(page, '重新加载').tap()
  }
  await loseRegions()
  await tab(page, '内部策略').tap()
  await retry()
  await expect(button(page, '浙江省')).toBeVisible()
  // Each level of regions is loaded by itself, so the failure is repeated for the level below the
  // province.
  await loseRegions()
  await button(page, '浙江省').tap()
  await retry()
  await button(page, '杭州市').tap()
  await expect(button(page, '西湖区')).toBeVisible()
  await person(page, '员工04').tap()
  await button(page, '确定 · 1').tap()
  await expect.poll(async () => (await lead.read()).follow_user).toBe('员工04')
})

test('a search is not undone by departments that come late', async ({ page, signIn }) => {
  const release = await holdBack(page, /user\/department\/list/)
  await signIn(salesman, `${pages}/clues-designate?cluesId=103`)
  await search(page, '员工07')
  await expect(person(page, '员工07')).toBeVisible()
  release()
  // Shows that the late departments have arrived. Only after that does it mean something that the
  // search result is still the only row.
  await expect(top(page).getByText('示范品牌')).toBeVisible()
  await expect(top(page).locator('.c-person-row:has(.c-avatar)')).toHaveText([/员工07/])
})

test('a store assigns from its address book alone', async ({ page, signIn, server }) => {
  const lead = await newLead(server.url, storeOwner)
  await signIn(storeOwner, `${pages}/clues-designate?cluesId=${lead.id}`)
  await expect(person(page, '吴七').last()).toBeVisible()
  // The store's own employee was awaited above, so the list is there when the absence of the other
  // person is checked.
  await expect(top(page).locator('.c-person-row:has(.c-avatar)', { hasText: '孙五' })).toHaveCount(0)
  await expect(top(page).getByRole('tab')).toHaveCount(0)
  await button(page, '确定 · 0').tap()
  await expect(toast(page)).toHaveText('请选择人员')
})

test('a company that has just registered follows a lead up and converts it', async ({
  page,
  signIn,
  server,
}) => {
  const mobile = '13912340000'
  await registerCompany(server, mobile)
  const lead = await newLead(server.url, mobile)
  await signIn(mobile, detailOf(lead.id))
  // A lead without follow-ups shows an empty state, and the first record must be possible from
  // there.
  await expect(top(page).getByText('无数据')).toBeVisible()
  await button(page, '添加记录').tap()
  await top(page).getByRole('textbox').fill('第一次联系')
  await button(page, '提交').tap()
  await expect(timelineEntries(page)).toHaveText([/第一次联系/])
  await button(page, '转客户').tap()
  await answer(page, '确认转化')
  await isAt(page, '/sub-packages/client/pages/client/client-detail')
})
