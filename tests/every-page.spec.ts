import { dirname } from 'node:path'
import { entryPagePath, routeTable } from '../src/page-config'
import { listedVisits, type Visit } from './addresses'
import { expect, isAt, owner, test, top } from './app'
import { api, watchCalls } from './calls'

// Opens every page, on a good day and on two bad ones: no page may break, stay blank or hold the
// user. On the good day it must also get all that it asks the server for.

/** The check of a single area names its page files. */
const wanted = process.env.PAGES?.split(',')
const paths = [...routeTable.keys()].filter(
  path => path !== entryPagePath && (wanted?.includes(`src${path}.vue`) ?? true),
)

const pathOf = (address: string) => address.split('?')[0]!
const visits = paths.flatMap((path): Visit[] => {
  const listed = listedVisits.filter(({ address }) => pathOf(address) === path)
  return listed.length ? listed : [{ address: path }]
})

/** The visits of one person to one folder share a browser page. */
const rounds = new Map<string, Visit[]>()
for (const visit of visits) {
  const name = dirname(pathOf(visit.address)) + (visit.as ? ` as ${visit.as}` : '')
  rounds.set(name, [...(rounds.get(name) ?? []), visit])
}

const days = {
  'with the answers of the server': 'good',
  'with every call refused': 'refused',
  'without a network': 'offline',
} as const

const showsSomething = (page: HTMLElement | SVGElement) =>
  /\S/.test(page.textContent ?? '') || page.querySelector('input, textarea, img, canvas') !== null

test.describe.configure({ mode: 'parallel' })
test.use({ deviceScaleFactor: 1, contextOptions: { reducedMotion: 'reduce' } })

test('every listed address is a page', () => {
  expect(listedVisits.filter(({ address }) => !routeTable.has(pathOf(address)))).toEqual([])
})

for (const [title, day] of Object.entries(days)) {
  for (const [name, round] of rounds) {
    test(`pages of ${name} open ${title}`, async ({ page, signIn }) => {
      test.setTimeout(30_000 + round.length * 10_000)
      const errors: string[] = []
      page.on('pageerror', error => errors.push(String(error.stack ?? error)))
      await signIn(round[0]!.as ?? owner)
      await expect(top(page).getByText('常用功能', { exact: true })).toBeVisible()
      const calls = watchCalls(page)
      if (day !== 'good')
        await page.route(api, route =>
          day === 'offline'
            ? route.abort()
            : route.fulfill({ json: { code: 5, msg: '服务器没有答应', data: null } }),
        )

      async function open(address: string): Promise<void> {
        await page.evaluate(address => (location.hash = address), address)
        await isAt(page, pathOf(address))
        await calls.settled()
      }
      async function backTo(address: string): Promise<void> {
        await page.goBack()
        await isAt(page, pathOf(address))
        await calls.settled()
      }

      for (const { address, over, isBare } of round) {
        await test.step(address, async () => {
          if (over) await open(over)
          await open(address)
          const content = isBare ? top(page) : top(page).locator('.page-body')
          await expect.poll(() => content.evaluate(showsSomething)).toBe(true)
          await expect(top(page).locator('.c-state-loading:visible')).toHaveCount(0)
          if (day === 'good') await expect(top(page).locator('.c-state-view.failed')).toHaveCount(0)
          expect([...errors, ...calls.broken]).toEqual([])
          if (over) await backTo(over)
          await backTo(entryPagePath)
        })
      }

      // A link may have lost its query: the page has nothing to show then, but it must not break.
      const needQuery = round.filter(({ address }) => day === 'good' && address.includes('?'))
      for (const path of new Set(needQuery.map(({ address }) => pathOf(address)))) {
        await test.step(`${path} without its query`, async () => {
          await open(path)
          expect([...errors, ...calls.broken]).toEqual([])
          await backTo(entryPagePath)
        })
      }
    })
  }
}
