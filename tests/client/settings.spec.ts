/*
 * Works through the pages where a company sets its approval switches, customer tags, follow-up
 * tags and the condition tags that cover a range of amounts. The tests use dialogs, toggles and
 * swiped rows as a user would, and in the switch test `call` reads and changes the same settings
 * on the server behind the page's back. Some tests let a save reach the server and then cut off
 * the reply, to see whether the page finds out what was stored. Where a test needs a company
 * without condition tags, it registers one first.
 */
import type { Page } from '@playwright/test'
import type { CustomerConfig } from '../../src/store/records/customers'
import {
  button,
  call,
  expect,
  holdBack,
  isAt,
  owner,
  postsTo,
  registerCompany,
  salesman,
  scrollToEnd,
  signedIn,
  swipeRow,
  test,
  toast,
  toggle,
  top,
} from '../app'
import { swipeAndTap } from '../touch'

const pages = '/sub-packages/client/pages/client'
const conditionPage = `${pages}/client-more?type=条件标签`

const dialog = (page: Page) => top(page).getByRole('dialog')
const confirm = (page: Page) => dialog(page).getByRole('button', { name: '确认' }).tap()
/**
 * Answers the question that follows a delete. It looks in the whole page for 确定, whereas `confirm`
 * looks in the dialog of the top page for 确认.
 */
const agree = (page: Page) => page.getByRole('button', { name: '确定', exact: true }).click()

/**
 * Only for saves that are meant to succeed, since it waits for the dialog to close. A test that
 * expects a refusal calls `confirm` itself.
 */
async function saveName(page: Page, name: string): Promise<void> {
  await dialog(page).getByRole('textbox').fill(name)
  await confirm(page)
  await expect(dialog(page)).toBeHidden()
}

test('an approval switch waits for the settings, and sets what the user sees', async ({
  page,
  server,
  signIn,
}) => {
  // Without the delay the settings could arrive before the disabled state has been looked at.
  const release = await holdBack(page, /customer\/config\/detail/)
  await signIn(owner, `${pages}/client-list`)
  await top(page).getByText('规则', { exact: true }).tap()
  const contracts = toggle(page, '合同是否审批')
  await expect(contracts).toHaveClass(/disabled/)
  release()
  await expect(contracts).toBeChecked()

  await contracts.tap()
  await expect(contracts).not.toBeChecked()
  await expect(contracts).not.toHaveClass(/disabled/)
  // The other switch has to keep its value when its neighbour is saved.
  await expect(toggle(page, '回款是否审批')).toBeChecked()

  // The server only turns a setting over: somebody else has done that already.
  const { token } = await signedIn(server.url, owner)
  await call(server.url, '/manage/customer/config/addOrUpdate', token, { option: 1 })
  const stored = () => call<CustomerConfig>(server.url, '/manage/customer/config/detail', token)
  // The page still shows off while the server already holds on. The user's tap means on, so the
  // stored value must end as 1; simply turning it over would make it 0.
  await contracts.tap()
  // The switch is released when the save is over, so this wait has to come before the stored value
  // is read.
  await expect(contracts).not.toHaveClass(/disabled/)
  await expect(contracts).toBeChecked()
  expect(await stored()).toMatchObject({ is_contract_approve: 1 })

  // `route.fetch` lets the server carry out the save, and the abort then hides its answer. The
  // stored value goes from 1 to 0, and despite the error the switch must end up off.
  await page.route(/config\/addOrUpdate/, route => route.fetch().then(() => route.abort()))
  await contracts.tap()
  await expect(toast(page)).toContainText('网络错误')
  await expect(contracts).not.toHaveClass(/disabled/)
  await expect(contracts).not.toBeChecked()
  expect(await stored()).toMatchObject({ is_contract_approve: 0 })
})

test('a salesman is not led to the rules, and what he turns there goes back', async ({ page, signIn }) => {
  await signIn(salesman, `${pages}/client-list`)
  await expect(top(page).getByText('统计', { exact: true })).toBeVisible()
  await expect(top(page).getByText('规则', { exact: true })).toHaveCount(0)

  // The page is opened by its address, since the list shows him no link to it. He may look, but
  // the server refuses the change and the switch has to return to on.
  await signIn(salesman, `${pages}/client-rule`)
  const collections = toggle(page, '回款是否审批')
  await expect(collections).toBeChecked()
  await collections.tap()
  await expect(toast(page)).toContainText('权限')
  await expect(collections).toBeChecked()
})

test('customer tags and their groups are added, renamed and deleted', async ({ page, signIn }) => {
  await signIn(owner, `${pages}/client-rule`)
  await button(page, '客户标签').tap()
  await button(page, '新建标签组').tap()
  await confirm(page)
  // The refusal leaves the dialog open, which is why `saveName` can fill it without opening it
  // again.
  await expect(toast(page)).toHaveText('名称不能为空！')
  await saveName(page, '风格')

  // Found by a text that is also part of the later name 装修风格, so the same locator still works
  // after the group has been renamed.
  const group = top(page).locator('.c-form-card', { hasText: '风格' })
  await group.getByRole('button', { name: '添加标签' }).tap()
  await saveName(page, '原木')
  await expect(group.locator('.c-name-row')).toHaveText('原木(0)---')
  await group.getByRole('button', { name: '编辑标签组' }).tap()
  await saveName(page, '装修风格')
  await expect(group.getByRole('heading')).toHaveText('装修风格')

  await scrollToEnd(page)
  await swipeAndTap(swipeRow(page, '原木'), '编辑')
  await saveName(page, '奶油')
  await swipeAndTap(swipeRow(page, '奶油'), '删除')
  await agree(page)
  await expect(group.locator('.c-name-row')).toHaveCount(0)
})

test('follow-up tags are renamed, added and deleted', async ({ page, signIn }) => {
  await signIn(owner, `${pages}/client-rule`)
  await button(page, '客户跟进标签').tap()
  await swipeAndTap(swipeRow(page, '上门量房'), '编辑')
  await saveName(page, '上门复尺')
  // The button bears the same label as on the page of tag groups, but here it adds a single tag.
  await button(page, '新建标签组').tap()
  // The dialog was last used for renaming, and the old name must not be left in it.
  await expect(dialog(page).getByRole('textbox')).toBeEmpty()
  await saveName(page, '送样')
  await swipeAndTap(swipeRow(page, '送样'), '删除')
  await agree(page)
  // The renamed tag keeps its third place, and the one added and deleted leaves no trace.
  await expect(top(page).locator('.c-name-row .name')).toHaveText([
    '电话沟通',
    '到店',
    '上门复尺',
    '售后回访',
  ])
})

test('a tag with a "#" in its name lists its own customers, page by page', async ({ page, signIn }) => {
  // Only the reply is changed, in the first place where the name occurs; the server keeps its own
  // name. In a hash address a bare "#" or a cut name would lead to the wrong tag.
  await page.route(/conditionTag\/getList/, async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace('中单', 'A#B') })
  })
  await signIn(owner, conditionPage)
  const count = await swipeRow(page, 'A#B').locator('.count').innerText()
  await swipeRow(page, 'A#B').tap()
  await isAt(page, `${pages}/edit-tag`)
  await expect(top(page)).toContainText('A#B')
  await expect(top(page).getByRole('heading', { name: `关联客户${count}` })).toBeVisible()
  await expect(top(page).locator('.c-page-list')).toHaveCount(10)
  await scrollToEnd(page)
  // `nth` counts from 0, so this is the eleventh customer, the first of the second page.
  await expect(top(page).locator('.c-page-list').nth(10)).toBeAttached()
})

test('condition tags are edited only once they are there', async ({ page, signIn }) => {
  const saves = postsTo(page, '/conditionTag/addOrUpdate')
  const edit = button(page, '编辑条件标签')
  // With `times: 1` only the first load fails, and the retry goes through without lifting the
  // route.
  await page.route(/conditionTag\/getList/, route => route.abort(), { times: 1 })
  await signIn(owner, conditionPage)
  await expect(button(page, '重新加载')).toBeVisible()
  // A save sends the complete list of tags, so editing before the list is known could replace tags
  // that the user never saw.
  await expect(edit).toBeDisabled()
  await button(page, '重新加载').tap()

  await edit.tap()
  await button(page, '删除区间').first().tap()
  // The cancelled deletion must be forgotten: the first range is there again when the dialog opens
  // next, and only the last one goes.
  await button(page, '取消').tap()
  await edit.tap()
  await button(page, '删除区间').last().tap()
  await confirm(page)
  await expect(top(page).locator('.c-name-row .name')).toHaveText(['小单', '中单'])
  // One save with one array: the tags that remain, the known one with its id and its upper price
  // as a number.
  expect(saves).toMatchObject([[{ id: expect.any(Number), end_price: 9999.99 }, { name: '中单' }]])
})

test('a condition tag whose save got no answer is not dropped by the next save', async ({
  page,
  server,
  signIn,
}) => {
  await registerCompany(server, '13900009118')
  await signIn('13900009118', conditionPage)
  await button(page, '设置金额区间').tap()
  await button(page, '增加区间').tap()
  await dialog(page).getByPlaceholder('最大值').fill('500')
  await page.route(/conditionTag\/addOrUpdate/, route => route.fetch().then(() => route.abort()))
  await confirm(page)
  await expect(toast(page)).toContainText('网络错误')
  await button(page, '取消').tap()
  await expect(dialog(page)).toBeHidden()
  await button(page, '编辑条件标签').tap()
  // The server has stored the range although the reply was lost. The dialog has to show it, as the
  // next save sends all ranges and would drop one missing here.
  await expect(dialog(page).getByPlaceholder('最大值')).toHaveValue('500.00')
})

test('a store that has just registered makes its first condition tag', async ({ page, server, signIn }) => {
  await registerCompany(server, '13900009117')
  await signIn('13900009117', conditionPage)
  await button(page, '设置金额区间').tap()
  await button(page, '增加区间').tap()
  await expect(button(page, '删除区间')).toBeDisabled()
  await dialog(page).getByPlaceholder('最小值').fill('900')
  // Equal bounds of 900 make no range, so this is refused and the dialog stays open for the
  // correction.
  await dialog(page).getByPlaceholder('最大值').fill('900')
  await confirm(page)
  await expect(toast(page)).toHaveText('金额区间不正确!')

  await dialog(page).getByPlaceholder('最大值').fill('10,000')
  await confirm(page)
  await swipeRow(page, '自定义条件标签').tap()
  await expect(top(page)).toContainText('还没有客户带这个标签')
})
