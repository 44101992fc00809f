/*
 * Drives `useLoad` against a request that the tests answer by hand, so that they decide the order
 * in which loads, overtaking wishes and failures meet. Requests pile up in `sent` in the order
 * they were made, and a test settles them by index before it looks at the state and data. The
 * later tests pass their own readers instead and need no request. Loads run in an effect scope or
 * on a test page, because both the end of a scope and the page being in sight steer them.
 */
import { effectScope } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'

/** Calls that wait for the test to answer them, by what they asked for. */
const sent = vi.hoisted(() => [] as { asked: string; answer: (reply: unknown) => void; fail: () => void }[])
// `writesEnded` has to be a real ref: `keepFresh` watches it, and the last test raises it to play
// a finished write.
vi.mock('@/platform/http', async () => ({
  writesEnded: (await import('vue')).ref(0),
  request: ({ data }: { data: { q: string } }) => ({
    reply: new Promise((answer, reject) =>
      sent.push({ asked: data.q, answer, fail: () => reject(new Error('request:fail offline')) }),
    ),
    abort: () => {},
  }),
}))
vi.mock('@/platform/feedback', () => ({ showToast() {}, showLoading() {}, hideLoading() {} }))

const { get, NetworkFailure } = await import('@/utils/request')
const { writesEnded } = await import('@/platform/http')
const { useLoad } = await import('./load')
const { closeTestPage, openTestPage, settled } = await import('./test-page')

/**
 * Code 0 is a success, another code a refusal. The timeout lets the promise chain behind the reply
 * run out before the test goes on.
 */
const answer = (call: number, code = 0) => {
  const { asked, answer } = sent[call]!
  answer({ code, msg: 'msg', data: [asked] })
  return new Promise(resolve => setTimeout(resolve))
}

/**
 * `wish` is copied when the reading calls `get`, not when the load is asked for, so changing it
 * steers the next request.
 */
function listOf(wish: { q: string }) {
  const scope = effectScope()
  const list = scope.run(() => useLoad(ask => ask(() => get<string[]>({ url: '/list', data: { ...wish } }))))!
  return { list, scope }
}

// Empties the array in place, as the mocked request pushes into this same one; each test then
// counts its calls from 0.
beforeEach(() => void sent.splice(0))

test('the last wish wins, though the path was busy when it was made', async () => {
  const wish = { q: 'a' }
  const { list } = listOf(wish)
  void list.load()
  wish.q = 'b'
  void list.renew()
  wish.q = 'c'
  void list.renew()
  expect(sent.map(({ asked }) => asked)).toEqual(['a'])
  await answer(0)
  expect(list.state).toBe('loading')
  // The wish for b was overtaken while a was under way, so it is never sent.
  expect(sent.map(({ asked }) => asked)).toEqual(['a', 'c'])
  await answer(1)
  expect([list.state, list.data]).toEqual(['ready', ['c']])
})

test('who waits for a load that a later one has overtaken gets the data too', async () => {
  const { list } = listOf({ q: 'a' })
  // The first load ends without a result and then waits for the second, so `list.data` is filled
  // by the time this `then` runs.
  const found = list.load().then(() => list.data)
  void list.load()
  await answer(0)
  await answer(1)
  expect(await found).toEqual(['a'])
})

test.each([
  ['refused', () => answer(0, 5)],
  ['failed', () => (sent[0]!.fail(), new Promise(resolve => setTimeout(resolve)))],
] as const)('a first load that is %s says so and can be tried again', async (state, end) => {
  const { list } = listOf({ q: 'a' })
  const done = list.load()
  await end()
  expect(await done).toBe(false)
  expect(list.state).toBe(state)
  void list.load()
  // Without data a load goes back to loading at once, before its answer.
  expect(list.state).toBe('loading')
  await answer(1)
  expect(list.state).toBe('ready')
})

test('a reload that fails leaves what is shown', async () => {
  const { list } = listOf({ q: 'a' })
  void list.load()
  await answer(0)
  void list.load()
  await answer(1, 5)
  expect([list.state, list.data]).toEqual(['ready', ['a']])
})

test('a reload that fails does not leave it said that there is nothing', async () => {
  const { list } = listOf({ q: 'a' })
  void list.load()
  sent[0]!.answer({ code: 0, msg: '成功', data: [] })
  await vi.waitFor(() => expect(list.state).toBe('empty'))
  // The empty array counts as data, yet it is dropped on failure; otherwise the page would go on
  // saying that there is nothing.
  void list.load()
  sent[1]!.fail()
  await vi.waitFor(() => expect(list.state).toBe('failed'))
})

test('a search that fails does not leave the hits of the one before', async () => {
  const wish = { q: 'a' }
  const { list } = listOf(wish)
  void list.load()
  await answer(0)
  wish.q = 'ab'
  // Unlike `load`, `reload` drops the data on failure, but not before the answer is there.
  void list.reload()
  expect(list.data).toEqual(['a'])
  await answer(1, 5)
  expect([list.state, list.data]).toEqual(['refused', undefined])
})

test('a page that has gone asks no more and changes nothing', async () => {
  const wish = { q: 'a' }
  const { list, scope } = listOf(wish)
  // The renewal overtakes the load and waits for its turn, so stopping the scope must end both:
  // one by its late answer, the other before it is sent.
  const loads = [list.load(), list.renew()]
  scope.stop()
  await answer(0)
  expect(await Promise.all(loads)).toEqual([false, false])
  expect(sent).toHaveLength(1)
  expect(list.data).toBeUndefined()
})

test('a success without data is empty, and a reader that breaks has failed', async () => {
  const reportError = vi.fn()
  vi.stubGlobal('reportError', reportError)
  const nothing = async () => ({ code: 0, msg: '成功', data: null as unknown as { list: string[] } })
  // The first reader gets no data and counts as empty without its own check, which would break on
  // null. The second breaks on `.list` itself, and that is reported.
  const [whole, part] = effectScope().run(() => [
    useLoad(
      ask => ask(nothing),
      ({ list }) => !list.length,
    ),
    useLoad(async ask => (await ask(nothing)).list),
  ])!
  await Promise.all([whole!.load(), part!.load()])
  expect([whole!.state, part!.state]).toEqual(['empty', 'failed'])
  expect(reportError).toHaveBeenCalledOnce()
})

test('what the user types into outlasts data that a lost network takes away', async () => {
  const read = vi.fn(async () => 'read')
  const loaded = effectScope().run(() => useLoad(read))!
  await loaded.load()
  read.mockRejectedValueOnce(new NetworkFailure())
  await loaded.reload()
  expect([loaded.state, loaded.data, loaded.lastRead]).toEqual(['failed', undefined, 'read'])
  // A renewal asks for something else, so it clears `lastRead` at once, before the reader answers.
  void loaded.renew()
  expect(loaded.lastRead).toBeUndefined()
})

test('what is shown is read again after a write, and what was done to it ends with that or the day', async () => {
  const read = vi.fn(async () => 'read')
  const [detail] = openTestPage(() => {
    const loaded = useLoad(read)
    loaded.keepFresh()
    return loaded
  })
  await settled()
  // The key is taken out first, because the entry is renewed in place and a kept entry would show
  // the new key.
  const { key } = detail.entry
  detail.entry.mayBeSaved = true
  await detail.load()
  expect(detail.entry.key).not.toBe(key)
  writesEnded.value++
  await settled()
  // One reading came from the first show, one from `load` and one from the write.
  expect(read).toHaveBeenCalledTimes(3)
  openTestPage(() => {})
  writesEnded.value++
  await settled()
  expect(read).toHaveBeenCalledTimes(3)
  closeTestPage()
  await settled()
  // The return reads once, not twice: the load started by the show has already noted the present
  // state when the catch-up compares it.
  expect(read).toHaveBeenCalledTimes(4)
  detail.entry.mayBeSaved = true
  // Moves the date by one day; the entry is compared with the day whenever it is asked for.
  vi.setSystemTime(Date.now() + 24 * 3600 * 1000)
  expect(detail.entry.mayBeSaved).toBe(false)
  vi.useRealTimers()
})
