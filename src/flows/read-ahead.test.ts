/*
 * Checks when a page may use a reply that was fetched before it opened. A stubbed `fetch` collects
 * the calls in `sent`, and each test answers them by hand. `readAhead` is given an address first,
 * then `shownName` opens the page: "early" means that it took the waiting reply, "own" that it had
 * to ask again. Storage, spies and the list are shared by the tests, so they are reset around each
 * one.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import { onLoad, onShow, startPages } from '@/platform/pages'
import { setStorageSync } from '@/platform/storage'
import { dispatch, state } from '@/store'
import { readAhead } from '@/utils/read-ahead'
import { get, post } from '@/utils/request'
import { useLoad } from './load'
import { useQuery } from './query'
import { closeTestPage, openTestPage, settled } from './test-page'

vi.mock('@/platform/feedback', () => ({ showToast: vi.fn(), showLoading() {}, hideLoading() {} }))

/** The calls that have left, and wait for the test to answer them. */
const sent: { url: string; answer: (name: string, code?: number) => Promise<void>; fail: () => void }[] = []
vi.stubGlobal(
  'fetch',
  (url: string) =>
    new Promise((resolve, reject) =>
      sent.push({
        url,
        // The JSON text is built at the moment of the answer, and `settled` then lets the waiting
        // code run, so a test can look at the outcome right after awaiting this.
        answer(name, code = 0) {
          resolve({ text: async () => JSON.stringify({ code, msg: '没有权限', data: { name } }) })
          return settled()
        },
        fail: () => reject(new Error('offline')),
      }),
    ),
)

/**
 * One spy stands for both hooks, so a single check shows that reading ahead ran neither of them.
 */
const lifeCycle = vi.fn()
function useClue() {
  const { id } = useQuery({ id: Number })
  onLoad(lifeCycle)
  onShow(lifeCycle)
  return useLoad(ask => ask('getDetail', { id }))
}

/**
 * What each page's `readAhead` returns: a list of objects with a `load`. The ones under `/writing`
 * would send something if they were run like ordinary reads.
 */
const pages = {
  '/clue': () => [useClue()],
  '/writing': () => [
    { load: () => post({ url: '/save' }) },
    { load: () => get({ url: '/call', acts: true }) },
    { load: () => post({ url: '/list', acts: false }) },
  ],
}

beforeAll(() => {
  const window = { navigationBarTitleText: '', enablePullDownRefresh: false }
  const listed = Object.entries(pages)
  const routes = new Map(listed.map(([path]) => [path, { path, meta: {}, window }]))
  // A loader only has to resolve to a module whose default export carries `readAhead`, so no page
  // component is needed.
  const loaders = new Map(listed.map(([path, readAhead]) => [path, async () => ({ default: { readAhead } })]))
  return startPages({ routes, loaders, entry: '/clue' }, page => page)
})
beforeEach(() => {
  sent.length = 0
  // Replies are kept on `window`, where one left over from an earlier test could be taken by the
  // next.
  window.earlyReplies = []
  setStorageSync('token', 'first')
  vi.clearAllMocks()
})
// Gives `performance.now` back after the row that moves the clock.
afterEach(() => void vi.restoreAllMocks())

/** Opens the page; a call that it has to send itself is answered with "own". */
async function shownName(id = '7') {
  // The index that the page's own call would get. When an early reply is used, nothing is sent at
  // that place and the optional call below does nothing.
  const before = sent.length
  const [clue] = openTestPage(useClue, { id })
  const loading = clue.load()
  await settled()
  await sent[before]?.answer('own')
  await loading
  closeTestPage()
  return clue.data?.name
}

test('the page takes the reply that was read ahead, once', async () => {
  await readAhead('/clue?id=7')
  // The same address again must not send a second call while the first is under way.
  await readAhead('/clue?id=7')
  expect(sent.map(({ url }) => url)).toEqual(['/manage/clue/index/detail?id=7'])
  await sent[0]!.answer('early')
  expect(await shownName()).toBe('early')
  // The first opening used the early reply up, so the same address now needs a call of its own.
  expect(await shownName()).toBe('own')
})

test('a reply that is still on its way is waited for', async () => {
  await readAhead('/clue?id=7')
  const shown = shownName()
  await sent[0]!.answer('early')
  expect([await shown, sent.length]).toEqual(['early', 1])
})

/**
 * Answers the newest entry in `sent`, so the call handed in must be the last one that reached
 * `fetch`.
 */
const answered = (call: Promise<unknown>) => Promise.all([call, sent.at(-1)!.answer('')])

// Each `meanwhile` runs after the early reply has arrived and before the page opens. The row about
// age fixes the clock 3000 ms ahead; the first row changes nothing but the id, from 7 to 8.
test.each<[string, () => unknown, string?]>([
  ['for another address', () => {}, '8'],
  ['with another token', () => setStorageSync('token', 'second')],
  ['when it is old', () => vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 3000)],
  ['after a write', () => answered(post({ url: '/save' }))],
  ['after a GET that acts', () => answered(get({ url: '/call', acts: true }))],
])('it is not used %s', async (_, meanwhile, id) => {
  await readAhead('/clue?id=7')
  await sent[0]!.answer('early')
  await meanwhile()
  expect(await shownName(id)).toBe('own')
})

test('nothing is read ahead while a write is under way', async () => {
  const saving = post({ url: '/save' })
  await readAhead('/clue?id=7')
  expect(sent.map(({ url }) => url)).toEqual(['/save'])
  await answered(saving)
})

test('when the network failed ahead, the page asks for itself', async () => {
  await readAhead('/clue?id=7')
  sent[0]!.fail()
  expect(await shownName()).toBe('own')
  expect(showToast).not.toHaveBeenCalled()
})

test.each([0, 5, 100])('a page that never opens leaves no trace of a reply with code %i', async code => {
  // Compared by identity below, so even storing an equal object would be noticed.
  const before = state.clues.cluesDetail
  await readAhead('/clue?id=7')
  await sent[0]!.answer('early', code)
  expect(state.clues.cluesDetail).toBe(before)
  expect(showToast).not.toHaveBeenCalled()
  expect(lifeCycle).not.toHaveBeenCalled()
})

test('it keeps no path busy', async () => {
  await readAhead('/clue?id=7')
  // The call for id 7 is still unanswered here. The one for id 8 must leave all the same, as the
  // second entry, and get its own reply.
  const [reply] = await answered(dispatch('getDetail', { id: 8 }))
  expect([reply, sent.length]).toMatchObject([{ code: 0 }, 2])
})

test.each([
  ['writes, and POSTs that only read,', '/writing'],
  ['the reads of a push link, whose company may be another', '/clue?id=7&from=1&company_id=3'],
])('%s never leave ahead', async (_, address) => {
  await readAhead(address)
  expect(sent).toEqual([])
})
