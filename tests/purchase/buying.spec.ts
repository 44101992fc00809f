/*
 * Covers a store's way from a brand's goods to the cart and the checkout, mostly where something
 * goes wrong on it: a failed call, a lost reply, a refused quantity, a slow server. Routes put
 * such answers in place of the server's and are removed again before the page has to recover.
 * Quantities are checked both in the page and, where it matters, in the requests that were sent,
 * because the page may show a number before the server has it.
 */
import type { Page } from '@playwright/test'
import {
  button,
  expect,
  holdBack,
  inDialog,
  inSheet,
  isAt,
  leaveAndReturn,
  loseReply,
  postsTo,
  queriesTo,
  scrollToEnd,
  sheet,
  storeOwner,
  test,
  toast,
  top,
} from '../app'

const pages = '/sub-packages/purchase/pages'
const home = `${pages}/my-purchase/my-purchase`
const library = `${pages}/my-purchase/product-list/product-list`
const cart = `${pages}/purchase-vehicle/purchase-vehicle`
const clerkWithoutPrices = '13800000032'

const products = (page: Page) => top(page).locator('.product-row')
/**
 * Rows and cart lines are found by the name of the SKU, so that name must not occur in another
 * row.
 */
const skuCount = (page: Page, name: string) =>
  sheet(page).locator('.sku-row', { hasText: name }).getByRole('spinbutton')
const cartLine = (page: Page, name: string) => top(page).locator('.cart-line', { hasText: name })
const raise = (page: Page, name: string) => cartLine(page, name).locator('.van-stepper__plus').click()

test("a brand's tile lists that brand's goods, which grow, and are narrowed by class or text", async ({
  page,
  signIn,
}) => {
  const asked = queriesTo(page, '/manage/goods/index/getPurchaseList')
  await signIn(storeOwner, home)
  await page.route(/type\/getBrandList/, route => route.abort())
  await button(page, /^2 /).click()
  await expect(top(page)).toContainText('网络连接不上')
  await page.unrouteAll()
  await button(page, '重新加载').click()
  await expect(products(page)).toHaveCount(10)
  await scrollToEnd(page)
  // The brand has 18 products: ten on the first page, and the remaining eight after scrolling.
  await expect(products(page)).toHaveCount(18)

  const search = top(page).getByPlaceholder('搜索产品名称/产品型号')
  // Scrolls down first, so that the first hit being in view proves that a new search returns the
  // list to its top.
  await scrollToEnd(page)
  await search.fill('板')
  // Waits until no row without the text is left. An empty list would pass as well, which the next
  // line rules out.
  await expect(products(page).filter({ hasNotText: '板' })).toHaveCount(0)
  await expect(products(page).first()).toBeInViewport()
  await search.fill('')

  await button(page, '全部').click()
  await isAt(page, `${pages}/my-purchase/select-pro-type`)
  await button(page, '辅材').click()
  await isAt(page, library)
  await expect(button(page, '辅材')).toBeVisible()
  await expect(products(page)).toHaveCount(10)
  // The class is added to the brand and does not replace it.
  expect(asked.at(-1)).toMatchObject({ supplierId: '13', goods_type_id: expect.any(String) })

  await search.fill('净味底漆')
  await expect(top(page)).toContainText('未找到符合的产品～')
  // The search finds nothing, and the filter is back at 全部 instead of the chosen class.
  await expect(button(page, '全部')).toBeVisible()

  await page.route(/goods\/index\/detail/, async route => {
    const json = await (await route.fetch()).json()
    // Puts a description with an event handler in place of the real one. The page must show its
    // text and drop the handler.
    json.data.content = JSON.stringify({ html: '<p>耐水<img src="/none.png" onerror="alert(1)"></p>' })
    await route.fulfill({ json })
  })
  await search.fill('A&B 50% #1')
  await products(page).getByText('砂纸A&B 50% #1').first().click()
  await expect(top(page).locator('.c-rich-text')).toHaveText('耐水')
  await expect(top(page).locator('[onerror]')).toHaveCount(0)
  await button(page, '立即订购').click()
  await sheet(page).getByRole('spinbutton').fill('11')
  await inSheet(page, '确定').click()
  await isAt(page, `${pages}/my-purchase/place-order`)
  await expect(top(page)).toContainText('砂纸A&B 50% #1')
  // The amount for the 11 pieces entered above: 11 × 19.9 = 218.9.
  await expect(top(page)).toContainText('218.9')
})

test('a clerk without the price right fills his empty cart within the limits, and empties it', async ({
  page,
  signIn,
}) => {
  await signIn(clerkWithoutPrices, `${library}?id=12`)
  await top(page).getByPlaceholder('搜索产品名称/产品型号').fill('净味底漆')
  await button(page, '选购净味底漆').click()
  await skuCount(page, '白色').fill('9')
  // The entry of 9 is cut to the 4 that can be had.
  await expect(skuCount(page, '白色')).toHaveValue('4')
  await skuCount(page, '灰色').fill('5')
  await inSheet(page, '立即订购').click()
  await expect(toast(page)).toHaveText('起购数量未达到10')
  // An order below the minimum of 10 is not just refused: the quantities go back to 0, so they
  // must be entered again.
  await expect(sheet(page)).toContainText('共0件')
  await expect(skuCount(page, '灰色')).toHaveValue('0')

  await skuCount(page, '灰色').fill('10')
  await expect(top(page)).not.toContainText('￥')
  // The first attempt ends in an error, and the sheet stays open for another. After the second the
  // cart must hold 10 pieces and not 20.
  await loseReply(page, /cart\/add/)
  await inSheet(page, '加入采购车').click()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  await inSheet(page, '加入采购车').click()
  await expect(toast(page)).toHaveText('成功加入购物车')
  await button(page, /^采购车\s*1$/).click()
  await expect(top(page)).toContainText('共 1 种 10 件，不含运费')
  await expect(top(page)).not.toContainText('￥')

  await button(page, '管理').click()
  await button(page, '删除').click()
  await expect(toast(page)).toHaveText('请选择需要删除的产品')
  await top(page).getByRole('checkbox', { name: '全选' }).click()
  // The number counts pieces, not kinds: one line is ticked, with 10 pieces.
  await expect(top(page)).toContainText('（已选10）')
  await button(page, '删除').click()
  await inDialog(page, '确认').click()
  await expect(top(page)).toContainText('采购车为空')
  await button(page, '查看更多商品').click()
  await isAt(page, home)
})

test('the checkout opens only once the server holds every quantity', async ({ page, signIn }) => {
  const update = /cart\/update/
  // The cart is made to look empty at first. Returning to the page must load it again and not keep
  // that answer.
  await page.route(/cart\/getList/, route => route.fulfill({ json: { code: 0, msg: '', data: [] } }))
  await signIn(storeOwner, cart)
  await expect(top(page)).toContainText('采购车为空')
  await page.unrouteAll()
  await leaveAndReturn(page)
  await expect(button(page, '管理')).toBeVisible()
  await expect(top(page)).toContainText('共 3 种 15 件')
  await expect(top(page)).toContainText('合计：￥241.50')

  await page.route(update, route => route.fulfill({ json: { code: 1, msg: '库存不足', data: null } }))
  await raise(page, '白色')
  await expect(toast(page)).toHaveText('库存不足')
  // The refused increase is taken back, so the quantity is again the 2 that the server holds.
  await expect(cartLine(page, '白色').getByRole('spinbutton')).toHaveValue('2')
  await page.unrouteAll()

  // Recorded from here on, so the refused update above is not among these.
  const updates = postsTo(page, '/manage/purchase/cart/update')
  const release = await holdBack(page, update)
  await raise(page, '白色')
  // Waits until the first update is on its way, so that the next increase and the checkout both
  // fall into the time when it is unanswered.
  await expect.poll(() => updates.length).toBe(1)
  await raise(page, '滚筒')
  await cartLine(page, '灰色').getByRole('checkbox').click()
  await expect(top(page).getByRole('checkbox', { name: '全选' })).not.toBeChecked()
  await button(page, '结算').click()
  release()
  await isAt(page, `${pages}/my-purchase/car-place-order`)
  // The checkout had to wait for both updates, sent one after the other: 2 + 1 = 3 and 5 + 1 = 6.
  expect(updates).toEqual([
    { cart_item: [{ cart_id: 201, goods_count: 3 }] },
    { cart_item: [{ cart_id: 203, goods_count: 6 }] },
  ])
  // 3 + 6 = 9. The grey line, 8 of the 15 pieces at the start, was unticked and stays out of the
  // order.
  await expect(top(page)).toContainText(/共\s*9\s*件/)
})
