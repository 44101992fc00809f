/*
 * Walks through screens of the statistics, the alliance and the stock, and checks what remains
 * after the user has moved on. The tests tap their way as a user does and judge by what is shown:
 * the order of sections, the pages that going back passes, the text of a row. Locators are mostly
 * bound to the top page, so waiting for a path between two steps matters where both pages have a
 * button of the same name.
 */
import type { Page } from '@playwright/test'
import { button, expect, isAt, owner, row, test, top } from './app'

const alliance = '/sub-packages/alliance-clues/pages'
const stock = '/sub-packages/stock/pages/stock'

/**
 * Taps near the left edge. The default, the middle of the overlay, could be covered by the dialog
 * or sheet itself. The last visible overlay is taken, as there may be several.
 */
const tapOutside = (page: Page) =>
  top(page)
    .locator('.van-overlay:visible')
    .last()
    .tap({ position: { x: 10, y: 600 } })

test('statistics sections keep the order and the switches that they were left with', async ({
  page,
  signIn,
}) => {
  const sections = top(page).locator('.c-name-row')
  // Makes one change on the page for sorting and returns, so that the sections are then checked on
  // the parent page.
  async function arrange(change: () => Promise<void>): Promise<void> {
    await button(page, '跳转').tap()
    await isAt(page, '/sub-packages/clues/pages/clues/sub-page')
    await change()
    await button(page, '返回').tap()
  }
  const toggle = () => top(page).getByRole('switch', { name: '启用线索状态分布' }).tap()

  await signIn(owner)
  await button(page, '排序父页面').tap()
  await expect(sections).toHaveText(['数据简报', '线索状态分布', '线索', '排行'])

  await arrange(async () => {
    await toggle()
    await button(page, '置顶排行').tap()
  })
  // The section that is switched off keeps its place: once it is on again, it stands between 数据简报
  // and 线索, as before.
  await expect(sections).toHaveText(['排行', '数据简报', '线索'])
  await arrange(toggle)
  await expect(sections).toHaveText(['排行', '数据简报', '线索状态分布', '线索'])

  await arrange(async () => {
    await top(page).getByRole('img', { name: '拖动排序' }).first().hover()
    await page.mouse.down()
    await page.mouse.move(300, 600)
    // Waits until the dragged item has followed the pointer. Releasing the mouse earlier could
    // drop it where it was.
    await expect(top(page).locator('li.dragged')).toHaveCSS('--top', /^1\d\d/)
    await page.mouse.up()
  })
  // The first section, 排行, was dragged to the end, and the other three moved up in their order.
  const dragged = ['数据简报', '线索状态分布', '线索', '排行']
  await expect(sections).toHaveText(dragged)

  await arrange(() => button(page, '置顶线索').tap())
  // Both pages have a button 返回. Without this wait the next tap could still hit the one of the
  // page that is closing.
  await isAt(page, '/sub-packages/clues/pages/clues/parent-page')
  await button(page, '返回').tap()
  await button(page, '排序父页面').tap()
  await expect(sections).toHaveText(['线索', '数据简报', '线索状态分布', '排行'])
})

test('the alliance screens lead to one another, and their tabs replace each other', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await expect(top(page)).toContainText('常用功能')
  await page.goto(`/#${alliance}/shared-pool/shared-list`)
  await top(page).getByText('许女士').last().tap()
  await expect(button(page, /合同记录/)).toHaveCount(3)
  await top(page).getByRole('tab', { name: '共享记录' }).tap()
  await expect(top(page).getByText('超级管理员')).toHaveCount(5)
  await page.goBack()

  await button(page, '统计').tap()
  await top(page).getByRole('tab', { name: '团队数据' }).tap()
  await expect(top(page)).toContainText('板块2')

  await button(page, '联盟').tap()
  const weeklyReport = top(page).getByRole('switch', { name: '周报' })
  await weeklyReport.tap()
  await expect(weeklyReport).toBeChecked()
  await button(page, '联盟').tap()
  // A second tap on the tab brings a fresh screen, and the switch is off again.
  await expect(weeklyReport).not.toBeChecked()

  await button(page, '联盟企业').tap()
  await button(page, /远山木门/).tap()
  await expect(top(page)).toContainText('总计共享17条线索，今日共享5条线索')
  // Three steps back reach the workbench. The tabs 统计 and 联盟 have replaced one another, so they
  // add no steps of their own.
  for (const path of [
    `${alliance}/alliance/alliance-enterprise`,
    `${alliance}/alliance/alliance-home`,
    '/pages/index/workbench',
  ]) {
    await page.goBack()
    await isAt(page, path)
  }
})

test('the stock filter takes a source, and an empty picker lets the user go', async ({ page, signIn }) => {
  const sheet = top(page).locator('.c-sheet:visible')
  await signIn(owner)
  await button(page, '库存').tap()
  await button(page, '入库单').tap()
  await button(page, '条件筛选').tap()
  // The first picker has a source to take. The second has nothing to offer, so its button only
  // closes the sheet and the row goes on saying 请选择.
  for (const [label, shown] of [
    ['库存来源', '青禾地板'],
    ['仓库', '请选择'],
  ] as const) {
    await row(page, label).tap()
    await sheet.getByRole('button', { name: '确定' }).tap()
    await expect(sheet).toHaveCount(0)
    await expect(row(page, label)).toContainText(shown)
  }
  // The filter still lies over the list, and has to be closed before an order can be tapped.
  await tapOutside(page)
  await top(page).getByText('林晓的入库单').tap()
  await isAt(page, `${stock}/order-detail`)
})

test('the dialog for a new warehouse adds nothing, and a tap beside it closes it', async ({
  page,
  signIn,
}) => {
  const dialog = top(page).getByRole('dialog')
  await signIn(owner, `${stock}/warehouse`)
  await button(page, '管理').tap()
  await button(page, '添加仓库').tap()
  await dialog.getByRole('textbox').fill('城西仓')
  await button(page, '确定').tap()
  // The button has been tapped with a name filled in, yet the dialog stays. The count of two rows
  // at the end shows that nothing was added.
  await expect(dialog).toContainText('新建仓库')
  await tapOutside(page)
  await expect(dialog).toBeHidden()
  await expect(top(page).locator('.c-swipe-row')).toHaveCount(2)
})
