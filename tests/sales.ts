import type { Page } from '@playwright/test'
import { button, chooseInSheet, field, isAt, top } from './app'

// The steps from a lead to its money.

const customerDetail = '/sub-packages/client/pages/client/client-detail'
export const waitingRuns = '/sub-packages/approve/pages/my-approve'
const contractPages = '/sub-packages/contract/pages/contract'

/** From the lead's page to that of its customer. */
export async function convertLead(page: Page): Promise<void> {
  await button(page, '更多').tap()
  await button(page, '转化客户').tap()
  await page.getByRole('button', { name: '确认转化' }).tap()
  await isAt(page, customerDetail)
}

async function startRun(page: Page): Promise<void> {
  await isAt(page, `${contractPages}/submit-audit`)
  await button(page, '提交').tap()
}

/** From the customer's page into approval, and back. */
export async function submitContract(page: Page, amount: string): Promise<void> {
  await isAt(page, customerDetail)
  await button(page, '更多').tap()
  await button(page, '新建合同').tap()
  await field(page, '合同总金额').fill(amount)
  await button(page, '提交审批').tap()
  await startRun(page)
  await isAt(page, customerDetail)
}

/** From the form of a collection into approval, and back to its contract. */
export async function submitCollection(page: Page, amount: string): Promise<void> {
  await field(page, '收款金额').fill(amount)
  await chooseInSheet(page, '客户付款方式', '网上转账')
  await button(page, '确定').tap()
  await startRun(page)
  await isAt(page, `${contractPages}/contract-detail`)
}

/** Passes the waiting run whose card has this text. */
export async function passRun(page: Page, text: string): Promise<void> {
  await top(page).locator('.c-approve-card', { hasText: text }).tap()
  await button(page, '通过').tap()
  await isAt(page, waitingRuns)
}
