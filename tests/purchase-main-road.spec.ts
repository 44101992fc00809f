/*
 * Follows one order through both companies, each in a browser page of its own: the store pays in,
 * orders and receives, the brand approves the money, reviews and ships. The steps share the state
 * of the server and have to run in this order, as each needs what the one before has left there.
 * The order is found by its amount on both sides, so the sum of 5200 must stay unique among the
 * orders.
 */
import type { Page } from '@playwright/test'
import {
  button,
  choosePicture,
  expect,
  field,
  inDialog,
  inSheet,
  isAt,
  owner,
  row,
  sheet,
  signInOn,
  storeOwner,
  test,
  top,
} from './app'

const pages = '/sub-packages/purchase/pages'
const purchases = `${pages}/purchase-order-center/store-all-order`
const sales = `${pages}/purchase-order-center/supply-all-order`
const coins = '/sub-packages/recharge-gold-coin/pages'

/** No other order of the demonstration companies comes to this amount. */
const order = (page: Page) => top(page).locator('.order-card', { hasText: /5,?200/ })
const takeStep = (page: Page, name: string) => order(page).getByRole('button', { name, exact: true }).tap()

async function open(page: Page, path: string, query = ''): Promise<void> {
  // Changing the hash moves within the running app, where loading the address anew would start it
  // afresh. The query is kept apart because the arrival is checked by path alone.
  await page.evaluate(address => (location.hash = address), path + query)
  await isAt(page, path)
}

async function ship(brand: Page, pieces: number, waybill: string): Promise<void> {
  // Sends a part of the order and then enters its waybill. It starts and ends on the brand's list
  // of orders, so it can be called again for the next part.
  await takeStep(brand, '发货')
  await top(brand).getByRole('spinbutton').fill(String(pieces))
  await button(brand, '发货').tap()
  await isAt(brand, sales)
  await takeStep(brand, '填写物流')
  await field(brand, '物流公司').fill('江南快运')
  await field(brand, '物流单号').fill(waybill)
  await choosePicture(brand)
  await button(brand, '保存').tap()
  await isAt(brand, sales)
}

test('a store pays in, orders and receives what its brand audits, reviews, charges and ships', async ({
  page: store,
  browser,
  server,
  signIn,
}) => {
  // Triples the time limit, since the whole road is a single test.
  test.slow()
  // A page made by the browser itself has its own storage, so the brand's sign-in does not replace
  // the store's. The test has to close it.
  const brand = await browser.newPage()

  await test.step('the store transfers what its wallet of 5000 lacks, and the brand passes it', async () => {
    await signIn(storeOwner, `${coins}/gold-coin`)
    await button(store, '充值').tap()
    // With 321 the wallet holds 5321, enough for the order of 5200, which leaves 121.
    await field(store, '充值金币').fill('321')
    await row(store, '收款账号').tap()
    await inSheet(store, '确定').tap()
    await choosePicture(store)
    await button(store, '提交').tap()
    await store.getByRole('dialog').getByRole('button').tap()
    await expect(top(store).locator('.c-card', { hasText: '+321' })).toContainText('待财务审核')

    await signInOn(brand, server.url, owner, '/sub-packages/gold-coin-manage/pages/gold-coin-manage')
    const application = top(brand).locator('.c-card', { hasText: '+321' })
    await application.getByRole('button', { name: '审核' }).tap()
    await button(brand, '通过').tap()
    await inDialog(brand, /^采购价钱包/).tap()
    await inDialog(brand, '确定充值').tap()
    await expect(application).toContainText('已通过')
  })

  await test.step('the store orders 52 buckets from its cart and submits the order', async () => {
    await open(store, `${pages}/my-purchase/product-list/product-list`, '?id=12')
    await top(store).getByPlaceholder('搜索产品名称/产品型号').fill('弹性面漆')
    await button(store, '选购弹性面漆').tap()
    // 52 buckets at 100 each make the 5200 by which the order is found later.
    await sheet(store).locator('.sku-row', { hasText: '20kg' }).getByRole('spinbutton').fill('52')
    await inSheet(store, '加入采购车').tap()
    await button(store, /^采购车\s*5$/).tap()
    // The cart opens with everything ticked, so this tap clears it and the next ticks the new line
    // alone. The total of 5200 confirms that nothing else is ordered.
    await top(store).getByRole('checkbox', { name: '全选' }).tap()
    await top(store).locator('.cart-line', { hasText: '20kg' }).getByRole('checkbox').tap()
    await button(store, '结算').tap()
    await expect(top(store).getByText('合计:￥5200')).toBeVisible()
    await button(store, '提交订单').tap()
    await inDialog(store, '确定').tap()
    await isAt(store, purchases)
    // The order that was placed from the cart still has to be submitted, from the list and then on
    // its own page, before the brand reviews it.
    await takeStep(store, '提交订单')
    await isAt(store, `${pages}/purchase-order-center/order-detail`)
    await button(store, '提交订单').tap()
    await isAt(store, purchases)
  })

  await test.step('the brand reviews it twice and ships it in two parts', async () => {
    await open(brand, sales)
    // The order matters: the button for the financial review is looked for once the commercial one
    // has passed.
    for (const review of ['商务审核', '财务审核']) {
      await takeStep(brand, review)
      await button(brand, '通过').tap()
      await isAt(brand, sales)
    }
    // The two parts, 20 and 32, add up to the 52 ordered, after which the store can confirm the
    // receipt.
    await ship(brand, 20, 'WL0001')
    await ship(brand, 32, 'WL0002')
  })

  await test.step('the store follows both shipments and confirms the receipt', async () => {
    // This page was opened before the brand shipped, so it is loaded again to get the new state.
    await store.reload()
    await takeStep(store, '查看物流')
    await expect(button(store, /物流单\d/)).toHaveCount(2)
    await button(store, '返回').tap()
    await takeStep(store, '确认收货')
    await choosePicture(store)
    await button(store, '确认收货').tap()
    await isAt(store, purchases)
  })

  await test.step('both see the order done, and the wallet charged once', async () => {
    await brand.reload()
    await expect(order(store)).toContainText('已完成')
    await expect(order(brand)).toContainText('交易完成')
    await open(store, `${coins}/gold-detailed`)
    // 5000 + 321 - 5200 = 121. A second charge, or one for each shipment, would show here, and the
    // brand must see the same balance.
    await expect(top(store).getByText('金币余额：121.00')).toBeVisible()
    await open(brand, '/sub-packages/gold-coin-manage/pages/distributor')
    await top(brand).getByPlaceholder('经销商名称/ID').fill('示范经销商')
    await brand.keyboard.press('Enter')
    await expect(top(brand).locator('.c-card', { hasText: '示范经销商' })).toContainText('¥121.00')
  })
  await brand.close()
})
