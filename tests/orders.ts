import type { Locator, Page } from '@playwright/test'
import { button, choosePicture, expect, field, inDialog, inSheet, isAt, row, top } from './app'

// The steps from a store's transfer to the receipt of its goods. An order is given as its card in the list.

const orderPages = '/sub-packages/purchase/pages/purchase-order-center'
const purchases = `${orderPages}/store-all-order`
export const sales = `${orderPages}/supply-all-order`

/** The dealer's record groups the digits, the brand's audit list doesn't. */
const recharge = (page: Page, coins: number) =>
  top(page).locator('.c-card', { hasText: RegExp(`\\+${coins.toLocaleString('en').replaceAll(',', ',?')}`) })

export const takeStep = (order: Locator, name: string) =>
  order.getByRole('button', { name, exact: true }).tap()

export async function applyForRecharge(store: Page, coins: number): Promise<void> {
  await button(store, '充值').tap()
  await field(store, '充值金币').fill(String(coins))
  await row(store, '收款账号').tap()
  await inSheet(store, '确定').tap()
  await choosePicture(store)
  await button(store, '提交').tap()
  await store.getByRole('dialog').getByRole('button').tap()
  await expect(recharge(store, coins)).toContainText('待财务审核')
}

export async function passRecharge(brand: Page, coins: number): Promise<void> {
  await recharge(brand, coins).getByRole('button', { name: '审核' }).tap()
  await button(brand, '通过').tap()
  await inDialog(brand, /^采购价钱包/).tap()
  await inDialog(brand, '确定充值').tap()
  await expect(recharge(brand, coins)).toContainText('已通过')
}

/** From the checkout to the list of purchases. */
export async function placeOrder(store: Page): Promise<void> {
  await button(store, '提交订单').tap()
  await inDialog(store, '确定').tap()
  await isAt(store, purchases)
}

/** The order's page, which the store sees before it submits, has to show this line of goods. */
export async function submitOrder(order: Locator, line: RegExp): Promise<void> {
  const store = order.page()
  await takeStep(order, '提交订单')
  await isAt(store, `${orderPages}/order-detail`)
  await expect(top(store)).toContainText(line)
  await button(store, '提交订单').tap()
  await isAt(store, purchases)
}

export async function passReviews(order: Locator): Promise<void> {
  for (const review of ['商务审核', '财务审核']) {
    await takeStep(order, review)
    await button(order.page(), '通过').tap()
    await isAt(order.page(), sales)
  }
}

export async function ship(order: Locator, pieces: number, waybill: string): Promise<void> {
  const brand = order.page()
  await takeStep(order, '发货')
  await top(brand).getByRole('spinbutton').fill(String(pieces))
  await button(brand, '发货').tap()
  await isAt(brand, sales)
  await takeStep(order, '填写物流')
  await field(brand, '物流公司').fill('江南快运')
  await field(brand, '物流单号').fill(waybill)
  await choosePicture(brand)
  await button(brand, '保存').tap()
  await isAt(brand, sales)
}

export async function confirmReceipt(order: Locator): Promise<void> {
  const store = order.page()
  await takeStep(order, '确认收货')
  await choosePicture(store)
  await button(store, '确认收货').tap()
  await isAt(store, purchases)
}
