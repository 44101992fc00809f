/*
 * Plays the steps that carry an order on after its submission, namely review, shipping, logistics
 * and receipt, and the settings that decide who may do them. A step is opened from the order's
 * page with the list behind it, so the tests can also check where the app returns to when the step
 * is done. Results are checked at the server as well, by recorded posts or direct reads, since the
 * page could show something that was not stored. Failures are forced by routes set before the tap
 * they are meant for.
 */
import type { Page } from '@playwright/test'
import { roles } from '../../server/model/organisation'
import { permissionIds } from '../../server/model/permissions'
import type { OrderRight, PurchaseOrder, ShipList } from '../../src/store/records/purchase'
import { ReviewType, SettingType } from '../../src/utils/purchase-codes'
import {
  button,
  call,
  chooseInSheet,
  choosePicture,
  expect,
  field,
  isAt,
  leaveAndReturn,
  loseReply,
  owner,
  partTimer,
  person,
  postsTo,
  row,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'

const centre = '/sub-packages/purchase/pages/purchase-order-center'
const api = '/manage/purchase'

async function open(page: Page, path: string, query: string): Promise<void> {
  await page.evaluate(address => (location.hash = address), `${centre}/${path}?${query}`)
  await isAt(page, `${centre}/${path}`)
}

/** Opens a step from the order's own page, over the brand's list. */
async function openStep(page: Page, id: number, step: string): Promise<void> {
  await open(page, 'order-detail', `id=${id}`)
  await button(page, step).tap()
  // Waits until the order's page is no longer on top. The step's page can have a button of the
  // same name, such as 发货, and a caller's next tap could otherwise hit the old one.
  await expect(top(page)).not.toHaveAttribute('data-path', `${centre}/order-detail`)
}
const isBackAtList = (page: Page) => isAt(page, `${centre}/supply-all-order`)

/**
 * Asks the server directly and with the owner's token, so the answer does not depend on who is
 * signed in on the page or on what the page shows.
 */
async function orderAtServer(url: string, id: number): Promise<PurchaseOrder> {
  return call(url, `${api}/index/detail?id=${id}`, (await signedIn(url, owner)).token)
}

test('the brand reviews an order twice, ships it in two parts and enters its logistics', async ({
  page,
  server,
  signIn,
}) => {
  test.slow()
  await signIn(owner)
  await page.goto(`/#${centre}/supply-all-order`)
  await isBackAtList(page)

  await openStep(page, 401, '商务审核')
  await button(page, '使用以上地址,替换原有约定地址').tap()
  await expect(top(page).getByText('约定地址', { exact: true })).toBeVisible()
  await expect(top(page).getByText('专享价钱包-￥160')).toBeVisible()
  await expect(top(page).getByText('采购价钱包-￥300')).toBeVisible()
  const decisions = postsTo(page, `${api}/index/addBrandConfirm`)
  // A rejection is begun and then put aside. The reason picked there must not travel with the
  // approval, hence the empty reason in the recorded decision.
  await button(page, '驳回').tap()
  await button(page, '预存款不足').tap()
  await expect(top(page).getByPlaceholder('请输入驳回理由')).toHaveValue('预存款不足')
  await button(page, '暂不处理').tap()
  await button(page, '通过').tap()
  await isBackAtList(page)
  expect(decisions).toEqual([{ id: 401, status: 1, reason: '', order_item: [{ id: 451, payment: 100 }] }])

  await openStep(page, 401, '财务审核')
  // A colleague is quicker, which the page shows as soon as the user is back.
  await isAt(page, `${centre}/order-operation/review-order`)
  const { token } = await signedIn(server.url, owner)
  await call(server.url, `${api}/index/addFinanceConfirm`, token, { id: 401, status: 1 })
  await leaveAndReturn(page)
  await expect(top(page).getByText('当前状态：待发货')).toBeVisible()
  await expect(button(page, '通过')).toHaveCount(0)
  // The review was not finished on this page, so the way back leads through the order's page one
  // step at a time, and not straight to the list.
  await button(page, '返回').tap()
  await isAt(page, `${centre}/order-detail`)
  await button(page, '返回').tap()
  await isBackAtList(page)

  const shipments = postsTo(page, `${api}/index/addSupplierShip`)
  await openStep(page, 401, '发货')
  await top(page).getByRole('spinbutton').fill('2')
  await button(page, '发货').tap()
  await expect(toast(page)).toHaveText('发货成功')
  // Until the page leaves for the list, a second tap must not ship another part.
  await expect(button(page, '发货')).toBeDisabled()
  await isBackAtList(page)
  await openStep(page, 401, '发货')
  await expect(top(page).getByText('已发2件数,待发:3件数')).toBeVisible()
  // No count is filled in this time: the page proposes the rest, 5 - 2 = 3, and the second
  // recorded shipment confirms it.
  await button(page, '发货').tap()
  await isBackAtList(page)
  expect(shipments.map(body => body.order_items)).toEqual([
    [{ id: 451, ship_count: 2 }],
    [{ id: 451, ship_count: 3 }],
  ])

  await openStep(page, 401, '填写物流')
  // The form is saved too early twice. It asks for the company first and, once the texts are
  // filled in, for the voucher.
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('请输入物流公司')
  await field(page, '物流公司').fill('江南快运')
  await field(page, '物流单号').fill('WL1234567890123456789012')
  // The spaces are dropped and the hyphen stays, as the check for 021-64880018 below shows.
  await field(page, '物流电话').fill('021 - 6488 0018')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('请上传凭证')
  await choosePicture(page)
  // The first upload fails. The next save has to send the picture again without its being chosen
  // anew, and the texts must still be in the form.
  await page.route(/upload/i, route => route.abort(), { times: 1 })
  await button(page, '保存').tap()
  await expect(button(page, '上传失败，重试')).toBeVisible()
  await button(page, '保存').tap()
  await isBackAtList(page)

  await openStep(page, 401, '查看物流')
  await button(page, /物流单1/).tap()
  await expect(row(page, '物流电话')).toContainText('021-64880018')
  // One logistics entry covers both shipments, 2 + 3 = 5 pieces.
  await expect(top(page).getByText('已选发货:1款5件')).toBeVisible()
  await button(page, '返回').tap()
  await expect(button(page, /物流单1/)).toBeVisible()
  expect(await orderAtServer(server.url, 401)).toMatchObject({ status: 4, ship_logistic_status: 3 })
})

test('a part whose reply was lost is not shipped again by the next tap', async ({ page, server, signIn }) => {
  await signIn(owner, `${centre}/supply-all-order`)
  await openStep(page, 404, '发货')
  await top(page).getByRole('spinbutton').fill('2')
  const shipping = /addSupplierShip/
  await page.route(shipping, route => route.abort(), { times: 1 })
  await button(page, '发货').tap()
  await expect(toast(page)).toContainText('网络')

  // The first call never arrived, so the second tap sends it; now only the reply is lost.
  await loseReply(page, shipping)
  await button(page, '发货').tap()
  await expect(top(page).getByText('已发2件数')).toBeVisible()
  // The page knows by now that the 2 pieces were shipped, so this tap merely leads back to the
  // list. If it sent them again, the server would count 4 and not 2.
  await button(page, '发货').tap()
  await isBackAtList(page)
  const { token } = await signedIn(server.url, owner)
  const { goods_items } = await call<ShipList>(server.url, `${api}/index/getShipList?id=404`, token)
  expect(goods_items).toMatchObject([{ ship_count: 2 }])

  await openStep(page, 404, '发货')
  await loseReply(page, shipping)
  await button(page, '发货').tap()
  // The same loss with the rest of the order: nothing is left to ship, so the page has to say so
  // and disable the button.
  await expect(top(page).getByText('已全部发货')).toBeVisible()
  await expect(button(page, '发货')).toBeDisabled()
})

test('who may not see prices rejects and ships without them, and the store reads why', async ({
  page,
  server,
  signIn,
}) => {
  const [partTimeRole, partTimerId, ownerId] = [3, 15, 7]
  // The role is left with the use of supply_order, which does not bring the prices. What lets the
  // part-timer do the steps is the list of reviewers in the settings below.
  roles(server.db).update(partTimeRole, { permission_ids: permissionIds({ use: ['supply_order'] }) })
  const { token } = await signedIn(server.url, owner)
  const { businessReview, financeReview, logistics } = SettingType
  for (const type of [businessReview, financeReview, logistics])
    await call(server.url, `${api}/setting/update`, token, {
      type,
      value: { review_type: ReviewType.persons, reviewer: [ownerId, partTimerId] },
    })
  await signIn(partTimer, `${centre}/supply-all-order`)

  // Both rounds work on order 406, so their order matters: the rejection by finance sends it back
  // to the business review, and the rejection there closes it, as the store sees at the end.
  for (const review of ['财务审核', '商务审核']) {
    await openStep(page, 406, review)
    // This text has to be there before the check for missing prices, which an empty page would
    // pass.
    await expect(top(page).getByText('共2款8件')).toBeVisible()
    await expect(top(page)).not.toContainText(/￥|钱包/)
    await button(page, '驳回').tap()
    await button(page, '预存款不足').tap()
    await button(page, '确定驳回').tap()
    await isBackAtList(page)
  }
  await openStep(page, 408, '填写物流')
  await expect(top(page).getByText('最多可选:60件')).toBeVisible()
  await expect(top(page)).not.toContainText('￥')

  await signIn(storeOwner, `${centre}/order-detail?id=406`)
  await expect(top(page).getByRole('heading', { name: '交易关闭(品牌商驳回)' })).toBeVisible()
  await expect(top(page).getByText('预存款不足')).toBeVisible()
})

test('the store confirms a receipt with a voucher, and can not ship', async ({ page, server, signIn }) => {
  await signIn(storeOwner)
  await page.goto(`/#${centre}/order-detail?id=405`)
  await button(page, '确认收货').tap()
  await isAt(page, `${centre}/order-operation/confirm-receipt`)
  await expect(top(page).getByText('共2种12件')).toBeVisible()
  await button(page, '确认收货').tap()
  await expect(toast(page)).toHaveText('请上传收款凭证')
  await choosePicture(page)
  // The receipt is stored but its reply gets lost, so the page has to find out by itself that the
  // order is finished.
  await loseReply(page, /addReceipt/)
  await button(page, '确认收货').tap()
  await expect(top(page).getByText('当前状态：交易完成')).toBeVisible()
  await button(page, '返回').tap()
  await isAt(page, `${centre}/order-detail`)
  await expect(top(page).getByRole('heading', { name: '交易完成' })).toBeVisible()
  await expect(button(page, '确认收货')).toBeHidden()
  expect(await orderAtServer(server.url, 405)).toMatchObject({ status: 5 })

  // The store opens the brand's shipping page by its address. It gets no order there, and so no
  // button to ship with.
  await open(page, 'logistics/deliver-goods', 'id=404')
  await expect(top(page).getByText('没有取到订单')).toBeVisible()
  await expect(button(page, '发货')).toBeHidden()
})

test('the settings say who does a step, and a refused change goes back', async ({ page, server, signIn }) => {
  await signIn(owner)
  await page.goto(`/#${centre}/setting/setting?type=2`)
  // Without a second review nobody is needed for it, so the row of its reviewer has to disappear.
  await chooseInSheet(page, '是否需要二审', '无需审核(将跳过审核状态)')
  await expect(row(page, '二审审核人')).toBeHidden()

  await button(page, '请选择').tap()
  await button(page, '7天自动确认').tap()
  await row(page, '物流发货人').tap()
  await expect(button(page, '移除王一')).toBeVisible()
  await top(page).getByPlaceholder('搜索').fill('周六')
  await page.keyboard.press('Enter')
  await person(page, '周六').tap()
  // The new person was picked before the old one is removed, so the selection does not become
  // empty in between; one is left, as the next button counts.
  await button(page, '移除王一').tap()
  await button(page, '确定 · 1').tap()
  await expect(row(page, '物流发货人')).toHaveText(/周六/)
  // Coming back from the choice of persons must not undo the settings changed before it.
  await expect(row(page, '是否需要二审')).toContainText('无需审核')
  await expect(button(page, '7天自动确认')).toBeVisible()
  // Who ships and who enters the logistics are separate settings that start with the same person.
  // Changing the first must leave the second alone.
  await row(page, '物流填单人').tap()
  await expect(button(page, '移除王一')).toBeVisible()
  await expect(button(page, '移除周六')).toBeHidden()
  await button(page, '返回').tap()

  // Set after the changes that are meant to succeed. From here on the page's updates are refused,
  // and the row must show its former value again.
  await page.route(`**${api}/setting/update`, route =>
    route.fulfill({ json: { code: 1, msg: '暂不能修改' } }),
  )
  await chooseInSheet(page, '采购单审核', '区域跟单审核')
  await expect(toast(page)).toHaveText('暂不能修改')
  await expect(row(page, '采购单审核')).toContainText('指定人审核')

  // The change of shipper must have reached the server: the owner's rights no longer include
  // shipping. The call does not come from the page, so the route above does not affect it.
  const { token } = await signedIn(server.url, owner)
  const rights = await call<OrderRight[]>(server.url, `${api}/index/getUserPermission`, token)
  expect(rights).not.toContain('supplier_ship')
})
