/*
 * Drives the partner list, form, detail and tag pages in a browser, and checks both what they show
 * and what they send. The locators at the top are shared, and so are two helpers: one fills the
 * form, the other picks an introducer wherever a page or panel has that row. Tests that judge
 * requests start recording them before the tap in question and compare whole queries or bodies, so
 * an extra parameter fails them too. Some tests break a request on purpose and then restore it to
 * see the page recover.
 */
import type { Page } from '@playwright/test'
import {
  button,
  chooseInSheet,
  expect,
  inPanel,
  inSheet,
  isAt,
  owner,
  panel,
  partTimer,
  person,
  postsTo,
  queriesTo,
  registerCompany,
  row,
  scrollToEnd,
  tab,
  test,
  toast,
  top,
} from '../app'
import { swipeAndTap } from '../touch'

const pages = '/sub-packages/partner/pages/partner'
const list = `${pages}/partner-list`
const form = `${pages}/partner-update`
const detail = `${pages}/partner-detail`

const cards = (page: Page) => top(page).locator('.c-partner-card')
const card = (page: Page, name: string) => cards(page).filter({ hasText: name })
const tool = (page: Page, name: string) => top(page).locator('.c-list-param').getByRole('button', { name })
const save = (page: Page) => top(page).locator('.page-foot').getByRole('button')

/**
 * Confirms the type sheet without choosing in it, so the partner gets the type that the sheet
 * opens on. The first test sees this as clue_partner_tag_id 1 in the saved body.
 */
async function fillPartner(page: Page, name: string): Promise<void> {
  await isAt(page, form)
  await row(page, '合作类型').tap()
  await inSheet(page, '确定').tap()
  await row(page, '公司名称').locator('input').fill(name)
}

/**
 * Serves the form as well as the filter panel, since both have an 引入人 row. The pick happens on
 * another page, so the last check also waits for the way back and for the name to arrive.
 */
async function pickIntroducer(page: Page, name: string): Promise<void> {
  await row(page, '引入人').tap()
  await isAt(page, '/sub-packages/my/pages/select-contacts')
  await top(page).getByText('销售部').first().tap()
  await person(page, name).tap()
  await button(page, /^确定/).tap()
  await expect(row(page, '引入人')).toContainText(name)
}

test('a new company creates its first partners, edits one and deletes it', async ({
  page,
  server,
  signIn,
}) => {
  // A company of its own starts with no partners, which the empty notice and the exact list at the
  // end depend on.
  await registerCompany(server, '13700000801')
  await signIn('13700000801', list)
  // Recording starts before the empty form is submitted. The single body expected further down
  // therefore also proves that the failed validation sent nothing.
  const saved = postsTo(page, '/partner/addOrUpdate')
  await expect(top(page)).toContainText('还没有合作伙伴')
  await button(page, '新增').tap()
  await isAt(page, form)
  await save(page).tap()
  await expect(toast(page)).toHaveText('校验失败')
  await expect(top(page).getByRole('alert')).toHaveText(['请选择合作类型', '请填写公司名称'])

  await fillPartner(page, '云栖设计')
  await save(page).tap()
  await button(page, '继续新增').tap()
  // 继续新增 stays on the form, so the name of the partner just saved has to be gone before the next
  // one is filled in.
  await expect(row(page, '公司名称').locator('input')).toHaveValue('')
  const blank = { id: '', position: '', user_name: '', wechat: '', phone: '', user_id: 0, remark: '' }
  expect(saved).toEqual([{ ...blank, clue_partner_tag_id: 1, name: '云栖设计' }])

  await fillPartner(page, '远山装饰')
  await save(page).tap()
  await button(page, '跟进伙伴').tap()
  await isAt(page, detail)
  await button(page, /编辑/).tap()
  await row(page, '联系人').locator('input').fill('林远')
  await row(page, '公司名称').locator('input').fill('远山装潢')
  await save(page).tap()
  await expect(toast(page)).toHaveText('编辑成功')
  await isAt(page, detail)
  // One save that changes two fields makes one record: creation and edit give 2, and the edit's
  // text names both fields.
  await tab(page, '操作记录(2)').tap()
  await expect(top(page).locator('.c-time-line')).toContainText('修改了公司名称、联系人')

  await button(page, /编辑/).tap()
  await button(page, '删除').tap()
  await button(page, '确认删除').tap()
  await isAt(page, list)
  await expect(cards(page).getByRole('heading')).toHaveText(['云栖设计'])
})

test('the lead form gets the partner that was created from it, saved once', async ({ page, signIn }) => {
  const leadForm = '/sub-packages/clues/pages/clues/clues-new'
  await signIn(owner, `${leadForm}?type=1`)
  await chooseInSheet(page, '来源', '合作伙伴')
  await button(page, '新增合作伙伴').tap()
  await fillPartner(page, '一念设计')

  const saved = postsTo(page, '/partner/addOrUpdate')
  // The request is held here until the button is disabled, so the check falls within the saving
  // itself. If the button stayed enabled, the request would never go on and the test would fail.
  await page.route('**/partner/addOrUpdate', async route => {
    await expect(save(page)).toBeDisabled()
    await route.continue()
  })
  // The second click comes without waiting for the first save, and the count of requests below
  // shows whether it sent another.
  await save(page).dblclick()
  await isAt(page, leadForm)
  await expect(top(page)).toContainText('一念设计（设计师）')
  expect(saved).toHaveLength(1)
})

test('a partner that could not be read is not offered for saving', async ({ page, signIn }) => {
  // Only the reading of the partner fails; the page itself opens. The button must then be absent,
  // not just disabled, until 重新加载 has brought the data.
  await page.route('**/partner/detail*', route => route.abort())
  await signIn(owner, `${form}?id=1`)
  await expect(top(page)).toContainText('网络连接不上')
  await expect(save(page)).toHaveCount(0)
  await page.unroute('**/partner/detail*')
  await button(page, '重新加载').tap()
  await expect(row(page, '公司名称').locator('input')).toHaveValue('木言设计工作室')
  await expect(top(page).locator('textarea')).toHaveValue(/^主做大平层/)
})

test('the list asks only for what was confirmed in its panels', async ({ page, signIn }) => {
  await signIn(owner, list)
  // Waiting for the first ten cards keeps the list's opening query out of the recording that
  // starts next.
  await expect(cards(page)).toHaveCount(10)
  const asked = queriesTo(page, '/partner/getPageList')
  const first = { page: '1', size: '10', sort_type: '1' }
  // Polls, because a query leaves some time after the tap that causes it.
  const lastAsked = () => expect.poll(() => asked.at(-1))

  await tool(page, '标签').tap()
  await inPanel(page, '工长').tap()
  await inPanel(page, '设计师').tap()
  // A tap outside the panel closes it without confirming. The next page is then asked for with
  // page 2 and no tags, although two were marked.
  await page.touchscreen.tap(195, 700)
  await expect(panel(page)).toBeHidden()
  await scrollToEnd(page)
  await lastAsked().toEqual({ ...first, page: '2' })

  // The marks have outlived the closing: confirming without choosing again sends both tags as
  // '1,4', and starts again from page 1.
  await tool(page, '标签').tap()
  await inPanel(page, '确定').tap()
  await lastAsked().toEqual({ ...first, clue_partner_tag_ids: '1,4' })

  await tool(page, '筛选').tap()
  await pickIntroducer(page, '赵三')
  await row(page, '更新时间').tap()
  await inSheet(page, '上一年度').tap()
  await inSheet(page, '确定').tap()
  await panel(page).locator('footer').getByRole('button', { name: '确定' }).tap()
  // Each confirmed panel adds to the query and leaves the others' values alone: the tags stay
  // while the introducer becomes user_id 15 and the period time_type 12.
  const narrowed = { ...first, clue_partner_tag_ids: '1,4', user_id: '15', time_type: '12' }
  await lastAsked().toEqual(narrowed)

  await tool(page, '排序').tap()
  await inPanel(page, '创建时间升序').tap()
  await lastAsked().toEqual({ ...narrowed, sort_type: '6' })

  await tool(page, '筛选').tap()
  await expect(row(page, '引入人')).toContainText('赵三')
  // Resetting asks at once, without 确定, and drops just what this panel set. user_id and time_type
  // go, while tags and sort order belong to other panels and stay.
  await inPanel(page, '重置').tap()
  await lastAsked().toEqual({ ...first, clue_partner_tag_ids: '1,4', sort_type: '6' })
})

test('the introducer picked for the form stays out of the filter below', async ({ page, signIn }) => {
  await signIn(owner, list)
  await tool(page, '筛选').tap()
  // The panel is opened and confirmed with nothing chosen before the form is used, so the list
  // already has an introducer row that a pick made for the form could reach by mistake.
  await inPanel(page, '确定').tap()
  await button(page, '新增').tap()
  await isAt(page, form)
  await pickIntroducer(page, '李二')
  await button(page, '返回').tap()
  await tool(page, '筛选').tap()
  await expect(row(page, '引入人')).toContainText('请选择')
})

test('cards are pinned, and tell when there is no number to call', async ({ page, signIn }) => {
  await signIn(owner, list)
  const estate = card(page, '春申景城')
  await estate.getByRole('button', { name: '拨打' }).tap()
  await expect(toast(page)).toHaveText('暂未录入电话')
  await isAt(page, list)
  // The second round undoes the first, so the card ends unpinned. The menu's wording depends on
  // the state, hence a different choice in each round.
  for (const [choice, marks] of [
    ['置顶', 1],
    ['取消置顶', 0],
  ] as const) {
    await estate.getByRole('button', { name: '更多' }).tap()
    await button(page, choice).tap()
    await expect(estate.getByRole('img', { name: '已置顶' })).toHaveCount(marks)
  }
})

test('a partner is found, and traced to his leads and customers', async ({ page, signIn }) => {
  await signIn(owner, list)
  await tool(page, '搜索').tap()
  const field = top(page).getByPlaceholder('请输入名称或电话')
  await field.fill('青禾')
  await field.press('Enter')
  await expect(cards(page)).toHaveCount(1)
  await expect(button(page, '更多')).toHaveCount(0)

  // Breaks the customers' list alone, so the detail page still opens and the error has to show
  // within its tab.
  await page.route('**/mall/getList*', route => route.abort())
  // Tapping this text opens the detail page and avoids the buttons that a card also carries.
  await cards(page).getByText('更新于').tap()
  await tab(page, '成交客户').tap()
  await expect(top(page)).toContainText('网络连接不上')
  await page.unroute('**/mall/getList*')
  await button(page, '重新加载').tap()
  await expect(top(page).locator('.c-page-list').first()).toBeVisible()

  await tab(page, '关联线索').tap()
  await top(page).locator('.c-clue-card h3').first().tap()
  await expect(page).toHaveURL(/clues-detail\?id=\d+&listType=8/)
  await button(page, '返回').tap()
  // Coming back from a lead has to return to the tab it was opened from, not to the one the page
  // starts with.
  await isAt(page, detail)
  await expect(tab(page, '关联线索')).toHaveAttribute('aria-selected', 'true')
})

test('leads that the badge counts and the user may not read are accounted for', async ({ page, signIn }) => {
  await signIn(partTimer, list)
  await card(page, '青禾空间设计').getByText('更新于').tap()
  await expect(button(page, /编辑/)).toHaveCount(0)
  await tab(page, '关联线索').tap()
  const notice = await top(page)
    .getByText(/有\d+条由同事负责，您没有查看的权限/)
    .innerText()
  // A notice that starts with 有3条 gives '3', and the badge must then be named exactly 绑定线索3;
  // without exact, 绑定线索30 would pass as well.
  const count = /\d+/.exec(notice)![0]
  await expect(top(page).getByRole('img', { name: `绑定线索${count}`, exact: true })).toBeVisible()
})

test('own tags are added, renamed and deleted', async ({ page, signIn }) => {
  await signIn(owner, list)
  await top(page).locator('.page-foot').getByText('设置').tap()
  await button(page, '标签管理').tap()
  // The opening bracket marks the end of the name, so a longer name that merely begins the same
  // doesn't match. The locator goes by name, so after renaming it has to be asked for again.
  const tag = (name: string) => top(page).locator('.c-swipe-row', { hasText: `${name}（` })
  const saveName = async (name: string) => {
    await top(page).getByPlaceholder('请输入标签名称').fill(name)
    await button(page, '确认').tap()
  }

  await button(page, '添加标签').tap()
  await saveName('设计师')
  // The refusal leaves the input open, which is why the next name is entered without tapping 添加标签
  // again.
  await expect(toast(page)).toHaveText('已有同名的系统标签')
  await saveName('中介')
  await expect(tag('中介')).toContainText('（0）无')
  await swipeAndTap(tag('中介'), '编辑')
  await saveName('房产经纪')
  await swipeAndTap(tag('房产经纪'), '删除')
  await expect(tag('房产经纪')).toHaveCount(0)

  await tag('物业').tap()
  await expect(top(page).getByRole('heading', { name: '物业（2）' })).toBeVisible()
  await expect(top(page).locator('.c-yield-row')).toHaveCount(2)
})

test('without the right there is no way to the settings, and the server refuses', async ({
  page,
  signIn,
}) => {
  await signIn(partTimer, list)
  // The whole text of the foot is compared, so a settings entry beside 首页 would fail this.
  await expect(top(page).locator('.page-foot')).toHaveText('首页')
  // Goes round the missing entry by address. The page opens and takes a name, and the refusal
  // comes on saving.
  await page.goto(`/#${pages}/partner-tag`)
  await button(page, '添加标签').tap()
  await top(page).getByPlaceholder('请输入标签名称').fill('私设')
  await button(page, '确认').tap()
  await expect(toast(page)).toContainText('权限')
})
