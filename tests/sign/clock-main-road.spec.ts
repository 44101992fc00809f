/*
 * One working day of a salesman is followed from the clock page to the exported file. The steps
 * share one page and build on each other, so they can't be reordered: the first two make the
 * records, the third replaces the time of clocking off, and the rest read the result. The expected
 * figures follow from hours of 09:00 to 18:00: 09:12 is 12 minutes late and 17:55 is 5 minutes
 * early.
 */
import { button, expect, exportedCells, inSheet, isAt, row, salesman, tab, test, toast, top } from '../app'
import { clockFace, clockResult, setClocks, sign, standAt } from '../clock'

test('a day that begins late and ends early is seen again in the day, the month and the export', async ({
  page,
  server,
  signIn,
}) => {
  await setClocks(page, server, 1, '09:12')
  await standAt(page, 20)
  await signIn(salesman)

  await test.step('clocking on late', async () => {
    await top(page).getByText('考勤', { exact: true }).first().tap()
    await isAt(page, `${sign}/clock-in`)
    await expect(top(page)).toContainText('您已在打卡范围内')
    await clockFace(page).tap()
    await expect(clockResult(page)).toContainText(/打卡完成·迟到.*上班.*09:12/)
  })

  // Cancelling must leave the day open, so the next tap on the face asks again before it records
  // 17:40.
  await test.step('clocking off early, after thinking better of it once', async () => {
    await setClocks(page, server, 1, '17:40')
    await clockFace(page).tap()
    await expect(page.getByRole('dialog')).toContainText(/你早退了.*17:40/)
    await button(page, '取消').tap()
    await clockFace(page).tap()
    await button(page, '确认打卡').tap()
    await expect(clockResult(page)).toContainText(/打卡完成·早退.*下班.*17:40/)
    await expect(top(page)).toContainText('下班时间17:40')
  })

  // The refusal leaves the dialog open, hence the cancel before the second try. Once accepted,
  // 17:55 takes the place of 17:40, and the later steps count 5 minutes early instead of 20.
  await test.step('clocking off again, which only counts at the workplace', async () => {
    await setClocks(page, server, 1, '17:55')
    await standAt(page, 5000)
    await button(page, '更新').tap()
    await button(page, '确认打卡').tap()
    await expect(toast(page)).toHaveText('未在打卡范围')
    await button(page, '取消').tap()
    await standAt(page, 20)
    await button(page, '更新').tap()
    await button(page, '确认打卡').tap()
    await expect(top(page)).toContainText('下班时间17:55')
  })

  await test.step('the day and its record', async () => {
    await top(page).getByText('统计', { exact: true }).tap()
    await expect(tab(page, '我的统计')).toHaveAttribute('aria-selected', 'true')
    await expect(button(page, /^09:00/)).toContainText('上班打卡（09:12）迟到12分钟')
    await expect(button(page, '2035-01-01').locator('.dot')).toBeVisible()
    await button(page, /下班打卡（17:55）\s*早退5分钟/).tap()
    await expect(row(page, '打卡时间')).toContainText('2035-01-01 17:55')
    await expect(row(page, '打卡地点')).toContainText('示范品牌上海展厅')
    await button(page, '返回').tap()
  })

  await test.step('the month and its days', async () => {
    await button(page, '查看月报').tap()
    await button(page, /^1 迟到 12分钟 1 早退 5分钟 0 旷工 0 缺卡 0 地点异常/).tap()
    await expect(top(page).locator('.record-row')).toHaveText([/1月1日 周一.*迟到12分钟.*早退5分钟/])
    // The attempt from 5000 away was refused and not recorded as an odd location, so this filter
    // finds nothing.
    await button(page, '筛选').tap()
    await inSheet(page, '定位异常').tap()
    await expect(top(page)).toContainText('本月没有定位异常记录')
    await button(page, '返回').tap()
  })

  await test.step('the export', async () => {
    await button(page, '导出报表').tap()
    await expect(row(page, '时间范围')).toContainText('2035-01-01~2035-01-01')
    // `[^]*` also runs across line breaks, which `.` would not, so the two records may stand on
    // different lines.
    expect(await exportedCells(page)).toMatch(/上班,09:12,09:00,迟到12分钟[^]*下班,17:55,18:00,早退5分钟/)
  })
})
