/*
 * Drives the list of leads in a browser, together with the panels, card actions, search and
 * community picker that belong to it. Tests open a list, act on it through shared helpers, and
 * compare the cards shown with the query parameters recorded on the way. A recorder's array grows
 * with each matching request, so its first entry serves as the unfiltered state and its last one
 * as the latest request. Where it is set up decides what it counts: before the sign-in it includes
 * the opening of the list, after it only what follows.
 */
import type { Page } from '@playwright/test'
import {
  button,
  chooseInSheet,
  expect,
  holdBack,
  inPanel,
  inSheet,
  isAt,
  owner,
  panel,
  partTimer,
  person,
  pickColleagues,
  postsTo,
  queriesTo,
  row,
  salesman,
  scrollToEnd,
  storeOwner,
  test,
  toast,
  top,
} from '../app'

const pages = '/sub-packages/clues/pages/clues'
const list = `${pages}/clues`
const listPath = '/clue/index/getPageList'

const cards = (page: Page) => top(page).locator('.c-clue-card')
/**
 * The heading has to match exactly, so a longer name containing this one is left out. Several
 * leads may still share a name, and callers who need one card add first().
 */
const card = (page: Page, name: string) =>
  cards(page).filter({ has: page.getByRole('heading', { name, exact: true }) })
const count = (page: Page) => top(page).locator('.c-list-count')
const tool = (page: Page, name: string) =>
  top(page).locator('.c-clue-list-tools').getByRole('button', { name })

/**
 * Looks in the footer alone, so a button of the same name elsewhere in the panel isn't hit. The
 * wait for the panel to go keeps the next tap from landing on it.
 */
async function finishPanel(page: Page, name: '确定' | '重置'): Promise<void> {
  await panel(page).locator('footer').getByRole('button', { name }).tap()
  await expect(panel(page)).toBeHidden()
}

async function switchTo(page: Page, title: string): Promise<void> {
  await top(page).locator('.page-head [aria-expanded]').tap()
  await top(page).locator('.c-nav-list').getByRole('button', { name: title }).tap()
}

// ------------------------------------------------------------------------------------------------- the list

test('the tile opens his leads with one call, which waits for no other', async ({ page, signIn }) => {
  await signIn(partTimer)
  const asked = queriesTo(page, listPath)
  // A handler that does nothing leaves these requests pending for good. The cards can therefore
  // appear only if the list doesn't wait for the counts or the choices.
  await page.route(/getListStat|getPersonStat|clue\/\w+\/getList/, () => {})
  await top(page).getByText('线索', { exact: true }).first().tap()
  await expect(cards(page)).toHaveCount(10)
  expect(asked).toEqual([
    { list_type: '1', status: '2', page: '1', size: '10', type: '1,2', sort_type: '1', is_repeat_add: '0' },
  ])
  await expect(card(page, '陈一').locator('.c-status')).toHaveCSS('color', 'rgb(252, 18, 18)')

  // There are 25 leads at 10 a page, so the scrolls bring 20 and then 25 cards. The scroll after
  // that finds no further page and gets the toast.
  for (const shown of [20, 25]) {
    await scrollToEnd(page)
    await expect(cards(page)).toHaveCount(shown)
  }
  await scrollToEnd(page)
  await expect(toast(page)).toHaveText('暂无更多内容')
})

for (const [who, mobile, opening, modules] of [
  ['staff without the right', partTimer, '我的线索', ['我的线索', '公海', '与我相关']],
  ['staff with the right', salesman, '我的线索', ['我的线索', '团队线索', '公海', '与我相关']],
  ['the owner', owner, '团队线索', ['我的线索', '团队线索', '公海', '与我相关']],
] as const)
  test(`the lists of ${who}`, async ({ page, signIn }) => {
    await signIn(mobile, list)
    // The button is found by the title of the list that opened, so this tap checks the opening
    // list and unfolds the menu in one step. The texts are then compared in order and number,
    // which shows a missing right as a missing entry.
    await button(page, opening).tap()
    await expect(top(page).locator('.c-nav-list button')).toHaveText([...modules])
  })

test("a link doesn't show the team's leads to somebody without the right", async ({ page, signIn }) => {
  await signIn(partTimer, `${list}?type=2&title=团队线索`)
  await expect(top(page).getByText('没有取到线索')).toBeVisible()
  await switchTo(page, '我的线索')
  await expect(cards(page).first()).toBeVisible()
})

test('the list last used opens again, but not for the next user of the phone', async ({ page, signIn }) => {
  await signIn(salesman, list)
  await switchTo(page, '与我相关')
  await page.reload()
  await expect(button(page, /^待分配/)).toHaveAttribute('aria-pressed', 'true')
  await expect(tool(page, '筛选')).toHaveCount(0)
  await expect(top(page).getByText('今日+')).toHaveCount(0)

  // The second sign-in happens in the same browser page, where the salesman last used 与我相关. His
  // choice must not decide what the part-timer sees.
  await signIn(partTimer, list)
  await expect(button(page, '我的线索')).toBeVisible()
})

test('a push link switches the company before anything is asked', async ({ page, signIn }) => {
  // Recording starts before the sign-in, so the single entry expected below proves that no list
  // was asked for ahead of the company switch. The link's sortType=1 has to arrive as sort_type 4,
  // not as 1.
  const asked = queriesTo(page, listPath)
  await signIn(owner, `${list}?type=2&title=团队线索&sortType=1&from=1&company_id=20`)
  await expect(cards(page).first()).toBeVisible()
  expect(asked).toMatchObject([{ list_type: '2', sort_type: '4' }])
  await expect(card(page, '陈一')).toHaveCount(0)
  await expect(tool(page, '排序')).toHaveClass(/active/)
  await expect(top(page).getByText('线索类型')).toHaveCount(0)
})

test('of two tabs tapped on a slow network the last one is shown', async ({ page, signIn }) => {
  await signIn(storeOwner, list)
  await expect(cards(page).first()).toBeVisible()
  // Holds the answer for 已转化 until 已无效 has been tapped too. The older answer then comes late and
  // must not replace the cards of the tab tapped last.
  const release = await holdBack(page, /getPageList.*status=3/)
  await button(page, /^已转化/).tap()
  await button(page, /^已无效/).tap()
  release()
  await expect(cards(page).first()).toContainText('已无效')
})

test('without a network the list says so, and a retry brings all that was missed', async ({
  page,
  signIn,
}) => {
  // Cuts off the cards, the counts on the tabs and the lead types alike. One tap on the retry has
  // to bring back all three, which the last three checks cover.
  await page.route(/\/manage\/clue\//, route => route.abort())
  await signIn(partTimer, list)
  await expect(top(page).getByText('网络连接不上')).toBeVisible()
  await page.unrouteAll()
  await button(page, '重新加载').tap()
  await expect(cards(page)).toHaveCount(10)
  await expect(button(page, /^跟进中/)).toContainText('25')
  await expect(button(page, 'toc')).toBeVisible()
})

// ----------------------------------------------------------------------------------------------- the panels

test('the filter is sent as it was confirmed, opens as it was left, and is reset', async ({
  page,
  signIn,
}) => {
  const asked = queriesTo(page, listPath)
  await signIn(salesman, list)
  await tool(page, '筛选').tap()
  await row(page, '更新时间').tap()
  await inSheet(page, '本月').tap()
  await inSheet(page, '确定').tap()
  await row(page, '更新时间').tap()
  await inSheet(page, '自定义开始时间 - 自定义结束时间').tap()
  await inSheet(page, '确定').tap()

  await row(page, '创建人').tap()
  await pickColleagues(page, '赵三')
  await row(page, '小区/乡村').tap()
  await top(page).getByPlaceholder('小区名称搜索').fill('花园小区')
  await page.keyboard.press('Enter')
  await button(page, /^花园小区/).tap()
  await isAt(page, list)

  for (const name of ['初次沟通', '到店', '转客户', '由我协作', 'tob']) await inPanel(page, name).tap()
  await expect(inPanel(page, '全部')).toHaveAttribute('aria-pressed', 'true')
  // Still the one query from the opening: neither the choices in the panel nor the trips to the
  // pickers may reload the list before the filter is confirmed.
  expect(asked).toHaveLength(1)
  await finishPanel(page, '确定')
  // The chosen type tob travels as type 2 and outlasts the reset, so it belongs to the state that
  // the query after the reset is compared with.
  const unfiltered = { ...asked[0], type: '2' }
  // Stages and a status share one parameter: 初次沟通 and 到店 go out as 61 and 63, 转客户 as status_3. The
  // dates depend on the day of the run, so only their form is checked.
  expect(asked[1]).toEqual({
    ...unfiltered,
    time_range: expect.stringMatching(/^[\d-]{10},[\d-]{10}$/),
    creator_ids: '15',
    community_id: '81',
    follow_stage: '61,63,status_3',
    user_type: '3',
  })
  await expect(tool(page, '筛选')).toHaveClass(/active/)

  await tool(page, '筛选').tap()
  await expect(row(page, '创建人')).toContainText('赵三')
  await expect(row(page, '跟进人/协作人')).toContainText('请选择')
  await finishPanel(page, '重置')
  expect(asked[2]).toEqual(unfiltered)
  await expect(tool(page, '筛选')).not.toHaveClass(/active/)
})

test('tags that were not confirmed count for no page, and are gone', async ({ page, signIn }) => {
  await signIn(partTimer, list)
  await tool(page, '标签').tap()
  await inPanel(page, '急').tap()
  // Taps beside the panel, which closes it without confirming the tag.
  await page.touchscreen.tap(30, 780)
  await expect(panel(page)).toBeHidden()
  await scrollToEnd(page)
  // The tag fits 3 leads, as the confirmed filter shows further down. Reaching 20 cards means that
  // the second page was asked for without it.
  await expect(cards(page)).toHaveCount(20)

  await tool(page, '标签').tap()
  await expect(inPanel(page, '急')).toHaveAttribute('aria-pressed', 'false')
  await inPanel(page, '急').tap()
  await finishPanel(page, '确定')
  await expect(count(page)).toHaveText('共3条数据')

  await switchTo(page, '公海')
  await expect(card(page, '郑三')).toBeVisible()
  await expect(tool(page, '标签')).not.toHaveClass(/active/)
})

test('the filter takes nothing that a form above the list has asked for', async ({ page, signIn }) => {
  test.slow()
  await signIn(salesman, list)
  await tool(page, '筛选').tap()
  await row(page, '创建人').tap()
  await isAt(page, '/sub-packages/my/pages/select-contacts')
  // Leaves the contact picker without a choice, so the filter has asked for a person and got none.
  // The colleague picked later for 引入人 must not end up as that late answer.
  await page.goBack()
  await finishPanel(page, '确定')

  await button(page, '新增').tap()
  await chooseInSheet(page, '线索类型', 'toc')
  await button(page, '展开').tap()
  await row(page, '小区/乡村').tap()
  await button(page, /^花园小区/).tap()
  await chooseInSheet(page, '线索来源', '合作伙伴')
  await button(page, '新增合作伙伴').tap()
  await row(page, '引入人').tap()
  await pickColleagues(page, '赵三')
  await expect(row(page, '引入人')).toContainText('赵三')
  await page.goBack()
  await expect(row(page, '小区/乡村')).toContainText('花园小区')
  await page.goBack()

  // The community and the colleague were picked for forms opened above this list, so both filter
  // rows have to be empty still.
  await tool(page, '筛选').tap()
  for (const label of ['创建人', '小区/乡村']) await expect(row(page, label)).toContainText('请选择')
})

test('a filter does not follow into a list that cannot show it', async ({ page, signIn }) => {
  const asked = queriesTo(page, listPath)
  await signIn(salesman, list)
  await tool(page, '筛选').tap()
  for (const name of ['到店', '由我协作']) await inPanel(page, name).tap()
  await finishPanel(page, '确定')
  await tool(page, '排序').tap()
  await inPanel(page, '更新时间降序').tap()

  await switchTo(page, '团队线索')
  // Polls because switchTo doesn't wait for the request. The team list keeps stage 63 but drops
  // the user_type of 由我协作, and the order falls back to that of the first query.
  await expect.poll(() => asked.at(-1)).toEqual({ ...asked[0], list_type: '2', follow_stage: '63' })
  await expect(tool(page, '筛选')).toHaveClass(/active/)
  await switchTo(page, '与我相关')
  // This list has no filter tool, so the stage must go as well; otherwise it would narrow the
  // cards with nothing on the page to show it.
  await expect.poll(() => asked.at(-1)).toEqual({ ...asked[0], list_type: '5', status: '1' })
})

test('an order and a type of lead take effect at once', async ({ page, signIn }) => {
  const asked = queriesTo(page, listPath)
  await signIn(partTimer, list)
  await tool(page, '排序').tap()
  await inPanel(page, '更新时间升序').tap()
  await expect(panel(page)).toBeHidden()
  await button(page, 'tob').tap()
  // Neither choice was confirmed with a button. The last query has to carry both of them and start
  // at page 1 again.
  await expect.poll(() => asked.at(-1)).toMatchObject({ sort_type: '2', type: '2', page: '1' })
})

test('a store is not asked for types of leads, nor a team for its own part in them', async ({
  page,
  signIn,
}) => {
  await signIn(storeOwner, list)
  await tool(page, '筛选').tap()
  await expect(panel(page).getByRole('heading')).toHaveText(['跟进状态'])
})

// ------------------------------------------------------------------------------------------------ the cards

test('two quick taps grab a lead once; then it can be pinned and called', async ({ page, signIn }) => {
  const grabs = queriesTo(page, '/updateStatus')
  await signIn(storeOwner, `${list}?type=3&title=公海`)
  await expect(top(page).locator('.c-stat-nav-bar')).toHaveCount(0)
  // The name is read before the grab, since the card leaves the pool with it and has to be found
  // again by name in 我的线索.
  const name = await cards(page).nth(1).getByRole('heading').innerText()
  await card(page, name).first().getByRole('button', { name: '抢单' }).dblclick()
  await expect(toast(page)).toHaveText('抢单成功')
  expect(grabs).toHaveLength(1)

  await switchTo(page, '我的线索')
  await card(page, name).first().getByRole('button', { name: '更多' }).tap()
  await button(page, '置顶').tap()
  await expect(cards(page).first().locator('.pinned')).toBeVisible()
  await expect(cards(page).first()).toContainText(name)

  await cards(page).first().getByRole('button', { name: '拨打' }).tap()
  await expect(top(page).locator('.c-call-list button')).toHaveText(['直接呼叫', '复制'])
})

test('two leads can be grabbed at once, and who misses one can read it', async ({ page, signIn }) => {
  const gone = '手慢了，该线索已不在公海'
  // With times set to 1 just the first grab is refused; the second one goes through to the server.
  await page.route(/updateStatus/, route => route.fulfill({ json: { code: 1, msg: gone } }), { times: 1 })
  const grabs = postsTo(page, '/updateStatus')
  await signIn(storeOwner, `${list}?type=3&title=公海`)
  for (const place of [0, 1]) await cards(page).nth(place).getByRole('button', { name: '抢单' }).tap()
  // Accepts a list answer only once both grabs have been recorded, so a reload between the two
  // taps doesn't end the wait too early.
  await page.waitForResponse(answer => grabs.length === 2 && answer.url().includes(listPath))
  // Two different ids show that the second tap reached another lead and didn't repeat the first.
  expect(new Set(grabs.map(({ id }) => id)).size).toBe(2)
  await expect(toast(page)).toHaveText(gone)
  await expect(page.locator('.app-toast[data-icon=success]')).toHaveText('抢单成功')
})

test('a lead that is handed on from its card leaves the pool', async ({ page, signIn }) => {
  await signIn(storeOwner, `${list}?type=3&title=公海`)
  await expect(cards(page).first()).toBeVisible()
  const before = await count(page).innerText()
  await cards(page).first().getByRole('button', { name: '指派' }).tap()
  await top(page).getByPlaceholder('员工名').fill('吴七')
  await page.keyboard.press('Enter')
  await person(page, '吴七').last().tap()
  await button(page, '确定 · 1').tap()
  await isAt(page, list)
  // Lowers the first number in the text by one, so "共12条数据" would become "共11条数据". The total is
  // read before the lead is handed on, and the test needs no fixed size of the pool.
  await expect(count(page)).toHaveText(before.replace(/\d+/, total => String(Number(total) - 1)))
})

// ----------------------------------------------------------------------------------------------- the search

test('the search keeps its history, and looks in the list that is chosen', async ({ page, signIn }) => {
  await signIn(partTimer, list)
  await tool(page, '搜索').tap()
  const field = top(page).getByPlaceholder('搜索名称或电话')
  const history = top(page).locator('.c-search-history .text')
  // The space in 陈 一 must not keep the lead from being found. 郑三 gives 0 because that lead is in
  // the pool, not among his own.
  for (const [typed, total] of [
    ['陈 一', 1],
    ['郑三', 0],
    ['陈一', 1],
  ] as const) {
    await field.fill(typed)
    await page.keyboard.press('Enter')
    await expect(count(page)).toHaveText(`共${total}条数据`)
  }

  await button(page, '我的线索').tap()
  await expect(top(page).locator('.van-picker-column__item')).toHaveText(['我的线索', '公海', '与我相关'])
  await inSheet(page, '公海').tap()
  await inSheet(page, '确定').tap()
  // Three searches leave two entries, the latest first: 陈 一 was kept without its space, so the
  // later 陈一 counts as the same one and moves to the top.
  await expect(history).toHaveText(['陈一', '郑三'])
  await history.last().tap()
  await expect(field).toHaveValue('郑三')
  await expect(card(page, '郑三')).toBeVisible()
  await expect(card(page, '郑三').getByRole('button')).toHaveCount(0)
})

// ------------------------------------------------------------------------------------- the community picker

test('a missing community is added in the region of the asker, and listed first', async ({
  page,
  signIn,
}) => {
  const asked = queriesTo(page, '/getBuildingPageList')
  await signIn(partTimer, `${pages}/select-community?provinceId=330000&cityId=330400&areaId=330402`)
  await top(page).getByPlaceholder('小区名称搜索').fill('南湖 别院')
  await button(page, '没找到小区，点击添加').tap()
  await expect(row(page, '所在区域')).toContainText('浙江省，嘉兴市，南湖区')
  await row(page, '详细地址').getByRole('textbox').fill('南湖路8号')
  await button(page, '提交').tap()
  await expect(toast(page)).toContainText('名称')

  await row(page, '小区名称').getByRole('textbox').fill('南湖雅苑')
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('新建成功')
  await expect(top(page).locator('.c-community-rows button').first()).toContainText(/南湖雅苑\s*南湖路8号/)
  const keywords = asked.map(query => query.keyword)
  expect(keywords).toContain('南湖别院')
  // The first and the last query carry no keyword. Adding a community thus clears the search for
  // 南湖别院, which 南湖雅苑 would not match, and the new one can head the list.
  expect([keywords[0], keywords.at(-1)]).toEqual([undefined, undefined])
  // The set folds equal values together, so one entry means that each query, including the one
  // after the adding, stayed in the area given by the link.
  expect(new Set(asked.map(query => query.area_id))).toEqual(new Set(['330402']))
})
