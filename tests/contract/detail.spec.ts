/*
 * Checks the contract's detail page: the buttons it offers at each status, waiving an amount,
 * changing the stage, ending the contract, and bringing a draft into effect. Routes abort, delay
 * or rewrite replies to see that the page never acts on a setting it does not know or shows an
 * amount that may be out of date. Tests that submit a draft first make a new one through the API;
 * the others work on records with fixed ids, and some of them change these for good.
 */
import type { Page } from '@playwright/test'
import {
  button,
  call,
  detailHead,
  expect,
  holdBack,
  inDialog,
  isAt,
  owner,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'

const pages = '/sub-packages/contract/pages/contract'
const detail = (id: number) => `${pages}/contract-detail?id=${id}`

const dialog = (page: Page, title: string) => page.locator('.c-modal', { hasText: title })
/**
 * Bound to the title, so that a 确认 in another dialog is not hit. It returns after the tap, without
 * waiting for the outcome, which the caller has to check.
 */
const confirm = (page: Page, title: string) => dialog(page, title).getByRole('button', { name: '确认' }).tap()

/**
 * Saves a new draft signed by the user himself and returns its id. The customer has to belong to
 * the company of that user, hence 101 for the owner and 401 for the store.
 */
async function draftFor(url: string, mobile: string, customer_id: number): Promise<number> {
  const { token, user } = await signedIn(url, mobile)
  const draft = { customer_id, type: 1, sign_id: user.id, sign_at: '2024-01-02', money: '900', no_approve: 0 }
  return (await call<{ id: number }>(url, '/manage/contract/mall/addOrUpdate', token, draft)).id
}

for (const [id, status, offered] of [
  [201, 'a draft', ['编辑草稿', '提交审核']],
  [202, 'in approval', []],
  [203, 'refused', ['重新提交', '提交审核']],
  [209, 'signed', ['更多', '提醒', '切换阶段', '添加收款']],
  [207, 'finished', ['更多', '提醒']],
  [208, 'terminated', []],
] as const)
  test(`a contract that is ${status} offers ${offered.join(', ') || 'nothing'}`, async ({ page, signIn }) => {
    await signIn(owner, detail(id))
    await expect(detailHead(page)).toContainText('合同阶段：')
    // An empty list demands that there is no enabled button at all. The heading is awaited above,
    // since a page that is still loading would pass that as well.
    await expect(top(page).locator('.c-bottom-bar button:enabled')).toHaveText([...offered])
  })

test('an amount is waived, the stage changed, and the contract ended with its refund', async ({
  page,
  signIn,
}) => {
  await signIn(owner, detail(206))
  // A third is paid and 20,000 is open, so the contract is over 30,000. The waiver of 0.50 then
  // brings the open amount to 19,999.50.
  await expect(detailHead(page)).toContainText('33.33%')
  await button(page, '更多').tap()
  await button(page, '金额减免').tap()
  await expect(dialog(page, '金额减免')).toContainText('合同还剩余¥20000.00应收款')
  // Confirmed while still empty: the toast appears and the dialog stays, ready for the amount
  // typed next.
  await confirm(page, '金额减免')
  await expect(toast(page)).toHaveText('请输入有效减免金额')
  await page.getByPlaceholder('请输入减免金额').fill('0.5')
  await confirm(page, '金额减免')
  await expect(detailHead(page)).toContainText('应收款：￥19,999.50')

  await button(page, '切换阶段').tap()
  await button(page, '已签约').tap()
  await button(page, /^合同阶段：\s*已签约/).tap()
  await button(page, '意外终止').tap()
  const refund = page.getByPlaceholder('请输入退款金额')
  await expect(refund).toHaveValue('')
  await refund.fill('一千')
  await confirm(page, '合同意外终止')
  await expect(toast(page)).toHaveText('请输入有效退款金额')
  // A comma between thousands is accepted and taken out; the request below carries 1000.
  await refund.fill('1,000')
  // Listening starts before the tap, and the promise is awaited afterwards; otherwise a quick
  // request could be missed.
  const ended = page.waitForRequest(/updateStatus/)
  await confirm(page, '合同意外终止')
  expect((await ended).postDataJSON()).toEqual({ id: 206, status: 8, refund_money: '1000', data_type: 1 })
  await expect(top(page).locator('.c-bottom-bar')).toBeHidden()
  await top(page).getByRole('tab', { name: '操作记录' }).tap()
  await expect(top(page).locator('.c-time-line article').first()).toContainText('意外终止')
})

test('a waiver whose reply is lost counts once, and never leaves the old amount on the screen', async ({
  page,
  signIn,
}) => {
  // The server gets the request and carries out the waiver; just its answer is thrown away, so the
  // page sees a failure for something that did happen.
  const loseReply = () => page.route(/updateMoney/, route => route.fetch().then(() => route.abort()))
  const amount = page.getByPlaceholder('请输入减免金额')
  const waive = async (yuan: string) => {
    await button(page, '更多').tap()
    await button(page, '金额减免').tap()
    await amount.fill(yuan)
    await confirm(page, '金额减免')
  }
  await signIn(owner, `${pages}/my-contract`)
  const card = top(page).locator('.c-list-card', { hasText: '128,000.00' })
  await card.tap()
  await loseReply()
  await waive('100')
  await expect(detailHead(page)).toContainText('减免金额：￥100.00')
  await expect(amount).toHaveValue('100')
  await page.unroute(/updateMoney/)
  // The same 100 is confirmed a second time from the dialog that stayed open. The total must
  // remain 100.00, not become 200.00.
  await confirm(page, '金额减免')
  await expect(amount).toBeHidden()
  await expect(detailHead(page)).toContainText('减免金额：￥100.00')

  await loseReply()
  // Now the contract cannot be read again either, so the page no longer knows the amount and has
  // to offer a reload in place of its old figures.
  await page.route(/contract\/mall\/detail/, route => route.abort())
  await waive('200')
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '更多')).toBeHidden()
  await expect(amount).toHaveValue('200')
  await inDialog(page, '取消').tap()
  await page.goBack()
  // The second waiver counted too, although its reply was lost: 89,600 was open before, and less
  // 100 and 200 that makes 89,300.
  await expect(card).toContainText('应收款：￥89,300.00')
})

test("a customer's name is shown as text in the question before the end", async ({ page, signIn }) => {
  await page.route(/contract\/mall\/detail/, async route => {
    const reply = await (await route.fetch()).json()
    reply.data.client.name = '<b>甲</b>'
    await route.fulfill({ json: reply })
  })
  await signIn(owner, detail(209))
  await button(page, '切换阶段').tap()
  await button(page, '意外终止').tap()
  // The tags have to appear as characters. Were the name put in as markup, the text would read
  // just 甲.
  await expect(dialog(page, '合同意外终止')).toContainText('【<b>甲</b>】已收款¥0.00；')
})

test('a draft goes into approval from its page, never past it while the setting is unknown', async ({
  page,
  signIn,
  server,
}) => {
  // Whether approval is needed cannot be learned while this request fails, so the bar offers a
  // reload where the submit button would be.
  await page.route(/config\/detail/, route => route.abort())
  await signIn(owner, detail(await draftFor(server.url, owner, 101)))
  await expect(top(page).locator('.c-bottom-bar button')).toHaveText(['编辑草稿', '重新加载'])
  await page.unrouteAll()
  await button(page, '重新加载').tap()
  await button(page, '提交审核').tap()
  await isAt(page, `${pages}/submit-audit`)
  await button(page, '提交').tap()
  await expect(detailHead(page)).toContainText('审批中')
  await top(page).getByRole('tab', { name: '审核信息(1)' }).tap()
  await top(page).locator('.c-approve-card').tap()
  await isAt(page, '/sub-packages/approve/pages/approve-contract')
})

test('without approval the draft takes effect at once', async ({ page, signIn, server }) => {
  const id = await draftFor(server.url, storeOwner, 401)
  await signIn(storeOwner, detail(id))
  await expect(button(page, '提交合同')).toBeVisible()
  const release = await holdBack(page, /contract\/mall\/detail/)
  await button(page, '提交合同').tap()
  await expect(button(page, '编辑草稿')).toBeDisabled()
  // The page reads itself again, and the contract is no draft any more.
  release()
  // Gives the second reading of the contract time to arrive. The message must outlast it, until
  // the page moves on to the workbench by itself.
  await page.waitForTimeout(1500)
  await expect(page.getByText('正在提交合同')).toBeVisible()
  await isAt(page, '/pages/index/workbench')
  await signIn(storeOwner, detail(id))
  await expect(detailHead(page)).toContainText('合同阶段：已签约')
})

test('a push message opens a contract of another company of the user', async ({ page, signIn, server }) => {
  const { token } = await signedIn(server.url, owner)
  // Makes another company the current one, so that the contract can be found only if the page
  // follows the company_id in its address.
  await call(server.url, '/account/company/index/switch', token, { company_id: 20 })
  await signIn(owner, `${detail(201)}&from=1&company_id=12`)
  await expect(detailHead(page)).toContainText('书房木饰面')
  await expect(button(page, '提交审核')).toBeVisible()
})
