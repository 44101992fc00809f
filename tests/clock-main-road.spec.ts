/*
 * Follows one salesman through a working day that starts late and ends early, first on the page
 * and then through what the server reports about it. The steps share one day and build on each
 * other: each clocking moves the clocks of browser and server forward, and the later steps read
 * the records it left. Their order must therefore stay as it is.
 */
import type { ClockDay, ClockMonth } from '../src/store/records/attendance'
import { button, call, expect, isAt, row, salesman, signedIn, test, top } from './app'
import { clockFace, clockResult, setClocks, sign, standAt } from './clock'

test('a day that begins late and ends early is seen again in the day, the month and the export', async ({
  page,
  server,
  signIn,
}) => {
  await setClocks(page, server, 1, '09:12')
  // Set before signing in, so that the position and the right to read it are there when the clock
  // page asks.
  await standAt(page, 20)
  await signIn(salesman)

  await test.step('clocking on late', async () => {
    await top(page).getByText('考勤', { exact: true }).first().tap()
    await isAt(page, `${sign}/clock-in`)
    await expect(top(page)).toContainText('您已在打卡范围内')
    await clockFace(page).tap()
    await expect(clockResult(page)).toContainText(/打卡完成·迟到.*上班.*09:12/)
  })

  await test.step('clocking off early, after thinking better of it once', async () => {
    await setClocks(page, server, 1, '17:40')
    await clockFace(page).tap()
    await expect(page.getByRole('dialog')).toContainText(/你早退了.*17:40/)
    await button(page, '取消').tap()
    // The cancelled attempt left nothing behind, so the same button starts the same question
    // again.
    await clockFace(page).tap()
    await button(page, '确认打卡').tap()
    await expect(clockResult(page)).toContainText(/打卡完成·早退.*下班.*17:40/)
    await expect(top(page)).toContainText('下班时间17:40')
  })

  await test.step('clocking off again', async () => {
    await setClocks(page, server, 1, '17:55')
    await button(page, '更新').tap()
    await button(page, '确认打卡').tap()
    await expect(top(page)).toContainText('下班时间17:55')
  })

  const { token } = await signedIn(server.url, salesman)
  const stat = '/manage/clock/stat'

  await test.step('the day and its record', async () => {
    const day = await call<ClockDay>(server.url, `${stat}/statPersonalDayList?date=2035-01-01`, token)
    // The update replaced the 17:40 record instead of adding a third. From 09:00 to 09:12 is 12
    // minutes late, and from 17:55 to 18:00 is 5 minutes early.
    expect(day.commute_record.map(record => record.abnormal_type)).toEqual(['迟到12分钟', '早退5分钟'])
    await page.goto(`/#${sign}/clock-details?type=work&id=${day.commute_record[1]!.id}`)
    await expect(row(page, '打卡时间')).toContainText('2035-01-01 17:55')
    await expect(row(page, '打卡地点')).toContainText('示范品牌上海展厅')
  })

  await test.step('the month', async () => {
    const month = await call<ClockMonth<never>>(
      server.url,
      `${stat}/statPersonalMonthList?date=2035-01`,
      token,
    )
    expect(month.commute_stat).toMatchObject({
      late_minute: 12,
      leaving_early_minute: 5,
      position_abnormal_count: 0,
    })
  })

  await test.step('the export', async () => {
    const report = await page.request.get(
      `${stat}/exportPersonal?start_date=2035-01-01&end_date=2035-01-01`,
      {
        headers: { Authorization: token },
      },
    )
    // Quotes are removed so that the pattern need not know which cells carry them; `[^]*` then
    // spans the line break between the two records.
    const cells = (await report.text()).replaceAll('"', '')
    expect(cells).toMatch(/上班,09:12,09:00,迟到12分钟[^]*下班,17:55,18:00,早退5分钟/)
  })
})
