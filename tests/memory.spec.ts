import type { CDPSession, Page } from '@playwright/test'
import { entryPagePath } from '../src/page-config'
import { expect, isAt, owner, test, top } from './app'

// The app stays open all day: a page that is closed must leave nothing behind.

/** Pages of all areas, and for those that start a library or paint, what shows that they have. */
const visits: [address: string, drawing?: string][] = [
  ['alliance-clues/pages/shared-pool/shared-list'],
  ['approve/pages/approve-contract?id=402&type=1'],
  ['approve/pages/my-approve'],
  ['approve/pages/template-details?id=3'],
  ['chart/pages/index/index'],
  ['client/pages/client/client-detail?id=101&type=2'],
  ['client/pages/client/client-list'],
  ['client/pages/client/new-client'],
  ['clues/pages/clues/clues'],
  ['clues/pages/clues/clues-detail?id=101&listType=2'],
  ['clues/pages/clues/clues-follow?id=101'],
  ['clues/pages/clues/clues-new?type=1'],
  ['collection/pages/collection/collection-list'],
  ['collection/pages/collection/collection-update?id=302'],
  ['contract/pages/contract/contract-detail?id=206'],
  ['contract/pages/contract/contract-update?customer_id=101&is_customer=1'],
  ['contract/pages/contract/my-contract'],
  ['get-task/pages/add-record'],
  ['get-task/pages/get-task'],
  ['get-task/pages/points-list'],
  ['gold-coin-manage/pages/gold-coin-manage'],
  ['my/pages/add-staff?id=15'],
  ['my/pages/company/h5-code'],
  ['my/pages/select-contacts?type=checkbox'],
  ['my/pages/setting/preview-poster?id=1'],
  ['partner/pages/partner/partner-list'],
  ['product/pages/create-product/edit-text/edit-text', '.ProseMirror'],
  ['product/pages/product/my-product'],
  ['product/pages/product/product-detail?id=82'],
  ['product/pages/product/single-pro-edit?productId=501'],
  ['purchase/pages/purchase-order-center/order-detail?id=407'],
  ['purchase/pages/purchase-order-center/supply-all-order'],
  ['recharge-gold-coin/pages/gold-coin'],
  ['referrer/pages/referrer/referrer-list'],
  ['sign/pages/clock-details?id=1&type=outSide', '.leaflet-container'],
  ['sign/pages/clock-in'],
  ['sign/pages/stat'],
  ['sign/pages/work-details-month'],
  ['statistics/pages/client/my-statistics', '.c-chart-canvas .drawing > div'],
  ['statistics/pages/clues/my-statistics'],
  ['statistics/pages/data-briefing/data-briefing?type=2'],
  ['statistics/pages/integral/my-statistics'],
  ['statistics/pages/sign/pages/month-report'],
  ['statistics/pages/target/my-statistics'],
  ['supply-chain/pages/my-distributor'],
  ['supply-chain/pages/store-details?id=20'],
  ['sweep-floor/page/sweep-floor/sweep-floor-list'],
  ['sweep-floor/page/sweep-floor/sweep-floor-new'],
  ['target/pages/target/my-target'],
  ['workbench/pages/m-drag-sorts/m-drag-sorts'],
]

declare global {
  interface Window {
    visitedPages?: WeakRef<HTMLElement>[]
  }
}

async function openAndCloseAll(page: Page): Promise<void> {
  for (const [address, drawing] of visits) {
    await page.evaluate(address => (location.hash = `/sub-packages/${address}`), address)
    await isAt(page, `/sub-packages/${address.split('?')[0]}`)
    await expect(top(page).locator('.c-state-loading:visible')).toHaveCount(0)
    if (drawing) await expect(top(page).locator(drawing).first()).toBeAttached()
    // Whatever holds one element or component of a page holds its layer too.
    await page.evaluate(() => {
      const layer = document.querySelector<HTMLElement>('.page-layer:not(.covered)')!
      ;(window.visitedPages ??= []).push(new WeakRef(layer))
    })
    await page.goBack()
    await isAt(page, entryPagePath)
  }
}

/** What outlives a collection of garbage. */
async function kept(page: Page, browser: CDPSession) {
  await browser.send('HeapProfiler.collectGarbage')
  return {
    pages: await page.evaluate(() =>
      window.visitedPages!.flatMap(layer => layer.deref()?.dataset.path ?? []),
    ),
    listeners: (await browser.send('Memory.getDOMCounters')).jsEventListeners,
    bytes: (await browser.send('Runtime.getHeapUsage')).usedSize,
  }
}

test.use({
  permissions: ['geolocation'],
  geolocation: { latitude: 30.75, longitude: 120.75 },
})

test('pages that were opened and closed leave nothing behind', async ({ page, context, signIn }) => {
  test.setTimeout(300_000)
  await signIn(owner)
  await expect(top(page).getByText('常用功能', { exact: true })).toBeVisible()
  const browser = await context.newCDPSession(page)

  async function round() {
    await openAndCloseAll(page)
    // A page's last calls and waits may hold it for a moment. One stays for good: the control kit keeps the first
    // spinner that it has drawn. A page that is held at every visit is there twice after the second round.
    await expect(async () => {
      const { pages } = await kept(page, browser)
      expect(pages.length, pages.join('\n')).toBeLessThanOrEqual(1)
    }).toPass({ timeout: 30_000 })
    return kept(page, browser)
  }

  // The first round fetches and compiles the code, which stays.
  const first = await round()
  const second = await round()
  expect(second.listeners - first.listeners).toBeLessThan(10)
  expect(second.bytes - first.bytes).toBeLessThan(3_000_000)
})
