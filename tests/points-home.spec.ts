/*
 * Drives the points pages as a part-timer, mostly with replies held back so that a second choice
 * is made while the first is still loading. A test starts to record requests, signs in on a page,
 * acts through the topmost view, then compares what is shown with what was asked. The start time
 * is shared by the tests of a worker and is set again on both clocks before each test. Waits and
 * recorders have to be set up before the action that sets off the request.
 */
import type { Page } from '@playwright/test'
import {
  button,
  expect,
  holdBack,
  inSheet,
  isAt,
  partTimer,
  postsTo,
  queriesTo,
  sheet,
  tab,
  test,
  top,
} from './app'

const pages = '/sub-packages/get-task/pages'
const home = `${pages}/all-functions`

const tasks = (page: Page) => top(page).locator('.task-box')

// The demonstration rows count from the server's start; both clocks stay on that day.
let start: Date | undefined
test.beforeEach(async ({ page, server }) => {
  start ??= server.clock.now()
  server.clock.set(start)
  await page.clock.setSystemTime(start)
})

/**
 * Picks the date on the three wheels and returns it as year-month-day, the order the 'sv' locale
 * gives. The day is taken in Shanghai time, because the zone of the machine could put it a day
 * off. The closing waits make sure that the choice has landed and the sheet is gone before the
 * caller goes on.
 */
async function pickDaysAgo(page: Page, now: Date, count: number): Promise<string> {
  const day = new Date(now.getTime() - count * 86_400_000).toLocaleDateString('sv', {
    timeZone: 'Asia/Shanghai',
  })
  await top(page).locator('.task-calendar .month').tap()
  for (const [column, part] of day.split('-').entries()) {
    const wheel = sheet(page).locator('.van-picker-column').nth(column)
    // Number drops the leading zero, so "05" becomes 5 and the pattern fits "5日" and "05日" but not
    // "15日". A dispatched click needs no visible target, which matters for options that are
    // scrolled out of the wheel.
    await wheel.getByText(new RegExp(`^0?${Number(part)}\\D$`)).dispatchEvent('click')
  }
  await inSheet(page, '确定').tap()
  await expect(button(page, day)).toHaveAttribute('aria-pressed', 'true')
  await expect(sheet(page)).toHaveCount(0)
  return day
}

test('a day chosen while another one loads shows its own tasks, which can only be read', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(partTimer, home)
  await expect(tasks(page)).toContainText(['已完成1/3'])
  await expect(top(page).getByText('设置', { exact: true })).toHaveCount(0)

  const release = await holdBack(page, /myTaskList/)
  await pickDaysAgo(page, server.clock.now(), 3)
  await expect(tasks(page)).toHaveCount(0)
  const day = await pickDaysAgo(page, server.clock.now(), 4)
  // Both days have been chosen by now, so the replies come in only after the second choice; four
  // tasks must stand there, not those of the first day.
  release()
  await expect(tasks(page)).toHaveCount(4)
  await expect(button(page, '继续完成').first()).toBeDisabled()
  await expect(button(page, '领取任务')).toHaveCount(0)

  const details = queriesTo(page, '/task/detail')
  await tasks(page).first().getByRole('heading').tap()
  await expect(top(page).locator('.task-card').first()).toBeVisible()
  expect(details).toMatchObject([{ date: day }])
  await button(page, '返回').tap()

  await tab(page, '指令任务').tap()
  await expect(top(page).getByText('发送指令')).toHaveCount(0)
  await tab(page, '任务积分').tap()
  await expect(tasks(page)).toContainText(['已完成1/3'])
})

test('a quick receipt sends the ticked tasks with their counts, and begins anew each time', async ({
  page,
  signIn,
}) => {
  const receipts = postsTo(page, '/task/add')
  const ticked = sheet(page).getByRole('checkbox', { checked: true })
  await signIn(partTimer, `${pages}/get-task`)
  await button(page, '快速领取').tap()
  await expect(ticked.first()).toBeVisible()
  const offered = await ticked.count()
  await ticked.last().tap()
  await sheet(page).getByRole('spinbutton').first().fill('4')
  await inSheet(page, '确定').tap()
  await expect(button(page, '已领取')).toHaveCount(offered)
  // One of the offered tasks was unticked, so with three offered the expected counts are 4 and 1:
  // the filled field comes first, the untouched one keeps 1. Matching the array also checks its
  // length.
  expect(Object.values(receipts[0]!)).toMatchObject(
    Array.from({ length: offered - 1 }, (_, index) => ({ custom_num: index ? 1 : 4 })),
  )

  await button(page, '快速领取').tap()
  await expect(ticked).toHaveCount(offered)
  await expect(sheet(page).getByRole('spinbutton').first()).toHaveValue('1')
})

test('a ranking chosen while another one loads is loaded, and is the one that is shared', async ({
  page,
  signIn,
}) => {
  const asked = queriesTo(page, '/rankingList')
  const release = await holdBack(page, /rankingList/)
  await signIn(partTimer, `${pages}/points-list`)
  await tab(page, '周榜单').tap()
  await expect(top(page).getByText('本周榜单王')).toBeVisible()
  release()
  // The week's ranking is asked for last, with 4, and the address of the shared page must carry
  // the same number.
  await expect.poll(() => asked.map(query => query.time_type)).toEqual(['5', '3', '4'])

  await button(page, '分享').tap()
  await isAt(page, `${pages}/share-mine`)
  await expect(page).toHaveURL(/type=4/)
  await expect(top(page).getByAltText('排名海报')).toBeVisible()
})

test('leaving the offers early keeps the day, and a month filtered while it loads shows that task only', async ({
  page,
  signIn,
}) => {
  await signIn(partTimer, home)
  await expect(tasks(page).first()).toBeVisible()
  const releaseDays = await holdBack(page, /myTaskList/)
  await button(page, '领取任务').tap()
  await isAt(page, `${pages}/get-task`)
  await button(page, '返回').tap()
  await isAt(page, home)
  // Waiting starts before the release, otherwise the repeated request could go out unseen.
  const reloaded = page.waitForRequest(/myTaskList/)
  releaseDays()
  await reloaded
  await expect(tasks(page).filter({ hasText: '跟进线索' })).toContainText('已完成1/3')

  const releaseMonth = await holdBack(page, /detailList/)
  const months = queriesTo(page, '/detailList')
  await top(page).getByText('本月积分').tap()
  await button(page, '全部任务').tap()
  await sheet(page).getByText('跟进线索').dispatchEvent('click')
  await inSheet(page, '确定').tap()
  releaseMonth()
  const names = top(page).locator('.task-card h3')
  await expect(names.first()).toBeVisible()
  expect(new Set(await names.allInnerTexts())).toEqual(new Set(['跟进线索']))
  // The first query went out before the filter was set and has no setting_id; the second one
  // carries the chosen task.
  expect(months.map(query => query.setting_id)).toEqual([undefined, '3'])
})
