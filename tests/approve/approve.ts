import type { Page } from '@playwright/test'
import { button, isAt, top } from '../app'

// What the tests of the process editor share.

export const pages = '/sub-packages/approve/pages'

/** The approver and copy nodes of the process editor. */
export const steps = (page: Page) => top(page).locator('.c-process-step .setting')

/** Adds a node after the one at this position; the start is 0. */
export async function addStep(page: Page, after: number, action: '添加审批人' | '添加抄送人'): Promise<void> {
  await button(page, '添加节点').nth(after).tap()
  await button(page, action).tap()
}

/** Taps 保存 and waits for the page below. */
export async function saveAndReturn(page: Page, below: string): Promise<void> {
  await button(page, '保存').tap()
  await isAt(page, `${pages}/${below}`)
}
