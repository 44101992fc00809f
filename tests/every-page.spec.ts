import { entryPagePath, routeTable } from '../src/page-config'
import { listedVisits, type Visit } from './addresses'
import { expect, isAt, owner, test, top } from './app'
import { api, watchCalls } from './calls'
import { firstDay, productionDay, settings } from './production-day'
import { setTime } from './time'

// Opens every page on a good day and on two bad ones: no page may break, stay blank or hold the user. On the good day
// it must also get all that it asks the server for, and show the same with the answers of the production API. What
// reads a setting must open before that was ever saved.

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

/** The visits of one person, thirty for each start of the app. */
const rounds = [...new Set(visits.map(({ as = owner }) => as))].flatMap(who => {
  const all = visits.filter(({ as = owner }) => as === who)
  const starts = Array.from({ length: Math.ceil(all.length / 30) }, (_, round) => round * 30)
  return starts.map(start => ({ who, start, visits: all.slice(start, start + 30) }))
})

const days = {
  'with the answers of the server': 'good',
  'with every call refused': 'refused',
  'without a network': 'offline',
} as const

const showsSomething = (page: HTMLElement | SVGElement) =>
  /\S/.test(page.textContent ?? '') || page.querySelector('input, textarea, img, canvas') !== null

test.describe.configure({ mode: 'parallel' })

test('every listed address is a page', () => {
  expect(listedVisits.filter(({ address }) => !routeTable.has(pathOf(address)))).toEqual([])
})

for (const [title, day] of Object.entries(days)) {
  for (const { who, start, visits } of rounds) {
    test(`pages of ${who} from ${start} on open ${title}`, async ({ page, signIn, server }) => {
      test.setTimeout(30_000 + visits.length * 10_000)
      // When the last route of a test goes, scripts that are on their way can get lost: this one stays.
      await page.context().route('**/never', route => route.abort())
      const calls = watchCalls(page)
      const errors = new Set<string>()
      page.on('pageerror', error =>
        errors.add(
          String(error.stack ?? error)
            .split('\n', 5)
            .join('\n'),
        ),
      )
      let readsSetting = false
      page.on('request', request => (readsSetting ||= settings.test(new URL(request.url()).pathname)))
      const faults: string[] = []
      const minute = new Date(server.clock.now().setSeconds(0, 0))

      async function begin(): Promise<void> {
        await page.unrouteAll({ behavior: 'wait' })
        await signIn(who)
        await expect(top(page).getByText('常用功能', { exact: true })).toBeVisible()
        await calls.settled()
        errors.clear()
        calls.broken.length = 0
        if (day === 'offline') await page.route(api, route => route.abort())
        if (day === 'refused')
          await page.route(api, route =>
            route.fulfill({ json: { code: 5, msg: '服务器没有答应', data: null } }),
          )
      }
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
      /** A page that fails doesn't keep the others from being seen. */
      async function check(name: string, look: () => Promise<void>): Promise<void> {
        const fault = await test.step(name, look).catch((error: Error) => error.message)
        if (!fault && !errors.size && !calls.broken.length) return
        faults.push([name, ...errors, ...calls.broken, fault].join('\n'))
        await begin()
      }
      const shownLines = async () => (await top(page).ariaSnapshot()).split('\n')
      async function see({ address, over, isBare }: Visit, look?: () => Promise<void>): Promise<void> {
        // All visits to a page see the same time.
        await setTime(page, server, minute)
        if (over) await open(over)
        await open(address)
        const content = isBare ? top(page) : top(page).locator('.page-body')
        await expect.poll(() => content.evaluate(showsSomething)).toBe(true)
        await expect(top(page).locator('.c-state-loading:visible')).toHaveCount(0)
        // A poster takes the place of its preview once it is drawn.
        await expect(page.locator('.app-loading')).toHaveCount(0)
        if (day === 'good') await expect(top(page).locator('.c-state-view.failed')).toHaveCount(0)
        await look?.()
        if (over) await backTo(over)
        await backTo(entryPagePath)
      }

      await begin()
      for (const visit of visits)
        await check(visit.address, async () => {
          let shown: string[] = []
          readsSetting = false
          await see(visit, async () => void (shown = await shownLines()))
          if (day !== 'good') return
          const lost = async () => {
            const left = new Set(await shownLines())
            // What is disabled may only wait for something.
            return shown.filter(line => !left.has(line) && !line.includes('[disabled]'))
          }
          await productionDay(page)
          await see(visit, () => expect.poll(lost, 'gone with the production API').toEqual([]))
          await page.unrouteAll()
          if (!readsSetting) return
          await firstDay(page)
          // What may be empty says so in words of its own.
          await see(visit, () => expect(top(page).getByText('暂无数据')).toHaveCount(0))
          await page.unrouteAll()
        })

      // A link may have lost its query: the page has nothing to show then, but it must not break.
      const needQuery = visits.filter(({ address }) => day === 'good' && address.includes('?'))
      for (const path of new Set(needQuery.map(({ address }) => pathOf(address))))
        await check(`${path} without its query`, async () => {
          await open(path)
          await backTo(entryPagePath)
        })
      if (faults.length) throw new Error(faults.join('\n\n'))
    })
  }
}
