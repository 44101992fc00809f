import type { Locator, Page } from '@playwright/test'
import { button, expect, top } from './app'

// What the tests of the product pages share.

export const productList = '/sub-packages/product/pages/product/my-product'

export const shelfTab = (page: Page, name: string) => top(page).getByRole('tab', { name }).first()

export const productCards = (page: Page) => top(page).locator('.produce-card')
export const productCard = (page: Page, name: string) =>
  productCards(page).filter({ has: page.getByRole('heading', { name, exact: true }) })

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
