/*
 * The rules for working hours and for visits are edited here through their forms, and the posted
 * bodies are compared in full with `toEqual`. That catches a field lost or changed by accident as
 * well as a second save. Failed loads, refused values and a user without the right are tried too,
 * since none of them may end in a changed rule.
 */
import type { Page } from '@playwright/test'
import { currentShift } from '../../server/model/clock-rules'
import { brand } from '../../server/seed/organisation'
import {
  button,
  expect,
  inSheet,
  isAt,
  owner,
  postsTo,
  row,
  salesman,
  scrollToEnd,
  sheet,
  test,
  toast,
  toggle,
  top,
} from '../app'
import { sign } from '../clock'
import { swipeAndTap } from '../touch'

const turnHourTo = (page: Page, hour: string) =>
  sheet(page).locator('.van-picker-column').first().getByText(hour).tap()

test('the working hours are saved once and whole, and never before they have loaded', async ({
  page,
  server,
  signIn,
}) => {
  // Read before the form is touched, this is the base of the expected body: fields that were not
  // edited must be sent back as they were.
  const before = currentShift(server.db, brand, server.clock.now())
  const saves = postsTo(page, '/addOrUpdateCommute')
  await signIn(owner, `${sign}/sign-rules`)
  await expect(top(page)).toContainText('时间：周一至周六,09:00~18:00')
  // The request succeeds but its body carries an error code. Without loaded hours there must be no
  // confirming button, or a form with unloaded values could be saved over the real rule.
  await page.route(/config\/commuteDetail/, route => route.fulfill({ json: { code: 1, msg: '请稍后再试' } }))
  await button(page, /^上下班打卡/).tap()
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '确定')).toHaveCount(0)
  await page.unrouteAll()
  await button(page, '重新加载').tap()

  // The week begins as Monday to Saturday. Taking out Wednesday and adding Sunday gives
  // `1,2,4,5,6,0`, with Sunday as 0 at the end.
  await button(page, '三').tap()
  await button(page, '日').tap()
  await button(page, '10:00').tap()
  // 09:00 equals the start of work, and the latest time must be at least a minute after it. The
  // sheet stays open, so the hour can be corrected to 11.
  await turnHourTo(page, '09')
  await inSheet(page, '确定').tap()
  await expect(toast(page)).toHaveText('最晚在上班时间后一分钟打卡')
  await turnHourTo(page, '11')
  await inSheet(page, '确定').tap()
  await expect(sheet(page)).toHaveCount(0)
  await row(page, /^下班/).tap()
  await turnHourTo(page, '19')
  await inSheet(page, '确定').tap()
  await expect(sheet(page)).toHaveCount(0)
  await toggle(page, '休息时间').tap()

  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('更新成功')
  // The button stays disabled after success, so a second tap can't save again before the page
  // closes.
  await expect(button(page, '确定')).toBeDisabled()
  await isAt(page, `${sign}/sign-rules`)
  await expect(top(page)).toContainText('时间：周一至周二,周四至周日,09:00~19:00')
  expect(saves).toEqual([
    {
      ...before,
      select_week: '1,2,4,5,6,0',
      on_work_end_time: '11:00',
      off_work_time: '19:00',
      break_type: 2,
    },
  ])
})

test('the rule of visits keeps its changes while labels are added and renamed', async ({ page, signIn }) => {
  const saves = postsTo(page, '/addOrUpdateOutside')
  const labels = top(page).locator('.c-swipe-row')
  await signIn(owner, `${sign}/sign-rules`)
  await button(page, '外出打卡').tap()
  await toggle(page, '上传图片只能拍照').tap()
  await button(page, /^允许微调距离/).tap()
  await inSheet(page, '300米').tap()

  // The rule's two changes are not saved yet. They have to survive the visit to the labels, as the
  // body compared at the end shows.
  await button(page, '打卡标签').tap()
  await expect(labels).toHaveCount(20)
  await swipeAndTap(labels.first(), '编辑')
  await top(page).getByPlaceholder('请输入').fill('')
  await button(page, '确认').tap()
  await expect(toast(page)).toHaveText('请填写标签名字')
  await top(page).getByPlaceholder('请输入').fill('老客回访')
  await button(page, '确认').tap()
  await expect(labels.first()).toContainText(/老客回访\(\d+\)/)
  await button(page, '添加标签').tap()
  await top(page).getByPlaceholder('请输入').fill('展会')
  await button(page, '确认').tap()
  await expect(toast(page)).toHaveText('添加标签成功')
  // The list starts with 20 rows and loads more on scrolling, so it is scrolled again on each poll
  // until all 46 are there.
  await expect.poll(() => scrollToEnd(page).then(() => labels.count())).toBe(46)

  await button(page, '返回').tap()
  await button(page, '确定').tap()
  await isAt(page, `${sign}/sign-rules`)
  expect(saves).toEqual([
    { distance: 4, is_upload_image: 1, is_take_image: 1, is_sync_clue: 1, is_sync_client: 1 },
  ])
})

test('a salesman who finds the rule’s address can’t change it', async ({ page, signIn }) => {
  await signIn(salesman, `${sign}/edit-outrules`)
  await toggle(page, '打卡时必须上传图片').tap()
  await button(page, '确定').tap()
  await expect(toast(page)).toContainText('权限')
  // After a refusal the button can be used again, unlike after a successful save.
  await expect(button(page, '确定')).toBeEnabled()
})
