/*
 * These tests read the statistics of a person and of a team by day and by month, and the exported
 * report. One uses the real date, because it needs the demonstration records; the others set a day
 * in 2035, so that their counts and dates can be written out. Several hold an answer back, make
 * another choice and then release it, to show that a late answer doesn't replace what was chosen
 * last.
 */
import type { Page } from '@playwright/test'
import { formatDate } from '../../src/utils/dates'
import type { TeamClockRow } from '../../src/store/records/attendance'
import type { PageData } from '../../src/store/records/common'
import {
  button,
  call,
  expect,
  exportedCells,
  holdBack,
  inSheet,
  isAt,
  leaveAndReturn,
  owner,
  partTimer,
  queriesTo,
  queryAfter,
  registerCompany,
  row,
  salesman,
  scrollToEnd,
  sheet,
  signedIn,
  tab,
  test,
  toast,
  top,
} from '../app'
import { setClocks, sign } from '../clock'
import { swipe } from '../touch'

const monthReport = '/sub-packages/statistics/pages/sign/pages/month-report'
const records = (page: Page) => top(page).locator('.record-row')
const chosenDay = (page: Page) => top(page).locator('.stat-calendar').getByRole('button', { pressed: true })

/** The month that holds at least a week of the demonstration records. */
const [year, month] = formatDate(Date.now() - 7 * 86_400_000, 'yyyy-MM').split('-')

/**
 * The name is matched exactly, so a department whose name merely contains it isn't taken. The
 * button is matched by its beginning, which leaves room for more text after it.
 */
async function pickDepartment(page: Page, name: string): Promise<void> {
  await isAt(page, '/sub-packages/my/pages/select-department')
  await top(page).getByText(name, { exact: true }).tap()
  await button(page, /^确定/).tap()
}

test('the owner follows a month of his team down to the days and visits of one person', async ({
  page,
  server,
  signIn,
}) => {
  // The server has to share the real present, since `year` and `month` are worked out from the
  // real date.
  server.clock.set(new Date())
  await signIn(owner)
  const teamMonth = `/#${sign}/work-details-month?currentYear=${year}&currentMonth=${month}`
  const { token } = await signedIn(server.url, owner)

  // The server's own total is the target. Each retry scrolls to the end and counts again, until
  // the rows of all pages are there.
  await test.step('all pages of the visits, in which a person has a row for each label', async () => {
    const path = `/manage/clock/teamStat/getTeamOutsideList?month=${year}-${month}`
    const { total } = await call<PageData<TeamClockRow>>(server.url, path, token)
    await page.goto(`${teamMonth}&type=outSide`)
    await expect(async () => {
      await scrollToEnd(page)
      expect(await records(page).count()).toBe(total)
    }).toPass({ intervals: [100] })
  })

  await test.step('the visits without a label', async () => {
    // The number in the row, such as 3 from 3次, must equal the number of records on the page it
    // opens. It is read before the tap, which leaves the list.
    const unlabelled = records(page).filter({ hasText: '外出打卡' }).first()
    const count = Number(/(\d+)次/.exec(await unlabelled.innerText())![1])
    await unlabelled.tap()
    await isAt(page, `${sign}/personal-detail`)
    await expect(records(page)).toHaveCount(count)
  })

  await test.step('the last of two quick filters counts', async () => {
    await page.goto(`${teamMonth}&type=work`)
    await button(page, '部门').tap()
    await pickDepartment(page, '一组')
    await expect(records(page).first()).toContainText('员工01')
    // Both filters are chosen before an answer comes back. After the first choice the button bears
    // its name, 迟到, so the second is opened through that.
    const release = await holdBack(page, /getTeamCommuteList/)
    await button(page, '状态').tap()
    await inSheet(page, '迟到').tap()
    await expect(sheet(page)).toHaveCount(0)
    await button(page, '迟到').tap()
    await inSheet(page, '定位异常').tap()
    release()
    await expect(records(page).first()).toContainText(/一组\s*定位异常\d+次/)
  })

  await test.step("a person's day, and his month report, which leads to his records", async () => {
    // The name is kept from the list, because the pages that follow must all be about this same
    // person.
    const name = await records(page).first().locator('strong').innerText()
    await records(page).first().tap()
    await isAt(page, `${sign}/personal-detail`)
    await records(page).first().tap()
    await expect(top(page)).toContainText(new RegExp(`${name}打卡明细.*定位异常`))
    await button(page, '查看月报').tap()
    await button(page, /迟到/).tap()
    await expect(top(page)).toContainText(`${name}上下班明细`)
  })
})

test('the calendar and the months are turned by hand, and the last choice is the one shown', async ({
  page,
  server,
  signIn,
}) => {
  await setClocks(page, server, 10, '08:00')
  await signIn(owner)
  await page.goto(`/#${sign}/stat`)

  await test.step('a day of the team', async () => {
    await expect(tab(page, '团队统计')).toHaveAttribute('aria-selected', 'true')
    await button(page, '2035-01-09').tap()
    await button(page, /迟到/).tap()
    await expect(top(page)).toContainText('上下班明细01月09日')
    await expect(records(page).first()).toContainText('旷工')
    await button(page, '返回').tap()
  })

  await test.step('a Sunday, chosen while a missed work day still loads', async () => {
    // Opening the personal tab asks for the 9th, a missed work day, and the 14th is tapped before
    // that answer arrives. Its absence must not appear under the Sunday.
    const release = await holdBack(page, /statPersonalDayList/)
    await tab(page, '我的统计').tap()
    await button(page, '2035-01-14').tap()
    release()
    await expect(top(page)).toContainText('工作时长：--')
    await expect(top(page)).not.toContainText('旷工')
    await expect(button(page, '2035-01-09').locator('.dot')).toBeVisible()
  })

  // Folded, the calendar turns by a week, so the 14th becomes the 21st. Unfolded, it turns by a
  // month and keeps the day as far as it can: the 31st becomes 28 February, the last day of that
  // month in 2035.
  await test.step('swipes', async () => {
    await swipe(page, [300, 140], [100, 140])
    await expect(chosenDay(page)).toHaveAccessibleName('2035-01-21')
    await swipe(page, [200, 300], [200, 560])
    await expect(button(page, '收起日历')).toBeVisible()
    await button(page, '2035-01-31').tap()
    await swipe(page, [300, 140], [100, 140])
    await expect(chosenDay(page)).toHaveAccessibleName('2035-02-28')
    await swipe(page, [200, 600], [200, 560])
    await expect(button(page, '展开日历')).toBeVisible()
    await button(page, '返回今日').click()
    await expect(chosenDay(page)).toHaveAccessibleName('2035-01-10')
  })

  await test.step('the months', async () => {
    await button(page, '查看月报').click()
    // The 8 are the work days from the 1st to the 9th without Sunday the 7th. The 10th, still at
    // 08:00, isn't counted.
    await expect(button(page, /8 旷工/)).toBeVisible()
    // March and then January are chosen while the answers wait, so January's 8 must be shown
    // whichever arrives last.
    const release = await holdBack(page, /statPersonalMonthList/)
    await button(page, '3月').tap()
    await button(page, '1月').tap()
    release()
    await expect(button(page, /8 旷工/)).toBeVisible()
    // Swiping to the right here goes back a whole year. January 2034 is asked for, though no month
    // is marked as pressed.
    const query = await queryAfter(page, /statPersonalMonthList/, () => swipe(page, [100, 70], [300, 70]))
    expect(query).toEqual({ date: '2034-01' })
    await expect(top(page)).toContainText('月报·2034')
    await expect(top(page).getByRole('button', { pressed: true })).toHaveCount(0)
  })
})

test("a department's report is exported for days before today", async ({ page, server, signIn }) => {
  await setClocks(page, server, 3, '12:00')
  await signIn(owner)
  await page.goto(`/#${sign}/export-report?type=team`)
  await row(page, '打卡人员部门').tap()
  await pickDepartment(page, '售后部')
  await row(page, '报表类型').tap()
  await inSheet(page, '上下班报表').tap()

  // The range first offered isn't accepted because it reaches today, the 3rd. Once the end is set
  // to the 2nd, the picker no longer offers the 3rd.
  await row(page, '时间范围').tap()
  await inSheet(page, '确定').tap()
  await expect(toast(page)).toHaveText('只能获取当天之前的报表')
  await inSheet(page, '2035-01-03').tap()
  await inSheet(page, '02日').tap()
  await expect(inSheet(page, '2035-01-02')).toBeVisible()
  await expect(inSheet(page, '03日')).toHaveCount(0)
  await inSheet(page, '确定').tap()
  await expect(row(page, '时间范围')).toContainText('2035-01-01~2035-01-02')

  const cells = await exportedCells(page)
  expect(cells).toMatch(/钱四.*2035-01-02/)
  // Beside the right person and day, the file must lack today's date and the customer column,
  // which has no place in a report on working hours.
  expect(cells).not.toMatch(/赵三|2035-01-03|客户\/线索/)
})

test("staff without the right see no colleague's month, and a new company has its statistics", async ({
  page,
  server,
  signIn,
}) => {
  await signIn(partTimer)
  // The team tab can be tapped while the answer that settles the rights is held. When it arrives,
  // the tab must go and the page must fall back to the user's own statistics.
  const sendMenu = await holdBack(page, /module_type=workon/)
  await page.goto(`/#${sign}/stat`)
  await tab(page, '团队统计').tap()
  sendMenu()
  await expect(top(page).getByRole('tab')).toHaveText(['我的统计'])
  await expect(top(page)).toContainText('工作时长')
  // The address names another user directly, so hiding the tab isn't enough: the report itself
  // must stay empty.
  await page.goto(`/#${monthReport}?type=mine&userId=16`)
  await expect(top(page)).toContainText('没有取到月报')

  await registerCompany(server, '13900001740')
  await signIn('13900001740')
  await page.goto(`/#${sign}/stat`)
  await expect(top(page)).toContainText('外出统计：0人')
  await button(page, '查看月报').tap()
  await expect(top(page)).toContainText('本月没有外出打卡')
})

test('the statistics of today are those of the new day when the app comes back', async ({
  page,
  server,
  signIn,
}) => {
  await setClocks(page, server, 8, '20:00')
  const days = queriesTo(page, '/statPersonalDayList')
  await signIn(salesman, `${sign}/stat`)
  // The list is empty until the first query is sent, hence the `?.` and the polling. Seeing the
  // 8th first makes sure that the 9th comes from the return to the app.
  await expect.poll(() => days.at(-1)?.date).toBe('2035-01-08')
  await setClocks(page, server, 9, '08:00')
  await leaveAndReturn(page)
  await expect.poll(() => days.at(-1)?.date).toBe('2035-01-09')
})
