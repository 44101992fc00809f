/*
 * Plays the clocking pages through lost, held and refused network answers, and checks what the
 * page shows and, in two of the tests, which records the database holds. A test sets the time,
 * takes a position, signs in, and then makes a call fail or wait before the tap that sends it.
 * holdBack gives back a function that lets the answers go, so the steps in between run while the
 * page is still waiting. The clock is moved between two taps so that the time in the result tells
 * which of them was booked.
 */
import { commutes, visits } from '../../server/model/clock-records'
import { brand } from '../../server/seed/organisation'
import {
  button,
  choosePicture,
  expect,
  holdBack,
  leaveAndReturn,
  loseReply,
  salesman,
  tab,
  test,
  toast,
  top,
} from '../app'
import { clockFace, clockResult, setClocks, sign, standAt } from '../clock'

const networkError = '网络错误，请稍后再试'

test('clocking on is repeated as it was after a lost reply, but not on the next morning', async ({
  page,
  server,
  signIn,
}) => {
  // Days are compared as text: '2035-01-01' is greater than '2035' because it is the longer of two
  // strings with the same start, so days before 2035 drop out.
  const clocked = () => commutes(server.db).list({ company_id: brand }, ({ date }) => date > '2035')
  await setClocks(page, server, 1, '08:45')
  await standAt(page, 0)
  await signIn(salesman, `${sign}/clock-in`)
  await expect(top(page)).toContainText('您已在打卡范围内')

  // Status answers are held until release(), so the result of the second tap has to appear without
  // them. The face is checked for 下班打卡 after that.
  const release = await holdBack(page, /related\/getStatus/)
  await loseReply(page, /addOrUpdateCommuteRecord/)
  await clockFace(page).tap()
  await expect(toast(page)).toHaveText(networkError)
  // Five minutes pass before the retry. The result must say 08:45, the time of the first tap, and
  // not 08:50.
  await setClocks(page, server, 1, '08:50')
  await clockFace(page).tap()
  await expect(clockResult(page)).toContainText(/打卡完成.*上班.*08:45/)
  release()
  await expect(clockFace(page)).toContainText('下班打卡')

  await setClocks(page, server, 2, '08:46')
  await leaveAndReturn(page)
  await expect(clockFace(page)).toContainText('上班打卡')
  await clockFace(page).tap()
  await expect(clockResult(page)).toContainText(/打卡完成.*上班.*08:46/)
  // toMatchObject also compares the lengths of arrays, so a second record for the first morning
  // would fail here.
  expect(clocked()).toMatchObject([
    { date: '2035-01-01', time: '08:45' },
    { date: '2035-01-02', time: '08:46' },
  ])
})

test('the question about leaving early goes once he has clocked off, and with the day', async ({
  page,
  server,
  signIn,
}) => {
  const question = page.getByRole('dialog').getByText('你早退了')
  await setClocks(page, server, 9, '08:45')
  await standAt(page, 0)
  await signIn(salesman, `${sign}/clock-in`)
  await expect(top(page)).toContainText('您已在打卡范围内')
  await clockFace(page).tap()
  await expect(clockFace(page)).toContainText('下班打卡')

  await setClocks(page, server, 9, '17:40')
  await clockFace(page).tap()
  // Set up between the two taps, because the tap on the face brings up the question and 确认打卡 sends
  // the record. 17:40 must show although its reply was lost.
  await loseReply(page, /addOrUpdateCommuteRecord/)
  await button(page, '确认打卡').tap()
  await expect(top(page)).toContainText('下班时间17:40')
  await expect(question).toBeHidden()

  // Brings the question back, so that the change of day is tested while it is open.
  await button(page, '更新').tap()
  await expect(question).toBeVisible()
  await setClocks(page, server, 10, '08:50')
  await leaveAndReturn(page)
  await expect(clockFace(page)).toContainText('上班打卡')
  await expect(question).toBeHidden()
})

test('the statistics show a record that was still on its way when they opened', async ({
  page,
  server,
  signIn,
}) => {
  await setClocks(page, server, 11, '08:45')
  await standAt(page, 0)
  await signIn(salesman, `${sign}/clock-in`)
  await expect(top(page)).toContainText('您已在打卡范围内')
  const release = await holdBack(page, /addOrUpdateCommuteRecord/)
  await clockFace(page).tap()
  await top(page).getByText('统计', { exact: true }).tap()
  await tab(page, '我的统计').tap()
  // The dashes show that the page was drawn before the record was in. After release(), 08:45 has
  // to appear with no further tap.
  await expect(top(page)).toContainText('工作时长：--')
  release()
  await expect(top(page)).toContainText('上班打卡（08:45）')
})

test('a visit is booked once, however often its page is left, and the next customer gets his own', async ({
  page,
  server,
  signIn,
}) => {
  const booked = () => visits(server.db).list({ company_id: brand }, ({ date }) => date > '2035')
  const noteVisit = async (customer: string) => {
    await top(page).locator('.remark-entry').tap()
    await top(page).getByPlaceholder('请输入备注(必填)').fill('量房')
    await top(page).locator('button.visited').tap()
    await top(page).getByPlaceholder('搜索名称或手机号码').fill(customer)
    await top(page).locator('.visited-row', { hasText: customer }).first().tap()
    await button(page, '确定').tap()
    // Skipped when the uploader already shows a picture, so the helper works on a fresh page and
    // on one that has kept its picture.
    if (!(await top(page).locator('.c-uploader img').count())) await choosePicture(page)
    await button(page, '确认').tap()
  }
  const openOutside = async () => {
    await signIn(salesman, `${sign}/clock-in`)
    await tab(page, '外出打卡').tap()
    await expect(top(page)).toContainText('黄陂北路')
  }
  await setClocks(page, server, 4, '14:10')
  await standAt(page, 0)
  await openOutside()
  await button(page, '上门量房').tap()
  await noteVisit('陈晨')

  await test.step('a lost reply, and another try from a page that was opened since', async () => {
    await loseReply(page, /addOutsideRecord/)
    await clockFace(page).tap()
    await expect(toast(page)).toHaveText(networkError)
    await setClocks(page, server, 4, '14:20')
    await standAt(page, 100)
    // noteVisit is not called again, so the customer must have outlasted the new sign-in. 14:10 in
    // the result and the single record show that the retry repeats the first try, though the time
    // and position have changed.
    await openOutside()
    await clockFace(page).tap()
    await expect(clockResult(page)).toContainText(/外出打卡完成.*14:10.*陈晨/)
    expect(booked()).toHaveLength(1)
  })

  await test.step('a page that is left and opened again before the answer', async () => {
    await noteVisit('陈晨')
    const release = await holdBack(page, /addOutsideRecord/)
    await clockFace(page).tap()
    await top(page).getByText('统计', { exact: true }).tap()
    await top(page).getByText('打卡', { exact: true }).tap()
    await tab(page, '外出打卡').tap()
    await expect(top(page)).toContainText('量房')
    await clockFace(page).tap()
    release()
    // The entry going back to its empty text shows that the page has taken in the answer, so the
    // records are counted after it. One was there before, and two taps for this visit make two,
    // not three.
    await expect(top(page).locator('.remark-entry')).toHaveText('添加备注…')
    expect(booked()).toHaveLength(2)
  })

  await test.step('the next customer, after a lost reply', async () => {
    await button(page, '扫楼').tap()
    await noteVisit('陈晨')
    await loseReply(page, /addOutsideRecord/)
    await page.route(/clock\/tag/, route => route.abort())
    await clockFace(page).tap()
    await expect(toast(page)).toHaveText(networkError)
    await noteVisit('周甲')
    await clockFace(page).tap()
    await expect(clockResult(page)).toContainText(/外出打卡完成.*周甲/)
    // Two earlier visits, the one whose reply was lost and the new customer's make 2 + 1 + 1 = 4.
    expect(booked()).toHaveLength(4)
    // 扫楼 was tapped once, before the first of these two visits, and tag requests have been stopped
    // since. The same id on both records shows that the choice was carried over.
    expect(booked()[3]!.clock_tag_id).toBe(booked()[2]!.clock_tag_id)
  })
})
