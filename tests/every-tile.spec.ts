import type { Locator, Page } from '@playwright/test'
import { entryPagePath } from '../src/page-config'
import { button, expect, isAt, owner, salesman, storeOwner, test, top } from './app'
import { watchCalls } from './calls'

// What the app offers a person must work for him: each tile and each item of a tab bar opens a page, and the server
// gives that page all that it asks for.

const allFunctions = '/sub-packages/workbench/pages/workbench/workbench-all'

const pathOf = async (page: Page) => (await top(page).getAttribute('data-path'))!

/** Taps its way through the app; fails at the first page that isn't whole. */
function walker(page: Page) {
  const calls = watchCalls(page)
  const errors: string[] = []
  page.on('pageerror', error => errors.push(String(error.stack ?? error)))
  const otherTabs = top(page).locator('.c-tab-row button:not([aria-current])')

  async function follow(link: Locator): Promise<void> {
    const from = await pathOf(page)
    await test.step(`${await link.innerText()} on ${from}`, async () => {
      await link.tap()
      await expect(top(page)).not.toHaveAttribute('data-path', from)
      await calls.settled()
      await expect(top(page).locator('.c-state-loading:visible')).toHaveCount(0)
      await expect(top(page).locator('.c-state-view.failed')).toHaveCount(0)
      expect([...errors, ...calls.broken, ...calls.refused]).toEqual([])
    })
  }

  async function backTo(path: string): Promise<void> {
    await page.goBack()
    await isAt(page, path)
    await calls.settled()
  }

  /** Taps every other item of the page's tab bar, each from where the last one has led. */
  async function followTabs(): Promise<void> {
    for (const textWithCount of await otherTabs.allInnerTexts()) {
      const from = await pathOf(page)
      await follow(otherTabs.filter({ hasText: textWithCount.replace(/[\d+\s]+$/, '') }))
      // A page without a tab bar has opened over the one with it.
      if (!(await otherTabs.count())) await backTo(from)
    }
  }

  async function followTiles(tiles: Locator, onEach?: () => Promise<void>): Promise<void> {
    const home = await pathOf(page)
    await expect(tiles.first()).toBeVisible()
    for (const tile of await tiles.all()) {
      await follow(tile)
      await onEach?.()
      await backTo(home)
    }
  }

  return { follow, followTabs, followTiles }
}

test.describe.configure({ mode: 'parallel', timeout: 240_000 })

for (const [who, mobile] of Object.entries({ owner, salesman, store: storeOwner })) {
  test(`the tiles and tabs of the workbench lead somewhere for the ${who}`, async ({ page, signIn }) => {
    await signIn(mobile)
    await expect(button(page, '线索').first()).toBeVisible()
    const walk = walker(page)
    await walk.followTiles(top(page).locator('.feature-grid li button'))
    await walk.followTabs()
    await walk.follow(button(page, '工作台'))
    await isAt(page, entryPagePath)
  })

  test(`all functions and their tab bars lead somewhere for the ${who}`, async ({ page, signIn }) => {
    await signIn(mobile, allFunctions)
    await expect(button(page, '线索').first()).toBeVisible()
    const walk = walker(page)
    const categories = top(page).locator('.c-section-card').filter({ hasNotText: '常用功能' })
    await walk.followTiles(categories.getByRole('button'), walk.followTabs)
  })
}
