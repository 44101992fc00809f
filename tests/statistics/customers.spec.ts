/*
 * Drives the customer statistics page in a browser and compares what it shows with the requests it
 * sends. queriesTo and postsTo are called before the action in question and give arrays that fill
 * as requests leave, so the tests look at the last entry or at the length. page.route stops or
 * replaces single answers to bring about failures and a made-up list of indicators.
 */
import { dayText } from '../../src/utils/dates'
import {
  button,
  expect,
  figureCard,
  holdBack,
  inSheet,
  leaveAndReturn,
  owner,
  partTimer,
  postsTo,
  queriesTo,
  sheet,
  tab,
  test,
  toast,
  top,
} from '../app'
import { setTime } from '../time'

const statistics = '/sub-packages/statistics/pages/client/my-statistics'

test('two indicators are compared, and a view chosen during a load gets its own figures', async ({
  page,
  signIn,
}) => {
  const trends = queriesTo(page, '/getTrendList')
  await signIn(owner, statistics)
  const trend = figureCard(page, '趋势')
  await trend.getByRole('button', { name: '新增客户' }).tap()
  // Tapping the sole chosen indicator brings the warning that one must stay, so 转化客户 joins it as
  // the second.
  await sheet(page).getByText('新增客户').tap()
  await expect(sheet(page)).toContainText('*至少选择一项哦~')
  await sheet(page).getByText('转化客户').tap()
  await inSheet(page, '确定').tap()
  await expect(trend.locator('.c-chart-canvas')).toContainText('转化客户')

  const release = await holdBack(page, /getTrendList/)
  await trend.getByRole('button', { name: '近30天' }).tap()
  // The tab is changed while the 30-day answer is held. The last request must be for the new view
  // with its own 7 days, and the late answer must not bring 近30天 back.
  await tab(page, '个人').tap()
  await expect(trend.locator('.c-chart-canvas')).toHaveCount(0)
  release()
  await expect.poll(() => trends.at(-1)).toEqual({ type: '1', data_type: '1', time_type: '1' })
  await expect(trend.getByRole('button', { name: '近7天' })).toHaveAttribute('aria-pressed', 'true')
})

test('the server says which indicators there are', async ({ page, signIn }) => {
  const trends = queriesTo(page, '/getTrendList')
  const data = {
    arr: [{ id: 7, name: '到店客户' }],
    statList: [{ stat_date: '2026-05-01', data: [{ name: '到店客户', num: 3 }] }],
  }
  await page.route(/getTrendList/, route => route.fulfill({ json: { code: 0, msg: '成功', data } }))
  await signIn(owner, statistics)
  await expect(figureCard(page, '趋势').getByRole('button', { name: '到店客户' })).toHaveAttribute(
    'aria-pressed',
    'true',
  )
  // The id 7 from the made-up answer comes back as the type of a request, so the page takes its
  // indicators from the server.
  expect(trends.at(-1)).toMatchObject({ type: '7' })
})

test('a page that stays open for weeks shows the figures of the present days', async ({
  page,
  server,
  signIn,
}) => {
  const trends = queriesTo(page, '/getTrendList')
  await signIn(owner, statistics)
  const trend = figureCard(page, '趋势')
  await trend.getByRole('button', { name: '自定义' }).tap()
  await expect(trend.getByRole('button', { name: '结束时间' })).toHaveText(dayText(server.clock.now()))

  const later = server.clock.now()
  // setDate carries over the end of a month: the 25th plus 20 is day 45, which after a month of 30
  // days is the 15th of the next.
  later.setDate(later.getDate() + 20)
  await setTime(page, server, later)
  await leaveAndReturn(page)
  await expect(trend.getByRole('button', { name: '结束时间' })).toHaveText(dayText(later))
  // time holds two days of 10 characters with a separator between them. slice(11) cuts
  // '2026-05-01,2026-05-21' down to '2026-05-21', the end of the range.
  await expect.poll(() => trends.at(-1)!.time?.slice(11)).toBe(dayText(later))
})

test('intervals are saved only after they have loaded', async ({ page, signIn }) => {
  const saves = postsTo(page, '/updateDistributionConfig')
  await signIn(owner, statistics)
  await page.route(/getDistributionConfigList/, route => route.abort())
  await button(page, '区间设置').tap()
  await expect(inSheet(page, '重新加载')).toBeVisible()
  await expect(inSheet(page, '保存')).toBeDisabled()
  await expect(inSheet(page, '添加区间')).toHaveCount(0)

  await page.unroute(/getDistributionConfigList/)
  await inSheet(page, '重新加载').tap()
  await inSheet(page, '添加区间').tap()
  await inSheet(page, '保存').tap()
  await expect(toast(page)).toHaveText('请完善第13组的结束区间值')
  await sheet(page).getByLabel('第13组结束').fill('900,000')
  await inSheet(page, '保存').tap()
  await expect(toast(page)).toHaveText('保存成功')
  // The save that was refused for the missing end value sent nothing, so there is one post. The
  // typed 900,000 goes out without its comma, and the start of 12001 was filled in by the page.
  expect(saves).toHaveLength(1)
  expect(saves[0]!.data).toContainEqual({ min_money: '12001', max_money: '900000' })
})

test('a part-timer sees his own figures without the chart library, and no team or export', async ({
  page,
  signIn,
}) => {
  // Stopped before signing in, so that no request for the library gets through first.
  await page.route(/chart-library/, route => route.abort())
  await signIn(partTimer, statistics)
  await expect(top(page).getByText('客户总数')).toBeVisible()
  await expect(figureCard(page, '趋势')).toContainText('图表没有取到')
  await expect(tab(page, '团队')).toHaveCount(0)
  await expect(button(page, '导出报表')).toHaveCount(0)
})
