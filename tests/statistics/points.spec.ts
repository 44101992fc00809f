/*
 * Walks through the points statistics as owner, part-timer and new company: staff and task
 * rankings, trends, reminders and the pages these lead to. Figures read from a card are kept and
 * compared with the page it opens, and recorded queries show what was asked for. Where two choices
 * follow each other quickly, the answers are held back until both are made, and the page must then
 * show the second. stayOnFirstDay is called once for the whole file, ahead of the tests.
 */
import type { Locator } from '@playwright/test'
import {
  button,
  expect,
  figureCard,
  holdBack,
  inSheet,
  isAt,
  leaveAndReturn,
  owner,
  partTimer,
  queriesTo,
  queryAfter,
  registerCompany,
  sheet,
  tab,
  test,
  toast,
  top,
} from '../app'
import { setTime, stayOnFirstDay } from '../time'

const pages = '/sub-packages/statistics/pages/integral'
const statistics = `${pages}/my-statistics`

const choice = (within: Locator, name: string) => within.getByRole('button', { name, exact: true })
const rows = (within: Locator) => within.locator('.c-rank .row')
/**
 * index counts cells from 1, as nth-child does. allInnerTexts does not wait for rows, so callers
 * first wait for the ones they need. A cell that is not a plain number, such as '80%', would turn
 * into NaN.
 */
const column = async (within: Locator, index: number) =>
  (await rows(within).locator(`.cell:nth-child(${index})`).allInnerTexts()).map(Number)

stayOnFirstDay()

test('the staff ranking is sorted, opened whole, compared by months and shared', async ({ page, signIn }) => {
  await signIn(owner, statistics)
  const staff = figureCard(page, '人员排行')
  await choice(staff, '上月').click()
  await expect(rows(staff)).toHaveCount(5)
  await choice(staff, '次数').click()
  await choice(staff, '次数').click()
  await choice(staff, '查看更多').click()
  await expect(rows(staff)).toHaveCount(10)
  const fewestFirst = await column(staff, 4)
  // The second click on 次数 turned the order to fewest first. sort changes its own array, so a copy
  // is sorted; sorting fewestFirst itself would let any order pass.
  expect(fewestFirst).toEqual([...fewestFirst].sort((a, b) => a - b))

  await choice(staff, '分享').click()
  // The poster grows with the list: 296 + 100 * 10 = 1296 pixels for the ten rows now open.
  await expect(page.getByAltText('分享海报')).toHaveJSProperty('naturalHeight', 296 + 100 * 10)
  await page.getByAltText('分享海报').click()

  await choice(staff, '查看更多').click()
  await isAt(page, `${pages}/rank-list`)
  // An eleventh row shows that the page has gone beyond the card. Its first ten must be the card's
  // ten, in the order chosen there.
  await expect(rows(top(page)).nth(10)).toBeVisible()
  expect((await column(top(page), 4)).slice(0, 10)).toEqual(fewestFirst)

  await button(page, '积分/完成率/完成次数').click()
  await sheet(page).getByText('积分排名对比').click()
  // toEqual allows no further parameters, and time has to be two months such as '2026-04,2026-05'.
  expect(await queryAfter(page, /personalRankingList/, () => inSheet(page, '确定').click())).toEqual({
    is_contrast: '1',
    target: '1',
    time: expect.stringMatching(/^\d{4}-\d\d,\d{4}-\d\d$/),
  })
  await expect(top(page).locator('.c-rank .head')).toHaveText(/TOP\s*姓名\s*次数\s*完成率\s*积分排名对比/)
  await expect(button(page, '上月')).toHaveCount(0)

  await rows(top(page)).first().click()
  await isAt(page, '/sub-packages/get-task/pages/year-detail')
})

test("a champion leads his task's ranking, and an address can't name another call or page", async ({
  page,
  signIn,
}) => {
  await signIn(owner, statistics)
  const champions = figureCard(page, '单项排行')
  await choice(champions, '上月').click()
  await expect(rows(champions)).toHaveCount(5)
  // Read before the click, because the page that opens is checked against this task and name.
  const [task, champion] = await rows(champions).nth(1).locator('.cell').allInnerTexts()
  await rows(champions).nth(1).click()
  await isAt(page, `${pages}/rank-details`)
  await expect(button(page, task!)).toBeVisible()
  await expect(button(page, '上月')).toHaveAttribute('aria-pressed', 'true')
  await expect(rows(top(page)).first()).toContainText(champion!)

  const reminders = queriesTo(page, '/task/reminder')
  // This rankData names a call, sets canJumb and gives a page. The ranking must load all the same,
  // with no arrows and no request to /task/reminder.
  const rankData = { dateCurrent: 5, rankList: { api: 'toRemain', canJumb: true, url: '/pages/index/my' } }
  await page.goto(`/#${pages}/rank-list?rankData=${encodeURIComponent(JSON.stringify(rankData))}`)
  await expect(top(page).getByText('任务排行')).toBeVisible()
  await expect(rows(top(page)).first()).toBeVisible()
  await expect(top(page).locator('.c-rank .arrow')).toHaveCount(0)
  expect(reminders).toEqual([])
})

test("a task's ranking needs no list of the other tasks", async ({ page, signIn }) => {
  // The refusal comes as ordinary JSON with code 5 and null data, not as a failed request, and the
  // ranking must still be drawn.
  await page.route(/integral\/setting\/list/, route =>
    route.fulfill({ json: { code: 5, msg: '没有权限', data: null } }),
  )
  const info = encodeURIComponent(JSON.stringify({ rankData: { dateCurrent: 5 } }))
  await signIn(owner, `${pages}/rank-details?info=${info}&id=3`)
  await expect(rows(top(page)).first()).toBeVisible()
})

test('a leader reminds his team and picks days; the last day and view that he taps win', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(owner, statistics)
  await button(page, '一键提醒').click()
  await expect(toast(page)).toContainText('提醒成功')
  await expect(button(page, '已提醒')).toBeVisible()

  const ranking = figureCard(page, '任务完成排行榜')
  await expect(ranking.locator('.ranking-box')).toHaveCount(5)
  await choice(ranking, '查看更多').click()
  await isAt(page, `${pages}/team-task`)
  await expect(ranking.locator('.ranking-box').nth(5)).toBeVisible()

  const days = queriesTo(page, '/personalTaskRankingList')
  // The answers for both days wait here. The click further right comes last, so its day has to
  // stand once release() lets them go.
  let release = await holdBack(page, /personalTaskRankingList/)
  const chart = figureCard(page, '任务领取情况').locator('.drawing svg').first()
  await chart.click({ position: { x: 60, y: 60 } })
  await expect(ranking.locator('.ranking-box')).toHaveCount(0)
  await chart.click({ position: { x: 200, y: 60 } })
  release()
  await expect(ranking.locator('.ranking-box').first()).toBeVisible()
  // Days written year first can be compared as text. This makes sure that the two clicks hit
  // different days; otherwise the next check would prove little.
  expect(days[0]!.date! < days.at(-1)!.date!).toBe(true)
  await expect(ranking.locator('time')).toHaveText(days.at(-1)!.date!)
  expect(await queryAfter(page, /completeTaskRankingList/, () => button(page, '任务排行').click())).toEqual(
    {},
  )

  await page.goBack()
  await isAt(page, statistics)
  const trends = queriesTo(page, '/taskTrendList')
  release = await holdBack(page, /taskTrendList/)
  await choice(figureCard(page, '任务完成趋势'), '近30天').click()
  await tab(page, '个人').click()
  release()
  await expect(figureCard(page, '任务完成趋势').locator('.drawing svg').first()).toBeVisible()
  // The change of view came last, so the final query has day '7' and not the 30 days chosen just
  // before it. setting_ids is a pair of ids such as '3,8'.
  expect(trends.at(-1)).toMatchObject({
    type: '1',
    day: '7',
    setting_ids: expect.stringMatching(/^\d+,\d+$/),
  })

  await tab(page, '团队').click()
  // Coming back on the same day keeps the reminder as sent. Once the clock is a day further, the
  // button has to be on offer again.
  await expect(button(page, '已提醒')).toBeVisible()
  const tomorrow = server.clock.now()
  tomorrow.setDate(tomorrow.getDate() + 1)
  await setTime(page, server, tomorrow)
  await leaveAndReturn(page)
  await expect(button(page, '一键提醒')).toBeVisible()
})

test('staff see their own points only', async ({ page, signIn }) => {
  await signIn(partTimer, statistics)
  await expect(button(page, '分享战绩')).toBeVisible()
  await expect(top(page).getByRole('region').getByRole('heading')).toHaveText([
    '积分趋势',
    '任务完成趋势',
    '任务排行',
  ])
  await expect(tab(page, '团队')).toHaveCount(0)
})

test('the task statistics of a new company have no claims and nothing to share', async ({
  page,
  server,
  signIn,
}) => {
  await registerCompany(server, '13900000181')
  const counts = queriesTo(page, '/unclaimedDetail')
  await signIn('13900000181', `${pages}/task-statistics`)
  await expect(figureCard(page, '任务完成排行榜')).toContainText('未领取任务')
  await expect(figureCard(page, '人员排行')).toContainText('暂无数据')
  // A missing button also passes on a page that is still loading, so this stands after the two
  // cards have shown their texts.
  await expect(button(page, '分享')).toHaveCount(0)
  await expect(figureCard(page, '任务领取情况')).toHaveCount(0)
  expect(counts).toEqual([])
})
