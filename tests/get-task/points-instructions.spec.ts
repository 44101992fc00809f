/*
 * Drives the instruction pages through a browser: staff receive instructions and hand in a record,
 * an owner words his own, a refused assignment keeps its choice, and a record filter is marked and
 * reset. The tests share nothing but the page addresses built from the constants at the top. Each
 * signs in on its own starting page, acts by touch or click, and then checks toasts, rows, or the
 * posts that were captured.
 */
import {
  button,
  choosePictureWith,
  chosenChips,
  expect,
  inDialog,
  isAt,
  leader,
  owner,
  partTimer,
  person,
  postsTo,
  registerCompany,
  scrollToEnd,
  tab,
  test,
  toast,
  top,
} from '../app'
import { standAt } from '../clock'
import { swipeAndTap } from '../touch'

const pages = '/sub-packages/get-task/pages'
const home = `${pages}/all-functions`

test('staff receive instructions, and record one with a picture and a place', async ({ page, signIn }) => {
  await standAt(page, 0)
  await signIn(partTimer, home)
  await tab(page, '指令任务').tap()
  const cards = top(page).locator('.instruction-card')
  // An array here may match a subset of the cards in this order, so further cards do not fail it;
  // the exact number follows after scrolling.
  await expect(cards).toContainText(['20%', '30%', '30%'])
  await scrollToEnd(page)
  await expect(cards).toHaveCount(4)

  await button(page, '领取指令').click()
  for (const name of ['新品色卡上墙', '小区扫楼拍照', '门店陈列拍照'])
    await top(page).getByRole('checkbox', { name }).click()
  await button(page, '移除小区扫楼拍照').tap()
  // An exact comparison in order: three were ticked, the second was removed, and the later choice
  // stands first.
  await expect(chosenChips(page)).toHaveText(['门店陈列拍照', '新品色卡上墙'])
  await button(page, '清空').tap()
  // The label carries the number chosen, so finding this button also proves that 清空 brought it
  // down to 0.
  await button(page, '确定 · 0').tap()
  await inDialog(page, '确定').tap()
  await expect(toast(page)).toHaveText('领取成功')
  await isAt(page, home)

  // Evaluated anew at each use, so the same locator also counts attachments on the blank record
  // opened at the end.
  const files = top(page).getByRole('button', { name: /^附件/ })
  await choosePictureWith(button(page, '去完成').first())
  await expect(files).toHaveCount(1)
  await top(page).getByPlaceholder('#互动').fill('色卡已上墙')
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('请进行定位')
  await button(page, '你在哪里').tap()
  await page.getByRole('dialog', { name: '选择位置' }).getByRole('button', { name: '确定' }).tap()
  // The character after the label may be neither white space nor 定, so the bare label does not
  // pass.
  await expect(button(page, /^你在哪里\s*[^定\s]/)).toBeVisible()
  await button(page, '添加图片或视频').tap()
  await choosePictureWith(button(page, '图片'))
  await expect(files).toHaveCount(2)
  await button(page, '删除附件1').tap()
  await expect(files).toHaveCount(1)
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('提交成功')
  await isAt(page, home)

  // Changing the hash moves on without a reload, so attachments left in memory from the submitted
  // record would show up here.
  await page.evaluate(path => (location.hash = path), `${pages}/add-record`)
  await expect(button(page, '添加图片或视频')).toBeVisible()
  await expect(files).toHaveCount(0)
})

test('the owner of a new company words his own instructions', async ({ page, server, signIn }) => {
  const input = page.getByPlaceholder('指令名称')
  const rows = top(page).locator('.c-swipe-row')
  await registerCompany(server, '13900001683')
  await signIn('13900001683', `${home}?headTabVal=1`)
  await top(page).locator('.page-foot').getByText('发送指令').tap()
  await button(page, '再次发送').first().tap()
  await button(page, /^选择指令\s*市场/).tap()
  await expect(top(page).getByText('暂无指令')).toBeVisible()
  await button(page, '管理指令').tap()
  await expect(button(page, /^确定/)).toHaveCount(0)

  await button(page, '新建指令').tap()
  await input.fill('橱窗换新')
  await inDialog(page, '确定').tap()
  await expect(rows.last()).toContainText('橱窗换新')
  await swipeAndTap(rows.last(), '编辑')
  await expect(input).toHaveValue('橱窗换新')
  await input.fill('橱窗清洁')
  await inDialog(page, '确定').tap()
  await expect(rows.last()).toContainText('橱窗清洁')
  // An edit that added a row instead of renaming the last one would make seven.
  await expect(rows).toHaveCount(6)
})

test('a range that the server refuses stays chosen', async ({ page, signIn }) => {
  const assignments = postsTo(page, '/clue/index/assign')
  await signIn(owner, `${pages}/send-task`)
  await button(page, /^选择指令范围/).tap()
  await top(page).getByPlaceholder('员工名').fill('赵三')
  await page.keyboard.press('Enter')
  await person(page, '赵三').click()
  await button(page, '确定 · 1').tap()
  await expect(toast(page)).toHaveText('没有指定要指派的线索')
  // Exact equality also proves that a single post was sent.
  expect(assignments).toEqual([{ assign_type: 3, obj_id: 15 }])
  await expect(chosenChips(page)).toHaveText(['赵三'])
})

test('the summary leads to the records, whose filters keep their marks', async ({ page, signIn }) => {
  const marked = top(page).locator('.c-tagnav').first().locator('.active')
  await signIn(leader, `${pages}/task-data`)
  await expect(top(page).getByText('完成率：')).toHaveText(['完成率：0%', '完成率：3%'])
  await button(page, '数据明细').tap()
  await button(page, '指令来源').tap()
  await button(page, '确定').tap()
  await expect(marked).toHaveText('指令来源')
  await expect(button(page, '确定')).toBeHidden()
  await marked.tap()
  await button(page, '重置').tap()
  // The locator matches active entries only, so zero means that 重置 took the mark away.
  await expect(marked).toHaveCount(0)
})
