import type { Locator, Page } from '@playwright/test'
import type { ProductDetail, ProductSku } from '../src/store/records/products'
import { button, call, choosePicture, expect, isAt, row, top } from './app'

// What the tests of the product pages share.

export const productList = '/sub-packages/product/pages/product/my-product'

export const shelfTab = (page: Page, name: string) => top(page).getByRole('tab', { name }).first()

export const productCards = (page: Page) => top(page).locator('.produce-card')
export const productCard = (page: Page, name: string) =>
  productCards(page).filter({ has: page.getByRole('heading', { name, exact: true }) })

/** A colleague's save: the whole product with other values in some fields, also of SKUs, which go by their ids. */
export async function changeProduct(
  url: string,
  token: string,
  id: number,
  { skus = [], ...fields }: { skus?: Partial<ProductSku>[] } & Omit<Partial<ProductDetail>, 'sku_list'>,
): Promise<void> {
  const path = '/manage/goods/index'
  const product = await call<ProductDetail>(url, `${path}/detail?id=${id}`, token)
  const sku_list = product.sku_list.map(sku => ({ ...sku, ...skus.find(change => change.id === sku.id) }))
  await call(url, `${path}/addOrUpdate`, token, { ...product, ...fields, sku_list, action: 'update' })
}

/** The field of a row in a card or sheet, where the page has several of one name. */
export const fieldIn = (place: Locator, label: string) =>
  place.locator('.c-form-row', { hasText: label }).locator('input')

export async function chooseInMenu(page: Page, product: string, entry: string): Promise<void> {
  await productCard(page, product).getByLabel('更多操作').click()
  await button(page, entry).click()
}

export async function confirmQuestion(page: Page, text: string): Promise<void> {
  const question = page.getByRole('dialog').filter({ hasText: text })
  await question.getByRole('button', { name: '确定' }).click()
  await expect(question).toBeHidden()
}

/** From the product list of a new company in the flooring trade, and back. */
export async function takeFlooringClasses(page: Page): Promise<void> {
  await button(page, '设置').click()
  await button(page, /^产品分类/).click()
  await expect(top(page).getByText('已选：地板')).toBeVisible()
  await button(page, '确认').click()
  await top(page).getByRole('checkbox', { name: '地板', exact: true }).click()
  await button(page, '一键初始化').click()
  for (const path of ['product-class-list', 'init-class']) {
    await isAt(page, `/sub-packages/product/pages/setting/${path}`)
    await button(page, '返回').click()
  }
  await button(page, '产品').click()
  await isAt(page, productList)
}

/** From the product list to the second step of a new product. */
export async function beginProduct(page: Page, name: string, unit: string): Promise<void> {
  await button(page, '新增').click()
  await button(page, /^新建单品/).click()
  await fieldIn(top(page), '产品名称').fill(name)
  await row(page, '单位').click()
  await button(page, unit).click()
  await button(page, /^\* 分类/).click()
  await button(page, '地板').click()
  await button(page, '实木地板').click()
  await choosePicture(page)
  await expect(button(page, '删除图片')).toBeVisible()
  await button(page, '下一步').click()
}

export async function saveOnlyProduct(page: Page): Promise<void> {
  await button(page, '保存').click()
  await isAt(page, productList)
  await expect(shelfTab(page, '已下架(1)')).toHaveAttribute('aria-selected', 'true')
}
