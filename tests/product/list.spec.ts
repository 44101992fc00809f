/*
 * Drives the product pages in a browser: the list with its shelf tabs, filter and sorting, the
 * search, the detail page, shelf changes and deletion. A recorder, hold or route that must catch a
 * page's first requests is set before signIn, because signing in opens that page. The tests then
 * act through the shared helpers and compare what the page shows with what was sent. Where the
 * server's own state matters, signedIn supplies a token for calls that bypass the page.
 */
import type { Page } from '@playwright/test'
import type { ProductDetail } from '../../src/store/records/products'
import {
  button,
  call,
  expect,
  holdBack,
  inPanel,
  isAt,
  leaveAndReturn,
  owner,
  panel,
  postsTo,
  queriesTo,
  registerCompany,
  row,
  scrollToEnd,
  signedIn,
  test,
  toast,
  top,
} from '../app'
import {
  changeProduct,
  chooseInMenu,
  confirmQuestion,
  productCard,
  productCards,
  productList,
  shelfTab,
} from '../products'

/**
 * These ids must exist on the server beforehand. The shelf test relies on 81 being the product
 * shown as 橡木地板, with a SKU of id 811.
 */
const oakFloor = 81
const wallPaint = 82

const pages = '/sub-packages/product/pages/product'
const goods = '/manage/goods/index'

/**
 * Taps run in the given order, and the last one has to close the panel: 确定 for a filter, the
 * option itself for sorting. The wait for the panel to go keeps the next step from acting on a
 * page that is still covered.
 */
async function useTool(page: Page, tool: string, ...taps: string[]): Promise<void> {
  await button(page, tool).click()
  for (const name of taps) await inPanel(page, name).click()
  await expect(panel(page)).toBeHidden()
}

test('the end of a filtered list brings more of the same kind, and a tab drops the filter', async ({
  page,
  signIn,
}) => {
  const asked = queriesTo(page, `${goods}/getList`)
  await signIn(owner, productList)
  await expect(productCards(page)).toHaveCount(10)
  await expect(shelfTab(page, '上架中')).toHaveText(/^\s*上架中\(\d+\)\s*$/)
  // The recorder's array keeps growing, so comparing it whole also proves that opening the list
  // asked just once.
  expect(asked).toEqual([{ sales_status: '1', size: '10', page: '1' }])

  await useTool(page, '筛选', '单品', '确定')
  await expect(productCards(page)).toHaveCount(10)
  await scrollToEnd(page)
  // Waiting for the second batch keeps the next scroll from coming while it is still loading.
  await expect(top(page).getByText('共20条数据')).toBeAttached()
  await scrollToEnd(page)
  // nth counts from zero, so this is the 21st card and can only come from a third batch. The list
  // grows by asking for a longer first page: size goes from 10 to 30 while page stays 1.
  await expect(productCards(page).nth(20)).toBeAttached()
  await expect(top(page).getByText('组合', { exact: true })).toHaveCount(0)
  expect(asked.at(-1)).toMatchObject({ create_type: '1', status: '1', size: '30', page: '1' })
  await scrollToEnd(page)
  await expect(toast(page)).toHaveText('暂无更多内容')

  await shelfTab(page, '已下架').click()
  await expect(productCard(page, '橡木地板')).toBeVisible()
  // toEqual, unlike toMatchObject above, fails on extra keys. It therefore proves that create_type
  // and status went with the filter and that size fell back to 10.
  expect(asked.at(-1)).toEqual({ sales_status: '2', size: '10', page: '1' })
})

test('sorting stays on the tab, and a class without children is a filter too', async ({ page, signIn }) => {
  const asked = queriesTo(page, `${goods}/getList`)
  await signIn(owner, productList)
  await shelfTab(page, '已下架').click()
  await useTool(page, '排序', '更新时间升序')
  // The panel can be gone before the request is recorded, hence the polling.
  await expect
    .poll(() => asked.at(-1))
    .toMatchObject({ sales_status: '2', sort_field: 'updated_at', order_by: 'asc' })

  await shelfTab(page, '上架中').click()
  await button(page, '筛选').click()
  await row(page, '产品分类').click()
  const wheels = top(page).locator('.van-picker')
  await wheels.getByText('五金').click()
  await expect(wheels).toContainText('无二级分类')
  // There are two confirmations: this one only puts the class into the row, and the one in the
  // panel applies the filter.
  await wheels.getByText('确定').click()
  await expect(row(page, '产品分类')).toContainText('五金')
  await inPanel(page, '确定').click()
  await expect(panel(page)).toBeHidden()
  await expect(productCard(page, '门锁')).toBeVisible()
  await expect(productCard(page, '墙漆')).toHaveCount(0)

  await useTool(page, '筛选', '组合产品', '确定')
  await expect(top(page).getByText('没有符合条件的产品')).toBeVisible()
  await button(page, '重置筛选').click()
  // 墙漆 was shut out by the class filter before 组合产品 was added, so its return shows that the reset
  // drops the class as well.
  await expect(productCard(page, '墙漆')).toBeVisible()
})

test('the tab tapped last wins over a slow one', async ({ page, signIn }) => {
  const release = await holdBack(page, /goods\/index\/getList/)
  await signIn(owner, `${productList}?defaultCurrentTab=1`)
  await expect(shelfTab(page, '已下架')).toHaveAttribute('aria-selected', 'true')
  await shelfTab(page, '上架中').click()
  // Released only after the other tab is tapped, so the reply for 已下架 arrives when that tab is no
  // longer the chosen one.
  release()
  await expect(productCard(page, '墙漆')).toBeVisible()
  // The exact match looks for the status on cards; the tab's own label carries a count behind the
  // name.
  await expect(top(page).getByText('已下架', { exact: true })).toHaveCount(0)
})

test('a product goes on the shelf only with both prices, and comes off with those that it has by then', async ({
  page,
  server,
  signIn,
}) => {
  // The comparison at the end expects two posts in all, so neither the product that is not for
  // sale nor a rejected price may send anything.
  const sent = postsTo(page, `${goods}/updateStatus`)
  await signIn(owner, `${productList}?defaultCurrentTab=1`)
  await chooseInMenu(page, '展厅样板 45×60cm', '上架-销售状态')
  await expect(toast(page)).toHaveText('非销售产品不可上下架')

  await chooseInMenu(page, '橡木地板', '上架-销售状态')
  const exclusive = row(page, '专享价').locator('input')
  // Zero, nothing, two decimal points and three decimals are each refused, both in a toast and at
  // the row.
  for (const typed of ['0.00', '', '1.2.3', '0.001']) {
    await exclusive.fill(typed)
    await button(page, '确认上架').click()
    await expect(toast(page)).toHaveText('请正确输入价格')
    await expect(row(page, '专享价')).toContainText('请正确填写专享价')
  }
  await exclusive.fill('95.5')
  await top(page).getByRole('dialog').getByLabel('关闭').click()
  await chooseInMenu(page, '橡木地板', '上架-销售状态')
  // A price typed before the dialog was closed is still there on reopening, now written with two
  // decimals.
  await expect(exclusive).toHaveValue('95.50')
  await button(page, '确认上架').click()
  await expect(productCard(page, '橡木地板')).toHaveCount(0)

  await button(page, '搜索').click()
  await top(page).getByPlaceholder('产品名称/产品型号').fill('橡木地板')
  await expect(productCard(page, '橡木地板')).toBeVisible()
  const { token } = await signedIn(server.url, owner)
  // The price changes behind the page's back, after the search result was drawn. Taking the
  // product off the shelf must then post 123, not the price that came with the card.
  await changeProduct(server.url, token, oakFloor, { skus: [{ id: 811, dealer_price: 123 }] })
  await chooseInMenu(page, '橡木地板', '下架-销售状态')
  await confirmQuestion(page, '确定要下架当前产品？')
  await expect(productCard(page, '橡木地板')).toContainText('已下架')
  // Both posts carry the price typed above as a number. The first dealer_price is left open, since
  // the test sets that price only later.
  const prices = { goods_sku_id: 811, old_dealer_price: 95.5 }
  expect(sent).toEqual([
    { id: oakFloor, status: 1, goods_item: [{ ...prices, dealer_price: expect.any(Number) }] },
    { id: oakFloor, status: 2, goods_item: [{ ...prices, dealer_price: 123 }] },
  ])
  const saved = await call<ProductDetail>(server.url, `${goods}/detail?id=${oakFloor}`, token)
  expect(saved.sku_list).toMatchObject([{ dealer_price: '123.00', old_dealer_price: '95.50' }])
  await button(page, '返回').click()
  await isAt(page, productList)
  // The list lost this card when the product went on the shelf, so showing it again needs fresh
  // data on return.
  await expect(productCard(page, '橡木地板')).toBeVisible()
})

test('a look into another app after a save leaves the tab and the typed prices alone', async ({
  page,
  signIn,
}) => {
  await signIn(owner, productList)
  await chooseInMenu(page, '墙漆', '编辑')
  await button(page, '下一步').click()
  await button(page, '保存').click()
  // Coming back from a save shows the list again, and so does the later look away. The second
  // return must not reset what was chosen and typed in between.
  await isAt(page, productList)
  await shelfTab(page, '已下架').click()
  await chooseInMenu(page, '桦木浅灰多层地板', '上架-销售状态')
  const exclusive = row(page, '专享价').locator('input')
  await exclusive.fill('199.00')
  await leaveAndReturn(page)
  await expect(shelfTab(page, '已下架')).toHaveAttribute('aria-selected', 'true')
  await expect(exclusive).toHaveValue('199.00')
})

test('no other change is offered while a slow change is under way', async ({ page, signIn }) => {
  await signIn(owner, productList)
  const release = await holdBack(page, /getGoodsList/)
  await chooseInMenu(page, '门锁', '删除')
  await confirmQuestion(page, '删除后不可恢复')
  await productCard(page, '墙漆').getByLabel('更多操作').click()
  release()
  // The toast marks the end of the held change, so the menu is checked when a late one would have
  // had its chance to open.
  await expect(toast(page)).toHaveText('商品库存不为0不能删除')
  await expect(button(page, '下架-销售状态')).toBeHidden()
})

test('only a product without stock is deleted', async ({ page, signIn }) => {
  const deleted = postsTo(page, `${goods}/delete`)
  await signIn(owner, productList)
  await chooseInMenu(page, '门锁', '删除')
  await confirmQuestion(page, '删除后不可恢复')
  await expect(toast(page)).toHaveText('商品库存不为0不能删除')
  // The refusal comes before any delete request is posted.
  expect(deleted).toEqual([])

  await shelfTab(page, '已下架').click()
  await chooseInMenu(page, '亚花梨多层地板', '删除')
  await confirmQuestion(page, '删除后不可恢复')
  await expect(productCard(page, '亚花梨多层地板')).toHaveCount(0)
})

test('a search is sorted under its latest text, and a filter without hits can be left', async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${pages}/product-search`)
  await expect(top(page).getByText('最近搜索')).toBeVisible()
  const field = top(page).getByPlaceholder('产品名称/产品型号').first()
  await field.fill('地板')
  await field.press('Enter')
  await expect(productCards(page)).toHaveCount(10)
  await field.fill('墙漆')
  // No Enter this time: the list follows the text by itself, and sorting afterwards must use 墙漆,
  // not the 地板 that was submitted.
  await expect(productCard(page, '墙漆')).toBeVisible()
  await useTool(page, '排序', '创建时间升序')
  await expect(field).toHaveValue('墙漆')

  await useTool(page, '筛选', '选品', '确定')
  await button(page, '重置筛选').click()
  await productCard(page, '墙漆').click()
  await isAt(page, `${pages}/product-detail`)
  await expect(top(page).locator('.c-detail-card')).toContainText(/销售状态：开启.*单位：桶.*内墙涂料/)
  await expect(top(page).getByRole('tab', { name: '产品信息' })).toBeVisible()
  await expect(top(page).locator('.sku-facts')).toHaveCount(5)
  await expect(row(page, '适用空间')).toContainText('客厅、卧室')
})

test('a description runs no code, and one that is unreadable leaves the page whole', async ({
  page,
  server,
  signIn,
}) => {
  const { token } = await signedIn(server.url, owner)
  const stored = await call<ProductDetail>(server.url, `${goods}/detail?id=${wallPaint}`, token)
  // The route below reads this variable on each request, so assigning it anew changes the next
  // reply without another route. The image would set the page title if its handler survived.
  let content = JSON.stringify({ html: `<p>净味</p><img src=x onerror="document.title='run'">` })
  await page.route(`**${goods}/detail*`, route =>
    route.fulfill({ json: { code: 0, msg: '', data: { ...stored, content } } }),
  )
  await signIn(owner, `${pages}/product-detail?id=${wallPaint}`)
  await expect(top(page).locator('.c-rich-text')).toHaveText('净味')
  await expect(top(page).locator('[onerror]')).toHaveCount(0)

  // Cut-off JSON cannot be parsed. The page must then leave out the description section and still
  // show the attributes.
  content = '{"html'
  await page.reload()
  await expect(top(page).getByText('属性信息')).toBeVisible()
  await expect(top(page).getByText('产品详情')).toHaveCount(0)
})

test('a new company finds an empty list, which a lost network is not taken for', async ({
  page,
  server,
  signIn,
}) => {
  await registerCompany(server, '13900001201')
  // Aborted before sign-in, so the very first load fails and has to show the network message, not
  // the one for an empty list.
  await page.route(`**${goods}/getList*`, route => route.abort())
  await signIn('13900001201', productList)
  await expect(top(page).getByText('网络连接不上')).toBeVisible()
  await page.unrouteAll()
  await button(page, '重新加载').click()
  await expect(top(page).getByText('暂无上架中的产品')).toBeVisible()
  await expect(shelfTab(page, '已下架')).toContainText('(0)')
})
