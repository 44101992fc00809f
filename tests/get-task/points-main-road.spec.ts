/*
 * Follows a new company through one whole round: a task is received, a lead is entered to complete
 * it, and the points then appear in the day's summary, the task's records, the month's total and
 * the ranking. The points are read from the offer at the start and carried through the later
 * checks, so the steps depend on their order.
 */
import type { Page } from '@playwright/test'
import { button, chooseInSheet, expect, field, inSheet, isAt, registerCompany, tab, test, top } from '../app'
import { setTime } from '../time'

const pages = '/sub-packages/get-task/pages'
const home = `${pages}/all-functions`

// At noon, so that no day ends during the test.
const wednesday = '2026-03-18'
const now = new Date(`${wednesday}T12:00:00+08:00`)

const task = (page: Page, name: string) => top(page).locator('.task-box', { hasText: name })
const summary = (page: Page) => top(page).locator('.summary-line')
const ownPlace = (page: Page) => top(page).locator('.own-place')
const back = (page: Page) => button(page, '返回').tap()

test('in a new company a task is received, a lead is entered, and points and ranking follow', async ({
  page,
  server,
  signIn,
}) => {
  // Triples the timeout, since the whole round runs in a single test.
  test.slow()
  // Set before registration and sign-in, so that the day button looked up below belongs to the
  // fixed date.
  await setTime(page, server, now)
  await registerCompany(server, '13900001601')
  await signIn('13900001601', home)
  await expect(top(page).getByText('今天未领任务')).toBeVisible()
  await expect(top(page).getByText('本月积分')).toHaveText('本月积分0')

  await button(page, '前往领取').tap()
  await tab(page, '全部任务').tap()
  const offer = task(page, '新增线索')
  // parseInt stops at the first character that is not a digit, so a text such as 5积分/次 would give
  // 5.
  const points = parseInt(await offer.getByText('积分/次').innerText())
  expect(points).toBeGreaterThan(0)
  await offer.getByRole('button', { name: '领取' }).tap()
  await inSheet(page, '确定').tap()
  await expect(offer.getByRole('button', { name: '已领取' })).toBeDisabled()
  await back(page)
  await isAt(page, home)
  await expect(button(page, wednesday).getByLabel('未完成')).toBeVisible()

  await button(page, '去完成').tap()
  await field(page, '姓名').fill('周女士')
  await chooseInSheet(page, '线索来源', '自然到店')
  await button(page, '提交').tap()
  await expect(top(page).getByText('线索创建成功')).toBeVisible()
  await top(page).getByRole('button', { name: '关闭' }).tap()
  await isAt(page, home)
  await expect(summary(page)).toContainText(`任务：1/1积分：${points}`)
  await expect(button(page, wednesday).getByLabel('已完成')).toBeVisible()

  await task(page, '新增线索').getByText('已完成1/1').tap()
  // The plus sign is escaped twice, once for the template string and once for the pattern, to be
  // matched literally.
  await expect(top(page).locator('.task-card')).toContainText([new RegExp(`\\+${points}积分.*周女士`)])
  await back(page)
  await top(page).getByText('本月积分').tap()
  await expect(summary(page)).toHaveText(`任务数量(1)获取积分(${points})`)
  await back(page)

  await button(page, /^第\s*1\s*名$/).tap()
  await expect(ownPlace(page)).toContainText(`${points}积分`)
  await expect(top(page).getByLabel('第1名')).toHaveCount(1)
  await button(page, '分享').tap()
  await expect(top(page).getByAltText('排名海报')).toBeVisible()
})
