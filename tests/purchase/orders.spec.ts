/*
 * Checks how the order lists and the order's page behave when things change around them: a
 * colleague acts meanwhile, a reply comes late, gets lost or is refused, or a link leads into
 * another company. placeOrder puts fresh orders at the server without the browser, and the tests
 * then find the card by its number of pieces, so a test has to pick a number that no other waiting
 * order has. Direct calls with somebody else's token play the colleague. Recorded posts and
 * queries show what the page really sent.
 */
import type { Locator, Page } from '@playwright/test'
import { members } from '../../server/model/organisation'
import type { PurchaseOrder } from '../../src/store/records/purchase'
import {
  button,
  call,
  expect,
  holdBack,
  inDialog,
  isAt,
  leaveAndReturn,
  loseReply,
  owner,
  postsTo,
  queriesTo,
  queryAfter,
  registerCompany,
  scrollToEnd,
  signedIn,
  startByMessage,
  storeOwner,
  tab,
  test,
  toast,
  top,
} from '../app'

const centre = '/sub-packages/purchase/pages/purchase-order-center'
const api = '/manage/purchase/index'
const storeClerk = '13800000032'

const cards = (page: Page) => top(page).locator('.order-card')

/** The store's owner orders 5 kg buckets of paint; answers with the order, which awaits its submission. */
async function placeOrder(url: string, goods_count: number): Promise<PurchaseOrder> {
  const { token } = await signedIn(url, storeOwner)
  // Order 402 serves as the template for address and product, so it has to exist and hold at least
  // one item.
  const { order_address, goods_items } = await call<PurchaseOrder>(url, `${api}/detail?id=402`, token)
  await call(url, `${api}/addPayment`, token, {
    ...order_address,
    goods_item: [{ goods_id: goods_items[0]!.goods.goods_id, goods_sku_id: 103, goods_count }],
  })
  // The new order is looked up among those with status 1 by its number of pieces. If two waiting
  // orders share that number, the first in the list is returned; without a match the caller gets
  // undefined in spite of the declared type.
  const { data } = await call<{ data: PurchaseOrder[] }>(url, `${api}/getList?status=1`, token)
  return data.find(order => order.goods_count === goods_count)!
}

test('order buttons that did not load can be asked for again', async ({ page, server, signIn }) => {
  await placeOrder(server.url, 8)
  // The abort has no limit on its times, so repeated requests fail too and the buttons stay
  // missing until the routes are removed.
  await page.route(/getUserPermission/, route => route.abort())
  await signIn(storeOwner, `${centre}/store-all-order`)
  const submit = cards(page).filter({ hasText: '共8件' }).getByRole('button', { name: '提交订单' })
  const retry = button(page, '订单的操作按钮没有取到，点击重试')
  await expect(retry).toBeVisible()
  await expect(submit).toHaveCount(0)
  await page.unrouteAll()
  await retry.tap()
  await expect(submit).toBeVisible()
  await expect(retry).toHaveCount(0)

  // From here on the rights are refused. The order's own page must show the submit button all the
  // same, with what the list has obtained before.
  await page.route(/getUserPermission/, route => route.fulfill({ json: { code: 5, msg: '没有权限' } }))
  await submit.tap()
  await isAt(page, `${centre}/order-detail`)
  await expect(button(page, '提交订单')).toBeVisible()
})

test('a store submits an order that its wallets do not cover, once, and cancels another', async ({
  page,
  server,
  signIn,
}) => {
  // 900 buckets at 12 come to 10800, which the wallets do not cover. The second order of 7 is
  // there to be cancelled.
  const large = await placeOrder(server.url, 900)
  const small = await placeOrder(server.url, 7)
  const submissions = postsTo(page, '/addConfirm')
  const cancellations = postsTo(page, '/index/cancel')
  // It answers only for orders that await their submission, and it alone tells whether the coins cover them.
  await page.route(/paymentDetail/, route =>
    submissions.length ? route.fulfill({ json: { code: 5, msg: '订单已提交' } }) : route.continue(),
  )
  // Takes is_gold_available out of the real reply, since JSON drops a field that is undefined. The
  // page then has to learn from paymentDetail whether the coins suffice. This pattern does not
  // match index/paymentDetail, so the two routes stay apart.
  await page.route(/index\/detail/, async route => {
    const response = await route.fetch()
    const { data, ...reply } = (await response.json()) as { data: PurchaseOrder }
    await route.fulfill({ response, json: { ...reply, data: { ...data, is_gold_available: undefined } } })
  })
  await signIn(storeOwner, `${centre}/store-order`)
  expect(await queryAfter(page, /index\/getList/, () => button(page, /^待门店提交/).tap())).toMatchObject({
    status: '1',
  })

  await cards(page).filter({ hasText: '共900件' }).getByRole('button', { name: '提交订单' }).tap()
  await expect(top(page).getByRole('heading', { name: '待提交（未付款)' })).toBeVisible()
  // Waiting for the query proves that coming back to the page reads the order again.
  await queryAfter(page, /index\/\w*detail/i, () => leaveAndReturn(page))
  await button(page, '提交订单').tap()
  await inDialog(page, '继续提交').tap()
  await expect(toast(page)).toHaveText('成功确认订单,即将跳转到全部订单')
  // paymentDetail refuses from now on, because a submission has been recorded. The page must show
  // the new state in spite of that.
  await expect(top(page).getByRole('heading', { name: '待品牌商审核' })).toBeVisible()
  await isAt(page, `${centre}/store-all-order`)
  expect(submissions).toEqual([{ id: large.id, status: 1 }])

  await cards(page).filter({ hasText: '共7件' }).getByRole('button', { name: '取消订单' }).tap()
  // An empty reason is refused while the dialog stays open, so the field can be filled without
  // tapping the card's button again. The single recorded cancellation shows that this first try
  // was not sent.
  await inDialog(page, '确定').tap()
  await expect(toast(page)).toHaveText('请填写取消订单的理由')
  await page.getByPlaceholder('请输入取消理由').fill('数量填错了')
  await inDialog(page, '确定').tap()
  await expect(toast(page)).toHaveText('成功取消订单')
  expect(cancellations).toEqual([{ id: small.id, reason: '数量填错了' }])
  await tab(page, '全部').tap()
  await expect(cards(page).filter({ hasText: '共7件' })).toContainText('交易关闭(下单人取消)')

  await tab(page, '待发货').tap()
  await cards(page).getByRole('button', { name: '取消订单' }).tap()
  await page.getByPlaceholder('请输入取消理由').fill('不需要了')
  await inDialog(page, '确定').tap()
  // Two toasts follow one another, so these checks must keep their order: the reason comes first,
  // and the plain message of failure then replaces it.
  await expect(toast(page)).toHaveText('订单已发货，不能取消')
  await expect(toast(page)).toHaveText('取消订单失败')
})

test('a clerk sees no amounts and cannot submit; a late reply does not fill another tab', async ({
  page,
  signIn,
}) => {
  await signIn(storeClerk, `${centre}/store-order`)
  await expect(button(page, '收货地址')).toBeVisible()
  await expect(button(page, '设置')).toHaveCount(0)
  // The reply for the tab 待收货 is kept back until the user has moved on to 待提交. Released there, it
  // must not put its orders into the list.
  const release = await holdBack(page, /index\/getList\?status=5/)
  await button(page, /^待收货/).tap()
  await tab(page, '待提交').tap()
  release()

  // The name refers to an order that has waited longer than 24 hours, not to the reply that was
  // held back.
  const late = cards(page).filter({ hasText: '共500件' })
  await expect(late).toContainText('待门店提交(已超过24h)')
  await expect(cards(page).filter({ hasText: '待收货' })).toHaveCount(0)
  // The text of the whole footer is compared, so a submit button beside the cancel button would
  // fail the check.
  await expect(late.locator('footer')).toHaveText('取消订单')
  await expect(top(page)).not.toContainText('￥')
  await late.getByText('共500件').tap()
  await expect(top(page).getByText('共1款500件')).toBeVisible()
  await expect(top(page)).not.toContainText('￥')
  await expect(top(page).locator('.c-bottom-bar')).toHaveText('取消订单')
})

test('orders that a colleague handles meanwhile make the list skip none', async ({
  page,
  server,
  signIn,
}) => {
  const placed: PurchaseOrder[] = []
  // This makes 14 orders of 21 to 34 pieces, more than the 10 cards that the list loads at first.
  // They are placed one after another, each with a number of its own to be found by.
  for (let pieces = 21; pieces < 35; pieces++) placed.push(await placeOrder(server.url, pieces))
  await signIn(storeOwner, `${centre}/store-all-order?defaultTab=1`)
  await expect(cards(page)).toHaveCount(10)
  const { token } = await signedIn(server.url, storeOwner)
  // splice takes the last three, with 32 to 34 pieces, out of the array, and they are cancelled;
  // the 11 others are looked for below. If the three stand among the loaded cards, the rest moves
  // up by three places at the server, and a plain request for the second page would jump over
  // three orders.
  for (const { id } of placed.splice(-3)) await call(server.url, `${api}/cancel`, token, { id })
  await scrollToEnd(page)
  // Cards may be scrolled out of view by now, so being attached is enough.
  for (const { goods_count } of placed)
    await expect(cards(page).filter({ hasText: `共${goods_count}件` })).toBeAttached()
})

test("the brand's search scrolls on with what was searched for, and is remembered with its kind", async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${centre}/supply-order`)
  expect(await queryAfter(page, /getSupplyList/, () => button(page, /^待财务审核/).tap())).toMatchObject({
    status: '11',
  })
  await expect(cards(page).first().locator('footer')).toHaveText('财务审核')

  const box = () => top(page).getByPlaceholder('经销商名称/订单编号')
  await box().tap()
  await isAt(page, `${centre}/search-order`)
  const searches = queriesTo(page, '/getSupplyList')
  await button(page, '经销商名称搜索').tap()
  await button(page, '下单人搜索').tap()
  // The spaces around the name have to be cut off, as the queries compared below hold the bare
  // name.
  await box().fill(' 孙五 ')
  await button(page, '搜索').tap()
  await expect(cards(page)).toHaveCount(10)
  // This name is typed but not searched for. The second page must still be asked for with the name
  // that filled the list, or the results of two searches would be mixed.
  await box().fill('吴七')
  await scrollToEnd(page)
  await expect(cards(page).nth(10)).toBeAttached()
  expect(searches.slice(0, 2)).toEqual(['1', '2'].map(page => ({ username: '孙五', page, size: '10' })))

  await cards(page)
    .first()
    .getByText(/^共\d+件$/)
    .tap()
  await isAt(page, `${centre}/order-detail`)
  await button(page, '返回').tap()
  await isAt(page, `${centre}/supply-all-order`)
  await box().tap()
  // The remembered search has to bring its kind back with it: the name must go out as username
  // again, and not as the name of a dealer.
  expect(await queryAfter(page, /username=/, () => button(page, '孙五').tap())).toMatchObject({
    username: '孙五',
  })
  await expect(button(page, '下单人搜索')).toBeVisible()
})

test("a message link shows an order with the rights of the order's company, and follows its changes", async ({
  page,
  server,
  signIn,
}) => {
  const { id } = await placeOrder(server.url, 6)
  await signIn(owner, `${centre}/order-detail?id=${id}&from=1&company_id=20`)
  // The owner of the brand sees the order through company 20, which the link names. The bar
  // therefore offers what that company's right allows, here cancelling, and nothing else.
  await expect(top(page).locator('.c-bottom-bar')).toHaveText('取消订单')
  const { token } = await signedIn(server.url, storeOwner)
  await call(server.url, `${api}/addConfirm`, token, { id, status: 1 })
  await leaveAndReturn(page)
  await expect(top(page).getByRole('heading', { name: '待品牌商审核' })).toBeVisible()
  await expect(button(page, '取消订单')).toHaveCount(0)

  // The address differs in its hash alone, so the document is not loaded anew. The app itself has
  // to change from company 20 to company 12, together with the rights.
  await page.goto(`/#${centre}/order-detail?id=407&from=1&company_id=12`)
  await expect(button(page, '发货')).toBeVisible()
  await expect(top(page).getByText(/实付总额:￥\d/)).toBeVisible()

  // What the brand has itself bought, it receives.
  await page.goto(`/#${centre}/order-detail?id=414`)
  await expect(button(page, '确认收货')).toBeVisible()
  // Its late sales are not among what it has to submit.
  await page.goto(`/#${centre}/store-order`)
  await expect(button(page, /^待收货/)).toHaveText(/1/)
  await expect(button(page, /^待门店提交/)).toHaveText('待门店提交')
})

test('an order that a message opens right after the start shows its amounts', async ({ page, signIn }) => {
  await startByMessage(page, `${centre}/order-detail`, 407)
  // The menu reply arrives when the order is already drawn, so the amounts have to appear through
  // a later update and not just on the first drawing.
  const release = await holdBack(page, /getUserMenuList/)
  await signIn(owner)
  await expect(button(page, '发货')).toBeVisible()
  release()
  await expect(top(page).getByText(/实付总额:￥\d/)).toBeVisible()
})

test('a link into another company shows prices by the right there', async ({ page, server, signIn }) => {
  // Cuts the owner's membership in company 20 down to a single role before he signs in. His
  // membership in company 12 is not touched, so the prices must return with the second link.
  const ownerInStore = members(server.db).find({ company_id: 20, user_id: 7 })!
  const shopStaffRole = 4
  members(server.db).update(ownerInStore.id, { role: 0, role_ids: [shopStaffRole] })
  await signIn(owner, `${centre}/store-all-order?from=1&company_id=20`)
  // A card has to be there first, or the check for missing amounts would pass on an empty list.
  await expect(cards(page).first()).toContainText('示范品牌')
  await expect(top(page)).not.toContainText('总额')

  await page.goto(`/#${centre}/order-detail?id=405&from=1&company_id=12`)
  await expect(top(page).getByText('实付总额:￥320.00')).toBeVisible()
})

test('a cancellation whose reply was lost shows, and is not asked for again', async ({
  page,
  server,
  signIn,
}) => {
  const { id } = await placeOrder(server.url, 12)
  // Confirms one cancellation twice: the first request is aborted, the second reaches the server
  // but loses its reply. The dialog must survive the first with its reason and close after the
  // second. The abort is used up before loseReply is set, so the two do not get mixed up.
  async function cancelWithoutReply(cancel: Locator, path: RegExp): Promise<void> {
    await cancel.tap()
    await page.getByPlaceholder('请输入取消理由').fill('下重了')
    // The first try never arrives, and so keeps its reason.
    await page.route(path, route => route.abort(), { times: 1 })
    await inDialog(page, '确定').tap()
    await expect(toast(page)).toContainText('网络')
    await loseReply(page, path)
    await inDialog(page, '确定').tap()
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
  await signIn(storeOwner, `${centre}/order-detail?id=${id}&txt=placeOrder`)
  await expect(button(page, '取消订单')).toBeVisible()
  // Set once the button is there, so that a read of the payment details after the cancellation
  // fails. The heading must show the cancelled state even then.
  await page.route(/index\/paymentDetail/, route => route.abort(), { times: 1 })
  // The order's page cancels through addConfirm and the list through index/cancel, so the lost
  // reply is tried on both.
  await cancelWithoutReply(button(page, '取消订单'), /index\/addConfirm/)
  await expect(top(page).getByRole('heading', { name: '下单人取消' })).toBeVisible()

  await placeOrder(server.url, 13)
  await signIn(storeOwner, `${centre}/store-all-order?defaultTab=1`)
  const order = cards(page).filter({ hasText: '共13件' })
  await cancelWithoutReply(order.getByRole('button', { name: '取消订单' }), /index\/cancel/)
  await expect(order).toHaveCount(0)
})

test('an order that a colleague has cancelled meanwhile is shown as closed after the refusal', async ({
  page,
  server,
  signIn,
}) => {
  const { id } = await placeOrder(server.url, 8)
  await signIn(storeOwner, `${centre}/order-detail?id=${id}&txt=placeOrder`)
  await expect(button(page, '提交订单')).toBeVisible()
  // The clerk belongs to the same store but did not place the order, so the heading names the
  // store as the one who cancelled and not the person who ordered.
  const { token } = await signedIn(server.url, storeClerk)
  await call(server.url, `${api}/cancel`, token, { id, reason: '下重了' })
  await button(page, '提交订单').tap()
  await expect(top(page).getByRole('heading', { name: '交易关闭(门店取消)' })).toBeVisible()
  await expect(button(page, '提交订单')).toHaveCount(0)
})

test('an order that is handed over in the address is confirmed without a load', async ({
  page,
  server,
  signIn,
}) => {
  // The remark is added here and not at the server, so seeing it proves that the page took the
  // order from the address. Its &, % and # would break the query if they were not encoded, and
  // decoding twice would fail on the lone %.
  const order = { ...(await placeOrder(server.url, 11)), remark: 'A&B 50% #1' }
  const submissions = postsTo(page, '/addConfirm')
  const baseinfo = encodeURIComponent(JSON.stringify(order))
  await signIn(storeOwner, `${centre}/order-operation/confirm-order?baseinfo=${baseinfo}`)
  await expect(top(page).getByText(order.remark)).toBeVisible()
  await expect(top(page).getByText('合计:￥132.00')).toBeVisible()
  // The second click must not send a second post; the recorded submissions hold one entry. The
  // total above is 11 buckets at 12.
  await button(page, '提交订单').dblclick()
  await isAt(page, `${centre}/store-all-order`)
  expect(submissions).toEqual([{ id: order.id, status: 1 }])
})

test('a store that has just registered has an empty list that leads to the cart', async ({
  page,
  server,
  signIn,
}) => {
  await registerCompany(server, '13700001401')
  await signIn('13700001401', `${centre}/store-order`)
  await button(page, '全部订单').tap()
  await expect(top(page).getByText('暂无订单消息~')).toBeVisible()
  await expect(button(page, '去采购')).toBeVisible()
})
