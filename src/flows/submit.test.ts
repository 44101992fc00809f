/*
 * Drives the submit lock and its delayed way out through pages on the shell's stack, with fake
 * timers in place of waiting. Before each test a fresh page is opened whose setup makes the submit
 * under test. Pages opened and closed over it send it hide and show, and moving the clock decides
 * whether a way out comes due before or after them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { tell, type Page } from '@/platform/pages/page'
import { shellPages } from '@/platform/pages/shell'
import { navigate, navigateBack } from '@/utils/navigation'
import { NetworkFailure } from '@/utils/request'
import { useSubmit, type Submit } from './submit'
import { closeTestPage, openTestPage } from './test-page'

let page: Page
let submit: Submit

beforeEach(() => {
  vi.useFakeTimers()
  ;[submit, page] = openTestPage(useSubmit)
})
afterEach(() => vi.useRealTimers())

test.each<[string, () => Promise<boolean | void>, boolean]>([
  ['a success', async () => true, true],
  ['a refusal', async () => false, false],
  ['a lost network', () => Promise.reject(new NetworkFailure()), false],
])('after %s the page is locked: %s', async (_, work, locked) => {
  await submit.run(work)
  expect(submit.busy).toBe(locked)
})

// The show reaches onEnter while the work is still pending, so the lock must hold there.
test('a second tap does nothing, also when the page was hidden and shown meanwhile', async () => {
  let finish = (_succeeded: boolean) => {}
  const work = vi.fn(() => new Promise<boolean>(resolve => (finish = resolve)))
  void submit.run(work)
  tell(page, 'hide')
  tell(page, 'show')
  void submit.run(work)
  expect(work).toHaveBeenCalledTimes(1)
  finish(false)
  // Lets the promises inside run settle, so that busy is false before the third tap.
  await vi.runAllTimersAsync()
  void submit.run(work)
  expect(work).toHaveBeenCalledTimes(2)
})

test('a page that is shown again after a success can be used again', async () => {
  await submit.run(async () => true)
  tell(page, 'show')
  expect(submit.busy).toBe(false)
})

test.each<[string, () => void, number]>([
  ['is still there', () => {}, 1],
  ['lies under another page', () => (page.onTop.value = false), 0],
  ['has been closed', closeTestPage, 0],
])('the delayed way out is taken when the page %s: %#', (_, happens, times) => {
  const way = vi.fn()
  submit.leave(way, 1000)
  happens()
  vi.advanceTimersByTime(1000)
  expect(way).toHaveBeenCalledTimes(times)
})

test('the back button, pressed just as the page leaves by itself, closes no second page', () => {
  openTestPage(() => {})
  const [form] = openTestPage(useSubmit)
  form.leave(navigateBack)
  vi.advanceTimersByTime(100)
  closeTestPage()
  // Earlier tests leave their pages in the stack, so the depth is measured, not written down.
  const depth = shellPages.stack.length
  vi.advanceTimersByTime(1000)
  expect(shellPages.stack).toHaveLength(depth)
})

// At 500 ms the timer is still pending when the picker closes, and the way is taken at 1000. At
// 2000 it has already fired under the picker, so the way was kept and showing the page sets it off
// again.
test.each([
  ['before', 500],
  ['after', 2000],
])(
  'a saved form leaves, and takes no second save, when a picker over it closes %s its time',
  async (_, ms) => {
    const way = vi.fn()
    await submit.run(async () => (submit.leave(way, 1000), true))
    openTestPage(() => {})
    vi.advanceTimersByTime(ms)
    closeTestPage()
    expect(submit.busy).toBe(true)
    vi.runAllTimers()
    expect(way).toHaveBeenCalledTimes(1)
  },
)

test('a picker that is tapped just before a saved form leaves stays closed', async () => {
  await submit.run(async () => (submit.leave(() => {}, 500), true))
  vi.advanceTimersByTime(400)
  navigate({ url: '/sub-packages/my/pages/select-contacts' })
  vi.advanceTimersByTime(100)
  // The opening begun at 400 ms must have no timer left once the form leaves at 500.
  expect(vi.getTimerCount()).toBe(0)
})

test('a way that followed no success is given up when the user has opened another page', async () => {
  const way = vi.fn()
  // The work answers undefined here, which unlocks the page, so a missed way is dropped when the
  // page shows again.
  await submit.run(async () => submit.leave(way))
  openTestPage(() => {})
  vi.runAllTimers()
  closeTestPage()
  vi.runAllTimers()
  expect(way).not.toHaveBeenCalled()
})
