// @vitest-environment node
import { afterEach, expect, test, vi } from 'vitest'
import { codeFilesIn, findIn } from '../tests/sources'
import { routeTable } from './page-config'

afterEach(() => vi.unstubAllEnvs())

const isPageFile = (file: string) =>
  /^src\/(pages|sub-packages\/[\w-]+\/pages?)\/.*\.vue$/.test(file) && !file.includes('/components/')
/**
 * Turns src/pages/index/my.vue into /pages/index/my, the form of the table's keys.
 */
const pathOf = (file: string) => file.slice('src'.length, -'.vue'.length)

// A path that is put together from parts shows up by its first part. Only a folder, as in `startsWith`, is no link.
const links = findIn(
  codeFilesIn('src', 'server'),
  /['"`](\/(?:pages|sub-packages)\/[\w/-]*(?:[\w-](?![\w/-])|\$))/g,
)

test('every page of the table has its file, and every page file its row', () => {
  expect(codeFilesIn('src').filter(isPageFile).map(pathOf).sort()).toEqual([...routeTable.keys()].sort())
})

test('every path that the app or the server names is written whole and is a page', () => {
  // Shows that the scan reached the server's files; with no links found, the next check would pass
  // on an empty list. A path cut off at a $ is no key of the table and so fails there.
  expect(links.map(({ file }) => file)).toContain('server/model/clue-messages.ts')
  expect(links.filter(({ text }) => !routeTable.has(text))).toEqual([])
})

test('only test screens, the test grid and the instruction tab lead to what production leaves out', async () => {
  vi.stubEnv('VITE_API', 'production')
  // The table is built while its module loads, so the stubbed variable counts only for a fresh
  // import. The routeTable imported at the top keeps its test rows for comparison.
  vi.resetModules()
  const { routeTable: released } = await import('./page-config')
  const isTestScreen = (path: string) => routeTable.has(path) && !released.has(path)
  // Links from one test screen to another are left aside, since production opens neither.
  const ways = links.filter(({ file, text }) => isTestScreen(text) && !isTestScreen(pathOf(file)))
  expect([...new Set(ways.map(({ file }) => file))].sort()).toEqual([
    'src/pages/index/components/test-tiles.ts',
    'src/sub-packages/get-task/components/command-task.vue',
    'src/sub-packages/get-task/components/instruction-tabbar.vue',
  ])
})
