/*
 * Follows a target from its first entry to the statistics: rings, ranking, trend, shared poster
 * and the links to detail and report. The first test goes the whole way with a new company, where
 * the expected shares can be worked out from the amounts typed. The others start from existing
 * data and look at loading: lists that come in pages, a poster closed halfway, a view changed
 * before its reply, and a missing network. Requests are recorded from before the sign-in wherever
 * their query is compared.
 */
import type { Page } from '@playwright/test'
import {
  button,
  expect,
  field,
  holdBack,
  inSheet,
  isAt,
  owner,
  partTimer,
  queriesTo,
  queryAfter,
  rankRows,
  registerCompany,
  scrollToEnd,
  sheet,
  storeOwner,
  test,
  toast,
  top,
} from '../app'
import { addFirstCustomer } from '../new-store'
import { stayInMidMonth } from '../time'
import { ring } from '../workbench'

const statistics = '/sub-packages/statistics/pages/target/my-statistics'

// Called for its effect alone; no test here needs the date.
stayInMidMonth()

const card = (page: Page, title: string) => top(page).getByRole('region', { name: title })
const cardButton = (page: Page, title: string, name: string | RegExp) =>
  card(page, title).getByRole('button', { name })
const poster = (page: Page) => top(page).getByAltText('分享海报')
/**
 * A picture that hasn't loaded yet reports 0, so callers poll this value. The height tells which
 * poster was drawn and whether it is complete.
 */
const posterHeight = (page: Page) =>
  poster(page).evaluate((picture: HTMLImageElement) => picture.naturalHeight)
const tapBesidePoster = (page: Page) =>
  top(page)
    .locator('.share-layer')
    .tap({ position: { x: 10, y: 100 } })

/** Whether the ring's bar has passed its top. */
const isOverHalf = (page: Page, name: string) =>
  ring(page, name)
    .locator('.bar')
    .evaluateAll(bars => bars.some(bar => (bar as SVGPathElement).getBBox().width > 60))

/**
 * The label can occur on more than one button, and the last one is meant. The picker needs a
 * moment to move to the tapped entry, and confirming earlier could take the old one, so wait for
 * the selection first. Waiting for the sheet to go keeps it from covering the next tap.
 */
async function chooseIndicator(page: Page, shown: string, wanted: string): Promise<void> {
  await button(page, shown).last().tap()
  await sheet(page).getByText(wanted).tap()
  await expect(sheet(page).locator('.van-picker-column__item--selected')).toHaveText(wanted)
  await inSheet(page, '确定').tap()
  await expect(sheet(page)).toHaveCount(0)
}

test('a new store sets a target, signs a contract, and sees ring and ranking move', async ({
  page,
  server,
  signIn,
}) => {
  const mobile = '13700009019'
  await registerCompany(server, mobile)
  // The contract further down needs a customer to choose, and a new company has none.
  const customer = await addFirstCustomer(server.url, mobile)

  await signIn(mobile, '/sub-packages/target/pages/target/my-target')
  await field(page, '签单数量').fill('4')
  await field(page, '合同金额').fill('20000')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('新增成功')
  await top(page).locator('.page-foot').getByText('统计').tap()
  await isAt(page, statistics)
  await expect(ring(page, '合同金额')).toContainText(/完成0元\s*目标2万元/)
  await expect(rankRows(page)).toContainText(['0.00/0.00%'])
  expect(await isOverHalf(page, '合同金额')).toBe(false)

  await page.goto('/#/sub-packages/contract/pages/contract/my-contract')
  await button(page, '新增').tap()
  await top(page).getByText(customer.name).tap()
  await button(page, /^确定/).tap()
  await field(page, '合同总金额').fill('15000')
  await button(page, '提交合同').tap()
  await expect(top(page).locator('.c-list-card')).toContainText('已签约')

  await signIn(mobile)
  await expect(ring(page, '合同金额')).toContainText(/完成1.5万元\s*目标2万元/)
  await page.goto(`/#${statistics}`)
  await isAt(page, statistics)
  await expect(ring(page, '签单数量')).toContainText(/完成1单\s*目标4单/)
  // 15,000 of 20,000 is three quarters, so the bar has to pass the half. Poll, as it may still be
  // growing.
  await expect.poll(() => isOverHalf(page, '合同金额')).toBe(true)
  // One contract of four is 25 percent; by amount, 15,000 of 20,000 is 75 percent.
  await expect(rankRows(page)).toContainText(['1.00/25.00%'])
  await chooseIndicator(page, '签单数量', '合同金额')
  await expect(rankRows(page)).toContainText(['15,000.00/75.00%'])
})

test('a ranking without anybody says so, also when its list comes as nothing', async ({ page, signIn }) => {
  // The reply reports success but holds null where a list is expected, which the page must treat
  // like an empty one.
  await page.route(/getStatToBTopList/, route =>
    route.fulfill({ json: { code: 0, msg: '', data: { list: null, total: 0 } } }),
  )
  const picker = {
    name: '选择指标',
    list: [{ id: 0, name: '合同金额', field: 'contract_money' }],
    chosen: [0],
  }
  // The page takes its title and pickers from the address, so the JSON must be encoded to survive
  // there as a single parameter.
  const rankData = encodeURIComponent(JSON.stringify({ title: '排名', pickerList: [picker] }))
  await signIn(owner, `/sub-packages/statistics/pages/target/rank-list?rankData=${rankData}`)
  await expect(top(page).getByText('暂无数据')).toBeVisible()
})

test('the ranking opens in steps up to its last place, keeps its choices, and is shared', async ({
  page,
  signIn,
}) => {
  const asked = queriesTo(page, '/getStatToBTopList')
  await signIn(owner, statistics)
  await expect(rankRows(page)).toHaveCount(5)
  await chooseIndicator(page, '签单数量', '合同金额')
  // Turns the order round, so that the lowest values come first.
  await button(page, '合同金额/完成率').tap()
  await expect(rankRows(page).first()).toContainText('0.00/0.00%')
  await button(page, '查看更多').tap()
  await expect(rankRows(page)).toHaveCount(10)

  await cardButton(page, '排名', '分享').tap()
  await expect.poll(() => posterHeight(page)).toBe(1335)
  const download = page.waitForEvent('download')
  await button(page, '保存本地').tap()
  await download
  await expect(toast(page)).toHaveText('保存图片成功')
  await tapBesidePoster(page)

  // The first tap opened five more rows in place; from ten on, the button leads to the page with
  // the full ranking.
  await button(page, '查看更多').tap()
  await isAt(page, '/sub-packages/statistics/pages/target/rank-list')
  await expect(rankRows(page)).toHaveCount(15)
  // Set up before scrolling, since the scroll is what sends the request.
  const secondPage = page.waitForResponse(/getStatToBTopList/)
  await scrollToEnd(page)
  const { total } = (await (await secondPage).json()).data as { total: number }
  // Compares the place numbers from 1 to total, so a row that is missing, repeated or out of order
  // between the two pages fails.
  await expect(rankRows(page).locator('b')).toHaveText(
    Array.from({ length: total }, (_, row) => `${row + 1}`),
  )
  const chosen = { field: 'contract_money', sort: 'asc', size: '15' }
  // Both pages must carry the indicator and order chosen on the page before.
  expect(asked.slice(-2)).toMatchObject([
    { ...chosen, page: '1' },
    { ...chosen, page: '2' },
  ])
  await scrollToEnd(page)
  const [lastPlace, share] = [
    await rankRows(page).last().boundingBox(),
    await button(page, '分享').boundingBox(),
  ]
  // The lower edge of the last row may touch the upper edge of the button but not lie behind it.
  expect(lastPlace!.y + lastPlace!.height).toBeLessThanOrEqual(share!.y)
  await button(page, '分享').tap()
  // The poster grows by 100 for each place on top of a fixed 332, so 20 places would give 2332. It
  // thus holds the whole ranking, not just the rows of one page.
  await expect.poll(() => posterHeight(page)).toBe(332 + 100 * total)
  // Going back closes the poster only; the ranking stays open and is sorted again below.
  await page.goBack()
  await expect(poster(page)).toBeHidden()

  await button(page, '合同金额/完成率').tap()
  await expect.poll(() => asked.at(-1)).toMatchObject({ ...chosen, sort: 'desc', page: '1' })
})

test('a poster that is closed while it is drawn leaves nothing behind, and opens again', async ({
  page,
  signIn,
}) => {
  await signIn(storeOwner, statistics)
  await expect(ring(page, '签单数量')).toBeVisible()
  // The first picture never comes.
  await page.evaluate(() => {
    const { toBlob } = HTMLCanvasElement.prototype
    HTMLCanvasElement.prototype.toBlob = () => (HTMLCanvasElement.prototype.toBlob = toBlob)
  })
  await cardButton(page, '总进度', '分享').tap()
  await expect(page.locator('.app-loading')).toHaveText('加载中...')
  // The replaced function has no name, so reading toBlob again proves that the drawing has reached
  // this call. Closing the poster earlier would test nothing.
  await expect.poll(() => page.evaluate(() => HTMLCanvasElement.prototype.toBlob.name)).toBe('toBlob')
  await tapBesidePoster(page)
  await expect(page.locator('.app-loading')).toBeHidden()

  await cardButton(page, '总进度', '分享').tap()
  await expect.poll(() => posterHeight(page)).toBe(768)
  await expect(toast(page)).toBeHidden()
})

test('a view that is chosen during a load shows its own figures, and links to its own detail and report', async ({
  page,
  signIn,
}) => {
  const trends = queriesTo(page, '/target/stat/getTrendList')
  await signIn(owner, statistics)
  const teamRing = await ring(page, '合同金额').innerText()
  await cardButton(page, '趋势', '近30天').tap()
  await top(page).getByText('个人', { exact: true }).tap()
  // Both sides have to be innerText, because textContent can differ from it in line breaks and
  // spaces.
  await expect(ring(page, '合同金额')).not.toHaveText(teamRing, { useInnerText: true })
  const ownRing = await ring(page, '合同金额').innerText()
  await expect.poll(() => trends.at(-1)).toMatchObject({ data_type: '1', time_type: '11' })

  // The team's figures are held back until the personal view is chosen again. When they arrive
  // late, they must not replace the person's own.
  const release = await holdBack(page, /getSpeedList/)
  await top(page).getByText('团队', { exact: true }).tap()
  await expect(ring(page, '合同金额')).toBeHidden()
  await top(page).getByText('个人', { exact: true }).tap()
  release()
  await expect(ring(page, '合同金额')).toHaveText(ownRing, { useInnerText: true })
  await expect(card(page, '排名')).toBeHidden()

  await chooseIndicator(page, '签单数量', '合同金额')
  const detail = await queryAfter(page, /getTrendRecordList/, () => button(page, '数据明细').tap())
  expect(detail).toMatchObject({ data_type: '1', field: 'contract_money' })
  await page.goBack()
  await button(page, '导出报表').tap()
  await expect(top(page).getByText('导出目标管理报表')).toBeVisible()
  // The report opens for the person, as the view did, and so has no department to choose.
  await expect(top(page).getByText('部门')).toBeHidden()
})

test('staff without the data right see neither the team nor the export, and can try again without a network', async ({
  page,
  signIn,
}) => {
  await page.route(/config\/getList/, route => route.abort())
  await signIn(partTimer, statistics)
  await expect(button(page, '重新加载')).toBeVisible()
  await page.unrouteAll()
  // Trying again has to ask for the rights too, not just for the settings that failed.
  await queryAfter(page, /getPrivilegeMenu/, () => button(page, '重新加载').tap())
  await expect(ring(page, '签单数量')).toBeVisible()
  // Counted only after the ring is there, since the page without a network would pass as well.
  await expect(top(page).getByText(/^(团队|排名|导出报表)$/)).toHaveCount(0)
})
