/*
 * Follows one customer through a whole sale: he is entered, gets a contract, pays a part, and
 * after the approvals the amount he still owes is read on every page the test visits. The steps
 * share one browser page and the records made on the way, so their order is fixed and none can run
 * alone. Signing in again switches between the salesman, who enters things, and the owner or
 * leader, who approves them.
 */
import type { Page } from '@playwright/test'
import { button, chooseInSheet, expect, field, isAt, leader, owner, salesman, test, top } from '../app'
import { passRun, submitCollection, submitContract, waitingRuns } from '../sales'

const customerPages = '/sub-packages/client/pages/client'
const name = '欧阳木兰'

const card = (page: Page) => top(page).locator('.c-card', { hasText: name })

test('from a new customer to his approved payment, what he owes is the same figure everywhere', async ({
  page,
  signIn,
}) => {
  // Triples the timeout, as the test signs in again for every change of role.
  test.slow()

  async function approveAs(approver: string): Promise<void> {
    await signIn(approver, waitingRuns)
    await passRun(page, name)
  }

  async function openAsSalesman(tile: string): Promise<void> {
    await signIn(salesman)
    await button(page, tile).first().tap()
  }

  await test.step('the salesman enters the customer', async () => {
    await openAsSalesman('客户')
    await button(page, '新增').tap()
    await field(page, '姓名').fill(name)
    await field(page, '电话').fill('13700009031')
    await chooseInSheet(page, '来源', '自然到店')
    await button(page, '提交').tap()
    await isAt(page, `${customerPages}/client-list`)
  })

  await test.step('he draws up a contract, which the owner approves', async () => {
    await card(page).getByText(name).tap()
    await submitContract(page, '30000.10')
    await approveAs(owner)
  })

  await test.step('he records a payment, which counts only once his leader has approved it', async () => {
    await openAsSalesman('合同')
    await card(page).tap()
    await button(page, '添加收款').tap()
    // With nothing paid yet, the form proposes the whole contract amount.
    await expect(field(page, '收款金额')).toHaveValue('30000.10')
    await submitCollection(page, '10000.20')
    await top(page).getByText('收款信息(1)').tap()
    await expect(top(page).locator('.collection-row')).toContainText('审批中')
    // The payment is recorded but still in approval, so the full 30,000.10 remains owed.
    await expect(top(page).locator('.c-detail-card')).toContainText('应收款：￥30,000.10')
    await approveAs(leader)
  })

  await test.step('the contract list and the contract', async () => {
    await openAsSalesman('合同')
    // 30,000.10 less the approved 10,000.20 leaves 19,999.90. The same sum is expected below with
    // and without a comma, depending on the page.
    await expect(card(page)).toContainText('应收款：￥19,999.90')
    await card(page).tap()
    await expect(top(page).locator('.c-detail-card')).toContainText('应收款：￥19,999.90已收款：￥10,000.20')
  })

  await test.step('the customer and his receivables', async () => {
    await button(page, name).first().tap()
    await button(page, '已收款 ￥10000.20').tap()
    await expect(top(page).locator('.c-receivables-summary .owed dd')).toHaveText('19,999.90')
    await expect(card(page)).toContainText('应收款：￥19999.90')
  })

  await test.step('the collection list, and the next collection', async () => {
    await openAsSalesman('回款')
    await expect(card(page)).toContainText(/￥10,000\.20.*审批通过/)
    await button(page, '新增').tap()
    await isAt(page, '/sub-packages/collection/pages/collection/collection-related-contract')
    await expect(card(page)).toContainText('应收款：￥19,999.90')
    await card(page).tap()
    await button(page, '确定 · 1').tap()
    // The next collection proposes what is left, no longer the contract amount.
    await expect(field(page, '收款金额')).toHaveValue('19999.90')
  })
})
