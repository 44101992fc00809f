/*
 * Tests the data briefing, the lead and amount statistics, their whole rankings and the report
 * export from the user's side. queriesTo records requests from the point where it is called, while
 * queryAfter ties a request to one action, so that queries can be compared exactly. Choices are
 * followed from page to page: a period, view or person picked in one place must reach the next
 * page, or must stay out of it. Some tests change the hash in the running app instead of tapping
 * their way, which keeps the page loaded.
 */
import type { Page } from '@playwright/test'
import {
  button,
  chooseInSheet,
  expect,
  exportedCells,
  figureCard,
  holdBack,
  inSheet,
  isAt,
  leader,
  owner,
  partTimer,
  person,
  queriesTo,
  queryAfter,
  rankRows,
  registerCompany,
  row,
  sheet,
  tab,
  test,
  toast,
  top,
} from '../app'

// The data briefing, the lead statistics, their whole rankings, and the reports.

const pages = '/sub-packages/statistics/pages'
const briefing = `${pages}/data-briefing/data-briefing`
const leads = `${pages}/clues/my-statistics`
const exportPage = '/sub-packages/export/pages/base-report/base-report'
const analysis = /getClueDealAnalyse/

/**
 * Gives a locator, which is looked up anew at each use, so it still works after the page has
 * redrawn. Without a name it means the funnel from lead to deal.
 */
const stages = (page: Page, name = '从线索到成交转化分析') => figureCard(page, name).locator('.stage')
const periodLabel = (page: Page) => top(page).locator('.c-briefing-filter .label').last()

async function openWholeRanking(page: Page, name: string): Promise<void> {
  const more = figureCard(page, name).getByRole('button', { name: '查看更多' })
  await more.tap()
  // The same button works in two steps: the first tap grows the card to ten rows, the second opens
  // the whole ranking. Waiting for the ten rows keeps the second tap from coming before the first
  // has worked. Callers check the new address themselves.
  await expect(figureCard(page, name).locator('.c-rank .row')).toHaveCount(10)
  await more.tap()
}

test("a department's contracts are exported, and the file holds them", async ({ page, signIn }) => {
  await signIn(owner, `${pages}/client/my-statistics`)
  await button(page, '导出报表').tap()
  await isAt(page, exportPage)
  await chooseInSheet(page, '报表类型', '合同')
  await row(page, '部门').tap()
  await top(page).getByText('一组', { exact: true }).tap()
  await button(page, /^确定/).tap()
  await expect(row(page, '部门')).toContainText('一组')

  const asked = queriesTo(page, '/manage/contract/mall/getExportList')
  // Without trim, a line break at the end of the file would give an empty last entry, which would
  // then count as a contract.
  const [head, ...contracts] = (await exportedCells(page)).trim().split('\r\n')
  // The period is read from the page, and its days joined with a comma give the time expected in
  // the query, so the test needs no fixed date.
  const shownDays = (await row(page, '时间范围').innerText()).match(/\d{4}-\d\d-\d\d/g)!
  expect(asked).toEqual([{ department_id: '6', time: shownDays.join(), data_type: '2' }])
  expect(head).toContain('合同编号,合同标题,客户名称,合同类型,状态,签约人,签约时间')
  expect(contracts.length).toBeGreaterThan(0)
  // The five columns from 合同编号 to 状态 are cut off, which leaves the signer and the time of signing.
  // This holds as long as no field has a comma in it.
  for (const [signer, signedAt] of contracts.map(line => line.split(',').slice(5))) {
    expect(signer).toMatch(/^员工\d\d$/)
    // Compared as text: a day with a time after it is longer than the bare day, so '2026-05-01
    // 09:00' passes for '2026-05-01'.
    expect(signedAt! >= shownDays[0]).toBe(true)
  }
})

test('staff without the right to all data have no team and no report, and a refusal is not opened as a file', async ({
  page,
  signIn,
}) => {
  await signIn(partTimer, leads)
  await expect(top(page).getByText('已转化', { exact: true })).toBeVisible()
  await expect(tab(page, '团队')).toHaveCount(0)
  await expect(button(page, '导出报表')).toHaveCount(0)

  // He has no button that leads here, so the address is set directly. The refusal must then come
  // up as a message.
  await page.evaluate(address => (location.hash = address), `${exportPage}?from=clues`)
  await button(page, '导出报表').tap()
  await expect(toast(page)).toHaveText('您没有权限进行此操作，请联系管理员')
})

test("the briefing takes over the workbench's period, tells its rates, and exports what it shows", async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await periodLabel(page).tap()
  await inSheet(page, '上月').tap()
  // The pattern includes time_type=6, so a request for another period is not taken for this one.
  await queryAfter(page, /getDealAnalyseBrief.*time_type=6/, () => inSheet(page, '确定').tap())
  const tile = button(page, /^新建线索/)
  expect(await queryAfter(page, analysis, () => tile.tap())).toEqual({ stat_type: '1', time_type: '6' })
  await isAt(page, briefing)
  await expect(periodLabel(page)).toHaveText('上月')

  const dialog = top(page).locator('.rates')
  await stages(page).nth(1).tap()
  await expect(dialog).toContainText('阶段转化率(线索转客户):')
  // Tapped while the rates of the first funnel are open: the box must change to the rate of this
  // stage, and a tap elsewhere then closes it.
  await stages(page, '线索跟进阶段漏斗').first().tap()
  await expect(dialog).toHaveText(/签约转化率:/)
  await top(page).getByText('合同金额').tap()
  await expect(dialog).toHaveCount(0)

  const names = top(page).locator('.c-briefing-filter .names')
  await names.tap()
  await person(page, '王一').tap()
  await queryAfter(page, /getClueDealAnalyse.*user_ids=7/, () => button(page, /^确定/).tap())
  await expect(names).toHaveText('王一')
  const entered = await stages(page).first().locator('b').innerText()
  // The comma after the number closes it off: with 12 on the page, '12,' does not match a cell
  // that holds 123.
  expect(await exportedCells(page)).toContain(`概览,新增线索,${entered},`)

  await button(page, '返回').tap()
  await isAt(page, '/pages/index/workbench')
  // names finds the filter on whichever page is on top, here the workbench, whose own choice must
  // be untouched by the person picked in the briefing.
  await expect(names).toHaveText('全部')
})

test('the briefing keeps a range that is confirmed again, and shows only the last tab', async ({
  page,
  signIn,
}) => {
  // The range is given twice: timeString with dots is what the label shows, and timeArr with
  // dashes is what arrives as time_range in the query.
  const item = { timeString: '2024.03.01-2024.03.31', timeId: '', timeArr: ['2024-03-01', '2024-03-31'] }
  const asked = queriesTo(page, '/getClueDealAnalyse')
  await signIn(leader, `${briefing}?type=1&item=${encodeURIComponent(JSON.stringify(item))}`)
  await periodLabel(page).tap()
  await inSheet(page, '确定').tap()
  await expect(sheet(page)).toHaveCount(0)
  await expect(periodLabel(page)).toHaveText(item.timeString)

  const release = await holdBack(page, analysis)
  await tab(page, '累计').tap()
  await expect(stages(page)).toHaveCount(0)
  // Read while 累计 is on, since 新增 asks for the range again. Dots become dashes, so '2026.05.20'
  // gives '2026-05-20', the form used in the query.
  const day = (await periodLabel(page).innerText()).trim().replaceAll('.', '-')
  await tab(page, '新增').tap()
  release()
  await expect(top(page).getByText('新增线索')).toBeVisible()
  // Both requests left in the order of the taps, and the second still has the range that was
  // confirmed unchanged.
  expect(asked.slice(-2)).toEqual([
    { stat_type: '2', stat_date: day },
    { stat_type: '1', time_range: '2024-03-01,2024-03-31' },
  ])
})

test('the lead statistics rank communities, and count the dealers in the region', async ({
  page,
  signIn,
}) => {
  const communities = queriesTo(page, '/manage/clue/stat/community')
  await signIn(owner, leads)
  await openWholeRanking(page, '小区线索统计')
  await isAt(page, `${pages}/rank-list/rank-list`)
  // The text holds &, # and %, which have a meaning in addresses, and must still come out
  // unchanged in exactly one row.
  await expect(rankRows(page).filter({ hasText: '阳光&花园#1 50%' })).toHaveCount(1)
  await expect(top(page).getByText('时间范围')).toHaveCount(0)
  expect(communities.at(-1)).toEqual({ stat_type: '2', cmt_type: '3', time_type: '1' })
  await page.goBack()

  await tab(page, '管辖区域').tap()
  await expect(figureCard(page, '小区线索统计')).toContainText('待跟进')
  // The request may leave some time after the tap, so the last entry is polled; a plain expect
  // could still see the one from the earlier view.
  await expect.poll(() => communities.at(-1)).toEqual({ stat_type: '3', cmt_type: '2', time_type: '1' })
  await expect(figureCard(page, '企业活跃情况')).toContainText('不活跃企业')
  await expect(button(page, '导出报表')).toHaveCount(0)
  const thisMonth = figureCard(page, '线索维度排名').getByRole('button', { name: '本月' })
  expect(await queryAfter(page, /companyClueRank.*time_type=5/, () => thisMonth.tap())).toMatchObject({
    ccr_wd: '1',
    ccr_type: '1',
  })
  await expect(figureCard(page, '线索维度排名')).toContainText('示范门店')
})

test('the lead trend keeps and shows its choices at the next visit, but not in another company', async ({
  page,
  signIn,
}) => {
  const trends = queriesTo(page, '/clueTrend')
  const trend = figureCard(page, '线索趋势')
  // Waiting for the chart gives the page time to ask for the trend before a test reads trends.
  const visit = async () => {
    await page.evaluate(address => (location.hash = address), leads)
    await expect(trend.locator('.c-chart-canvas')).toBeVisible()
  }
  const switchTo = async (company: RegExp) => {
    await page.evaluate(() => (location.hash = '/sub-packages/my/pages/setting/change-company'))
    await button(page, company).tap()
    await isAt(page, '/pages/index/workbench')
  }
  await signIn(owner)
  await visit()
  await trend.getByRole('button', { name: '新建' }).tap()
  await sheet(page).getByText('沟通次数').tap()
  await inSheet(page, '确定').tap()
  await trend.getByRole('button', { name: '近30天' }).tap()
  await button(page, '返回').tap()
  await isAt(page, '/pages/index/workbench')

  // Emptied in place, because the recorder goes on adding to this same array. After the visit it
  // holds just the new requests.
  trends.length = 0
  await visit()
  await expect(trend.getByRole('button', { name: '新建/沟通次数' })).toBeVisible()
  await expect(trend.getByRole('button', { name: '近30天' })).toHaveAttribute('aria-pressed', 'true')
  // One request with both choices: a page that asked with its defaults first and then again would
  // leave two entries.
  expect(trends).toEqual([{ stat_type: '2', trend_types: '1,6', time_type: '10' }])
  await button(page, '返回').tap()
  await isAt(page, '/pages/index/workbench')

  await switchTo(/示范门店/)
  await visit()
  // Kept now and checked after the switch back, so that a failed check still leaves him in his
  // usual company.
  const askedThere = trends.at(-1)
  // He signs in to the company that he was in last.
  await switchTo(/示范品牌/)
  expect(askedThere).toMatchObject({ trend_types: '1', time_type: '11' })
})

test('views that could not be fetched are asked for again', async ({ page, signIn }) => {
  await page.route(/getPrivilegeMenu/, route => route.abort())
  await signIn(owner, leads)
  await expect(button(page, '切换')).toBeVisible()
  // The route has to go before the tap, or the new request for the views would be stopped as well.
  await page.unroute(/getPrivilegeMenu/)
  await button(page, '切换').tap()
  await expect(tab(page, '团队')).toHaveAttribute('aria-selected', 'true')
  await expect(button(page, '切换')).toHaveCount(0)
})

test("the whole ranking of amounts goes on with the card's view and period", async ({ page, signIn }) => {
  await signIn(owner, `${pages}/client/my-statistics`)
  await figureCard(page, '成交金额分布').getByRole('button', { name: '自定义' }).tap()
  await openWholeRanking(page, '成交金额分布')
  await isAt(page, `${pages}/client/rank-list`)
  await expect(button(page, '自定义')).toHaveAttribute('aria-pressed', 'true')
  // The eleventh row goes past the ten of the card. Its text has a number, a slash and a share,
  // such as 12/3.5%.
  await expect(rankRows(page).nth(10)).toContainText(/\d+\/[\d.]+%/)
  expect(await queryAfter(page, /getDistributionList/, () => button(page, '昨日').tap())).toEqual({
    data_type: '2',
    index: '2',
    time_type: '2',
  })
})

test('a company that has just registered reads zeros', async ({ page, server, signIn }) => {
  await registerCompany(server, '13900000918')
  await signIn('13900000918', briefing)
  // With no leads the rates must read 0%, although 0 divided by 0 gives NaN in JavaScript.
  await expect(stages(page)).toHaveText([/线索\s*0\s*0%/, /客户\s*0\s*0%/, /签约\s*0/])
  await page.evaluate(address => (location.hash = address), `${pages}/client/my-statistics`)
  await expect(top(page).locator('.key-figures b')).toHaveText(Array<string>(8).fill('0'))
  await expect(figureCard(page, '成交金额分布')).toContainText('暂无数据')
  await page.evaluate(address => (location.hash = address), leads)
  await expect(figureCard(page, '小区线索统计')).toContainText('暂无数据')
  await button(page, '导出报表').tap()
  await isAt(page, exportPage)
  // The head alone is left, so trim and split give a single line.
  expect((await exportedCells(page)).trim().split('\r\n')).toHaveLength(1)
})

test('sections of the statistics are moved to the top', async ({ page, signIn }) => {
  await signIn(owner, `${pages}/seting/seting?module_type=customer&currentIndex=1`)
  await expect(top(page).getByText('团队统计设置')).toBeVisible()
  await button(page, '置顶分布').tap()
  // Moved last, so it lands first and pushes 分布 down to second place.
  await button(page, '置顶成交金额分布').tap()
  await expect(top(page).getByRole('listitem')).toHaveText(['成交金额分布', '分布', '数据简报', '趋势'])
})
