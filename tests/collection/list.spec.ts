/*
 * Drives the list and the detail page of collections, that is, payments received on a contract,
 * from tabs, sorting and search to remarks, urging and submitting again. The tests sign in
 * straight at a page address, act through visible labels and check the screen; some also check the
 * queries or posts that went out. A state that is hard to reach by tapping is made through the
 * server's API with a token of its own. Amounts, ids and names belong to records the server
 * already holds, so a change there has to be followed here.
 */
import type { Page } from '@playwright/test'
import {
  button,
  call,
  expect,
  holdBack,
  isAt,
  leader,
  leaveAndReturn,
  owner,
  panel,
  partTimer,
  pickColleagues,
  postsTo,
  queriesTo,
  row,
  salesman,
  scrollToEnd,
  signedIn,
  test,
  toast,
  top,
} from '../app'

const pages = '/sub-packages/collection/pages/collection'
const list = `${pages}/collection-list`
const detail = `${pages}/collection-detail`
const form = `${pages}/collection-update`
const LIST = 'receivables/mall/getList'

const cards = (page: Page) => top(page).locator('.c-list-card')
/**
 * A name given as a string matches any button that contains it, and a locator that finds several
 * elements makes a tap fail, hence first().
 */
const inHead = (page: Page, name: string | RegExp) =>
  top(page).locator('.page-head').getByRole('button', { name }).first()

test('the list pages on; a tab in the sort panel acts at once; a refused card leads to its form', async ({
  page,
  signIn,
}) => {
  const queries = queriesTo(page, LIST)
  await signIn(owner, list)
  await expect(cards(page)).toHaveCount(10)
  await scrollToEnd(page)
  await expect(cards(page)).toHaveCount(20)

  await inHead(page, '排序').tap()
  await panel(page)
    .getByRole('button', { name: /^审批不通过/ })
    .tap()
  // The tab has acted without a confirming tap, and the panel is still open, since the next button
  // is looked for in it.
  await expect(cards(page)).toHaveCount(1)
  await panel(page).getByRole('button', { name: '提交时间升序' }).tap()
  // Polled, because the request goes out some time after the tap. toEqual also rules out extra
  // parameters: status 2 is kept from the tab, and page is back at 1 although two pages had been
  // loaded before.
  await expect
    .poll(() => queries.at(-1))
    .toEqual({
      page: '1',
      size: '10',
      status: '2',
      data_type: '1',
      order_field: 'created_at',
      order_type: 'asc',
    })
  await expect(top(page).locator('.c-totals')).toHaveText('合计金额：￥30,000.00')
  await expect(cards(page)).toContainText('拒绝原因：转账凭证看不清')
  await button(page, '重新提交').tap()
  await isAt(page, form)
  // The form takes the amount over from the refused card; the list writes it as 30,000.00, the
  // input holds it without the comma.
  await expect(row(page, '收款金额').locator('input')).toHaveValue('30000.00')
})

test('on a slow network the tab that was tapped last is the one listed', async ({ page, signIn }) => {
  const release = await holdBack(page, new RegExp(LIST))
  await signIn(owner, list)
  await inHead(page, /^审批中/).tap()
  await inHead(page, /^已撤销/).tap()
  // Let go after both taps, so that the answer for 审批中 may still arrive. The array below then
  // demands exactly one card, the cancelled one; a leftover from the first tab would fail it.
  release()
  await expect(cards(page)).toHaveText([/20,000\.00.*已撤销/])
  await expect(button(page, '重新提交')).toHaveCount(0)
})

test('only the leader of a department is offered the team', async ({ page, signIn }) => {
  await signIn(owner, list)
  // toBeHidden also passes while nothing has been drawn yet, so a card has to be there first.
  await expect(cards(page).first()).toBeVisible()
  await expect(inHead(page, '我的收款')).toBeHidden()

  await signIn(leader, list)
  await inHead(page, '我的收款').tap()
  await top(page).getByText('团队收款').tap()
  await inHead(page, /^审批中/).tap()
  await expect(cards(page).filter({ hasText: '吴四' })).toContainText('￥8,000.00')
})

test('the search finds approved collections by their customer and is remembered', async ({
  page,
  signIn,
}) => {
  const queries = queriesTo(page, LIST)
  await signIn('13800000016', list)
  await inHead(page, '搜索').tap()
  await top(page).getByPlaceholder('请输入客户名称').fill('周甲')
  await page.keyboard.press('Enter')
  // An array of three patterns asks for exactly three cards, each matching both the customer and
  // the status.
  await expect(cards(page)).toHaveText(Array(3).fill(/周甲.*审批通过/))
  expect(queries.at(-1)).toMatchObject({ name: '周甲', status: '4', data_type: '1' })
  await page.goBack()

  await inHead(page, '搜索').tap()
  await button(page, '周甲').tap()
  await cards(page).first().tap()
  await isAt(page, detail)
  await row(page, '周甲').tap()
  await isAt(page, '/sub-packages/client/pages/client/client-detail')
})

test('a collection in approval takes a remark with a mention, is urged, and asks before it is edited', async ({
  page,
  signIn,
}) => {
  const remarks = postsTo(page, 'run/addRemark')
  await signIn(salesman, list)
  await inHead(page, /^审批中/).tap()
  await cards(page).filter({ hasText: '吴四' }).tap()
  await expect(top(page).locator('.c-approval-process')).toContainText('周六')

  await button(page, '添加备注').tap()
  // Typed key by key, so that the @ arrives as a keystroke and opens the choice of colleagues;
  // fill would set the whole text at once.
  await top(page).getByPlaceholder('添加备注').pressSequentially('已到账@')
  await pickColleagues(page, '赵三')
  await button(page, '发送').tap()
  await expect(top(page).locator('.c-add-notes')).toContainText('已到账@赵三')
  // The lengths of arrays count in toMatchObject: one remark was posted, with one mention.
  expect(remarks).toMatchObject([{ to_user_data: [{ to_user_id: 15 }] }])

  await button(page, '重新提交').tap()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await isAt(page, form)
  await page.goBack()
  await button(page, '催办').tap()
  await expect(toast(page)).toHaveText('催办成功')
  await isAt(page, list)
})

test('a collection whose run was never started says so when it is urged', async ({
  page,
  server,
  signIn,
}) => {
  const { token } = await signedIn(server.url, salesman)
  const paid = { contract_id: 211, money: '5', type: 2, return_time: '2020-01-01' }
  // Saving alone starts no approval; that takes a second call to run/add, which is left out here
  // on purpose.
  const { id } = await call<{ id: number }>(server.url, '/manage/receivables/mall/addOrUpdate', token, paid)
  await signIn(salesman, `${detail}?id=${id}`)
  await button(page, '催办').tap()
  await expect(toast(page)).toHaveText('该收款还未进入审批，请重新提交')
})

test('the collection stays when its run is not loaded, and is kept from who has no right', async ({
  page,
  signIn,
}) => {
  // Just the request for the run fails. The collection itself still loads, so its amount has to
  // stay on the screen beside the offer to reload.
  await page.route(/run\/detail/, route => route.abort())
  await signIn(owner, `${detail}?id=302`)
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(top(page).getByText('￥12,000.00')).toBeVisible()
  await page.unroute(/run\/detail/)
  await button(page, '重新加载').tap()
  await expect(top(page).locator('.c-approval-process')).toContainText('金额有误')

  await signIn(partTimer, `${detail}?id=301`)
  await expect(top(page).getByText('没有取到收款')).toBeVisible()
  await expect(button(page, '重新提交')).toHaveCount(0)
})

test('a collection that is submitted again while it is open shows its new run', async ({
  page,
  server,
  signIn,
}) => {
  const run = top(page).locator('.c-approval-process')
  await signIn(owner, `${detail}?id=302`)
  await expect(run).toContainText('金额有误')
  const { token } = await signedIn(server.url, owner)
  // The id makes this an update of the collection that is open. The page knows nothing of it or of
  // the new run until it is left and entered again.
  const paid = { id: 302, contract_id: 206, money: '12', type: 4, return_time: '2020-01-01' }
  const saved = await call<object>(server.url, '/manage/receivables/mall/addOrUpdate', token, paid)
  await call(server.url, '/manage/approve/run/add', token, { ...saved, approve_id: 302 })
  await leaveAndReturn(page)
  await expect(top(page)).toContainText('审批中')
  await expect(run).not.toContainText('金额有误')
})
