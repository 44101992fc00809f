/*
 * Checks the pages where the rules for leads are kept: notices, recycling and pool limits,
 * regional staff, collaborators, tags, sources and stages. A test signs in with a role, works the
 * page as a user would, and then compares what is shown or, through `stored`, what the server has
 * kept. Lost and slow answers are staged with aborted routes and `holdBack`, which has to be set
 * up before the action whose request it should catch.
 */
import type { Page } from '@playwright/test'
import type { Server } from '../../server/app'
import type {
  ClueConfig,
  RegionPolicyNode,
  SystemTagRecord,
  TypePolicyRecord,
} from '../../src/store/records/clues'
import {
  button,
  call,
  expect,
  holdBack,
  isAt,
  owner,
  pickColleagues,
  registerCompany,
  row,
  salesman,
  signedIn,
  storeOwner,
  swipeRow,
  test,
  toast,
  toggle,
  top,
} from '../app'
import { dragOnto, swipeAndTap } from '../touch'

const rules = '/sub-packages/clues/pages/clues-rule'

const entry = (page: Page, title: string) => top(page).locator('.c-menu-row', { hasText: title }).first()
const region = (page: Page, name: string) => top(page).locator('.c-tree li', { hasText: name })
const dialog = (page: Page) => top(page).getByRole('dialog')

/**
 * Reads with a sign-in of its own and not through the page, so routes that a test has aborted or
 * faked do not affect the result. `as` decides whose record is read, which matters for settings
 * that differ by person.
 */
async function stored<T>({ url }: Server, path: string, as = owner): Promise<T> {
  return call<T>(url, `/manage/clue/${path}`, (await signedIn(url, as)).token)
}

async function turnWheelTo(page: Page, choice: string): Promise<void> {
  // The exact name keeps a short choice such as '0' or '7' from matching longer numbers that
  // contain it.
  const option = dialog(page).getByRole('button', { name: choice, exact: true })
  await option.click()
  // Confirming before the wheel has settled could take the value it stood on earlier, so the
  // selected mark is awaited first.
  await expect(option).toHaveClass(/selected/)
  await dialog(page).getByRole('button', { name: '确定' }).click()
}

async function saveName(page: Page, name: string): Promise<void> {
  await dialog(page).getByPlaceholder('请输入内容').fill(name)
  // The double click is deliberate: a name confirmed twice in quick succession must still be saved
  // once. Callers notice a duplicate because their row lookups or exact lists would then find two.
  await dialog(page).getByRole('button', { name: '确定' }).dblclick()
}

// ------------------------------------------------------------------------------------------ notices and pool

test('a salesman only looks at the rules, and changes none by their address either', async ({
  page,
  signIn,
}) => {
  await signIn(salesman, '/sub-packages/clues/pages/clues/clues')
  await top(page).getByText('设置', { exact: true }).click()
  await expect(top(page).locator('.c-menu-row')).toHaveText(['线索规则'])
  await entry(page, '线索规则').click()
  await entry(page, '默认协作人').click()
  await expect(swipeRow(page, 'toc')).toContainText('李二')
  await expect(toggle(page, '开启协作人')).toHaveClass(/disabled/)
  await expect(top(page).getByRole('button', { name: /添加协作人规则|toc/ })).toHaveCount(0)
  await page.goBack()
  await entry(page, '内部策略查看').click()
  await expect(region(page, '江苏省')).toContainText('钱四')
  await expect(button(page, '编辑')).toHaveCount(0)

  // The menu offered this salesman a single entry, so the configuration page is opened by its
  // address. The page does load there, and the refusal comes when a switch is pressed.
  await page.goto(`/#${rules}/configuration`)
  await expect(entry(page, '回收时间')).toContainText('14天')
  await toggle(page, '抢单限制').click()
  await expect(toast(page)).toContainText('没有权限')
  // Read after the refusal has been shown, so this is the switch's state once the attempt has
  // failed.
  await expect(toggle(page, '抢单限制')).not.toBeChecked()
})

test('notices wait for their record, and a second switch is saved after the first', async ({
  page,
  server,
  signIn,
}) => {
  // Two separate holds: the first keeps the switches without their record, the second keeps the
  // first save unanswered while another switch is pressed.
  const sendRecord = await holdBack(page, /pConfig\/detail/)
  const takeSave = await holdBack(page, /pConfig\/addOrUpdate/)
  await signIn(salesman, `${rules}/clues-regulation`)
  await expect(toggle(page, '日报')).toHaveClass(/disabled/)
  sendRecord()
  await expect(toggle(page, '指派')).toBeChecked()

  // Both switches are pressed before any save is answered. 日报 goes from 0 to 1 and 指派 from 1 to 0,
  // and the record must end with both changes; a second save built on old values would undo the
  // first.
  await toggle(page, '日报').click()
  await toggle(page, '指派').click()
  takeSave()
  // Polled, because the second save leaves only after the first has been answered, and the page
  // gives no sign to wait for here.
  await expect
    .poll(() => stored(server, 'pConfig/detail', salesman))
    .toMatchObject({ daily_remind: 1, assign_remind: 0, grab_remind: 1, week_remind: 0 })
  // The owner's own record still has 0 and 1, so the salesman's switches changed nothing for
  // anyone but himself in this comparison.
  expect(await stored(server, 'pConfig/detail')).toMatchObject({ daily_remind: 0, assign_remind: 1 })
})

test('the days until recycling go back when the save fails, and the wheel stays for another try', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(storeOwner, `${rules}/configuration`)
  await expect(entry(page, '回收时间')).toContainText('14天')
  await expect(top(page).getByText(/可见范围|内部策略分配/)).toHaveCount(0)
  // Limited to one request, so the first save fails and the next attempt goes through without
  // removing the route.
  await page.route(/config\/addOrUpdate/, route => route.abort(), { times: 1 })
  await entry(page, '回收时间').click()
  await turnWheelTo(page, '7')
  await expect(toast(page)).toContainText('网络错误')
  await expect(entry(page, '回收时间')).toContainText('14天')

  // The entry is not tapped again: this works only if the wheel stayed open after the failure.
  // Zero is chosen because it is a valid number of days that a check for an empty value would
  // lose.
  await turnWheelTo(page, '0')
  await expect(dialog(page)).toBeHidden()
  // A plain string has to match the whole note, so '10天' would not pass for '0天'.
  await expect(entry(page, '回收时间').locator('.note')).toHaveText('0天')
  expect((await stored<ClueConfig>(server, 'config/detail', storeOwner)).recycle_day).toBe(0)
})

test('a pool is limited to departments and opened again', async ({ page, signIn }) => {
  await signIn(owner, `${rules}/configuration`)
  await entry(page, '线索池使用限制').click()
  await entry(page, 'toc').click()
  await top(page).locator('.c-tree li').first().click()
  await button(page, /^确定/).click()
  // The text 限制可见范围 stands in the row while no department is set. It goes when one is picked and
  // comes back after 清空部门.
  await expect(swipeRow(page, 'toc')).not.toContainText('限制可见范围')
  await expect(swipeRow(page, 'tob')).toContainText('销售部')

  await swipeAndTap(swipeRow(page, 'toc'), '清空部门')
  await expect(swipeRow(page, 'toc')).toContainText('限制可见范围')
})

// ------------------------------------------------------------------------------------------------ strategies

test('regions unfold after a failed try and side by side, and get their staff', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(owner, `${rules}/in-plan`)
  // Unfolding 江苏省 asks for the children of 320000. The pattern therefore hits this province and
  // leaves the request of 浙江省 alone.
  const failing = /region_pid=320000/
  await page.route(failing, route => route.abort())
  await region(page, '江苏省').click()
  await expect(toast(page)).toContainText('网络错误')
  await page.unroute(failing)
  // The province that failed is tried again with its answer held, and 浙江省 is opened meanwhile.
  // Both branches must then be there: 杭州市 comes from the second and 南京市 from the first, so a late
  // answer may neither be dropped nor replace the other's.
  const answer = await holdBack(page, failing)
  await region(page, '江苏省').click()
  await region(page, '浙江省').click()
  answer()
  await expect(region(page, '杭州市')).toBeVisible()
  await region(page, '南京市').click()
  await region(page, '玄武区').getByRole('button', { name: '编辑' }).click()
  await pickColleagues(page, '赵三')
  await expect(region(page, '玄武区')).toContainText('赵三')

  await top(page).getByPlaceholder('搜索负责人').pressSequentially('赵三')
  // A search result carries the whole path in one row, unlike the tree, where the district is
  // listed under its city.
  await region(page, '江苏省南京市玄武区').getByRole('button', { name: '编辑' }).click()
  await pickColleagues(page, '钱四')
  // The second pick adds to the staff already there, so 赵三 has to survive the choice of 钱四.
  await expect(region(page, '玄武区')).toContainText('赵三,钱四')
  const cities = await stored<RegionPolicyNode[]>(server, 'regionPolicy/getList?region_pid=320000')
  // Staff were given to a district, so the cities above it must still have none of their own.
  expect(cities.flatMap(({ users }) => users)).toEqual([])

  await top(page).getByPlaceholder('搜索负责人').clear()
  await expect(region(page, '北京市')).toBeVisible()
  // Clearing the search brings back the folded tree: top-level regions show, and the city opened
  // earlier does not.
  await expect(region(page, '南京市')).toHaveCount(0)
})

test('linked companies are found by their region and opened', async ({ page, signIn }) => {
  await signIn(owner, `${rules}/clues-regulation`)
  await entry(page, '外部策略查看').click()
  const search = top(page).getByPlaceholder('搜索区域/企业名称')
  await search.fill('拉萨')
  await expect(top(page)).toContainText('没有找到这家企业')
  await search.fill('常州')
  await button(page, /示范供货/).click()
  await expect(row(page, '企业名称')).toContainText('示范供货')
})

// --------------------------------------------------------------------------------------------- collaborators

test('a new rule shows the one that its type has, and starts blank for a type without one', async ({
  page,
  server,
  signIn,
}) => {
  // Makes type 1 look like a type without a rule. The `$` keeps longer addresses out, and type 2
  // still gets its real answer.
  await page.route(/typePolicy\/detail\?type=1$/, route =>
    route.fulfill({ json: { code: 0, msg: '', data: null } }),
  )
  await signIn(owner, `${rules}/cooperation`)
  await button(page, '添加协作人规则').click()
  await button(page, '确定').click()
  await expect(toast(page)).toHaveText('请选择线索类型')
  await row(page, '线索类型').click()
  await turnWheelTo(page, 'toc')
  await expect(row(page, '默认协作人')).toContainText('李二,王一,赵三,钱四')
  await expect(dialog(page)).toBeHidden()

  await row(page, '线索类型').click()
  await turnWheelTo(page, 'tob')
  await expect(dialog(page)).toBeHidden()
  // The four names loaded for toc must not remain when the type becomes tob, or they would be
  // saved under the wrong type.
  await expect(row(page, '默认协作人')).not.toContainText('李二')
  await button(page, '确定').click()
  await expect(toast(page)).toHaveText('请选择录入人群')
  // Switching automatic assignment off lifts the demand for 录入人群: the next confirmation complains
  // about the missing collaborator instead.
  await toggle(page, '自动分配策略').click()
  await button(page, '确定').click()
  await expect(toast(page)).toHaveText('请选择默认协作人')

  // Going back from one list's picker must not send the next pick there.
  await row(page, '录入人群').click()
  await isAt(page, '/sub-packages/my/pages/select-contacts')
  await page.goBack()
  await row(page, '默认协作人').click()
  await pickColleagues(page, '钱四')
  await button(page, '确定').click()
  await expect(swipeRow(page, 'tob')).toContainText('钱四')
  // This request goes past the faked route, so it shows the rule that was really saved for type 1,
  // with one collaborator and no automatic list.
  expect(await stored(server, 'typePolicy/detail?type=1')).toMatchObject({
    user_list: [{ id: 16 }],
    auto_user_list: [],
    auto_assign: 0,
  })
  // The rule for type 2 was only looked at in the form and must keep its four people.
  expect((await stored<TypePolicyRecord>(server, 'typePolicy/detail?type=2')).user_list).toHaveLength(4)

  await toggle(page, '开启协作人').click()
  await expect(swipeRow(page, 'toc')).toBeHidden()
  // Turning collaborators off must change that one setting. The 14 days are checked because they
  // live in the same record and could be overwritten along with it.
  await expect.poll(() => stored(server, 'config/detail')).toMatchObject({ add_helper: 0, recycle_day: 14 })
})

test("a store's second new rule is its first one, and can't be saved before that has loaded", async ({
  page,
  server,
  signIn,
}) => {
  const { token, user } = await signedIn(server.url, storeOwner)
  // The store gets its rule directly on the server, so the page for a new rule has an existing one
  // to find.
  await call(server.url, '/manage/clue/typePolicy/addOrUpdate', token, { type: 2, user_ids: [user.id] })
  await page.route(/typePolicy\/detail/, route => route.abort())
  await signIn(storeOwner, `${rules}/cooperation-edit`)
  await expect(button(page, '重新加载')).toBeVisible()
  // With no confirm button, a form that failed to load cannot be saved over the existing rule.
  await expect(button(page, '确定')).toHaveCount(0)
  await page.unroute(/typePolicy\/detail/)
  await button(page, '重新加载').click()
  await expect(row(page, '默认协作人')).toContainText('孙五')
  await expect(row(page, '线索类型')).toHaveCount(0)
})

// ------------------------------------------------------------------------------------------------------ tags

test('a company that has just registered makes a group with a tag, renames and deletes them', async ({
  page,
  server,
  signIn,
}) => {
  // A new company has no groups yet, which gives the empty texts at the start and after the last
  // deletion.
  await registerCompany(server, '13911110001')
  await signIn('13911110001', `${rules}/configuration`)
  await entry(page, '自定义标签管理').click()
  await expect(top(page)).toContainText('还没有标签组')
  await button(page, '新建标签组').click()
  await saveName(page, '户型')
  await swipeAndTap(swipeRow(page, '户型'), '编辑')
  await saveName(page, '面积')
  // An array must match the complete list, so this rules out both a leftover old name and a second
  // group from the double click.
  await expect(top(page).locator('.c-name-row')).toHaveText(['面积'])

  await button(page, '面积').click()
  await button(page, '新建标签').click()
  await button(page, '确定').click()
  await expect(toast(page)).toHaveText('请输入标签名字')
  // `&`, `=`, `#` and `%` have a meaning in addresses. A name passed on unescaped would be cut or
  // misread, and the edit field below would not show it whole.
  const name = 'A&B=1#大 100%'
  await top(page).getByPlaceholder('请输入内容').fill(name)
  await button(page, '确定').dblclick()
  await swipeAndTap(swipeRow(page, name), '编辑')
  await expect(top(page).getByPlaceholder('请输入内容')).toHaveValue(name)
  await page.goBack()
  await swipeAndTap(swipeRow(page, name), '删除')
  await expect(top(page)).toContainText('还没有标签')
  await page.goBack()
  await swipeAndTap(swipeRow(page, '面积'), '删除')
  await expect(top(page)).toContainText('还没有标签组')
})

test('a tag lists the leads that carry it', async ({ page, signIn }) => {
  await signIn(owner, `${rules}/tag-manage`)
  await button(page, '紧急程度').click()
  await swipeAndTap(swipeRow(page, '急(3)'), '编辑')
  await expect(top(page)).toContainText('线索信息(3)')
  await top(page).locator('.c-page-list', { hasText: '陈一' }).click()
  await isAt(page, '/sub-packages/clues/pages/clues/clues-detail')
})

test('a second-level source keeps a refused name, and saves nothing after a cancel', async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${rules}/tag-list?type=1`)
  await button(page, '线上推广').click()
  await button(page, '新建二级来源').click()
  await saveName(page, '写错了')
  await dialog(page).getByRole('button', { name: '取消' }).click()
  await button(page, '新建二级来源').click()
  await saveName(page, '短视频')
  await expect(toast(page)).toContainText('已')
  // The refused name stays in the open dialog, so the next `saveName` types over it without
  // pressing 新建二级来源 again.
  await expect(dialog(page).getByRole('textbox')).toHaveValue('短视频')
  await saveName(page, '直播')
  await expect(swipeRow(page, '直播')).toContainText('(0)')
  await expect(swipeRow(page, '写错了')).toHaveCount(0)
})

test('a stage that is dropped while the order before is being saved is saved too', async ({
  page,
  server,
  signIn,
}) => {
  const stage = (name: string) => top(page).locator('.c-drag-list li', { hasText: name })
  const takeSave = await holdBack(page, /systemTag\/sort/)
  await signIn(owner, `${rules}/tag-list-second?type=6`)
  await expect(swipeRow(page, '到店')).toBeVisible()
  // Starts listening before the tap, since a quick answer could otherwise be missed. Dragging
  // waits for this reload so that the fresh list does not replace the rows in mid-drag.
  const reloaded = page.waitForResponse(/systemTag\/getList/)
  await button(page, '排序').click()
  await reloaded
  await dragOnto(stage('到店'), stage('转客户'))
  // Dropped while the first order is still held back. The first drop moves 到店 to the end and this
  // one returns it to the front, so the expected order shows that the later drop was stored.
  await dragOnto(stage('到店'), stage('初次沟通'))
  takeSave()
  const names = async () =>
    (await stored<SystemTagRecord[]>(server, 'systemTag/getList?type=6')).map(({ name }) => name)
  await expect.poll(names).toEqual(['到店', '初次沟通', '转客户'])
})
