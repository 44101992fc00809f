/*
 * Follows a customer's hub and the pages it leads to: claims, tags, collaborators, news,
 * follow-ups, contracts and collections. The accounts below differ in what they may see and do,
 * and most tests sign in as the follower. A test that changes tags or collaborators makes a
 * customer of its own through the API, so the counts expected of customer 101 stay valid. Many
 * tests hold back, drop or lose a reply on purpose, then check that the page keeps the user's
 * input and that the recorded posts contain neither too little nor too much.
 */
import type { Page } from '@playwright/test'
import {
  button,
  call,
  chooseInSheet,
  choosePicture,
  expect,
  field,
  holdBack,
  inDialog,
  isAt,
  leader,
  leaveAndReturn,
  loseReply,
  owner,
  person,
  postsTo,
  registerCompany,
  scrollToEnd,
  sheet,
  signedIn,
  tab,
  test,
  timelineEntries,
  toast,
  top,
} from '../app'

// 钱四 follows the customers 周甲 (101), on whom 李二 and 赵三 collaborate, and "R&D #1 部" (102).
const follower = '13800000016'
/**
 * His user id is 15 in the lists of collaborators: when he takes himself out, [5, 15] becomes [5].
 */
const collaborator = '13800000015'
/**
 * He neither follows customer 101 nor collaborates on him, so the hub must not show him that
 * customer.
 */
const stranger = '13800000116'
/**
 * His call dialog offers 云电话呼叫, which the follower's does not.
 */
const cloudCallOwner = '13800000050'

const client = '/sub-packages/client/pages/client'
const hub = `${client}/client-detail`
const collaborators = `${client}/add-collaborator`
const followUpForm = `${client}/add-follow`

const contracts = (page: Page) => top(page).locator('.c-contract-card')

/**
 * The call is made with the follower's token, so he can open what is prepared here. The path is
 * given from /manage/customer onwards.
 */
async function prepare(url: string, path: string, body: object) {
  return call<{ id: number }>(url, `/manage/customer${path}`, (await signedIn(url, follower)).token, body)
}

/** A customer of 钱四's with nothing on him yet, or with these collaborators. */
async function newCustomer(url: string, name: string, user_ids?: number[]): Promise<number> {
  // The name also serves as WeChat name, which meets the demand for a way of contact. Tag 11 is
  // 高意向, the tag these customers start with in the tests below.
  const { id } = await prepare(url, '/mall/addOrUpdate', {
    name,
    wechat: name,
    source_type_id: 31,
    tag: [11],
  })
  // This call takes the complete list of collaborators, not just additions. Leaving an id out
  // removes that colleague.
  if (user_ids) await prepare(url, '/cooperation/add', { customer_id: id, user_ids })
  return id
}

// ------------------------------------------------------------------------------------------------- the hub

test('the hub tells who the customer is and leads to his log and claims', async ({ page, signIn }) => {
  await signIn(follower, `${hub}?id=101`)
  await expect(top(page).locator('.c-detail-card')).toContainText(/周甲.*2人.*zhoujia_home.*高意向/)
  await expect(timelineEntries(page)).toHaveCount(3)

  await button(page, '施工进度').tap()
  await expect(toast(page)).toHaveText('功能开发中，敬请期待')
  await button(page, '13700000101').tap()
  await expect(inDialog(page, '直接呼叫')).toBeVisible()
  await expect(inDialog(page, '云电话呼叫')).toHaveCount(0)
  await inDialog(page, '关闭').tap()

  await button(page, '操作日志').tap()
  // The newest entry stands first, so the creation of the customer is the last one in his log.
  await expect(timelineEntries(page).last()).toContainText(/钱四\s*新建了客户/)
  await button(page, '返回').tap()
  await button(page, '报销').tap()
  await expect(top(page).locator('.c-expense-row', { hasText: '差旅费' })).toContainText(
    /￥2,368.00\s*已撤销/,
  )
})

test('a customer without claims or contracts has no such tile, and his card starts the first contract', async ({
  page,
  signIn,
  server,
}) => {
  const id = await newCustomer(server.url, 'blank')
  await signIn(follower, `${hub}?id=${id}`)
  // Once this button is there, the hub has loaded, and the missing tile 报销 is not merely late.
  await expect(button(page, '添加协作人')).toBeVisible()
  await expect(button(page, '报销')).toHaveCount(0)
  await button(page, /^已收款/).tap()
  await button(page, '收款').and(page.locator('.van-button')).tap()
  await expect(toast(page)).toHaveText('暂无回款合同')
  await button(page, '返回').tap()
  await button(page, /^合同\s*0$/).tap()
  // The end of the address is checked too: the new contract gets the customer and the mark
  // `is_customer=1`, and nothing after them.
  await expect(page).toHaveURL(new RegExp(`contract-update\\?customer_id=${id}&is_customer=1$`))
})

test('a push message opens the customer in his own company', async ({ page, signIn }) => {
  // The link names the company, 20, along with the customer. The customer, his news and his claims
  // must all load for that company.
  await signIn(owner, `${hub}?id=401&from=1&company_id=20`)
  await expect(top(page).getByRole('heading', { name: '沈五' })).toBeVisible()
  await expect(timelineEntries(page).first()).toBeVisible()
  await button(page, '报销').tap()
  await expect(top(page).locator('.c-expense-row')).toHaveCount(1)
})

test('a colleague who has nothing to do with the customer sees nothing of him', async ({ page, signIn }) => {
  await signIn(stranger, `${hub}?id=101`)
  await expect(top(page).getByText('没有取到客户')).toBeVisible()
  await expect(button(page, '添加记录')).toHaveCount(0)
})

test('a leader finds behind the counts of a colleague’s customer what they count', async ({
  page,
  signIn,
}) => {
  await signIn(leader, `${hub}?id=101`)
  await expect(top(page).getByText('成交2单')).toBeVisible()
  // The hub's count and the list behind it have to agree for the leader too, although the customer
  // is a colleague's.
  await button(page, /^合同\s*7$/).tap()
  await expect(contracts(page)).toHaveCount(7)
  await button(page, '返回').tap()
  await button(page, '转介绍').tap()
  await tab(page, '成交客户').tap()
  await expect(top(page).getByRole('heading', { name: 'R&D #1 部' })).toBeVisible()
  // The block is set only now, after the lists above have loaded, so it hits 关联客户 alone. A failure
  // there must be told as such and not look like an empty list.
  await page.route(/mall\/getList/, route => route.abort())
  await tab(page, '关联客户').tap()
  await expect(top(page)).toContainText('关联客户没有取到')
})

test('a cloud call is noted among the customer’s news', async ({ page, signIn }) => {
  await signIn(cloudCallOwner, `${client}/client-list`)
  await top(page).locator('.c-page-list').getByRole('heading').first().tap()
  await button(page, /^1\d{10}$/).tap()
  await inDialog(page, '云电话呼叫').tap()
  // The dialogs come one after another, and two of them share the answer 确定. Each is therefore
  // found by its question before its button is tapped.
  for (const [question, answer] of [
    ['录音权限提示', '确定'],
    ['是否确定使用云电话呼叫？', '确定'],
    ['呼叫中', '关闭'],
  ])
    await page.getByRole('dialog').filter({ hasText: question }).getByRole('button', { name: answer }).tap()
  await leaveAndReturn(page)
  await expect(timelineEntries(page).first()).toContainText('冯九呼出')
})

test('tags can be confirmed only once they have loaded, at every opening', async ({
  page,
  signIn,
  server,
}) => {
  const id = await newCustomer(server.url, 'tagged')
  const saves = postsTo(page, '/mall/addTag')
  await signIn(follower, `${hub}?id=${id}`)
  await button(page, '+修改标签').tap()
  // 高意向 is already chosen when the dialog opens, so this tap adds to it and the post contains
  // both: [11, 21].
  await inDialog(page, '三居').tap()
  await inDialog(page, '确定').tap()
  await expect(toast(page)).toHaveText('修改成功')
  await expect(top(page).locator('.c-tag')).toHaveText(['高意向', '三居'])

  // Only the second opening is held back. That the button is disabled again shows that the tags
  // are loaded anew each time, not kept from the first opening.
  const release = await holdBack(page, /customer\/tag\/getList/)
  await button(page, '+修改标签').tap()
  await expect(inDialog(page, '确定')).toBeDisabled()
  release()
  // A second tap on a chosen tag takes it off, which leaves [21].
  await inDialog(page, '高意向').tap()
  await inDialog(page, '确定').tap()
  await expect(top(page).locator('.c-tag')).toHaveText(['三居'])
  expect(saves).toMatchObject([{ add_tag_ids: [11, 21] }, { add_tag_ids: [21] }])
})

test('a tag joins the last one, also when the customer could not be read in between', async ({
  page,
  signIn,
  server,
}) => {
  const id = await newCustomer(server.url, 'tagged twice')
  await signIn(follower, `${hub}?id=${id}`)
  const reads = '**/customer/mall/detail*'
  for (const tag of ['三居', '两居']) {
    await button(page, '+修改标签').tap()
    await inDialog(page, tag).tap()
    // The block comes after the dialog has opened and before the confirmation. The save itself
    // goes through, but reading the customer afterwards fails.
    await page.route(reads, route => route.abort())
    await inDialog(page, '确定').tap()
    // The tags from before the save would mislead.
    await expect(button(page, '重新加载')).toBeVisible()
    await page.unroute(reads)
    await button(page, '重新加载').tap()
  }
  // A second save built on the tags from before the first would have lost 三居.
  await expect(top(page).locator('.c-tag')).toHaveText(['高意向', '三居', '两居'])
})

test('a collaborator without the right to contracts is led to none', async ({ page, signIn }) => {
  await signIn(collaborator, `${hub}?id=101`)
  await button(page, /^合同\s*7$/).tap()
  await expect(toast(page)).toContainText('没有访问合同的权限')
  await button(page, /^已收款/).tap()
  await expect(top(page).getByText('您没有查看合同的权限')).toBeVisible()
  await expect(button(page, '收款')).toHaveCount(0)
  await button(page, '返回').tap()
  await button(page, '更多').tap()
  // The menu is compared as a whole, so any further entry that this collaborator has no right to
  // would fail the test.
  await expect(sheet(page).getByRole('button')).toHaveText(['提醒', '关闭'])
})

// ------------------------------------------------------------------------------------------- collaborators

test('collaborators whose list failed to load are kept when one is added', async ({
  page,
  signIn,
  server,
}) => {
  const id = await newCustomer(server.url, 'shared', [5, 15])
  const saves = postsTo(page, '/cooperation/add')
  // Only the first request for the list fails. The hub then does not know the two collaborators,
  // and the next page must fetch them itself.
  await page.route('**/cooperation/getList', route => route.abort(), { times: 1 })
  await signIn(follower, `${hub}?id=${id}`)
  await expect(toast(page)).toContainText('网络错误')
  await button(page, '添加协作人').tap()
  await isAt(page, collaborators)

  // The follower searches for himself and must find nobody: he cannot be his own collaborator.
  await top(page).getByPlaceholder('员工名').fill('钱四')
  await page.keyboard.press('Enter')
  await expect(top(page).getByText('这里没有员工')).toBeVisible()
  await person(page, '王一').first().tap()
  await button(page, /^确定/).tap()
  await expect(toast(page)).toHaveText('添加协作人成功')
  await expect(button(page, '协作人3人')).toBeVisible()
  // Since the list is sent whole, losing the failed one would have left [7] and removed the
  // colleagues 5 and 15.
  expect(saves).toEqual([{ customer_id: id, user_ids: [5, 15, 7] }])
})

test('a collaborator whom a try without a reply has added can be taken out again', async ({
  page,
  signIn,
  server,
}) => {
  const id = await newCustomer(server.url, 'changed mind', [5])
  const saves = postsTo(page, '/cooperation/add')
  await signIn(follower, `${collaborators}?id=${id}`)
  await loseReply(page, /cooperation\/add/)
  await person(page, '赵三').first().tap()
  await button(page, /^确定/).tap()
  await expect(toast(page)).toContainText('网络错误')
  // After the error he is still chosen on the page, so this tap takes him off again. The second
  // post must go out although [5] is what the page started with, because the server has stored [5,
  // 15] in the meantime.
  await person(page, '赵三').first().tap()
  await button(page, /^确定/).tap()
  await expect(toast(page)).toHaveText('添加协作人成功')
  expect(saves.map(({ user_ids }) => user_ids)).toEqual([[5, 15], [5]])
})

test('a collaborator is warned before he takes himself out', async ({ page, signIn, server }) => {
  const id = await newCustomer(server.url, 'left', [5, 15])
  const saves = postsTo(page, '/cooperation/add')
  await signIn(collaborator, `${collaborators}?id=${id}`)
  await person(page, '赵三').first().tap()
  await button(page, /^确定/).tap()
  await expect(page.getByRole('dialog')).toContainText('取消自己作为协作人后，将看不到该线索')
  // The warning has to come before the post; nothing may have been sent while it is open.
  expect(saves).toEqual([])
  await page.getByRole('dialog').getByRole('button', { name: /确/ }).tap()
  await expect(toast(page)).toHaveText('添加协作人成功')
  expect(saves).toEqual([{ customer_id: id, user_ids: [5] }])
})

// ------------------------------------------------------------------------------------- news and follow-ups

test('the news come page by page, and a chip tapped meanwhile wins', async ({ page, signIn }) => {
  await signIn(follower, `${client}/client-dynamic?customer_id=101`)
  // A page holds ten entries, and scrolling to the end appends the next ten.
  await expect(timelineEntries(page)).toHaveCount(10)
  await scrollToEnd(page)
  await expect(timelineEntries(page)).toHaveCount(20)

  const release = await holdBack(page, /dynamic\/getList/)
  // Both chips are tapped while the replies are held back. After the release the list must show
  // the calls alone, in whatever order the replies arrive.
  await button(page, /^合同/).tap()
  await button(page, /^通话/).tap()
  release()
  await expect(timelineEntries(page)).toHaveText([/李二呼出/])
})

test('a follow-up keeps its text while the app is away or a picture fails, and is saved once', async ({
  page,
  signIn,
}) => {
  const saves = postsTo(page, '/follow/addOrUpdate')
  await signIn(follower, `${hub}?id=102`)
  await button(page, '添加记录').tap()
  await isAt(page, followUpForm)
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('请完善跟进信息！')

  const text = top(page).getByPlaceholder('客户相关备案')
  await text.fill('#电话沟通 周六来看样')
  // The chip replaces the label at the start of the text and leaves the rest: #电话沟通 becomes #到店.
  await button(page, '#到店').tap()
  await leaveAndReturn(page)
  await choosePicture(page)
  await expect(top(page).getByText('1/9')).toBeVisible()
  // Only the first upload fails, so a later submit can send the same picture.
  await page.route('**/attachment/index/upload', route => route.abort(), { times: 1 })
  await button(page, '提交').tap()
  await expect(
    top(page)
      .getByText(/重试|上传失败/)
      .first(),
  ).toBeVisible()
  await expect(text).toHaveValue('#到店 周六来看样')
  expect(saves).toHaveLength(1)

  await button(page, '提交').dblclick()
  await isAt(page, hub)
  await expect(timelineEntries(page).first()).toContainText('#到店#周六来看样')
  await expect(timelineEntries(page).first().getByRole('button', { name: '图片1' })).toBeVisible()
  expect(saves.slice(1)).toMatchObject([{ type: 2, content: '周六来看样', customer_id: 102 }])
})

test('who adds to a follow-up whose reply was lost is told that it was saved', async ({ page, signIn }) => {
  // The server has stored the first text although the page saw an error. The changed text must not
  // pass for saved: the toast says that the earlier one was kept and this one was not.
  await loseReply(page, /follow\/addOrUpdate/)
  await signIn(follower, `${followUpForm}?customer_id=102`)
  const text = top(page).getByPlaceholder('客户相关备案')
  await text.fill('#电话沟通 周日来看样')
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  await text.fill('#电话沟通 周日上午来看样')
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('上次提交的内容已保存，这次的修改没有保存，请返回查看')
})

test('a new store’s first follow-up gets its place once the location is allowed', async ({
  page,
  context,
  signIn,
  server,
}) => {
  const mobile = '13900009114'
  await registerCompany(server, mobile)
  await signIn(mobile, `${client}/client-list`)
  await button(page, '新增').tap()
  await field(page, '姓名').fill('第一位')
  await field(page, '微信').fill('first')
  await chooseInSheet(page, /^来源/, '自然到店')
  await button(page, '提交').tap()
  await top(page).getByRole('heading', { name: '第一位' }).tap()
  await button(page, '添加记录').tap()

  const saves = postsTo(page, '/follow/addOrUpdate')
  const text = top(page).getByPlaceholder('客户相关备案')
  // Typing at the end keeps what the form has already put into the field, whereas `fill` would
  // replace it.
  await text.press('End')
  await text.pressSequentially('量了尺寸')
  await button(page, '你在哪里').tap()
  const map = page.getByRole('dialog', { name: '选择位置' })
  await expect(map).toContainText('没有定位权限')
  // Going back closes the map only, not the form, and brings up the question about the permission.
  await page.goBack()
  await expect(map).toBeHidden()
  await expect(page.getByText('是否授权当前位置')).toBeVisible()
  // Place and permission are set before the question is answered, as the answer makes the page ask
  // for the location.
  await context.setGeolocation({ latitude: 31.23, longitude: 121.47 })
  await context.grantPermissions(['geolocation'])
  await inDialog(page, '确定').tap()
  await map.getByRole('button', { name: '确定' }).tap()
  await expect(top(page).locator('.c-place-row')).toContainText('黄陂北路')

  await button(page, '提交').tap()
  await expect(timelineEntries(page).first()).toContainText(/黄陂北路.*量了尺寸/)
  // One digit of precision allows a difference of less than 0.05 degrees from the latitude set
  // above.
  expect(saves).toMatchObject([{ content: '量了尺寸', latitude: expect.closeTo(31.23, 1) }])
})

// ------------------------------------------------------------------------------- contracts and receivables

test('a customer’s contracts are searched, and only a signed one offers a collection', async ({
  page,
  signIn,
}) => {
  await signIn(follower, `${hub}?id=101`)
  await button(page, /^合同\s*7$/).tap()
  await expect(contracts(page)).toHaveCount(7)
  await expect(button(page, '回款')).toHaveCount(0)
  await top(page).getByPlaceholder('请输入关键字').fill('书房')
  await page.keyboard.press('Enter')
  await expect(contracts(page)).toHaveText([/书房木饰面.*草稿/])
  // Vant shows the icon for clearing a field while the field has the focus, hence the tap before
  // it.
  await top(page).getByRole('searchbox').tap()
  await top(page).locator('.van-field__clear').tap()
  await expect(contracts(page)).toHaveCount(7)
  await button(page, '周甲').first().tap()
  await isAt(page, hub)

  await page.goto(`/#${client}/client-contract?customer_id=102`)
  await button(page, '回款').tap()
  await expect(page).toHaveURL(/collection-update\?contract_id=209&/)
})

test('money is collected on the first contract in force, never on a terminated one', async ({
  page,
  signIn,
}) => {
  await signIn(follower, `${hub}?id=101`)
  await button(page, /^已收款/).tap()
  // The first card has nothing left to collect. The button must pass it over and take contract
  // 206, with 20000.00 still due.
  await expect(contracts(page).first()).toContainText(/0208.*应收款：￥0.00/)
  await button(page, '收款').tap()
  await expect(page).toHaveURL(/collection-update\?contract_id=206&.*contract_unreceivables=20000.00/)
})
