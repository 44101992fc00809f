/*
 * Checks the monthly targets of a person and of a team, the settings of their indicators, their
 * records and the export of reports. Many tests let two things overlap: a reply is held back with
 * holdBack, refused through a route, or overtaken by a change that a second session makes directly
 * at the server. The page must then show what the server holds, without losing what was typed.
 * Year and month are taken once, when the file loads, and the helpers below work out from them how
 * far to swipe and which month to tap.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { members } from '../../server/model/organisation'
import {
  button,
  call,
  expect,
  field,
  holdBack,
  inSheet,
  isAt,
  leaveAndReturn,
  leader,
  owner,
  partTimer,
  postsTo,
  queryAfter,
  registerCompany,
  row,
  scrollToEnd,
  sheet,
  signedIn,
  storeOwner,
  test,
  toast,
  toggle,
  top,
  chooseInSheet,
} from '../app'
import { setTime, stayInMidMonth } from '../time'
import { swipe } from '../touch'

const pages = '/sub-packages/target/pages/target'
/**
 * Refused by the application, not by HTTP: the status stays 200 and code 1 marks the failure, so
 * the page shows msg.
 */
const refusal = { json: { code: 1, msg: '系统繁忙', data: null } }

const today = stayInMidMonth()
/**
 * getMonth counts from 0, so month runs from 1 to 12 here.
 */
const [year, month] = [today.getFullYear(), today.getMonth() + 1]

const title = (page: Page) => top(page).locator('.c-nav-bar .title')
/**
 * Buttons inside an inert part of the picker are left out, so a month can be tapped only after
 * swiping to its half year. The caret keeps 1月 from matching 11月, and 2月 from matching 12月.
 */
const monthButton = (page: Page, number: number) =>
  top(page).locator('.month-picker button:not([inert] *)', { hasText: new RegExp(`^${number}月`) })
/**
 * The name matches as a part of the row's text, so an empty name stands for any row.
 */
const member = (page: Page, name: string) => top(page).locator('tbody tr', { hasText: name })
const valuesOf = (page: Page, name: string) => member(page, name).locator('td:not(.mark)')

/** Swipes to the nearer half of the next or last year. */
async function swipeToYear(page: Page, step: 1 | -1): Promise<void> {
  // In September the next year is one swipe away and the last year two, since the first half of
  // this year lies between. In March it is the other way round. Going forward thus ends on months
  // 1 to 6, going back on months 7 to 12.
  const halves = month > 6 === step > 0 ? 1 : 2
  for (let turn = 0; turn < halves; turn++) {
    // A trial click does everything but click: it waits until the track stands still and can be
    // reached, so the second swipe doesn't start during the first one's slide.
    await top(page).locator('.month-picker .track').click({ trial: true })
    // Forward moves the finger left, from 275 to 115; back moves it right, from 115 to 275.
    await swipe(page, [195 + step * 80, 70], [195 - step * 80, 70])
  }
  await expect(title(page)).toContainText(`·${year + step}`)
}

/**
 * Fills as many inputs as there are values, from the first on; the others keep what they hold, and
 * an empty list saves the sheet untouched. It doesn't wait for the outcome, so callers can open
 * the next sheet while a save is still under way.
 */
async function fillSheet(page: Page, name: string, values: string[]): Promise<void> {
  await member(page, name).tap()
  for (const [place, value] of values.entries()) await sheet(page).locator('input').nth(place).fill(value)
  await inSheet(page, '保存').tap()
}

test('a salesman sets his first target, changes it and finds both in his record', async ({
  page,
  signIn,
}) => {
  const saves = postsTo(page, '/addOrUpdate')
  await signIn(partTimer)
  await button(page, '制定目标').first().tap()
  await isAt(page, `${pages}/my-target`)
  await expect(field(page, '签单数量')).toHaveValue('0')
  await expect(title(page)).not.toHaveAttribute('aria-expanded')
  await expect(top(page).locator('.page-foot')).not.toContainText('设置')

  await field(page, '签单数量').fill('4')
  await expect(row(page, '签单数量')).toContainText(/平均定制值 \d+单/)
  // With the average held back, the hint must show its label alone and not the figure of another
  // value.
  const release = await holdBack(page, /getAverageInfo/)
  await field(page, '合同金额').fill('1234.5')
  await expect(row(page, '合同金额').locator('.hint')).toHaveText('平均定制值')
  release()
  await expect(row(page, '合同金额')).toContainText(/平均定制值 .+元/)
  // Moving on to this field makes the amount before it take its full form, 1234.5 becoming
  // 1,234.50. The emptied field itself is sent as 0 below.
  await field(page, '回款金额').fill('')
  await expect(field(page, '合同金额')).toHaveValue('1,234.50')

  await swipeToYear(page, 1)
  // What was typed but not saved goes along to the other year.
  await expect(field(page, '合同金额')).toHaveValue('1,234.50')
  // The double click must create one target. The expectation below fixes the length of saves too,
  // and the empty id marks a new entry.
  await button(page, '保存').dblclick()
  await expect(toast(page)).toHaveText('新增成功')
  expect(saves).toMatchObject([
    { id: '', list: [{ target_total: '4' }, { target_total: '1234.50' }, { target_total: 0 }] },
  ])

  await button(page, '修改').tap()
  await field(page, '签单数量').fill('4.5')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('签单数量应为整数')
  await field(page, '签单数量').fill('6')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('修改成功')

  await button(page, '记录').tap()
  await expect(top(page).getByText('签单数量：4单 → 6单')).toBeVisible()
})

test('a save sends the whole month, with what a leader has set meanwhile, also when nothing was typed', async ({
  page,
  server,
  signIn,
}) => {
  const { token } = await signedIn(server.url, leader)
  // Goes past the page, straight to the server, so the salesman's open page learns nothing of it.
  // User 15 is the one who signs in as partTimer, as his own page shows these amounts.
  const setByLeader = (money: number) =>
    call(server.url, '/manage/target/mall/addOrUpdate', token, {
      user_id: 15,
      target_time: `${year + 1}-03`,
      list: [
        { field: 'contract_num', target_total: 10 },
        { field: 'contract_money', target_total: money },
        { field: 'collection_money', target_total: 400 },
      ],
    })
  await setByLeader(300)
  const saves = postsTo(page, '/mall/addOrUpdate')
  const sentTotals = () =>
    saves.map(({ list }) => (list as { target_total: string }[]).map(({ target_total }) => target_total))

  await signIn(partTimer, `${pages}/my-target`)
  await swipeToYear(page, 1)
  await monthButton(page, 3).tap()
  await button(page, '修改').tap()
  await field(page, '签单数量').fill('12')
  // The focus alone must not count as typing. Otherwise the 300 that this field shows would
  // overwrite the 500 that the leader sets next.
  await field(page, '合同金额').focus()
  await setByLeader(500)
  await button(page, '保存').tap()
  await expect(row(page, '合同金额')).toContainText('500')
  await button(page, '修改').tap()
  await button(page, '保存').tap()
  const whole = ['12', '500', '400']
  // 12 was typed, 500 is the leader's later amount and 400 was left alone. The second save, made
  // without typing, sends the same three.
  await expect.poll(sentTotals).toEqual([whole, whole])
})

test('a target that is still being saved when its page opens again shows as soon as it is', async ({
  page,
  signIn,
}) => {
  await signIn(leader, `${pages}/my-target`)
  await button(page, '修改').tap()
  await field(page, '签单数量').fill('88')
  const release = await holdBack(page, /mall\/addOrUpdate/)
  await button(page, '保存').tap()
  // What was typed now would get lost.
  await field(page, '合同金额').click({ force: true })
  // The forced click skipped Playwright's own checks, so a missing focus means that the field
  // itself is closed during the save.
  await expect(field(page, '合同金额')).not.toBeFocused()
  await top(page).locator('.page-foot').getByText('设置').tap()
  await isAt(page, `${pages}/target-setting`)
  await top(page).locator('.page-foot').getByText('目标').tap()
  await expect(button(page, '修改')).toBeVisible()
  // The save hasn't gone through yet, so the reopened page still shows the old value. After the
  // release it must change without being opened again.
  await expect(row(page, '签单数量')).not.toContainText('88')
  release()
  await expect(row(page, '签单数量')).toContainText('88')
})

test('a month that a leader has confirmed meanwhile is locked, with the values that it holds', async ({
  page,
  server,
  signIn,
}) => {
  const target_time = `${year + 1}-02`
  await signIn(partTimer, `${pages}/my-target`)
  await swipeToYear(page, 1)
  await monthButton(page, 2).tap()
  await button(page, '修改').tap()
  await field(page, '签单数量').fill('99')
  const { token } = await signedIn(server.url, leader)
  // The month is confirmed while 99 stands unsaved in the form. The save then brings the lock and
  // the stored 22 in place of the 99.
  await call(server.url, '/manage/target/mall/updateStatus', token, { target_time })
  await button(page, '保存').tap()
  await expect(top(page).getByText('当月目标已确定，若修改请联系店长')).toBeVisible()
  await expect(row(page, '签单数量')).toContainText('22')
  await expect(button(page, /保存|修改/)).toHaveCount(0)
})

test('when a new month begins, the page that showed the last one goes on to it', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(partTimer, `${pages}/my-target`)
  await expect(monthButton(page, month)).toHaveAttribute('aria-pressed', 'true')
  // Date counts months from 0, so the month counted from 1 names the following one: 5 gives the
  // first of June, and 12 rolls over to January of the next year.
  await setTime(page, server, new Date(year, month, 1, 9))
  await leaveAndReturn(page)
  // 5 gives 6, and 12 gives 1.
  const next = (month % 12) + 1
  await expect(monthButton(page, next)).toHaveAttribute('aria-pressed', 'true')
  // Which of the two buttons appears depends on whether the new month has a target already; either
  // shows that the month has loaded and is open.
  await expect(button(page, /^(保存|修改)$/)).toBeVisible()
})

test("a month that hasn't loaded can't be saved, and never shows another's values", async ({
  page,
  signIn,
}) => {
  await signIn(partTimer, `${pages}/my-target`)
  await swipeToYear(page, 1)
  const release = await holdBack(page, /mall\/detail/)
  await monthButton(page, 1).tap()
  // Month 2 is chosen while month 1 is still loading. After the release the page has to settle on
  // the 22 of month 2, not on the 11 of month 1.
  await monthButton(page, 2).tap()
  await expect(button(page, /保存|修改/)).toHaveCount(0)
  release()
  await expect(row(page, '签单数量')).toContainText('22')

  // Only one request is refused, so the retry below reaches the server.
  await page.route(/mall\/detail/, route => route.fulfill(refusal), { times: 1 })
  await monthButton(page, 1).tap()
  await expect(top(page).getByText('没有取到目标')).toBeVisible()
  await expect(button(page, /保存|修改/)).toHaveCount(0)
  await button(page, '重新加载').tap()
  await expect(row(page, '签单数量')).toContainText('11')

  await page.goto(`/#${pages}/team-target`)
  await expect(top(page).getByText('没有取到团队目标')).toBeVisible()
})

test('a leader sets the targets of his staff one after the other; what is refused goes back', async ({
  page,
  signIn,
}) => {
  await signIn(leader, `${pages}/my-target`)
  await button(page, /^个人目标管理/).tap()
  await top(page).getByText('团队目标管理').tap()
  await member(page, '销售部').tap()
  await member(page, '一组').tap()

  await fillSheet(page, '员工20', [])
  await expect(toast(page)).toHaveText('请填写完整目标')
  // The refused sheet has stayed open. What is typed now is dropped on closing, and the row
  // remains empty.
  await field(page, '签单数量').fill('9')
  await inSheet(page, '关闭').tap()
  await expect(valuesOf(page, '员工20')).toHaveText(['', '', ''])

  // The text is read at once, without waiting; the check above has made sure that the table is
  // there.
  const before = await valuesOf(page, '员工01').allTextContents()
  let refuse!: () => void
  // The executor runs immediately, so refuse is set before anybody calls it. The compiler can't
  // see that, hence the exclamation mark at its declaration.
  const refused = new Promise<void>(resolve => (refuse = resolve))
  // The first save waits for refuse() and then fails. Because the route serves one request, the
  // save for the second member goes to the server.
  await page.route(/addOrUpdate/, route => refused.then(() => route.fulfill(refusal)), { times: 1 })
  await fillSheet(page, '员工01', ['77', '7000', '700'])
  // The table shows new values before the server has answered. That is why a refusal has to put
  // the old ones back, without touching the member saved after it.
  await expect(valuesOf(page, '员工01')).toHaveText(['77', '7,000', '700'])
  await fillSheet(page, '员工20', ['3', '30000', '2000.5'])
  refuse()
  await expect(toast(page)).toHaveText('新增成功')
  await expect(valuesOf(page, '员工01')).toHaveText(before)
  await expect(valuesOf(page, '员工20')).toHaveText(['3', '30,000', '2,000.50'])

  await swipeToYear(page, -1)
  await expect(member(page, '员工20')).toBeAttached()
  await button(page, '部门').tap()
  await expect(member(page, '一组')).toBeVisible()
  await monthButton(page, 12).tap()
  // This month opens at the top level again, where there is no department to go back to. It is
  // confirmed, so a tap brings the message in place of a lower level.
  await expect(button(page, '部门')).toHaveCount(0)
  await member(page, '销售部').tap()
  await expect(toast(page)).toHaveText('当前目标已确认,个人不允许调整')
})

test('a member keeps his other targets when two are set quickly, and when he moves to another department', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(leader, `${pages}/team-target`)
  await member(page, '销售部').tap()
  await member(page, '一组').tap()
  const saves = postsTo(page, '/mall/addOrUpdate')
  const lastSent = () =>
    (saves.at(-1)!.list as { target_total: string }[]).map(({ target_total }) => target_total)
  await fillSheet(page, '员工02', ['71', '7100', '710'])
  await expect(toast(page)).toHaveText(/成功/)

  // Types a single value and leaves the other two to the page. What meanwhile does falls between
  // the typing and the save.
  const setOne = async (place: number, value: string, meanwhile = () => {}) => {
    await member(page, '员工02').tap()
    await sheet(page).locator('input').nth(place).fill(value)
    meanwhile()
    await inSheet(page, '保存').tap()
  }
  const release = await holdBack(page, /mall\/addOrUpdate/)
  await setOne(0, '72')
  // The sheet opens again while the first change is still unanswered, so the 72 has to come from
  // the page itself. Taking the last confirmed values would send 71 again.
  await setOne(1, '7200')
  release()
  // One full save and two single changes.
  await expect.poll(() => saves.length).toBe(3)
  expect(lastSent()).toEqual(['72', '7200', '710'])

  const user_id = saves[0]!.user_id as number
  const { id } = members(server.db).find({ user_id })!
  // He leaves his department while his sheet is open. The save must still carry 72 and 7200,
  // though he no longer belongs to the group on show.
  await setOne(2, '730', () => members(server.db).update(id, { department_ids: [] }))
  await expect.poll(() => saves.length).toBe(4)
  expect(lastSent()).toEqual(['72', '7200', '730'])
})

test('what a leader has typed for a member outlasts a lost network', async ({ page, context, signIn }) => {
  await signIn(leader, `${pages}/team-target`)
  await member(page, '销售部').tap()
  await member(page, '一组').tap()
  await expect(member(page, '员工19')).toBeVisible()
  await context.setOffline(true)
  await fillSheet(page, '员工19', ['5', '5000', '500'])
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  await context.setOffline(false)
  // Only opened and saved this time, with nothing typed: the three values must still be in the
  // sheet from the failed attempt.
  await member(page, '员工19').tap()
  await inSheet(page, '保存').tap()
  await expect(toast(page)).toHaveText(/成功$/)
  await expect(valuesOf(page, '员工19')).toHaveText(['5', '5,000', '500'])
})

test("a confirmed month locks the staff's own values, but not the leader's table", async ({
  page,
  signIn,
}) => {
  await signIn(storeOwner, `${pages}/team-target`)
  await button(page, '确定当前目标').tap()
  await expect(button(page, '当前目标已确认,个人不允许调整')).toBeDisabled()
  // Just the first value changes. The row is the store owner's own, which is why his personal page
  // shows the 8 below, locked even for him.
  await fillSheet(page, '孙五', ['8'])
  await expect(toast(page)).toHaveText('修改成功')

  await signIn(storeOwner, `${pages}/my-target`)
  await expect(top(page).getByText('当月目标已确定，若修改请联系店长')).toBeVisible()
  await expect(row(page, '签单数量')).toContainText('8')
  await expect(button(page, /保存|修改/)).toHaveCount(0)
})

test('a new company keeps one to three indicators open, and its rings follow', async ({
  page,
  server,
  signIn,
}) => {
  await registerCompany(server, '13900001901')
  const changes = postsTo(page, '/updateSetting')
  await signIn('13900001901')
  await button(page, '制定目标').first().tap()
  // Any row will do: it shows that the team's table has loaded.
  await expect(member(page, '').first()).toBeVisible()
  await top(page).locator('.page-foot').getByText('设置').tap()

  // Three indicators are open from the start, so the fourth switch is one too many. The page
  // refuses it by itself, without a request.
  await top(page).getByRole('switch').nth(3).tap()
  await expect(toast(page)).toHaveText('最多只能选择三个指标')
  expect(changes).toEqual([])

  await page.route(/updateSetting/, route => route.fulfill(refusal), { times: 1 })
  await toggle(page, '签单数量').tap()
  await expect(toast(page)).toHaveText('系统繁忙')
  await expect(toggle(page, '签单数量')).toBeChecked()

  const release = await holdBack(page, /updateSetting/)
  // The earlier attempt was refused and the switch went back on, so this tap closes the indicator
  // for real. Until the reply arrives the other switches are locked.
  await toggle(page, '签单数量').tap()
  await expect(toggle(page, '合同金额')).toHaveClass(/disabled/)
  release()
  await expect(toggle(page, '合同金额')).not.toHaveClass(/disabled/)

  // The server takes this change, but its reply is lost.
  await page.route(/updateSetting/, route => route.fetch().then(() => route.abort()), { times: 1 })
  // After a lost reply the page can't know the outcome and reads the settings again. Wait for that
  // from before the tap, or the answer might be missed.
  const reread = page.waitForResponse(/config\/getList/)
  await toggle(page, '合同金额').tap()
  await reread
  await expect(toggle(page, '合同金额')).not.toBeChecked()

  // The other two are closed by now, and the last one has to stay open.
  await toggle(page, '回款金额').tap()
  await expect(toast(page)).toHaveText('至少选择一个指标')
  await expect(toggle(page, '回款金额')).toBeChecked()

  await button(page, '回到工作台').tap()
  await isAt(page, '/pages/index/workbench')
  await expect(top(page).getByText('回款金额').first()).toBeVisible()
  await expect(top(page).getByText('签单数量')).toHaveCount(0)
})

test('an indicator that a colleague has closed meanwhile stays closed', async ({ page, server, signIn }) => {
  await registerCompany(server, '13900001902')
  await signIn('13900001902', `${pages}/target-setting`)
  await expect(toggle(page, '签单数量')).toBeChecked()
  const { token } = await signedIn(server.url, '13900001902')
  await call(server.url, '/manage/target/config/updateSetting', token, { id: 1, field: 'contract_num' })
  // The switch still shows the indicator as open, so the tap means closing it. It must not end up
  // open again because the colleague was faster.
  await toggle(page, '签单数量').tap()
  // Wait for the request to end, as the state could still change until then.
  await expect(toggle(page, '签单数量')).toBeEnabled()
  await expect(toggle(page, '签单数量')).not.toBeChecked()
})

test("the team's record comes in pages, its detail by indicator and month", async ({ page, signIn }) => {
  await signIn(owner, `${pages}/team-target`)
  await button(page, '明细').tap()
  const entries = top(page).locator('.c-time-line article')
  await expect(entries).toHaveCount(15)
  await scrollToEnd(page)
  await expect(entries).toHaveCount(30)

  const list = /getTrendRecordList/
  // The action is passed in as a function, so that the wait for the request is already in place
  // when the page starts to load.
  const first = await queryAfter(page, list, () =>
    page.goto(`/#${pages}/detail?dataType=2&field=contract_money&objId=`),
  )
  expect(first).toMatchObject({ data_type: '2', field: 'contract_money', type: '1', page: '1', size: '20' })
  await expect(title(page)).toHaveText('团队明细')
  // One pattern in the array allows one figure only, that of the chosen indicator.
  await expect(top(page).locator('.detail-head p span')).toHaveText([/^\s*合同金额[\d,.]+$/])

  await button(page, '合同金额').tap()
  await sheet(page).getByText('签单数量').tap()
  expect(await queryAfter(page, list, () => inSheet(page, '确定').tap())).toMatchObject({
    field: 'contract_num',
  })
  await expect(top(page).locator('.detail-head p span')).toHaveText([/签单数量/])

  await button(page, /^\d{4}-\d\d$/).tap()
  await sheet(page)
    .getByText(`${year + 1}年`)
    .tap()
  await inSheet(page, '确定').tap()
  await expect(top(page).getByText('暂无明细')).toBeVisible()
})

test("a department's report of one indicator is downloaded, but not by a salesman", async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${pages}/target-export?type=1`)
  await expect(row(page, '部门')).toContainText('示范品牌')
  await chooseInSheet(page, '报表类型', '签单数量')
  await row(page, '部门').tap()
  await top(page).getByText('售后部').tap()
  await button(page, /^确定/).tap()
  await expect(row(page, '部门')).toContainText('售后部')

  const download = page.waitForEvent('download')
  await button(page, '导出报表').tap()
  // path() resolves once the download is complete, so the file can be read right away.
  const report = readFileSync(await (await download).path(), 'utf8')
  // The dot doesn't match a line break, so name and indicator must stand in the same line. The
  // next check keeps out members of other departments and the other indicators.
  expect(report).toMatch(/钱四.*签单数量/)
  expect(report).not.toMatch(/员工01|合同金额/)

  await signIn(partTimer, `${pages}/target-export`)
  await expect(row(page, '部门')).toHaveCount(0)
  await button(page, '导出报表').tap()
  await expect(toast(page)).toHaveText('您没有权限进行此操作，请联系管理员')
})
