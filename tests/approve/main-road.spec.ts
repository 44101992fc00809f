/*
 * Drives one claim through its whole life in a single browser page: an administrator rebuilds the
 * process, a salesman files the claim, two approvers pass it in turn, the copy recipient reads it
 * and the salesman sees the result. The steps build on each other's data on the server and must
 * run in this order, since the route that the salesman is shown is the one set up in the first
 * step. Between them the page changes hands by signing in as another user.
 */
import type { Page } from '@playwright/test'
import {
  button,
  choosePicture,
  chooseInSheet,
  expect,
  isAt,
  leader,
  owner,
  pickColleagues,
  row,
  salesman,
  test,
  top,
} from '../app'
import { productionDay } from '../production-day'
import { addStep, pages, saveAndReturn, steps } from './approve'

const zhao = '13800000015'

/**
 * The placeholder finds the node, so this runs right after addStep, while just one node still
 * shows it. Checking the name on the form before saving makes a pick that did not arrive fail here
 * and not later in the list of steps.
 */
async function nameStep(page: Page, placeholder: string, label: string, name: string): Promise<void> {
  await button(page, placeholder).tap()
  await row(page, label).last().tap()
  await pickColleagues(page, name)
  await expect(row(page, label).last()).toContainText(name)
  await saveAndReturn(page, 'approve-process')
}

test('a claim goes through the process of two approvers and a copy that an administrator has set up', async ({
  page,
  signIn,
}) => {
  test.setTimeout(120_000)
  const cards = top(page).locator('.c-approve-card')
  // The amount is typed as 8765 and shown as 8,765.00, which tells this claim from the others.
  const claim = cards.filter({ hasText: '8,765.00' })

  await test.step('the administrator replaces the process of claims', async () => {
    await signIn(owner)
    await top(page).getByText('审批', { exact: true }).first().tap()
    await isAt(page, `${pages}/new-approve`)
    await button(page, '设置').tap()
    await isAt(page, `${pages}/set-approve`)
    await button(page, '报销').tap()
    await button(page, '设置流程').tap()
    // The process starts with three nodes. Waiting for the count to fall to 2, 1 and 0 keeps the
    // next tap from hitting a node that is about to vanish.
    for (const left of [2, 1, 0]) {
      await button(page, '更多').first().tap()
      await button(page, '删除').tap()
      await expect(steps(page)).toHaveCount(left)
    }
    await addStep(page, 0, '添加审批人')
    await nameStep(page, '请选择审批人', '成员', '周六')
    await addStep(page, 1, '添加审批人')
    await nameStep(page, '请选择审批人', '成员', '王一')
    await addStep(page, 2, '添加抄送人')
    await nameStep(page, '请选择抄送人', '可抄送范围', '赵三')
    await expect(steps(page)).toHaveText(['指定成员：周六', '指定成员：王一', '赵三'])
    await saveAndReturn(page, 'template-details')
  })

  await test.step('a salesman files a claim and sees who will get it', async () => {
    await signIn(salesman, `${pages}/new-approve`)
    await button(page, '报销').tap()
    await row(page, '费用总金额').getByRole('textbox').fill('8765')
    await chooseInSheet(page, '费用用途', /费/)
    await choosePicture(page)
    await expect(top(page).locator('.c-pictures-row')).toContainText('1/9')
    await button(page, '提交').tap()
    await isAt(page, '/sub-packages/contract/pages/contract/submit-audit')
    await expect(top(page)).toContainText(/周六.*王一.*抄送人.*赵三/s)
    await button(page, '提交').tap()
    await isAt(page, `${pages}/new-approve`)
  })

  await test.step('it waits for the second approver only after the first has passed it', async () => {
    await signIn(owner, `${pages}/my-approve`)
    // A visible card proves that the list has loaded; without it the count of 0 would also hold
    // for a page still empty.
    await expect(cards.first()).toBeVisible()
    await expect(claim).toHaveCount(0)
    // The first approver finds the run untouched; the second finds it under way, because one
    // signature is already there.
    for (const [approver, status] of [
      [leader, '待审批'],
      [owner, '审批中'],
    ] as const) {
      await signIn(approver, `${pages}/my-approve`)
      await expect(claim).toContainText(status)
      await claim.tap()
      await isAt(page, `${pages}/approve-contract`)
      await button(page, '通过').tap()
      await isAt(page, `${pages}/my-approve`)
      await expect(claim).toHaveCount(0)
    }
  })

  await test.step('the copy is unread until its recipient opens it', async () => {
    // The list that he returns to is empty, and an empty one may come as nothing.
    await productionDay(page)
    await signIn(zhao, `${pages}/new-approve`)
    // He has no right to contracts and collections, so he is offered neither.
    await expect(top(page).locator('.c-menu-row')).toHaveText(['报销'])
    await button(page, '我审批的').tap()
    await top(page).getByRole('tab', { name: '抄送我' }).tap()
    await button(page, '阅读状态').tap()
    await top(page).getByText('未读').tap()
    await button(page, '确定').tap()
    await claim.tap()
    await expect(top(page).locator('.c-run-head')).toContainText('审批通过')
    await expect(top(page).locator('.c-approval-process .signer strong')).toContainText([
      '周六',
      '王一',
      '赵三',
    ])
    await page.goBack()
    await isAt(page, `${pages}/my-approve`)
    // The unread filter is still set, so the claim that has just been opened must be missing.
    await expect(claim).toHaveCount(0)
  })

  await test.step('the salesman finds it passed', async () => {
    await signIn(salesman, `${pages}/has-approve`)
    await expect(claim).toContainText('审批通过')
  })
})
