/*
 * Takes one order through its whole life with two signed-in pages side by side, the store on the
 * test's own page and the brand on one opened here. The steps must run in this order, since the
 * later ones work on what the earlier ones left at the server: the recharge makes the wallet large
 * enough for the order, and both pages then find that order in their lists by its amount. The
 * closing balance proves that the wallet was charged once.
 */
import type { Page } from '@playwright/test'
import { button, expect, inSheet, isAt, owner, sheet, signInOn, storeOwner, test, top } from '../app'
import {
  applyForRecharge,
  confirmReceipt,
  passRecharge,
  passReviews,
  placeOrder,
  sales,
  ship,
  submitOrder,
  takeStep,
} from '../orders'

const pages = '/sub-packages/purchase/pages'
const coins = '/sub-packages/recharge-gold-coin/pages'

/** No other order of the demonstration companies comes to this amount. */
const order = (page: Page) => top(page).locator('.order-card', { hasText: /5,?200/ })

async function open(page: Page, path: string, query = ''): Promise<void> {
  // The address goes in as an argument because the function runs in the browser, where path and
  // query do not exist.
  await page.evaluate(address => (location.hash = address), path + query)
  await isAt(page, path)
}

test('a store pays in, orders and receives what its brand audits, reviews, charges and ships', async ({
  page: store,
  browser,
  server,
  signIn,
}) => {
  test.slow()
  // A page opened from the browser gets a context of its own, so the brand's sign-in does not
  // replace the store's. The test has to close it itself.
  const brand = await browser.newPage()

  await test.step('the store transfers what its wallet of 5000 lacks, and the brand passes it', async () => {
    await signIn(storeOwner, `${coins}/gold-coin`)
    await applyForRecharge(store, 321)
    await signInOn(brand, server.url, owner, '/sub-packages/gold-coin-manage/pages/gold-coin-manage')
    await passRecharge(brand, 321)
  })

  await test.step('the store orders 52 buckets from its cart and submits the order', async () => {
    await open(store, `${pages}/my-purchase/product-list/product-list`, '?id=12')
    await top(store).getByPlaceholder('搜索产品名称/产品型号').fill('弹性面漆')
    await button(store, '选购弹性面漆').tap()
    await sheet(store).locator('.sku-row', { hasText: '20kg' }).getByRole('spinbutton').fill('52')
    await inSheet(store, '加入采购车').tap()
    await button(store, /^采购车\s*5$/).tap()
    // The total expected below is 52 buckets at 100, so the 20kg line alone may count: this tap
    // clears a full selection, and the next one ticks that line again.
    await top(store).getByRole('checkbox', { name: '全选' }).tap()
    await top(store).locator('.cart-line', { hasText: '20kg' }).getByRole('checkbox').tap()
    await button(store, '结算').tap()
    await expect(top(store).getByText('合计:￥5200')).toBeVisible()
    await placeOrder(store)
    await submitOrder(order(store), /￥100\.00\s*x52/)
  })

  await test.step('the brand reviews it twice and ships it in two parts', async () => {
    await open(brand, sales)
    await passReviews(order(brand))
    await ship(order(brand), 20, 'WL0001')
    await ship(order(brand), 32, 'WL0002')
  })

  await test.step('the store follows both shipments and confirms the receipt', async () => {
    await store.reload()
    await takeStep(order(store), '查看物流')
    await expect(button(store, /物流单\d/)).toHaveCount(2)
    await button(store, '返回').tap()
    await confirmReceipt(order(store))
  })

  await test.step('both see the order done, and the wallet charged once', async () => {
    await brand.reload()
    await expect(order(store)).toContainText('已完成')
    await expect(order(brand)).toContainText('交易完成')
    await open(store, `${coins}/gold-detailed`)
    // 5000 + 321 - 5200 = 121. A second charge or a lost recharge would leave another balance.
    await expect(top(store).getByText('金币余额：121.00')).toBeVisible()
    await open(brand, '/sub-packages/gold-coin-manage/pages/distributor')
    await top(brand).getByPlaceholder('经销商名称/ID').fill('示范经销商')
    await brand.keyboard.press('Enter')
    await expect(top(brand).locator('.c-card', { hasText: '示范经销商' })).toContainText('¥121.00')
  })
  await brand.close()
})
