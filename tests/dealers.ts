/*
 * Fills in the dealer, store and agreed-address forms on a Playwright page. Each form helper
 * starts on a form that the caller has already opened. They share one way to pick a province and
 * one way to confirm a sheet. The dealer and address helpers also save and wait for the toast,
 * while the store helper leaves submitting to the caller.
 */
import type { Page } from '@playwright/test'
import { button, choosePicture, expect, field, inSheet, isAt, person, row, sheet, toast } from './app'

// The forms with which a brand sets up a dealer.

export const supplyChain = '/sub-packages/supply-chain/pages'

/**
 * Accepts whatever the sheet has preselected. Waiting until no sheet is left keeps the next tap
 * from landing on one that is still closing.
 */
export async function confirmSheet(page: Page): Promise<void> {
  await inSheet(page, '确定').first().tap()
  await expect(sheet(page)).toHaveCount(0)
}

/** Chooses the first province, and neither city nor district. */
async function chooseProvince(page: Page, label: string): Promise<void> {
  await row(page, label).getByRole('button').tap()
  await sheet(page).getByText('北京市').first().click()
  await confirmSheet(page)
}

export async function saveDealer(page: Page, name: string, mobile: string, salesman: string): Promise<void> {
  await field(page, '经销商名称').fill(name)
  await field(page, '手机号码').fill(mobile)
  await chooseProvince(page, '所在区域')
  await row(page, '合同期限').tap()
  await confirmSheet(page)
  await row(page, '销售员').tap()
  // The salesman is picked on a page of its own. Once back, the row must show his name before the
  // form is saved.
  await isAt(page, `${supplyChain}/select-personnel`)
  await person(page, salesman).click()
  await button(page, /^确定/).click()
  await expect(row(page, '销售员')).toContainText(salesman)
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('操作成功')
}

export async function fillStore(page: Page, company: string, name: string): Promise<void> {
  await field(page, '企业名称').fill(company)
  await row(page, '所在行业').tap()
  await confirmSheet(page)
  await field(page, '门店名称').fill(name)
  await chooseProvince(page, '所在区域')
  await field(page, '门店地址').fill('建材路1号')
  await choosePicture(page)
}

export async function saveAgreedAddress(page: Page, address: string): Promise<void> {
  await chooseProvince(page, '约定收货区域')
  await field(page, '约定收货地址').fill(address)
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('保存成功')
}
