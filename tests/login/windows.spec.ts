/*
 * Checks what a window does after a second one has changed the user or the company behind its
 * back. `signIn` prepares `page`, `other` is opened in the same context and makes the change, and
 * then the first window acts again. It must offer to reopen instead of going on, and reopening
 * leads to the workbench or, with nobody signed in, to the sign-in page. Where `callsOf` listens,
 * the stale window must not have asked the business API.
 */
import type { Page } from '@playwright/test'
import {
  button,
  expect,
  inDialog,
  isAt,
  leaveAndReturn,
  owner,
  partTimer,
  row,
  salesman,
  signInOn,
  test,
  top,
} from '../app'

// The pages of one browser are windows of one phone: they share what it keeps.

/** What the app asks the business API from now on. */
function callsOf(page: Page): string[] {
  // The list is returned while still empty and grows as requests leave, so it has to be created
  // just before the action and read after it.
  const calls: string[] = []
  page.on('request', request => {
    const { pathname } = new URL(request.url())
    // Scripts and pictures don't count, and the query is dropped: `/manage/x?id=1` is kept as
    // `/manage/x`.
    if (/^\/(account|manage|framework)\//.test(pathname)) calls.push(pathname)
  })
  return calls
}

test('who comes back to a window finds the user whom another one has signed in', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(salesman, '/pages/index/my')
  await button(page, '通讯录').tap()
  await button(page, '返回').tap()
  await expect(top(page)).toContainText('李二')
  const other = await page.context().newPage()
  await signInOn(other, server.url, partTimer)
  const calls = callsOf(page)
  await leaveAndReturn(page)
  await expect(page.getByRole('dialog')).toContainText('另一个窗口')
  // The question has to come before any call, as the page still shows one user while the shared
  // storage belongs to another.
  expect(calls).toEqual([])

  await inDialog(page, '重新打开').tap()
  await isAt(page, '/pages/index/workbench')
  await button(page, '我的').tap()
  await expect(top(page)).toContainText('赵三')
  // Reopening the first window must not have disturbed the second one.
  await other.reload()
  await button(other, '我的').tap()
  await expect(top(other)).toContainText('赵三')
})

test('a form of one company is not saved into another that was entered elsewhere', async ({
  page,
  signIn,
}) => {
  // Collects uncaught exceptions, since a save that is broken off could fail without a visible
  // sign.
  const errors: Error[] = []
  page.on('pageerror', error => errors.push(error))
  await signIn(owner, '/sub-packages/partner/pages/partner/partner-list')
  await button(page, '新增').tap()
  await row(page, '公司名称').locator('input').fill('云栖设计')
  await row(page, '合作类型').tap()
  await top(page).locator('.c-sheet:visible').getByRole('button', { name: '确定' }).tap()

  const other = await page.context().newPage()
  // No sign-in is needed here: the new window finds the owner in the shared storage.
  await other.goto('/#/sub-packages/my/pages/setting/change-company')
  await top(other).getByText('示范门店').tap()
  await expect(top(other).getByRole('heading', { name: '示范门店' })).toBeVisible()

  const calls = callsOf(page)
  await top(page).locator('.page-foot').getByRole('button').tap()
  await expect(page.getByRole('dialog')).toContainText('没有提交')
  // Comparing both lists at once shows calls and errors together when the test fails.
  expect([calls, errors]).toEqual([[], []])
  await inDialog(page, '重新打开').tap()
  await expect(top(page).getByRole('heading', { name: '示范门店' })).toBeVisible()
  // Nothing of the former company lies under the workbench.
  await page.goForward()
  await isAt(page, '/pages/index/workbench')
})

test('a window whose user has signed out elsewhere leads to the sign-in page', async ({ page, signIn }) => {
  await signIn(owner)
  await expect(top(page).getByText('常用功能', { exact: true })).toBeVisible()
  const other = await page.context().newPage()
  await other.goto('/#/sub-packages/my/pages/setting/setting')
  await button(other, '退出登录').tap()
  await inDialog(other, '确定').tap()
  await isAt(other, '/sub-packages/login/pages/login')

  const calls = callsOf(page)
  await leaveAndReturn(page)
  await inDialog(page, '重新打开').tap()
  await isAt(page, '/sub-packages/login/pages/login')
  // Checked only after reopening, so the way to the sign-in page must do without business calls
  // too.
  expect(calls).toEqual([])
})

test('who signs out in a window of a former user leaves the present one signed in', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(salesman, '/sub-packages/my/pages/setting/setting')
  const other = await page.context().newPage()
  await signInOn(other, server.url, partTimer)
  // The tap is made in the salesman's window, but the session now belongs to the part-timer and
  // must survive it.
  await button(page, '退出登录').tap()
  await inDialog(page, '确定').tap()
  await inDialog(page, '重新打开').tap()
  await isAt(page, '/pages/index/workbench')
  await button(page, '我的').tap()
  await expect(top(page)).toContainText('赵三')
})
