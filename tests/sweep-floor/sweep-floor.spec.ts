/*
 * Drives the records of floor sweeps through the browser: the list with its filter panel, the
 * form, the detail and the roles that receive leads. The tests sign in at a page, act through the
 * shared helpers and check what the page then shows. Where the request matters as well, queriesTo
 * or postsTo is called before the first action, and the array it returns is read again later, once
 * requests have been added to it. So the recorder has to come before the step that sends.
 */
import type { Page } from '@playwright/test'
import {
  button,
  chooseInSheet,
  choosePicture,
  expect,
  field,
  inPanel,
  inSheet,
  isAt,
  leaveAndReturn,
  owner,
  panel,
  partTimer,
  person,
  postsTo,
  queriesTo,
  registerCompany,
  row,
  scrollToEnd,
  test,
  toast,
  top,
} from '../app'

const list = '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-list'
const form = '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-new'
const detail = '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-detail'
const rules = '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-rules'
const roles = '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-role'

const cards = (page: Page) => top(page).locator('.c-page-list')
const tool = (page: Page, name: string) => top(page).locator('.page-head').getByRole('button', { name })

test('later pages repeat the query of the first, whatever was left in the panel', async ({
  page,
  signIn,
}) => {
  test.slow()
  const queries = queriesTo(page, '/visit/getPageList')
  // Query values travel as text, hence the quoted numbers. The later expectations spread this
  // object and replace just what a choice in the page changes.
  const first = { page: '1', size: '10', list_type: '1', sort_type: '1' }
  await signIn(owner, list)
  await expect(cards(page)).toHaveCount(10)
  await tool(page, '筛选').tap()
  // These choices are left unconfirmed on purpose: a custom period with a start but no end is
  // refused, so the panel can only be left by a tap beside it.
  await inPanel(page, '无效').tap()
  await inPanel(page, '自定义').tap()
  await inPanel(page, '开始时间').tap()
  await inSheet(page, '确定').tap()
  await inPanel(page, '确定').tap()
  await expect(toast(page)).toHaveText('请选择结束时间')
  await page.touchscreen.tap(100, 800)
  await expect(panel(page)).toBeHidden()
  await scrollToEnd(page)
  await expect(cards(page)).toHaveCount(20)
  // The whole array is compared, so the abandoned choices may neither slip into page 2 nor cause a
  // request of their own.
  expect(queries).toEqual([first, { ...first, page: '2' }])

  await tool(page, '筛选').tap()
  await expect(inPanel(page, '无效')).toHaveAttribute('aria-pressed', 'false')
  await row(page, '小区').tap()
  await isAt(page, '/sub-packages/clues/pages/clues/select-community')
  await top(page).getByRole('searchbox').fill('花园小区')
  await page.keyboard.press('Enter')
  await top(page).getByText('花园小区', { exact: true }).tap()
  await inPanel(page, '本年度').tap()
  await inPanel(page, '确定').tap()
  await tool(page, '排序').tap()
  await inPanel(page, '创建时间降序').tap()
  await tool(page, '全部').tap()
  const ofAll = { ...first, list_type: '2', sort_type: '2' }
  // Several taps came before this one, so poll until the latest query holds them together:
  // list_type 2 from the tab, sort_type 2 from the order, and the community and period from the
  // panel.
  await expect.poll(() => queries.at(-1)).toEqual({ ...ofAll, community_id: '81', time_type: '9' })

  await tool(page, '筛选').tap()
  await expect(row(page, '小区')).toContainText('花园小区')
  await inPanel(page, '重置').tap()
  // A reset takes away what the panel added, community_id and time_type, but keeps the chosen tab
  // and order.
  await expect.poll(() => queries.at(-1)).toEqual(ofAll)
  await expect(row(page, '小区')).toContainText('请选择')
})

test('a new company records a visit, edits it and marks it invalid', async ({ page, signIn, server }) => {
  test.slow()
  await registerCompany(server, '13700009002')
  const saves = postsTo(page, '/visit/addOrUpdate')
  await signIn('13700009002', list)
  await expect(top(page).getByText('暂无扫楼记录')).toBeVisible()
  await button(page, '新增').tap()
  await field(page, '联系人').fill('林女士')
  await field(page, '详细地址').fill('3幢502')
  await button(page, '毛坯房').tap()
  await chooseInSheet(page, '装修风格', '原木风')
  await choosePicture(page, 1)
  await top(page).getByPlaceholder('请输入内容').fill('周末再来')
  // Three quick clicks must still give one record, which the length of saves confirms below.
  await button(page, '提交').click({ clickCount: 3 })
  await isAt(page, list)
  // An array of one pattern also demands that there is exactly one card.
  await expect(cards(page)).toHaveText([/林女士待处理.*3幢502/])
  await expect(tool(page, '我添加的')).toContainText('今日+ 1')
  expect(saves).toHaveLength(1)

  await cards(page).getByRole('heading').tap()
  await expect(top(page).getByRole('textbox')).toHaveValue('周末再来')
  await expect(top(page).getByRole('textbox')).not.toBeEditable()
  // The picture chosen in the form counts here as one of nine, while the heading for floor plans
  // is left out because none was added.
  await expect(top(page).getByText('现场照片(1/9)')).toBeVisible()
  await expect(top(page).getByText('户型图')).toHaveCount(0)
  await button(page, '编辑').tap()
  await field(page, '联系人').fill('林阿姨')
  await button(page, '提交').tap()
  await isAt(page, detail)
  await expect(row(page, '联系人')).toContainText('林阿姨')
  await expect(row(page, '装修风格')).toContainText('原木风')
  // The fields further down stay as they are when they aren't sent.
  expect(saves[1]).toEqual({
    ...{ id: expect.any(Number), name: '林阿姨', phone: '', wechat: '', address: '3幢502' },
    ...{ region_ids: saves[0]!.region_ids, house_type: saves[0]!.house_type },
  })

  await button(page, '失效').tap()
  await expect(top(page).getByText('无效', { exact: true })).toBeVisible()
  await expect(button(page, '编辑')).toHaveCount(0)
})

test('a wrong or known phone, or a picture that was not stored, stops the save', async ({ page, signIn }) => {
  test.slow()
  const saves = postsTo(page, '/visit/addOrUpdate')
  await signIn(partTimer, form)
  // Ten digits starting with 2 are marked in the row at once, without a submit. The next number
  // has a valid form and is refused only on submit, as a duplicate.
  await field(page, '电话').fill('2390000010')
  await expect(row(page, '电话')).toContainText('手机号码不正确')
  await field(page, '电话').fill('13900000101')
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('手机号码重复')

  await field(page, '电话').fill('')
  await page.route('**/attachment/index/upload', route => route.abort())
  await choosePicture(page)
  await expect(button(page, '上传失败，重试')).toBeVisible()
  // Start waiting before the tap, or the failure could pass unseen. Submitting tries the failed
  // upload again.
  const secondTry = page.waitForEvent('requestfailed')
  await button(page, '提交').tap()
  await secondTry
  // The button opens again once the attempt is over. Only then does an empty saves prove that
  // neither the duplicate phone nor the lost picture led to a save.
  await expect(button(page, '提交')).toBeEnabled()
  expect(saves).toEqual([])

  await page.unrouteAll()
  await button(page, '上传失败，重试').tap()
  await expect(button(page, '上传失败，重试')).toHaveCount(0)
  await button(page, '提交').tap()
  await expect.poll(() => saves).toMatchObject([{ plan_pictures: [expect.any(String)] }])
})

test('a pool role is added to those in force', async ({ page, signIn }) => {
  // A locator is looked up anew at each expectation, so this one still works after the page has
  // been left and opened again.
  const ticked = top(page).getByRole('checkbox', { checked: true })
  await signIn(owner, list)
  await top(page).getByText('规则', { exact: true }).tap()
  await button(page, /流入线索池/).tap()
  await expect(ticked).toHaveAccessibleName('兼职')
  // This takes away the one tick there is, to show that an empty choice is refused. The tick is
  // set again below.
  await person(page, '兼职').tap()
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('请选择角色')
  await person(page, '兼职').tap()
  await person(page, '销售').tap()
  // The ticks aren't confirmed yet and have to outlast this.
  await leaveAndReturn(page)
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('选择角色成功')
  await isAt(page, rules)
  await button(page, /流入线索池/).tap()
  await expect(ticked).toHaveCount(2)
})

test("staff are not offered to change a colleague's visit", async ({ page, signIn }) => {
  await signIn(partTimer, `${detail}?id=1`)
  // Wait for the loaded record first: a count of zero buttons would also hold on a page that is
  // still empty. A record in this state does offer both buttons in the test of the new company.
  await expect(top(page).getByText('待处理')).toBeVisible()
  await expect(button(page, /编辑|失效/)).toHaveCount(0)
})

test('staff cannot redirect the leads of sweeps', async ({ page, signIn }) => {
  await signIn(partTimer, roles)
  await person(page, '管理员').tap()
  await button(page, '确定').tap()
  await expect(toast(page)).toContainText('权限')
  // A successful choice leads back to the rules, so staying here shows that nothing was accepted.
  await isAt(page, roles)
})
