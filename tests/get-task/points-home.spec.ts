/*
 * Tests the pages where a part-timer sees, takes and shares tasks and points, above all when
 * answers come late, fail or are empty. Many tests follow one pattern: hold back an answer, act
 * meanwhile, release it, then check that the page shows the latest choice. Recorders of queries
 * and posts, as well as waits for responses, are set up before the action that triggers them, or
 * they would miss it.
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
  toast,
  top,
} from '../app'
import { stayOnFirstDay } from '../time'

const pages = '/sub-packages/get-task/pages'
const home = `${pages}/all-functions`

const tasks = (page: Page) => top(page).locator('.task-box')

stayOnFirstDay()

/**
 * Picks a day in the calendar's wheels and returns it as text, once the day is marked as pressed
 * and the sheet has gone. It doesn't wait for the tasks of that day, so a caller can pick again
 * while they load.
 */
async function pickDaysAgo(page: Page, now: Date, count: number): Promise<string> {
  // The Swedish locale writes dates as 2035-01-08, which splits into one part for each wheel. The
  // fixed time zone keeps the day right wherever the test runs.
  const day = new Date(now.getTime() - count * 86_400_000).toLocaleDateString('sv', {
    timeZone: 'Asia/Shanghai',
  })
  await top(page).locator('.task-calendar .month').tap()
  for (const [column, part] of day.split('-').entries()) {
    const wheel = sheet(page).locator('.van-picker-column').nth(column)
    // The part "08" becomes 8 and matches "8日" or "08日", but not "18日". The event is sent directly
    // because an entry can lie outside the visible part of the wheel.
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

  // The answers for both days are held back together. Once they are released, the four tasks of
  // the later choice must stay.
  const release = await holdBack(page, /myTaskList/)
  await pickDaysAgo(page, server.clock.now(), 3)
  await expect(tasks(page)).toHaveCount(0)
  const day = await pickDaysAgo(page, server.clock.now(), 4)
  release()
  await expect(tasks(page)).toHaveCount(4)
  await expect(button(page, '继续完成').first()).toBeDisabled()
  await expect(button(page, '领取任务')).toHaveCount(0)

  const details = queriesTo(page, '/task/detail')
  await tasks(page).first().getByRole('heading').tap()
  await expect(top(page).locator('.task-card').first()).toBeVisible()
  // The detail page has to ask for the chosen day and not for today.
  expect(details).toMatchObject([{ date: day }])
  await button(page, '返回').tap()

  await tab(page, '指令任务').tap()
  await expect(top(page).getByText('发送指令')).toHaveCount(0)
  await tab(page, '任务积分').tap()
  // Coming back from the other tab shows the same text as at the start, so the chosen day is no
  // longer in force.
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
  // Counting doesn't wait by itself, hence the check above that a ticked box is visible.
  const offered = await ticked.count()
  // The locator finds what is ticked at the moment, so the unticked box drops out of it from here
  // on.
  await ticked.last().tap()
  await sheet(page).getByRole('spinbutton').first().fill('4')
  await inSheet(page, '确定').tap()
  await expect(button(page, '已领取')).toHaveCount(offered)
  // With three offers, two are sent: the first with 4, as typed, and the second with the preset 1.
  // The lengths must agree too, so the unticked task can't slip in.
  expect(Object.values(receipts[0]!)).toMatchObject(
    Array.from({ length: offered - 1 }, (_, index) => ({ custom_num: index ? 1 : 4 })),
  )

  await button(page, '快速领取').tap()
  await expect(ticked).toHaveCount(offered)
  await expect(sheet(page).getByRole('spinbutton').first()).toHaveValue('1')
})

test("yesterday's points show also when there is no quick list", async ({ page, signIn }) => {
  // Just the query with type=2 fails. The other lists still get their answers.
  await page.route(/myTaskList\?type=2/, route => route.fulfill({ json: { code: 1, msg: '请稍后再试' } }))
  await signIn(partTimer, `${pages}/get-task`)
  await expect(top(page)).toContainText(/昨天任务积分：\d/)
})

test('a month without any marks is no error', async ({ page, signIn }) => {
  const errors: Error[] = []
  page.on('pageerror', error => errors.push(error))
  await page.route(/task\/calendar/, route => route.fulfill({ json: { code: 0, msg: '', data: null } }))
  const answered = page.waitForResponse(/task\/calendar/)
  await signIn(partTimer, home)
  // Without this wait the test could end before the page has dealt with the empty answer.
  await answered
  await expect(tasks(page).first()).toBeVisible()
  expect(errors).toEqual([])
})

test('marks that come late are not shown in the month that was chosen meanwhile', async ({
  page,
  server,
  signIn,
}) => {
  const thisMonth = server.clock.now().toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' }).slice(0, 7)
  let release!: () => void
  const released = new Promise<void>(resolve => (release = resolve))
  // Both months wait for the same release. The current one gets a mark on the 10th and any other
  // on the 20th, so a mark shows which answer it came from.
  await page.route(/task\/calendar/, async route => {
    await released
    const day = route.request().url().includes(thisMonth) ? 10 : 20
    return route.fulfill({ json: { code: 0, msg: '', data: [{ day, status: 2 }] } })
  })
  await signIn(partTimer, home)
  // No month is longer than 31 days, so going back 31 always leaves the current one, even from its
  // last day.
  const earlierMonth = (await pickDaysAgo(page, server.clock.now(), 31)).slice(0, 7)
  await button(page, '展开').tap()
  release()
  await expect(button(page, `${earlierMonth}-20`).locator('.day-face')).toBeVisible()
  // A single mark in the grid proves that the 10th of the other answer was left out.
  await expect(top(page).locator('.c-day-grid .day-face')).toHaveCount(1)
})

test('the view chosen last is shown, and no second receipt begins while one is on its way', async ({
  page,
  signIn,
}) => {
  const views = queriesTo(page, '/task/list')
  const releaseOffers = await holdBack(page, /task\/list/)
  await signIn(partTimer, `${pages}/get-task`)
  // The first view must have been asked for before the second is chosen, or there would be no
  // overlap to test.
  await expect.poll(() => views.length).toBe(1)
  await top(page).getByText('全部任务').tap()
  releaseOffers()
  // The name matches as a part, so the same locator still finds the button after it has changed
  // from 领取 to 已领取.
  const buttonOf = (name: string) =>
    tasks(page).filter({ hasText: name }).getByRole('button', { name: '领取' })
  await buttonOf('扫楼').tap()
  expect(views.map(query => query.type)).toEqual(['1', '2'])

  const releaseReceipt = await holdBack(page, /task\/add/)
  await inSheet(page, '确定').tap()
  // While one receipt is on its way, the button of another task is locked. It must open again
  // after the answer.
  await expect(buttonOf('签订合同')).toBeDisabled()
  releaseReceipt()
  await expect(buttonOf('扫楼')).toHaveText('已领取')
  await expect(buttonOf('签订合同')).toBeEnabled()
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
  // The weekly ranking is asked for last, as 4, although the earlier answers were still held back.
  // The shared page must carry the same 4 in its address.
  await expect.poll(() => asked.map(query => query.time_type)).toEqual(['5', '3', '4'])

  await button(page, '分享').tap()
  await isAt(page, `${pages}/share-mine`)
  await expect(page).toHaveURL(/type=4/)
  await expect(top(page).getByAltText('排名海报')).toBeVisible()
  const download = page.waitForEvent('download')
  await button(page, '保存本地').tap()
  await download
  await expect(toast(page)).toHaveText('保存图片成功')
})

test('a poster whose ranking has not come claims no points, and is drawn at the next try', async ({
  page,
  signIn,
}) => {
  await page.route(/rankingList/, route => route.abort())
  await signIn(partTimer, `${pages}/share-mine?type=6`)
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(top(page).getByText('本月获取')).toHaveCount(0)
  // From here on the ranking can load, so the retry button can lead to the poster.
  await page.unroute(/rankingList/)
  await button(page, '重新加载').tap()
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
  // The listening starts before the held answers go, so that the reload can't slip by unnoticed.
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
  // The first query had no filter, and the second asks for the chosen task. The late answer to the
  // first must not add other names to the list.
  expect(months.map(query => query.setting_id)).toEqual([undefined, '3'])
})
