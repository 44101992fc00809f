import type { Page } from '@playwright/test'
import { button, expect, isAt, top } from './app'
import { swipe } from './touch'

export const workbench = '/pages/index/workbench'
const allFeatures = '/sub-packages/workbench/pages/workbench/workbench-all'

export const ring = (page: Page, name: string) =>
  top(page).locator('.c-custom-progress', { hasText: name }).first()

/** Takes the shortest way that each page offers: the statistics only lead back. */
export const returnToWorkbench = (page: Page) =>
  expect(async () => {
    const path = (await top(page).getAttribute('data-path'))!
    if (path === workbench) return
    await button(page, /^(返回|回到工作台|工作台)$/)
      .last()
      .tap({ timeout: 2000 })
    await expect(top(page)).not.toHaveAttribute('data-path', path, { timeout: 1500 })
    await expect(top(page)).toHaveAttribute('data-path', workbench, { timeout: 1 })
  }).toPass({ intervals: [50], timeout: 20_000 })

/** Opens a feature from the list of all, and follows the buttons named after it. */
export async function openFeature(page: Page, name: string, ...way: (string | RegExp)[]): Promise<void> {
  await returnToWorkbench(page)
  await button(page, '全部功能').tap()
  await isAt(page, allFeatures)
  await button(page, name).last().tap()
  await expect(top(page)).not.toHaveAttribute('data-path', allFeatures)
  for (const step of way) await button(page, step).tap()
}

/** The rings are read anew only when the workbench is pulled down. */
export async function refreshWorkbench(page: Page): Promise<void> {
  await returnToWorkbench(page)
  await expect(async () => {
    await top(page)
      .locator('.page-body')
      .evaluate(body => body.scrollTo(0, 0))
    const asked = page.waitForRequest(/getSpeedList/, { timeout: 5000 })
    await swipe(page, [195, 80], [195, 480])
    await asked
  }).toPass({ timeout: 20_000 })
}
