/*
 * Checks the pages where an owner sets how many points tasks earn, from which day, and for which
 * groupings of staff. Much of it concerns saves that go wrong: requests are refused, held back or
 * cut off on their way, and the tests then look at what the form keeps and what the server has
 * stored. Page and server get the same fixed time before each test, which makes the expected
 * effective date a constant. Some tests also change data by direct calls, to act as a second user
 * or to prepare a grouping.
 */
import type { Page } from '@playwright/test'
import {
  button,
  call,
  expect,
  field,
  holdBack,
  inSheet,
  isAt,
  owner,
  partTimer,
  person,
  postsTo,
  registerCompany,
  row,
  sheet,
  signedIn,
  test,
  toast,
  toggle,
  top,
} from '../app'
import { firstDay } from '../production-day'
import { setTime } from '../time'

const pages = '/sub-packages/get-task/pages'

const card = (page: Page, name: string) => top(page).locator('.setting-card', { hasText: name })
/**
 * Limited to visible dialogs, so one that stays in the page but is hidden does not count.
 */
const dialog = (page: Page) => top(page).locator('.c-bare-dialog:visible')
/**
 * Without exact, the name would also match a checkbox whose longer name contains it.
 */
const tick = (page: Page, name: string) => top(page).getByRole('checkbox', { name, exact: true })
/**
 * Answers one matching request with an error code in place of the server, which never sees it. The
 * next such request goes through, so a test can refuse once and then simply repeat the tap.
 */
const refuse = (page: Page, path: RegExp) =>
  page.route(path, route => route.fulfill({ json: { code: 1, msg: '请稍后再试' } }), { times: 1 })

// Later than every demonstration row, and at the turn of a month.
const year = new Date().getFullYear() + 1
const now = new Date(`${year}-03-31T10:00:00+08:00`)
const tomorrow = `${year}-04-01`
test.beforeEach(({ page, server }) => setTime(page, server, now))

test('a basic task gets other points from tomorrow on, and a refused switch goes back', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(owner, `${pages}/task-rule`)
  await button(page, '积分设置').tap()
  await card(page, '新增线索').getByText('新增线索').tap()
  await expect(dialog(page).locator('.label')).toHaveText(['创建人', '协作人', '生效日期'])
  await field(page, '创建人').fill('18')
  await row(page, '生效日期').tap()
  await inSheet(page, '确定').tap()
  await expect(sheet(page)).toHaveCount(0)
  // Meanwhile somebody else changes what collaborators earn.
  const { token } = await signedIn(server.url, owner)
  // The other user sets the creator's points to 1 and the collaborators' to 9 while the dialog is
  // open with 18 typed. The card must end up with 18 and 9: a form that sent back the collaborator
  // points it had loaded would undo the other change.
  const others = { founder_integral: 1, follower_integral: 0, collaborator_integral: 9 }
  await call(server.url, '/manage/integral/setting/update', token, { integral_setting_id: 2, ...others })
  await dialog(page).getByRole('button', { name: '确定' }).tap()
  await expect(card(page, '新增线索')).toContainText(/创建人：18积分\/次.*协作人：9积分\/次/)
  await expect(card(page, '新增线索')).toContainText(`最新生效日期：${tomorrow}`)

  await card(page, '新增线索').getByText('修改记录').tap()
  await expect(dialog(page)).toContainText('新增线索修改记录')
  await expect(dialog(page).locator('article').first()).toContainText('创建人:18积分')
  await button(page, '关闭').tap()

  await refuse(page, /updateStatus/)
  await toggle(page, '扫楼').tap()
  await expect(toast(page)).toHaveText('请稍后再试')
  // The tap has already moved the switch, so it must return to on once the refusal is there.
  await expect(toggle(page, '扫楼')).toBeChecked()
  await toggle(page, '扫楼').tap()
  await expect(toast(page)).toHaveText('任务更新成功')
  // After a reload the switch shows what the server stored and not what the page remembers.
  await page.reload()
  await expect(toggle(page, '扫楼')).not.toBeChecked()
})

test("a refused change keeps what was typed, and a log never shows another task's changes", async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${pages}/cue-status-task`)
  await card(page, '跟进至').first().locator('.edit').tap()
  await field(page, '跟进人').fill('77')
  await refuse(page, /setting\/update$/)
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('请稍后再试')
  // Nothing is typed again between the two taps, so the 77 saved now must have survived the
  // refusal.
  await button(page, '确定').tap()
  await expect(card(page, '跟进至').first()).toContainText('跟进人：77/次')

  await button(page, '修改记录').first().tap()
  await expect(dialog(page).locator('article').first()).toContainText('跟进人：77')
  await dialog(page).getByRole('button', { name: '关闭' }).tap()
  await expect(dialog(page)).toHaveCount(0)
  // The log of the second task is held back, so its dialog is seen before any rows of its own
  // arrive. Rows found at that moment could only be left over from the first task's log.
  await holdBack(page, /logList/)
  await button(page, '修改记录').nth(1).tap()
  await expect(dialog(page)).toContainText('修改记录')
  await expect(dialog(page).locator('article')).toHaveCount(0)
})

test('a condition on amounts is added once, changed and deleted', async ({ page, signIn }) => {
  await signIn(owner, `${pages}/contract-amount`)
  const saves = postsTo(page, '/conditionUpdate')
  const upper = top(page).getByLabel('金额要求上限')
  await button(page, '添加条件签单').tap()
  await upper.fill('9')
  // A dispatched click skips the checks that tap makes, such as whether the button is visible and
  // not covered. With the only tier gone, saving has to be refused.
  await button(page, '删除这一档').dispatchEvent('click')
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('请添加并填写任务要求')

  await button(page, '添加').tap()
  await upper.fill('8000')
  await field(page, '创建人').fill('6')
  await expect(upper).toHaveValue('8,000')
  // The request is passed on to the server and its reply is then thrown away. The condition is
  // therefore stored while the page sees a network error, and cannot know which of the two
  // happened.
  await page.route(/conditionUpdate/, route => route.fetch().then(() => route.abort()), { times: 1 })
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  // A changed amount after the lost reply is no plain repetition: 8000 is already stored, so 8500
  // must be reported as not saved instead of being added as a second condition.
  await upper.fill('8500')
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('上次提交的内容已保存，这次的修改没有保存，请返回查看')
  // Back at the stored amount, the same save counts as the first one having succeeded.
  await upper.fill('8000')
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('添加成功')
  // The button stays disabled after the success, so no further tap can add the condition again
  // before the page is left.
  await expect(button(page, '确定')).toBeDisabled()
  await isAt(page, `${pages}/contract-amount`)
  // The first post carries plain numbers although the field shows 8,000, and a lower limit left
  // empty goes out as 0.
  expect(saves[0]).toMatchObject({ id: 0, type: 2, effective_time: tomorrow, data: [{ min: 0, max: 8000 }] })

  await top(page).getByText('0.00 - 8,000.00 元').tap()
  await upper.fill('9000.5')
  await button(page, '确定').tap()
  await top(page).getByText('0.00 - 9,000.50 元').tap()
  await button(page, '删除').tap()
  await button(page, '确认').tap()
  await isAt(page, `${pages}/contract-amount`)
  await expect(card(page, '9,000.50')).toHaveCount(0)
})

test('a new company sets its first condition on days and its first grouping', async ({
  page,
  server,
  signIn,
}) => {
  await registerCompany(server, '13900001601')
  await firstDay(page)
  await signIn('13900001601', `${pages}/task-rule`)
  await button(page, '线索跟进状态积分设置').tap()
  await button(page, '添加条件任务').tap()
  for (const task of ['新增线索', '跟进线索']) {
    await button(page, '确定').tap()
    await expect(toast(page)).toHaveText('请选择任务')
    // Takes the first slot that still reads 选择任务, so the second round fills the second slot.
    // Before that, its tap on 确定 shows that one task is not enough.
    await button(page, '选择任务').first().tap()
    await sheet(page).getByText(task).dispatchEvent('click')
    await inSheet(page, '确定').tap()
    // The sheet has to be gone before the next round, or its 确定 could be taken for the one on the
    // page.
    await expect(sheet(page)).toHaveCount(0)
  }
  await top(page).getByLabel('完成时间上限').fill('3')
  await button(page, '确定').tap()
  await expect(card(page, '新增线索-跟进线索')).toContainText('0 - 3天')

  await button(page, '返回').tap()
  await button(page, '人员设置').tap()
  await button(page, '添加任务分组').tap()
  await field(page, '分组名称').fill('售后组')
  await row(page, '初始任务').tap()
  // Ticking the module chooses its tasks together. Once one of them is removed the module may no
  // longer appear ticked, and two tasks remain.
  await tick(page, '服务模块').tap()
  await button(page, '移除完成交付').tap()
  await expect(tick(page, '服务模块')).not.toBeChecked()
  await button(page, '确定 · 2').tap()
  await expect(row(page, '初始任务')).toContainText('已选2个任务')
  await button(page, '确定').tap()

  await button(page, /售后组.*2种任务，0个成员/).tap()
  await isAt(page, `${pages}/add-drouping`)
  await button(page, '删除').tap()
  await button(page, '确认').tap()
  // An array with one entry demands exactly one row, so the deleted grouping is gone and the daily
  // one is left.
  await expect(top(page).locator('.c-name-row')).toHaveText([/全员日常任务/])
})

test('a grouping is saved only once it has loaded, and keeps its members at every visit to the picker', async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${pages}/people-setting`)
  await button(page, '删除').first().dispatchEvent('click')
  await expect(toast(page)).toHaveText('该任务分组含有成员，请先取消人员后再删除')
  // The same text is expected again further down; waiting here keeps this toast from passing for
  // the later one.
  await expect(toast(page)).toBeHidden()
  await refuse(page, /staffSetting\/detail/)
  await button(page, /销售一线/).tap()
  await expect(button(page, '重新加载')).toBeVisible()
  // A grouping that failed to load must offer no save, since saving an empty form could overwrite
  // its stored members.
  await expect(button(page, '确定')).toHaveCount(0)
  await button(page, '重新加载').tap()
  await button(page, '删除').tap()
  await expect(toast(page)).toHaveText('该任务分组含有成员，请先取消人员后再删除')

  await row(page, '适应范围').tap()
  await button(page, '移除赵三').tap()
  await button(page, '确定 · 4').tap()
  await expect(row(page, '适应范围')).not.toContainText('赵三')
  await row(page, '适应范围').tap()
  await top(page).getByPlaceholder('员工名').fill('赵三')
  await page.keyboard.press('Enter')
  await person(page, '赵三').tap()
  // The count covers departments and people alike: one department and four people make 5, one less
  // while 赵三 is out.
  await button(page, '确定 · 5').tap()

  const saves = postsTo(page, '/staffSetting/addOrUpdate')
  await expect(row(page, '适应范围')).toContainText('赵三')
  await button(page, '确定').tap()
  await button(page, /全员日常任务/).tap()
  await field(page, '分组名称').fill('每日任务')
  await button(page, '确定').tap()
  await isAt(page, `${pages}/people-setting`)
  // Person 15 was taken out and put back, so the order of the people is left open. The exact list
  // also proves one post per grouping, with tasks and departments unchanged.
  expect(saves).toEqual([
    {
      id: 101,
      name: '销售一线（含兼职顾问）',
      integral_setting_ids: [2, 3, 4, 5],
      department_ids: [6],
      user_ids: expect.arrayContaining([5, 7, 15, 16]),
    },
    {
      id: expect.any(Number),
      name: '每日任务',
      integral_setting_ids: [2, 3],
      department_ids: [1],
      user_ids: [],
    },
  ])
})

test('a grouping of named staff is deleted once all are taken out', async ({ page, server, signIn }) => {
  const { token } = await signedIn(server.url, owner)
  // Person 15 is the sole member, so removing 赵三 empties the range.
  const grouping = { name: '夜班', integral_setting_ids: [2], department_ids: [], user_ids: [15] }
  await call(server.url, '/manage/integral/staffSetting/addOrUpdate', token, grouping)
  await signIn(owner, `${pages}/people-setting`)
  await button(page, /夜班/).tap()
  await row(page, '适应范围').tap()
  await button(page, '移除赵三').tap()
  await button(page, '确定 · 0').tap()
  // The emptied range has not been saved with the form at this point; deleting must go by what was
  // just chosen.
  await button(page, '删除').tap()
  await button(page, '确认').tap()
  await isAt(page, `${pages}/people-setting`)
  await expect(button(page, /夜班/)).toHaveCount(0)
})

test('a grouping for the whole company stays one when it is renamed', async ({ page, signIn }) => {
  const saves = postsTo(page, '/staffSetting/addOrUpdate')
  // The ids arrive as strings here and not as arrays. The save has to hand them back in the same
  // form, while the name alone changes.
  const detail = { name: '全员', integral_setting_ids: [2], department_ids: '', user_ids: '' }
  await page.route(/staffSetting\/detail/, route =>
    route.fulfill({ json: { code: 0, msg: '', data: detail } }),
  )
  await signIn(owner, `${pages}/add-drouping?id=101`)
  await expect(row(page, '适应范围')).toContainText('全部')
  await field(page, '分组名称').fill('每日任务')
  await button(page, '确定').tap()
  // The tap does not wait for the post, so the captured list is polled until it matches.
  await expect.poll(() => saves).toMatchObject([{ name: '每日任务', department_ids: '', user_ids: '' }])
})

test('without the right the settings show nothing to change', async ({ page, signIn }) => {
  await signIn(partTimer, `${pages}/contract-amount`)
  await expect(top(page).getByText('没有取到积分设置')).toBeVisible()
  await expect(button(page, '添加条件签单')).toHaveCount(0)
})
