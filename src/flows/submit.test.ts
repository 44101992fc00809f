import { createApp, h, shallowRef, type App } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { newListeners, pageKey, tell, type Page } from '@/platform/pages/page'
import { NetworkFailure } from '@/utils/request'
import { useSubmit, type Submit } from './submit'

let page: Page
let app: App
let submit: Submit

beforeEach(() => {
  vi.useFakeTimers()
  page = {
    id: 1,
    path: '/form',
    query: {},
    canPullDown: false,
    listeners: newListeners(),
    onTop: shallowRef(true),
    refreshing: shallowRef(false),
  }
  const setup = () => {
    submit = useSubmit()
    return () => h('i')
  }
  app = createApp({ setup }).provide(pageKey, page)
  app.mount(document.createElement('div'))
  tell(page, 'show')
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

test('a second tap does nothing, also when the page was hidden and shown meanwhile', async () => {
  let finish = (_succeeded: boolean) => {}
  const work = vi.fn(() => new Promise<boolean>(resolve => (finish = resolve)))
  void submit.run(work)
  tell(page, 'hide')
  tell(page, 'show')
  void submit.run(work)
  expect(work).toHaveBeenCalledTimes(1)
  finish(false)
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
  ['has been closed', () => app.unmount(), 0],
])('the delayed way out is taken when the page %s: %#', (_, happens, times) => {
  const way = vi.fn()
  submit.leave(way, 1000)
  happens()
  vi.advanceTimersByTime(1000)
  expect(way).toHaveBeenCalledTimes(times)
})
