import { existsSync } from 'node:fs'
import { dirname } from 'node:path'
import { entryPagePath, routeTable } from '../src/page-config'
import { expect, isAt, owner, test, top } from './app'

// Opens every page that exists, without its query, on a good day and on two bad ones: no page may break, stay
// blank or hold the user.

const built = [...routeTable.keys()].filter(path => existsSync(`src${path}.vue`))
const areas = [...new Set(built.map(path => dirname(path)))]

test.describe.configure({ mode: 'parallel' })

/** These have nothing below their title bar, or not before something is searched for. */
const bareAtFirst = ['/pages/index/bottom-bar', '/sub-packages/my/pages/search-staff']

const showsSomething = (page: HTMLElement | SVGElement) =>
  /\S/.test(page.textContent ?? '') || page.querySelector('input, img, canvas') !== null

const api = /\/(account|manage|framework)\//
const days = {
  'with the answers of the server': undefined,
  'with every call refused': 'refused',
  'without a network': 'offline',
} as const

for (const [day, trouble] of Object.entries(days)) {
  for (const area of areas) {
    const paths = built.filter(path => dirname(path) === area && path !== entryPagePath)
    test(`pages of ${area} open ${day}`, async ({ page, signIn }) => {
      test.setTimeout(30_000 + paths.length * 8_000)
      const errors: string[] = []
      page.on('pageerror', error => errors.push(String(error.stack ?? error)))
      await signIn(owner)
      await expect(top(page).getByText('常用功能', { exact: true })).toBeVisible()
      if (trouble)
        await page.route(api, route =>
          trouble === 'offline'
            ? route.abort()
            : route.fulfill({ json: { code: 5, msg: '服务器没有答应', data: null } }),
        )
      for (const path of paths) {
        await test.step(path, async () => {
          await page.evaluate(path => (location.hash = path), path)
          await isAt(page, path)
          const content = bareAtFirst.includes(path) ? top(page) : top(page).locator('.page-body')
          await expect.poll(() => content.evaluate(showsSomething)).toBe(true)
          await page.waitForTimeout(400)
          expect(errors, path).toEqual([])
          await page.goBack()
          await isAt(page, entryPagePath)
        })
      }
    })
  }
}
