/*
 * Drives the customer list, its search and the two customer pickers for contracts through a real
 * browser page. A test signs in as one of several accounts, opens a tool's panel or another page,
 * and acts there. The query helpers hand back the parameters of the list request that an act
 * caused, so a test can judge what was asked for as well as what is shown. The names, ids and
 * counts expected here rest on the data that the server already holds, so a change there shows up
 * as a failure here.
 */
import type { Page } from '@playwright/test'
import {
  button,
  expect,
  holdBack,
  inPanel,
  isAt,
  owner,
  panel,
  partTimer,
  person,
  queryAfter,
  registerCompany,
  row,
  salesman,
  scrollToEnd,
  test,
  toast,
  top,
} from '../app'

const client = '/sub-packages/client/pages/client'
const contract = '/sub-packages/contract/pages/contract'
const listPath = '/manage/customer/mall/getList'
const cloudCallOwner = '13800000050'
const followerOfZhou = '13800000016'

const cards = (page: Page) => top(page).locator('.c-page-list')
/**
 * Matched by the exact heading, so a name that is only part of another customer's name does not
 * bring in a second card.
 */
const card = (page: Page, name: string) =>
  cards(page).filter({ has: page.getByRole('heading', { name, exact: true }) })
const tools = (page: Page) => top(page).locator('.page-head .c-tagnav')

/**
 * Waits for an earlier panel to go before it taps. Otherwise the next `inPanel` step could still
 * meet the panel of the tool used before.
 */
async function openTool(page: Page, name: string): Promise<void> {
  await expect(panel(page)).toBeHidden()
  await tools(page).getByRole('button', { name }).tap()
}

/** The query by which the list is asked for after the user has done something, once it is answered. */
const listQueryAfter = (page: Page, act: () => Promise<unknown>) =>
  queryAfter(page, new RegExp(listPath), act)
/**
 * For buttons whose tap makes the list load again. Callers compare with `toEqual` where no further
 * parameter may be sent, and with `toMatchObject` where only one of them matters.
 */
const tapForQuery = (page: Page, name: string) => listQueryAfter(page, () => inPanel(page, name).tap())

/**
 * The choice is made on a page of its own, so the tap on 确定 belongs to that page and not to the
 * filter panel. The last check waits until the form is back and shows the name; a caller may then
 * go straight on.
 */
async function pickPerson(page: Page, label: string, name: string): Promise<void> {
  await row(page, label).tap()
  await isAt(page, '/sub-packages/my/pages/select-contacts')
  await top(page).getByPlaceholder('搜索').fill(name)
  await page.keyboard.press('Enter')
  await person(page, name).tap()
  await button(page, /^确定/).tap()
  await expect(row(page, label)).toContainText(name)
}

async function pickCommunity(page: Page, name: string): Promise<void> {
  await row(page, '小区/乡村').tap()
  await top(page).getByPlaceholder('小区名称搜索').fill(name)
  await page.keyboard.press('Enter')
  // The name may stand in more than one place, and a tap on a locator with several matches throws,
  // hence `first()`.
  await top(page).getByText(name, { exact: true }).first().tap()
  await expect(row(page, '小区/乡村')).toContainText(name)
}

/**
 * Values are strings because they are read from a query. Compared by `toEqual`, this object also
 * proves that filters which are not set are left out of the request.
 */
const firstPage = { page: '1', size: '10', order_field: 'updated_at', order_type: 'desc' }

// ----------------------------------------------------------------------------------------------------- list

test('the owner starts on the team, reads on, and finds the mode that he chose last', async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${client}/client-list`)
  await expect(cards(page)).toHaveCount(10)
  // One page holds ten customers, so reaching the end once must bring the count from 10 to 20.
  await scrollToEnd(page)
  await expect(cards(page)).toHaveCount(20)
  await button(page, '回到顶部').tap()
  await expect(button(page, '回到顶部')).toBeHidden()

  await button(page, '团队客户').tap()
  // Two pages have been read by now, yet the new mode has to start at page 1 again, which
  // `firstPage` demands.
  expect(await listQueryAfter(page, () => button(page, '我的客户').tap())).toEqual({
    ...firstPage,
    data_type: '1',
  })
  // A reload empties the page's memory, so the mode can only come from somewhere that outlasts it.
  expect(await listQueryAfter(page, () => page.reload())).toMatchObject({ data_type: '1' })
})

for (const [who, mobile, hasSwitch] of [
  ['with the right to the team', salesman, true],
  ['without it', partTimer, false],
] as const)
  test(`staff ${who} start on their own customers and get no rules`, async ({ page, signIn }) => {
    // Signing in is itself the act here, because the very first query must already ask for the
    // user's own customers.
    expect(await listQueryAfter(page, () => signIn(mobile, `${client}/client-list`))).toMatchObject({
      data_type: '1',
    })
    // `Number` turns the flag into the expected count: true gives 1, false gives 0.
    await expect(button(page, '我的客户')).toHaveCount(Number(hasSwitch))
    // Waits for a label that is sure to come. A count of 0 would also pass on a page that has not
    // been drawn yet.
    await expect(top(page).getByText('首页', { exact: true })).toBeVisible()
    await expect(top(page).getByText('规则', { exact: true })).toHaveCount(0)
  })

test('filters wait for 确定, and ticks outlive the panel and the other filters', async ({ page, signIn }) => {
  await signIn(owner, `${client}/client-list`)
  await expect(cards(page)).toHaveCount(10)
  await openTool(page, '标签')
  await inPanel(page, '三居').tap()
  await inPanel(page, '高意向').tap()
  // A tap beside the panel closes it without 确定. The ticks must stay, but may not reach the query
  // yet.
  await page.touchscreen.tap(20, 700)

  await openTool(page, '筛选')
  await pickCommunity(page, '阳光小区')
  await pickPerson(page, '创建人', '钱四')
  await panel(page).getByLabel('合同数量最小值').fill('0')
  // The comma has to go before sending, so 1,000.5 becomes 1000.5. The 0 above is a real lower
  // bound and must not be dropped as if the field were empty.
  await panel(page).getByLabel('合同总金额最小值').fill('1,000.5')
  const team = { ...firstPage, data_type: '2' }
  const screen = { address_id: '61', user_id: '16', contract_num_mini: '0', receivables_money_mini: '1000.5' }
  expect(await tapForQuery(page, '确定')).toEqual({ ...team, ...screen })
  await expect(card(page, '周甲')).toBeVisible()

  await openTool(page, '标签')
  // Nothing is ticked again here: the two tags come from the panel that was closed earlier. 高意向 is
  // 11 and 三居 is 21, and they are sent in that order although 三居 was tapped first.
  expect(await tapForQuery(page, '确定')).toEqual({ ...team, ...screen, tag_ids: '11,21' })
  await openTool(page, '排序')
  expect(await tapForQuery(page, '更新时间升序')).toMatchObject({ order_type: 'asc' })
  await openTool(page, '筛选')
  // 重置 clears the four values of its own panel only; the sort and the tags belong to other tools
  // and stay in the query.
  expect(await tapForQuery(page, '重置')).toEqual({ ...team, order_type: 'asc', tag_ids: '11,21' })
  await expect(tools(page).locator('.active')).toHaveText(['排序', '标签'])
})

test('a sort chosen while the list is still coming wins', async ({ page, signIn }) => {
  // Has to be in place before signing in, or the first answer would slip through.
  const release = await holdBack(page, new RegExp(listPath))
  await signIn(owner, `${client}/client-list`)
  await openTool(page, '排序')
  await inPanel(page, '更新时间升序').tap()
  // Created before the release, since it sees only responses that arrive after the call.
  const ascending = page.waitForResponse(/order_type=asc/)
  release()
  const { data } = (await (await ascending).json()) as { data: { list: { name: string }[] } }
  // Compares names and order with the ascending answer itself. If the held first answer were drawn
  // over it, the order would differ.
  await expect(cards(page).getByRole('heading')).toHaveText(data.list.map(({ name }) => name))
})

test('tags that did not load are asked for again', async ({ page, signIn }) => {
  await page.route('**/customer/tag/getList*', route => route.abort())
  await signIn(owner, `${client}/client-list`)
  await openTool(page, '标签')
  await expect(inPanel(page, '重新加载')).toBeVisible()
  // The route must be lifted before the retry, which would otherwise be cut off as well.
  await page.unroute('**/customer/tag/getList*')
  await inPanel(page, '重新加载').tap()
  await expect(panel(page).getByRole('heading', { name: '意向（2）' })).toBeVisible()
})

test('a pinned customer comes first, and opening him is logged', async ({ page, signIn }) => {
  await signIn(followerOfZhou, `${client}/client-list`)
  // The name is read before pinning, because `nth(5)` is looked up anew at each use and would
  // point to another card once the order has changed.
  const name = await cards(page).nth(5).getByRole('heading').innerText()
  await cards(page).nth(5).getByRole('button', { name: '更多' }).tap()
  await button(page, '置顶').tap()
  await expect(cards(page).first().getByRole('heading')).toHaveText(name)
  // Being first is not enough: the list must also stand where the user can see the pinned card.
  await expect(cards(page).first().locator('.pinned')).toBeInViewport()

  // Listening starts before the tap, as the request may leave at once while the page is already
  // changing to the detail.
  const logged = page.waitForRequest('**/customer/operate/add')
  await cards(page).first().getByRole('heading').tap()
  expect((await logged).postDataJSON()).toMatchObject({ log_type: 1 })
  await isAt(page, `${client}/client-detail`)
})

for (const [mobile, cloudCalls] of [
  [owner, 0],
  [cloudCallOwner, 1],
] as const)
  test(`${mobile} is offered ${cloudCalls} cloud call`, async ({ page, signIn }) => {
    await signIn(mobile, `${client}/client-list`)
    // Cards whose call button is disabled are passed over, so the test does not depend on the
    // first customer having a number.
    await top(page).getByRole('button', { name: '拨打', disabled: false }).first().tap()
    await expect(button(page, '直接呼叫')).toBeVisible()
    // The direct call was awaited above, so the sheet is open and a count of 0 really means that
    // no cloud call is offered.
    await expect(button(page, '云电话呼叫')).toHaveCount(cloudCalls)
  })

test('a company that has just registered is told how to get its first customer', async ({
  page,
  server,
  signIn,
}) => {
  await registerCompany(server, '13912340000')
  await signIn('13912340000', `${client}/client-list`)
  await expect(top(page).getByText('共0条数据')).toBeVisible()
  await expect(top(page).getByText('还没有客户')).toBeVisible()
  await expect(button(page, '新增')).toBeVisible()
  await openTool(page, '标签')
  // Even without customers the company has a group of source tags to filter by.
  await expect(panel(page).getByRole('heading', { name: /^客户来源/ })).toBeVisible()
})

test('the older list follows a pick without 确定', async ({ page, signIn }) => {
  await signIn(salesman, `${client}/my-client`)
  await openTool(page, '筛选')
  // The query leaves while `pickPerson` is still running, so the wait for it has to begin earlier.
  // The panel's own 确定 is never tapped.
  const filtered = page.waitForResponse(/getList\?.*user_id=16/)
  await pickPerson(page, '创建人', '钱四')
  await filtered
  // This card is awaited first; only then does the absence of the other say something about the
  // filtered list.
  await expect(card(page, '周甲')).toHaveCount(1)
  await expect(card(page, '吴四')).toHaveCount(0)
})

// --------------------------------------------------------------------------------------------------- search

test('a search keeps the blanks within a name, and its history the order of first use', async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${client}/client-list`)
  await openTool(page, '搜索')
  const field = top(page).getByPlaceholder('搜索名称或电话')
  // The first and third entries differ only in their outer blanks and must find the same customer,
  // while the blanks and signs inside the name have to reach the server unharmed.
  for (const [typed, found] of [
    [' R&D #1 部 ', 'R&D #1 部'],
    ['13700000101', '周甲'],
    ['R&D #1 部', 'R&D #1 部'],
  ] as const) {
    await field.fill(typed)
    await page.keyboard.press('Enter')
    await expect(cards(page).getByRole('heading')).toHaveText([found])
  }
  await field.fill('')
  // Three searches leave two entries: the repeated one adds none, and the outer blanks are gone
  // from what is kept.
  await expect(top(page).locator('.c-search-history .text')).toHaveText(['R&D #1 部', '13700000101'])
  // Text that is half typed must give way completely to the entry tapped next.
  await field.fill('R&D')
  await button(page, '13700000101').tap()
  await expect(field).toHaveValue('13700000101')

  // The tap takes the focus from the field, and must not be lost to a new search.
  await field.focus()
  await card(page, '周甲').getByRole('button', { name: '微信' }).tap()
  await expect(toast(page)).toHaveText('复制微信成功')
})

test('a search finds nobody of another company', async ({ page, signIn }) => {
  await signIn(owner, `${client}/client-search`)
  await top(page).getByPlaceholder('搜索名称或电话').fill('13700000401')
  await page.keyboard.press('Enter')
  await expect(top(page).getByText('没有找到客户')).toBeVisible()
})

// -------------------------------------------------------------------------------------------------- pickers

test("the picker's filters stay its own, and the new contract gets the whole name", async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${client}/client-list`)
  // This panel is left open on purpose. Its rows are read at the end of the test, after the way
  // back, without being opened again.
  await openTool(page, '筛选')
  // Changing the hash keeps the app running, so whatever the list page holds in memory could still
  // leak into the picker. A full load would hide such a leak.
  await page.evaluate(address => (location.hash = address), `${contract}/contract-related?number=1`)
  await button(page, '确定 · 0').tap()
  await expect(toast(page)).toHaveText('请选择客户')

  await openTool(page, '筛选')
  await pickCommunity(page, '阳光小区')
  await inPanel(page, '重置').tap()
  // The reset has to undo the community as well, which brings back a full page of ten.
  await expect(cards(page)).toHaveCount(10)
  await openTool(page, '筛选')
  await pickPerson(page, '跟进人/协作人', '钱四')
  // After these three taps neither chip may leave a parameter behind, as the exact comparison of
  // the query below shows.
  for (const chip of ['由我跟进', '由我协作', '由我协作']) await inPanel(page, chip).tap()
  await inPanel(page, '标签').tap()
  await inPanel(page, '三居').tap()
  // Here the tab inside the panel triggers the query, which carries the person and the tag along
  // although 确定 was not tapped.
  expect(await listQueryAfter(page, () => panel(page).getByRole('tab', { name: '团队客户' }).tap())).toEqual({
    ...firstPage,
    data_type: '2',
    cooperation_follow_user_id: '16',
    tag_ids: '21',
  })
  await expect(top(page).locator('.page-head').getByRole('tab', { selected: true })).toHaveText('团队客户')

  // The name contains "&", "#" and a blank, each of which could cut it short on its way through an
  // address. The form has to show it whole, without the person and community used as filters
  // before.
  await card(page, 'R&D #1 部').tap()
  await button(page, '确定 · 1').tap()
  await isAt(page, `${contract}/contract-update`)
  await expect(top(page).getByText('R&D #1 部')).toBeVisible()
  await expect(top(page).getByText('钱四')).toHaveCount(0)
  await expect(top(page).getByText('阳光小区')).toHaveCount(0)

  // Asked by the form, the picker hands its choice back.
  await button(page, '重新选择').tap()
  await isAt(page, `${contract}/contract-related`)
  // Read before the card is tapped, since the picker is gone by the time the form is compared with
  // it.
  const other = await cards(page).first().getByRole('heading').innerText()
  await cards(page).first().tap()
  await button(page, '确定 · 1').tap()
  await isAt(page, `${contract}/contract-update`)
  await expect(top(page).getByText(other)).toBeVisible()
  await pickPerson(page, '签约人', '李二')

  await button(page, '返回').tap()
  await isAt(page, `${client}/client-list`)
  // Neither the picker's filters nor the signer chosen in the form may turn up in the list's own
  // panel.
  await expect(row(page, '创建人')).toContainText('请选择')
  await expect(row(page, '小区/乡村')).toContainText('请选择')
})

test('the older picker leads to the early form, whose fields follow the type', async ({ page, signIn }) => {
  await signIn(owner, `${contract}/select-customer`)
  await openTool(page, '筛选')
  await row(page, '合同阶段').tap()
  await button(page, '草稿').tap()
  await expect(row(page, '合同阶段')).toContainText('草稿')
  await inPanel(page, '重置').tap()
  await expect(row(page, '合同阶段')).toContainText('请选择')
  // After the reset the stage is gone from the query. This picker also sends no `data_type`, so
  // the bare first page is the whole of it.
  expect(await tapForQuery(page, '确定')).toEqual(firstPage)

  const name = await cards(page).first().getByRole('heading').innerText()
  await cards(page).first().tap()
  await button(page, '确定 · 1').tap()
  await expect(row(page, '客户名称')).toContainText(name)
  await button(page, '服务合同').tap()
  await top(page).getByText('代理合同').tap()
  await button(page, '确定').tap()
  await expect(row(page, '代理地区')).toBeVisible()
  // The new row was awaited above, so the form has changed its type before the old row is checked
  // to be gone.
  await expect(row(page, '服务小区/乡村')).toHaveCount(0)
})
