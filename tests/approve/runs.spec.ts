/*
 * Checks how claims are filed, edited, decided and listed, with the stress on bad timing: lost or
 * late replies, double decisions, and pages left while a request is on its way. Most tests prepare
 * a run over the server's interface with submitClaim, act on the pages as one user, and then read
 * the run's status back from the server, since a toast alone does not prove what was stored. Waits
 * for requests and held replies are set up before the tap that causes them, or the event could be
 * missed.
 */
import type { Page } from '@playwright/test'
import type { ApprovalRunDetail, ExpenseClaim, SavedExpenseClaim } from '../../src/store/records/approvals'
import { RunUpdate, SigningRule } from '../../src/utils/approval-codes'
import {
  button,
  call,
  chooseInSheet,
  choosePicture,
  choosePictureWith,
  expect,
  holdBack,
  isAt,
  leader,
  leaveAndReturn,
  loseReply,
  owner,
  pickColleagues,
  postsTo,
  queryAfter,
  registerCompany,
  row,
  salesman,
  signedIn,
  test,
  toast,
  top,
} from '../app'
import { swipe } from '../touch'

// The brand's claims go twice to the owner, then as a copy to 钱四.
const claimTemplate = 5
const outsider = '13800000120'

const pages = '/sub-packages/approve/pages'
const customerPicker = '/sub-packages/contract/pages/contract/contract-related'
const staffPicker = '/sub-packages/my/pages/select-contacts'

const cards = (page: Page) => top(page).locator('.c-approve-card')
const opinion = (page: Page) => top(page).getByPlaceholder('填写审批意见，可@相关人员')

/**
 * Signs in beside the browser and keeps the token in the returned functions, so a test can act as
 * a second user or read stored data without disturbing the session of the page.
 */
async function api(url: string, mobile: string) {
  const { token } = await signedIn(url, mobile)
  const send = <T>(path: string, body?: object) => call<T>(url, `/manage/${path}`, token, body)
  return {
    send,
    run: (id: number) => send<ApprovalRunDetail>(`approve/run/detail?id=${id}`),
    claim: (id: number) => send<ExpenseClaim>(`customer/reimburse/detail?id=${id}`),
    // The tests here send 1 to pass a step and 2 to refuse the run.
    decide: (id: number, update_status: number) => send('approve/run/updateStatus', { id, update_status }),
  }
}

/** Submits a claim of 李二 with three vouchers; its price tells it from the others. */
async function submitClaim(url: string, price: string) {
  // Borrows the date and vouchers of the existing claim 71, so no picture has to be uploaded.
  // Saving the claim and starting its run are two calls, and the run needs the id that the first
  // one returns.
  const { send, claim } = await api(url, salesman)
  const { occur_at, image_paths } = await claim(71)
  const fields = { occur_at, image_paths, price, expense_usage: 1, remark: '量房', client_id: 101 }
  const { obj_id: claimId } = await send<SavedExpenseClaim>('customer/reimburse/addOrUpdate', fields)
  await send('approve/run/add', { flow_id: claimTemplate, approve_id: claimId })
  // The run's own id is looked up by its claim. A claim saved a moment ago has just the one run,
  // so the first entry is the right one.
  const [run] = await send<{ id: number }[]>(`approve/run/getLogList?type=3&approve_id=${claimId}`)
  return { claimId, runId: run!.id }
}

/** The query of the next call for a list of runs. */
const listQueryAfter = (page: Page, act: () => Promise<unknown>) => queryAfter(page, /run\/getList/, act)

// ---------------------------------------------------------------------------------------------------- claims

test('a claim names what it lacks, and is saved as one claim with its customer', async ({ page, signIn }) => {
  await signIn(salesman, `${pages}/reimbursement/new-reimbursement`)
  // Submits the form as it stands and expects the first thing it lacks. The calls below therefore
  // follow the order of the form's checks: amount, number format, purpose, vouchers.
  const refuses = async (message: string) => {
    await button(page, '提交').click()
    await expect(toast(page)).toHaveText(message)
  }
  const price = row(page, '费用总金额').getByRole('textbox')
  await refuses('请填写总金额')
  await price.fill('1.2.3')
  await refuses('费用总金额请输入数字')
  await price.fill('4321')
  await refuses('请选择费用用途')
  // Typed as 4321, the amount has been given its two decimals by the time the form complains about
  // the next field.
  await expect(price).toHaveValue('4321.00')
  await row(page, '费用用途').click()
  await top(page).locator('.c-list-picker button').first().click()
  await refuses('请上传费用凭证')
  await row(page, '去关联客户').click()
  await isAt(page, customerPicker)
  await top(page).getByText('周甲').first().click()
  await button(page, /^确定/).click()
  await expect(row(page, '去关联客户')).toContainText('周甲')
  await choosePicture(page)
  await expect(top(page).locator('.c-pictures-row')).toContainText('1/9')

  // The answer to the save comes while the picker lies over the form.
  const sent = postsTo(page, 'reimburse/addOrUpdate')
  // The reply is held until the customer picker covers the form. After its release, going back
  // must lead to the submission page and not to a form that could be saved again.
  const release = await holdBack(page, /reimburse\/addOrUpdate/)
  await button(page, '提交').click()
  await row(page, '去关联客户').click()
  await isAt(page, customerPicker)
  const answered = page.waitForResponse(/reimburse\/addOrUpdate/)
  release()
  await answered
  await page.goBack()
  await isAt(page, '/sub-packages/contract/pages/contract/submit-audit')
  // An array must match in length too, so this also shows that a single save went out. The empty
  // id marks a claim that the server does not have yet.
  expect(sent).toMatchObject([{ id: '', price: '4321.00', client_id: 101 }])
})

test('a refused claim is saved only once it has loaded, with the vouchers on the screen', async ({
  page,
  server,
  signIn,
}) => {
  const { claimId, runId } = await submitClaim(server.url, '11')
  await (await api(server.url, owner)).decide(runId, 2)
  const { claim } = await api(server.url, salesman)
  const before = await claim(claimId)

  await signIn(salesman, `${pages}/submit-contract?id=${runId}`)
  // With the claim's data unreachable the form offers no 提交; otherwise a submission could
  // overwrite the stored claim with blank fields.
  await page.route(/reimburse\/detail/, route => route.abort())
  await button(page, '重新编辑').click()
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '提交')).toHaveCount(0)
  await page.unroute(/reimburse\/detail/)
  await button(page, '重新加载').click()

  await button(page, '删除图片').first().click()
  await page.route(/index\/upload/, route => route.abort())
  await choosePicture(page)
  await expect(button(page, '上传失败，重试')).toBeVisible()
  // Awaiting the failed upload and then the enabled button makes sure that the submission has
  // ended. Comparing the claim earlier would pass even if a save were still to come.
  const failed = page.waitForEvent('requestfailed')
  await button(page, '提交').click()
  await failed
  await expect(button(page, '提交')).toBeEnabled()
  expect(await claim(claimId)).toEqual(before)

  // The last picture is the one that failed to upload. With it gone, the screen holds the second
  // and third of the three saved vouchers, hence slice(1) below.
  await button(page, '删除图片').last().click()
  await button(page, '提交').click()
  // Nothing on the page is awaited after the tap, so the server is asked repeatedly until the save
  // shows.
  await expect
    .poll(() => claim(claimId))
    .toEqual({ ...before, image_paths: before.image_paths.slice(1), image_urls: before.image_urls.slice(1) })
})

test('a refused claim that is submitted again shows its new run', async ({ page, server, signIn }) => {
  const { claimId, runId } = await submitClaim(server.url, '10.01')
  await (await api(server.url, owner)).decide(runId, 2)
  // Both rounds use the same claim and the address of its first, refused run. The head must
  // nevertheless show the new run as waiting. Revoking it at the end leaves no pending run in the
  // way of the second round.
  for (const address of [
    `submit-contract?id=${runId}`,
    `reimbursement/reimbursement-detail?id=${claimId}&approveId=${runId}`,
  ]) {
    await signIn(salesman, `${pages}/${address}`)
    await button(page, '重新编辑').click()
    await button(page, '提交').click()
    await isAt(page, '/sub-packages/contract/pages/contract/submit-audit')
    await button(page, '提交').click()
    await expect(top(page).locator('.c-run-head')).toContainText('待审批')
    await button(page, '撤销').click()
    await expect(toast(page)).toHaveText('撤销成功')
  }
})

test('the owner of a company that has just registered files a claim and finds it', async ({
  page,
  server,
  signIn,
}) => {
  await registerCompany(server, '13900007103')
  await signIn('13900007103', `${pages}/new-approve`)
  await button(page, '报销').click()
  await row(page, '费用总金额').getByRole('textbox').fill('1234567.8')
  await chooseInSheet(page, '费用用途', '交通费')
  await choosePicture(page)
  await expect(top(page).locator('.c-pictures-row')).toContainText('1/9')
  await button(page, '提交').click()
  await isAt(page, '/sub-packages/contract/pages/contract/submit-audit')
  await button(page, '提交').click()
  await button(page, '已提交').click()
  // The array asks for exactly one card, which holds because a new company has no other claims.
  // The amount 1234567.8 appears as 1,234,567.80.
  await expect(cards(page)).toHaveText([/交通费.*1,234,567\.80/])
})

test('a claim that was changed after a lost reply is submitted as it is now', async ({ page, signIn }) => {
  await loseReply(page, /reimburse\/addOrUpdate/)
  await signIn(salesman, `${pages}/reimbursement/new-reimbursement`)
  const price = row(page, '费用总金额').getByRole('textbox')
  await price.fill('321')
  await chooseInSheet(page, '费用用途', '交通费')
  await choosePicture(page)
  await button(page, '提交').click()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  // After the lost reply the form cannot know whether the first save was stored. The second
  // submission carries another amount, 123 and no longer 321, and must still be accepted.
  await price.fill('123')
  await button(page, '提交').click()
  await isAt(page, '/sub-packages/contract/pages/contract/submit-audit')
})

test('a claim is revoked on its own page, which stays', async ({ page, server, signIn }) => {
  const { claimId, runId } = await submitClaim(server.url, '12')
  await signIn(salesman, `${pages}/reimbursement/reimbursement-detail?id=${claimId}&approveId=${runId}`)
  await button(page, '撤销').click()
  await expect(toast(page)).toHaveText('撤销成功')
  // The new state is awaited first, so the missing buttons are checked on the redrawn page.
  await expect(top(page).locator('.c-run-head')).toContainText('已撤销')
  await expect(button(page, /撤销|催办|重新编辑/)).toHaveCount(0)
})

// ------------------------------------------------------------------------------------------------- decisions

test('an opinion carries its mention and attachment, and decides one step only', async ({
  page,
  server,
  signIn,
}) => {
  const { runId } = await submitClaim(server.url, '13')
  await signIn(owner, `${pages}/approve-contract?id=${runId}&type=1`)
  await opinion(page).pressSequentially('请@')
  await pickColleagues(page, '赵三')
  await expect(opinion(page)).toHaveValue('请@赵三 ')
  // One Backspace takes away the whole mention with its @ and trailing space, not a single
  // character.
  await page.keyboard.press('Backspace')
  await expect(opinion(page)).toHaveValue('请')
  await page.keyboard.type('@')
  await pickColleagues(page, '钱四')
  await expect(opinion(page)).toHaveValue('请@钱四 ')
  // Imitates a phone keyboard over the Chrome DevTools Protocol: the seven characters of "fu kuan"
  // are a composition in progress with the caret at its end, and insertText then commits 付款 in
  // their place. Plain key presses would not raise composition events.
  const phone = await page.context().newCDPSession(page)
  await phone.send('Input.imeSetComposition', { text: 'fu kuan', selectionStart: 7, selectionEnd: 7 })
  await phone.send('Input.insertText', { text: '付款' })
  await button(page, '添加附件').click()
  await choosePictureWith(button(page, '图片'))
  await expect(top(page).locator('.c-opinion-bar .c-attachments')).toBeVisible()

  const sent = page.waitForRequest(/run\/updateStatus/)
  await button(page, '通过').click()
  // The deleted mention of 赵三 must be gone from the recipients as well as from the text.
  expect((await sent).postDataJSON()).toMatchObject({
    content: '请@钱四 付款',
    file_path: [{ name: 'room.png' }],
    to_user_data: [{ to_user_id: 16, to_user_name: '钱四' }],
  })
  await expect(toast(page)).toHaveText('审核通过')
  await expect(button(page, '通过')).toHaveCount(0)
  await isAt(page, '/pages/index/workbench')
  // The owner has to sign twice in this template. Status 2 is a run with one step passed; if the
  // one tap had decided both steps, the run would be further on.
  expect((await (await api(server.url, owner)).run(runId)).info.status).toBe(2)
})

test('a decision whose reply was lost is shown, and decides no second step', async ({
  page,
  server,
  signIn,
}) => {
  const { runId } = await submitClaim(server.url, '14')
  await signIn(owner, `${pages}/approve-contract?id=${runId}&type=1`)
  await loseReply(page, /run\/updateStatus/)
  await button(page, '通过').tap()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  // The page learns from the server that its decision did arrive. The owner is also the next
  // approver, so a 通过 left on the page would invite him to sign the second step by mistake.
  await expect(top(page).locator('.c-run-head')).toContainText('审批中')
  await expect(button(page, '通过')).toHaveCount(0)
  expect((await (await api(server.url, owner)).run(runId)).info.status).toBe(2)
})

test('an approver may still decide when another one of the same step has done so meanwhile', async ({
  page,
  server,
  signIn,
}) => {
  const { send } = await api(server.url, owner)
  const process = await send<object[]>(`approve/process/getList?flow_id=${claimTemplate}`)
  const setProcess = (data: object[]) => send('approve/process/addOrUpdate', { flow_id: claimTemplate, data })
  // One step for two people who must both sign. It stands between the nodes of type 1 and type 4
  // that open and close a process.
  const both = { type: 2, process_type: 1, user_ids: [7, 18], approval_type: SigningRule.all }
  await setProcess([{ type: 1 }, both, { type: 4 }])
  const { runId } = await submitClaim(server.url, '15')
  // The template gets its old process back at once, for the sake of the other tests. The run keeps
  // the step it was submitted with: below, one signature each from leader and owner completes it
  // with status 3.
  await setProcess(process)

  await signIn(owner, `${pages}/approve-contract?id=${runId}&type=1`)
  await expect(button(page, '通过')).toBeVisible()
  await (await api(server.url, leader)).decide(runId, 1)
  await leaveAndReturn(page)
  await expect(top(page)).toContainText('审批中')
  await button(page, '通过').tap()
  await expect(toast(page)).toHaveText('审核通过')
  expect((await (await api(server.url, owner)).run(runId)).info.status).toBe(3)
})

test('who goes back by himself after a decision stays on the list', async ({ page, server, signIn }) => {
  await submitClaim(server.url, '14.14')
  // The clock is installed before the app loads, so that the app's timers run on it and can be
  // wound forward below.
  await page.clock.install()
  await signIn(owner)
  await page.goto(`/#${pages}/my-approve`)
  await cards(page).filter({ hasText: '14.14' }).click()
  await button(page, '不通过').click()
  await expect(toast(page)).toHaveText('取消成功')
  await page.goBack()
  await isAt(page, `${pages}/my-approve`)
  // Three seconds pass at once. A page change that the decision had put off until later would now
  // fire and take the user away from the list he went back to himself.
  await page.clock.runFor(3000)
  await top(page).getByRole('tab', { name: '已处理' }).click()
  await expect(cards(page).filter({ hasText: '14.14' })).toContainText('不通过')
})

test('while a decision is on its way, its run takes no second one and the next run is not passed over', async ({
  page,
  server,
  signIn,
}) => {
  const first = await submitClaim(server.url, '21.21')
  const next = await submitClaim(server.url, '22.22')
  await signIn(owner, `${pages}/my-approve`)
  const open = (price: string) => cards(page).filter({ hasText: price }).click()
  const release = await holdBack(page, /run\/updateStatus/)
  await open('21.21')
  await button(page, '通过').click()
  await page.goBack()
  await open('21.21')
  // The run is opened a second time while its first decision is unanswered, and the new page has
  // to know of that.
  await expect(button(page, '通过')).toBeDisabled()
  await page.goBack()
  await open('22.22')
  await button(page, '不通过').click()

  // Starts reading before the replies are let go, so it catches whichever toast comes first. That
  // must be the refusal of the run on the screen: the late success of 21.21 may neither announce
  // itself nor close the page of 22.22.
  const firstToast = toast(page).textContent()
  release()
  expect(await firstToast).toBe('取消成功')
  const { run } = await api(server.url, owner)
  // 21.21 has passed one of its two steps, status 2, and 22.22 is refused, status 4.
  expect((await run(first.runId)).info.status).toBe(2)
  expect((await run(next.runId)).info.status).toBe(4)
})

test('the ticked runs are passed together, and once', async ({ page, server, signIn }) => {
  const prices = ['15.15', '16.16', '17.17']
  const claims = []
  for (const price of prices) claims.push(await submitClaim(server.url, price))
  await page.clock.install()
  await signIn(owner, `${pages}/my-approve`)
  await button(page, '批量处理').click()
  await isAt(page, `${pages}/batch-manage`)
  const tick = (price: string) => cards(page).filter({ hasText: price }).click()
  for (const price of prices) await tick(price)
  // This takes out 17.17, whose run is still untouched, with status 1, at the end of the test.
  await button(page, /^移除/).first().click()
  // The page stays until the clock goes on.
  await page.clock.pauseAt(Date.now() + 60_000)
  await button(page, '同意 · 2').click()
  await expect(toast(page)).toHaveText('批量审批成功')
  // With the clock stopped the page has not left yet, so a run that was just passed can be ticked
  // again. The owner is due for the second step too; a repeated request would move 15.15 from
  // status 2 to 3.
  await tick('15.15')
  await button(page, '同意 · 1').click()
  await page.clock.resume()
  await isAt(page, `${pages}/my-approve`)

  const { run } = await api(server.url, owner)
  const statuses = await Promise.all(claims.map(async ({ runId }) => (await run(runId)).info.status))
  expect(statuses).toEqual([2, 2, 1])
})

test('what could not be passed together stays ticked, but for what has been revoked', async ({
  page,
  server,
  signIn,
}) => {
  const prices = ['18.18', '19.19', '20.20']
  const claims = []
  for (const price of prices) claims.push(await submitClaim(server.url, price))
  await signIn(owner, `${pages}/batch-manage`)
  for (const price of prices) await cards(page).filter({ hasText: price }).click()
  await (await api(server.url, salesman)).decide(claims[1]!.runId, RunUpdate.revoke)
  // Holding back the list keeps the page on its old state after the refusal, with the revoked
  // 19.19 still ticked among the three.
  const answer = await holdBack(page, /approve\/run\/getList/)
  await button(page, '同意 · 3').click()
  await expect(toast(page)).toContainText('已撤销')
  // The list is still being read again.
  const secondTry = page.waitForRequest(/updateStatusMulti/)
  await button(page, '同意 · 3').click()
  await secondTry
  answer()
  // Once the list has been read, 19.19 is gone, the other two are still ticked, and they pass
  // without being chosen again.
  await button(page, '同意 · 2').click()
  await expect(toast(page)).toHaveText('批量审批成功')
})

test('a remark keeps its text over the picker and a lost network', async ({ page, server, signIn }) => {
  const { runId } = await submitClaim(server.url, '18')
  await signIn(salesman, `${pages}/submit-contract?id=${runId}`)
  await button(page, '添加备注').click()
  const field = top(page).getByPlaceholder('添加备注')
  await field.press('Enter')
  await expect(toast(page)).toHaveText('请输入内容')
  await field.pressSequentially('急@')
  await isAt(page, staffPicker)
  await page.goBack()
  await expect(field).toHaveValue('急@')
  // The field still ends in the @ of the abandoned pick. A second @ opens the picker again, and
  // the mention takes the place of both, so no stray @ remains.
  await field.pressSequentially('@')
  await pickColleagues(page, '赵三')
  await expect(field).toHaveValue('急@赵三 ')

  // Sending the remark and reading the run anew both fail now. The text has to survive this,
  // because 发送 is pressed later without typing again.
  await page.route(/approve\/run/, route => route.abort())
  await field.press('Enter')
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  await expect(top(page)).toContainText('网络连接不上')
  await page.unroute(/approve\/run/)
  await button(page, '发送').click()
  await expect(top(page).locator('.c-add-notes article')).toContainText('急@赵三')
  const { msgList } = await (await api(server.url, salesman)).run(runId)
  expect(msgList).toMatchObject([{ to_user_name: '赵三' }])
})

// ----------------------------------------------------------------------------------------------------- lists

test('filters add up, go with the tab and with a pull-down, and stay with their page', async ({
  page,
  signIn,
}) => {
  const unfiltered = { page: '1', size: '10', type: '1', approve_status: '1' }
  await signIn(owner, `${pages}/my-approve`)
  await expect(cards(page)).toHaveCount(10)
  expect(await listQueryAfter(page, () => cards(page).last().scrollIntoViewIfNeeded())).toEqual({
    ...unfiltered,
    page: '2',
  })
  await expect(cards(page).nth(10)).toBeAttached()
  const search = top(page).getByPlaceholder('搜索申请人、标题')
  // Blanks are dropped inside the text as well as around it: ' 报 销 ' is searched as 报销.
  await search.fill(' 报 销 ')
  expect(await listQueryAfter(page, () => search.press('Enter'))).toEqual({ ...unfiltered, name: '报销' })

  await button(page, '申请人').click()
  await pickColleagues(page, '李二', '赵三')
  await expect(button(page, '李二等2人')).toBeVisible()
  await button(page, '模板类型').click()
  await button(page, '确定').click()
  await expect(toast(page)).toHaveText('请选择')
  await button(page, '财务').click()
  await button(page, '报销').click()
  await button(page, '确定').click()
  await button(page, '提交日期').click()
  // Here the filters chosen so far meet in one query: the search text, the two applicants with ids
  // 5 and 15, the template and the period. The page number is back at 1.
  expect(await listQueryAfter(page, () => button(page, '近7日').click())).toEqual({
    ...unfiltered,
    name: '报销',
    'user_id[0]': '5',
    'user_id[1]': '15',
    flow_id: String(claimTemplate),
    days: '1',
  })
  await expect(cards(page).first()).toBeVisible()
  await expect(cards(page).filter({ hasNotText: /李二|赵三/ })).toHaveCount(0)
  // An overlay that is still closing would swallow the swipe that follows.
  await expect(top(page).locator('.van-overlay:visible')).toHaveCount(0)

  const handled = { ...unfiltered, approve_status: '2' }
  // A swipe to the left, from x 300 to 80, opens the next tab. It drops applicants, template and
  // period but keeps the search text, and the filter buttons show their plain labels again.
  expect(await listQueryAfter(page, () => swipe(page, [300, 400], [80, 400]))).toEqual({
    ...handled,
    name: '报销',
  })
  await expect(top(page).locator('.c-approve-nav')).toHaveText('审批状态模板类型申请人提交日期')
  await expect(top(page).getByRole('tab', { name: '已处理' })).toHaveAttribute('aria-selected', 'true')
  // Pulling down clears the search text too, so the query is back to the bare tab.
  expect(await listQueryAfter(page, () => swipe(page, [200, 250], [200, 650]))).toEqual(handled)
  await expect(search).toHaveValue('')

  await button(page, '申请人').click()
  await pickColleagues(page, '赵三')
  await expect(button(page, '赵三')).toBeVisible()
  await expect(cards(page).first()).toContainText('赵三')
  expect(await listQueryAfter(page, () => button(page, '已提交').click())).toEqual({
    page: '1',
    size: '10',
    type: '2',
  })
})

test('a list takes only the applicants who were confirmed for it', async ({ page, signIn }) => {
  await signIn(owner, `${pages}/my-approve`)
  await button(page, '申请人').click()
  await pickColleagues(page, '赵三')
  await button(page, '赵三').click()
  await isAt(page, staffPicker)
  // Ticks another person but leaves the picker without confirming, so the filter must remain as it
  // was.
  await top(page).locator('.c-person-row').first().click()
  await page.goBack()
  await expect(button(page, '赵三')).toBeVisible()

  await cards(page).first().click()
  await opinion(page).pressSequentially('@')
  // The mention is chosen in the same picker that the list uses for applicants. Back on the list,
  // the query must still name just 15, who is 赵三, and not 李二.
  await pickColleagues(page, '李二')
  await expect(opinion(page)).toHaveValue('@李二 ')
  const query = await listQueryAfter(page, () => page.goBack())
  expect(query).toEqual({ page: '1', size: '10', type: '1', approve_status: '1', 'user_id[0]': '15' })
})

// ---------------------------------------------------------------------------------------------------- rights

test('an applicant cannot pass his own run, and others do not see it', async ({ page, server, signIn }) => {
  const { runId } = await submitClaim(server.url, '19')
  await signIn(salesman, `${pages}/approve-contract?id=${runId}&type=1`)
  await opinion(page).fill('同意')
  await button(page, '通过').click()
  await expect(toast(page)).toBeVisible()
  // A refused decision leaves the opinion in its field, and the run keeps status 1, undecided.
  await expect(opinion(page)).toHaveValue('同意')
  expect((await (await api(server.url, owner)).run(runId)).info.status).toBe(1)

  await signIn(outsider, `${pages}/approve-contract?id=${runId}&type=1`)
  await expect(top(page).getByText('没有取到审批')).toBeVisible()
  await expect(button(page, '通过')).toHaveCount(0)
  await signIn(outsider, `${pages}/new-approve`)
  await expect(top(page).locator('.c-tab-row button')).toHaveText(['新申请', '我审批的', '已提交'])
})
