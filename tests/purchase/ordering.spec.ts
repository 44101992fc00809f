/*
 * Drives the ways in which a store places an order: buying at once, checking out a cart and buying
 * an earlier order again. The bodies sent to addPayment are recorded, which tells a refused or
 * repeated tap from an order that was really sent. Replies are faked, aborted or held back to
 * force the awkward moments, and this has to be arranged before the tap that causes the request.
 * Agreed addresses, raised prices and new companies are set up at the server, past the page under
 * test.
 */
import type { Page } from '@playwright/test'
import type { ProductDetail } from '../../src/store/records/products'
import type { PurchaseOrder } from '../../src/store/records/purchase'
import {
  button,
  call,
  expect,
  field,
  holdBack,
  inDialog,
  inSheet,
  isAt,
  owner,
  postsTo,
  registerCompany,
  row,
  sheet,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'

const pages = '/sub-packages/purchase/pages'
const centre = `${pages}/purchase-order-center`
const addressBook = `${centre}/receiving-address/receiving-address`
const addressForm = `${centre}/receiving-address/add-receiving-address`
const buyAgain = `${centre}/order-operation/buy-again-order`
const checkout = `${pages}/my-purchase/car-place-order`
const api = '/manage/purchase'
const clerkWithoutPrices = '13800000032'

const buyNowPath = `${pages}/my-purchase/place-order`
/**
 * URLSearchParams escapes the JSON and the Chinese text. The address itself carries price and
 * count, so the page must come to 11 x 19.90 = 218.9, the total that the first test expects.
 */
const buyNow = `${buyNowPath}?${new URLSearchParams({
  baseInfo: '[{"id":102,"goods_id":10,"name":"灰色","dealer_price":"19.90"}]',
  goodsItem: '[{"goods_id":10,"goods_sku_id":102,"goods_count":11,"remark":""}]',
  supplier: '[{"id":12,"name":"示范品牌"}]',
  name: '"净味底漆"',
})}`

const card = (page: Page) => top(page).locator('.address-card')
const bar = (page: Page) => top(page).locator('.order-bar')
const entry = (page: Page, text: string) => top(page).locator('.address-row', { hasText: text })
/**
 * Does not wait for the new page. Callers have to go on with something that only the new page
 * shows, or they would still act on the old one.
 */
const open = (page: Page, address: string) => page.evaluate(address => (location.hash = address), address)

async function submitOrder(page: Page): Promise<void> {
  await button(page, '提交订单').tap()
  await inDialog(page, '确定').tap()
}

async function turnWheel(page: Page, wheel: number, name: string): Promise<void> {
  const region = sheet(page).locator('.van-picker-column').nth(wheel).getByRole('button', { name })
  // The event goes straight to the option, which need not be in view for that. The class is
  // awaited so that the next wheel is not turned before this one has taken its choice.
  await region.dispatchEvent('click')
  await expect(region).toHaveClass(/--selected/)
}

test('a store completes an agreed address that names a province only, and one tap places one order', async ({
  page,
  server,
  signIn,
}) => {
  const brand = await signedIn(server.url, owner)
  const agreed = { company_id: 20, province_id: 330000, address: '建材城3号门' }
  await call(server.url, `${api}/address/addPromiseAddress`, brand.token, agreed)
  const orders = postsTo(page, `${api}/index/addPayment`)
  await signIn(storeOwner, buyNow)
  await expect(card(page)).toHaveText(/浙江省\s*约定地址建材城3号门/)
  await expect(bar(page)).toHaveText(/共11件合计:￥218\.9提交订单/)

  await button(page, '添加收货人').tap()
  await field(page, '收货人').fill('孙五')
  await field(page, '手机号码').fill('13800000030')
  await expect(field(page, '详细地址')).toHaveCount(0)
  await expect(top(page).getByText('仅支持配送至门店')).toBeHidden()
  await button(page, '保存').tap()
  await expect(card(page)).toHaveText(/浙江省\s*约定地址.*孙五 13800000030\s*修改收货人/)

  await top(page).getByPlaceholder('请输入备注').fill('上午送到')
  // The first post gets this faked refusal and does not reach the server; the second goes through.
  // Both are recorded, hence two equal bodies at the end, which also shows that the form kept
  // consignee and remark after the refusal.
  await page.route(/addPayment/, route => route.fulfill({ json: { code: 1, msg: '库存不足' } }), { times: 1 })
  await submitOrder(page)
  await expect(toast(page)).toHaveText('库存不足')
  await submitOrder(page)
  await expect(toast(page)).toHaveText('即将跳转到订单')
  // The button has to stay disabled until the page leaves for the list, or another tap could place
  // a second order.
  await expect(button(page, '提交订单')).toBeDisabled()
  await isAt(page, `${centre}/store-all-order`)
  const sent = { address_id: 301, is_promise: 1, consignee: '孙五', remark: '上午送到' }
  expect(orders).toMatchObject([sent, sent])
})

test('each brand of a checkout gets its own remark, at the address that was picked for it', async ({
  page,
  server,
  signIn,
}) => {
  const { token } = await signedIn(server.url, storeOwner)
  await signIn(storeOwner, addressBook)
  await expect(entry(page, '约定地址').getByRole('button')).toHaveText(['编辑'])
  await entry(page, '莫干山路').getByRole('button', { name: '编辑' }).tap()
  await field(page, '收货人').fill('吴小七')
  await button(page, '保存').tap()
  await expect(entry(page, '莫干山路')).toContainText('吴小七')

  // The address that was saved a moment ago is not meant for this order.
  await open(page, `${checkout}?cartIds=[201,202,203]`)
  await expect(card(page).getByText('约定地址', { exact: true })).toBeVisible()
  await card(page).getByRole('button').first().tap()
  await button(page, /吴小七/).tap()
  await expect(card(page)).toContainText('莫干山路')

  await button(page, '修改收货人').tap()
  await isAt(page, addressForm)
  // The reload drops what the app held in memory. Saving must still lead back to the checkout,
  // with the changed address on its card.
  await page.reload()
  await field(page, '收货人').fill('吴七')
  await button(page, '保存').tap()
  await expect(card(page)).toContainText(/莫干山路.*吴七/)

  await card(page).getByRole('button').first().tap()
  await entry(page, '莫干山路').getByRole('button', { name: '删除' }).tap()
  await inDialog(page, '确定').tap()
  await expect(entry(page, '莫干山路')).toHaveCount(0)
  await button(page, '返回').tap()
  // The address picked for this order is gone, so the checkout has to fall back to the agreed one.
  await expect(card(page).getByText('约定地址', { exact: true })).toBeVisible()

  await card(page).getByRole('button').first().tap()
  await expect(entry(page, '欧阳建国')).toBeVisible()
  // The address list is held back while an address is picked, so the card must show the pick
  // without it. When the list arrives late it must not put another address in its place, which
  // address_id 304 in both orders confirms.
  const release = await holdBack(page, /address\/getList/)
  await button(page, /欧阳建国/).tap()
  await expect(card(page)).toContainText('非约定地址')
  release()
  // The last remark field alone is filled: the order for supplier 13 must carry the text, and the
  // one for supplier 12 an empty remark.
  await top(page).getByPlaceholder('请输入备注').last().fill('滚筒单独包装')
  await submitOrder(page)
  await isAt(page, `${centre}/store-all-order`)
  const { data } = await call<{ data: PurchaseOrder[] }>(server.url, `${api}/index/getList?size=2`, token)
  // Sorted by supplier, so that the comparison does not depend on the sequence in which the list
  // returns the two orders.
  expect(data.sort((a, b) => a.supplier_id - b.supplier_id)).toMatchObject([
    { supplier_id: 12, goods_count: 10, remark: '', order_address: { address_id: 304 } },
    { supplier_id: 13, goods_count: 5, remark: '滚筒单独包装', order_address: { address_id: 304 } },
  ])
  // Going back from the list must not reopen a checkout whose goods are already ordered.
  await button(page, '返回').tap()
  await expect(top(page)).not.toHaveAttribute('data-path', checkout)
})

test('an order is bought again with other goods, and never in place of one that did not load', async ({
  page,
  signIn,
}) => {
  const lines = top(page).locator('.again-line')
  const orders = postsTo(page, `${api}/index/addPayment`)
  await signIn(clerkWithoutPrices, `${buyAgain}?id=402`)
  await lines.getByRole('button', { name: '删除' }).tap()
  await expect(bar(page)).toContainText('共0款0件')
  // An order without goods is refused in the page. That nothing was sent shows at the end, where
  // the recorded posts hold a single entry.
  await button(page, '提交订单').tap()
  await expect(toast(page)).toHaveText('请选择商品')

  // The page already stands on order 402 when 403 fails to load. If it kept the old order, a
  // submit would place the wrong one, so the button must be missing until the retry succeeds.
  await page.route(/index\/detail/, route => route.abort(), { times: 1 })
  await open(page, `${buyAgain}?id=403`)
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '提交订单')).toHaveCount(0)
  await button(page, '重新加载').tap()
  await lines.getByRole('spinbutton').fill('6')

  await button(page, '添加商品').tap()
  await top(page).getByPlaceholder('搜索产品名称/产品型号').fill('弹性面漆')
  await button(page, '选购弹性面漆').tap()
  // The order already holds 6 pieces of 103, so 5 more make one line of 11 and not a second line.
  // With 2 pieces of 104 that gives 2 kinds and 13 pieces.
  await sheet(page).getByRole('spinbutton').first().fill('5')
  await sheet(page).getByRole('spinbutton').last().fill('2')
  await inSheet(page, '加入订单').tap()
  await button(page, '已选2款13件，返回订单').tap()
  await expect(bar(page)).toContainText('共2款13件')
  await expect(top(page)).not.toContainText('￥')
  await submitOrder(page)
  await isAt(page, `${centre}/store-all-order`)
  expect(orders.map(order => order.goods_item)).toMatchObject([
    [
      { goods_sku_id: 103, goods_count: 11 },
      { goods_sku_id: 104, goods_count: 2 },
    ],
  ])
})

test("goods join an order from a product's page, and a reload there leads back to the order", async ({
  page,
  signIn,
}) => {
  async function openProduct(): Promise<void> {
    await button(page, '添加商品').tap()
    await top(page).getByPlaceholder('搜索产品名称/产品型号').fill('净味底漆')
    await button(page, /^净味底漆/).tap()
    await button(page, '添加产品').tap()
  }
  await signIn(storeOwner, `${buyAgain}?id=402`)
  await openProduct()
  await sheet(page).getByRole('spinbutton').last().fill('10')
  await inSheet(page, '确定').tap()
  // The 5 pieces of the old order at 12 make 60 and the 10 new ones at 19.90 make 199, together
  // 259.
  await expect(bar(page)).toContainText('共2款15件合计:￥259')

  await openProduct()
  // The reload happens on the product's page. It leads back to the order as it was first loaded,
  // so the 10 pieces added before are gone and 1 kind with 5 pieces is left.
  await page.reload()
  await expect(bar(page)).toContainText('共1款5件')
})

test('nobody orders for another amount than he has seen', async ({ page, server, signIn }) => {
  const brand = await signedIn(server.url, owner)
  const goods = '/manage/goods/index'
  // Adds 1 to the price of every variant of a product at the server while the page still shows the
  // old one. Number() matters where a price comes as text: '19.90' + 1 would give '19.901'.
  async function raisePrices(id: number): Promise<void> {
    const { sku_list } = await call<ProductDetail>(server.url, `${goods}/detail?id=${id}`, brand.token)
    const goods_item = sku_list.map(sku => ({
      goods_sku_id: sku.id,
      dealer_price: Number(sku.dealer_price) + 1,
    }))
    await call(server.url, `${goods}/updateStatus`, brand.token, { id, status: 1, goods_item })
  }
  const orders = postsTo(page, `${api}/index/addPayment`)
  for (const address of [buyNow, `${buyAgain}?id=402`]) {
    await signIn(storeOwner, address)
    await expect(bar(page)).toContainText('合计:￥')
    // Read before the prices go up, so that the refusal can be seen to bring a new total into
    // view. The posts must still be empty then, as the page has to notice the change before it
    // sends the order.
    const shown = await bar(page).textContent()
    for (const id of [10, 11]) await raisePrices(id)
    await submitOrder(page)
    await expect(toast(page)).toHaveText('合计有变化，订单没有提交，请核对后再提交')
    await expect(bar(page)).not.toHaveText(shown!)
    expect(orders).toEqual([])
  }
  // The new total has been on the screen by now, so the same tap goes through. The one post
  // belongs to the last address of the loop.
  await submitOrder(page)
  await isAt(page, `${centre}/store-all-order`)
  expect(orders).toHaveLength(1)
})

test('an order that was confirmed is placed although the user leaves while its prices are read', async ({
  page,
  signIn,
}) => {
  const orders = postsTo(page, `${api}/index/addPayment`)
  // Starting on another page gives the return button somewhere to lead, and lets the test prove
  // that the user has really left the order.
  await signIn(storeOwner, `${pages}/my-purchase/my-purchase`)
  await open(page, `${buyAgain}?id=402`)
  await expect(bar(page)).toContainText('共1款5件')
  // The submit reads the prices again before it posts. Holding that reply back keeps the order
  // unsent while the user leaves; after the release it must still go out, and once only.
  const release = await holdBack(page, /goods\/index\/detail/)
  await submitOrder(page)
  await expect(bar(page).locator('.van-loading')).toBeVisible()
  await button(page, '返回').tap()
  await isAt(page, `${pages}/my-purchase/my-purchase`)
  release()
  await expect(toast(page)).toHaveText('订单已提交')
  expect(orders).toMatchObject([{ goods_item: [{ goods_sku_id: 103, goods_count: 5 }], address_id: 301 }])
})

test('a new company adds its first address from an order, and changing the consignee adds no second one', async ({
  page,
  server,
  signIn,
}) => {
  await registerCompany(server, '13700009014')
  // Set before the sign-in, so that the first read of the address list fails. The page must then
  // offer a retry before it says that there is no address.
  await page.route(/address\/getList/, route => route.abort(), { times: 1 })
  await signIn('13700009014', `${pages}/my-purchase/my-purchase`)
  await expect(top(page)).toContainText('暂无品牌商')
  await open(page, buyNow)
  await button(page, /没有取到收货地址/).tap()
  await button(page, '暂无收货地址,请先添加').tap()
  await isAt(page, addressForm)
  await field(page, '收货人').fill('周')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('请填写信息')
  await expect(top(page).getByRole('alert')).toHaveText([
    '收货人至少为两个字',
    '请输入手机号',
    '请选择所在区域',
    '请输入详细地址',
  ])
  await field(page, '收货人').fill('周佳')
  await field(page, '手机号码').fill('13700009014')
  await field(page, '详细地址').fill('中山东路8号')
  await row(page, '所在区域').tap()
  // Two wheels are turned and the third is left alone, so the region lacks its district. Saving is
  // refused until the third wheel has been turned as well.
  await turnWheel(page, 0, '浙江省')
  await turnWheel(page, 1, '杭州市')
  await inSheet(page, '确定').tap()
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('请正确选择地址')
  await row(page, '所在区域').getByRole('button').first().tap()
  await turnWheel(page, 2, '西湖区')
  await inSheet(page, '确定').tap()
  await button(page, '保存').tap()
  await isAt(page, buyNowPath)

  await button(page, '修改收货人').tap()
  await expect(field(page, '收货人')).toHaveValue('周佳')
  await field(page, '收货人').fill('周佳美')
  await button(page, '保存').tap()
  await expect(card(page)).toContainText('周佳美')
  await card(page).getByRole('button').first().tap()
  // An array with one pattern demands exactly one matching entry, so a second address created by
  // the change of consignee would fail here.
  await expect(entry(page, '中山东路8号')).toHaveText([/周佳美/])
  await button(page, '删除').tap()
  await inDialog(page, '确定').tap()
  await expect(top(page).getByText('暂无收货地址,请先添加')).toBeVisible()
})
