/*
 * Checks the list of contracts by the queries it sends as much as by its cards: filters, tabs,
 * sorting, reset, the team view and the search. The first test is one long chain, in which every
 * step builds on the filters the steps before have left, so its order matters. The others sign in
 * anew and look at what a user may see.
 */
import type { Page } from '@playwright/test'
import { button, expect, inSheet, isAt, owner, panel, partTimer, queryAfter, row, test, top } from '../app'

const pages = '/sub-packages/contract/pages/contract'
const list = `${pages}/my-contract`

const cards = (page: Page) => top(page).locator('.c-list-card')
const inHead = (page: Page, name: string | RegExp) =>
  top(page).locator('.page-head').getByRole('button', { name })
const inPanel = (page: Page, name: string | RegExp) => panel(page).getByRole('button', { name })

/**
 * Looks at requests for the first page, since each change of the filters starts the list over. The
 * action is handed over uncalled, so that listening can begin before it runs.
 */
const listQueryAfter = (page: Page, act: () => Promise<unknown>) =>
  queryAfter(page, /contract\/mall\/getList.*page=1/, act)

test('filters and a tab of the panel take effect when confirmed; a tab drops the stage; a reset keeps the sort', async ({
  page,
  signIn,
}) => {
  await signIn(owner, list)
  await expect(cards(page)).toHaveCount(10)
  await inHead(page, '筛选').tap()
  await row(page, '合同阶段').tap()
  await button(page, '执行中').tap()
  await panel(page).getByPlaceholder('最小值').fill('100000')
  expect(await listQueryAfter(page, () => inPanel(page, '确定').tap())).toMatchObject({
    status: '1',
    type: '6',
    money_mini: '100000',
  })
  await expect(cards(page)).toHaveCount(1)
  await expect(top(page).locator('.c-totals')).toHaveText('合计金额：￥128000.00已收款：￥38400.00')

  await inHead(page, '筛选').tap()
  await inPanel(page, /^草稿/).tap()
  // The stage filter is not offered for drafts, and the query below no longer carries its type.
  await expect(row(page, '合同阶段')).toBeHidden()
  await inPanel(page, '排序').tap()
  const sorted = await listQueryAfter(page, () => inPanel(page, '未收款升序').tap())
  // Sorting acts at once, but still with status 1: the 草稿 tab tapped in the panel waits for 确定,
  // which sends status 4 below.
  expect(sorted).toMatchObject({ status: '1', order_field: 'unreceivables', order_type: 'asc' })
  expect(sorted).not.toHaveProperty('type')

  await inHead(page, '筛选').tap()
  expect(await listQueryAfter(page, () => inPanel(page, '确定').tap())).toMatchObject({ status: '4' })
  await expect(top(page).getByText('共0条数据')).toBeVisible()
  await expect(top(page).locator('.c-totals')).toBeHidden()

  await inHead(page, '筛选').tap()
  // toEqual proves that the minimum of 100000 is gone, while the tab and the order are kept.
  expect(await listQueryAfter(page, () => inPanel(page, '重置').tap())).toEqual({
    page: '1',
    size: '10',
    status: '4',
    data_type: '1',
    order_field: 'unreceivables',
    order_type: 'asc',
  })

  // A period acts without being confirmed.
  await inHead(page, '筛选').tap()
  await row(page, '更新时间').tap()
  await inSheet(page, '上一年度').tap()
  await inSheet(page, '确定').tap()
  // Taps the overlay near its lower left corner, beside the panel, to close it without 确定. The
  // period must have taken effect already, which the empty list below shows.
  await top(page)
    .locator('.van-overlay:visible')
    .tap({ position: { x: 10, y: 800 } })
  await inHead(page, /^草稿/).tap()
  await expect(top(page).getByText('没有符合条件的合同')).toBeVisible()
  await button(page, '重置筛选').tap()
  await cards(page).first().tap()
  await isAt(page, `${pages}/contract-detail`)
})

test('the team is listed only for those who may see it', async ({ page, signIn }) => {
  expect(await listQueryAfter(page, () => signIn(owner, `${list}?type=2`))).toMatchObject({ data_type: '2' })
  await expect(inHead(page, '团队合同')).toBeVisible()
  // The address asks for the team again, but a user without that right gets his own contracts,
  // data_type 1.
  expect(await listQueryAfter(page, () => signIn(partTimer, `${list}?type=2`))).toMatchObject({
    data_type: '1',
  })
  await expect(inHead(page, '我的合同')).toBeHidden()
})

test('who has no right to contracts sees none', async ({ page, signIn }) => {
  await signIn(partTimer, `${pages}/contract-detail?id=206`)
  // The message is awaited first, as a button is also hidden on a page that has not loaded.
  await expect(top(page).getByText('没有取到合同')).toBeVisible()
  await expect(button(page, '添加收款')).toBeHidden()
})

test('the search finds own contracts of every status and remembers its texts', async ({ page, signIn }) => {
  await signIn(owner, `${list}?type=2`)
  await inHead(page, '搜索').tap()
  const box = top(page).getByPlaceholder('搜索电话')
  await box.fill('样板间')
  const query = await listQueryAfter(page, () => page.keyboard.press('Enter'))
  // The list was opened for the team, yet the search asks for the user's own contracts.
  expect(query).toMatchObject({ title: '样板间', data_type: '1' })
  await expect(cards(page)).toContainText(['审批中'])

  // Emptied, so that the text can come back only from the remembered button.
  await box.fill('')
  await button(page, '样板间').tap()
  await expect(box).toHaveValue('样板间')
  await cards(page).tap()
  await isAt(page, `${pages}/contract-detail`)
})
