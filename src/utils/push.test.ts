/*
 * Drives the push handling through a fake phone shell: `tell` delivers a message, and `started`
 * reports how the start of the service went. Opened addresses and dispatched actions land in
 * `opened` and `bound`, which the tests compare. The tests share one listener and the state of the
 * imported module, the pause after a message included.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { PushMessage, PushPlugin } from '@/platform/bridge'

const opened = vi.hoisted(() => [] as string[])
vi.mock('@/platform/pages', async original => ({
  ...(await original<object>()),
  isKnownPage: (path: string) => path.startsWith('/sub-packages/'),
  openPage: (url: string) => opened.push(url),
}))
const bound = vi.hoisted(() => [] as unknown[])
vi.mock('@/store', () => ({
  dispatch: async (...given: unknown[]) => bound.push(given),
}))

const { upushInit, urlCombination } = await import('./push')

let tell: (message: PushMessage) => void = () => {}
let started: Parameters<PushPlugin['init']>[1]
let listeners = 0
window.phoneShell = {
  system: 'Android 14',
  push: {
    addListener(listener) {
      listeners++
      tell = listener
    },
    init: (_, callback) => (started = callback),
  },
}

beforeEach(() => {
  vi.useFakeTimers()
  upushInit()
  opened.length = 0
  return () => {
    // Lets the pause of 1500 ms run out, or the first message of the next test would be ignored.
    vi.runAllTimers()
    vi.useRealTimers()
  }
})

test('the address of a page carries the other fields', () => {
  expect(urlCombination()).toBe(false)
  expect(urlCombination({ page: '/a', id: 12, name: 'x & y', none: 0 })).toBe(
    '/a?id=12&name=x%20%26%20y&none=',
  )
})

test('a message opens one page, and the next one has to wait', () => {
  const clue = { page: '/sub-packages/clues', id: 12 }
  tell({ body: { activity: '/sub-packages/first?id=1' }, extra: clue })
  vi.advanceTimersByTime(1000)
  // Comes 1000 ms after the first, within the pause, and is lost; the same message at 2000 ms
  // opens its page.
  tell({ extra: clue })
  vi.advanceTimersByTime(1000)
  tell({ extra: clue })
  expect(opened).toEqual(['/sub-packages/first?id=1', '/sub-packages/clues?id=12'])
})

test('a page that the app does not have is passed over', () => {
  tell({ activity: 'javascript:alert(1)' })
  tell({ activity: '/elsewhere', extra: { page: '/sub-packages/known' } })
  // With `page` as its only field the query is empty, but the question mark stays.
  expect(opened).toEqual(['/sub-packages/known?'])
})

test('the phone is bound only when the service has started', () => {
  // Only 0 means success, as a number or as text.
  started({ success: 1, device_token: 'x' })
  expect(bound).toEqual([])
  started({ success: '0', device_token: 'device' })
  expect(bound).toMatchObject([['bindUmengDevice', { deviceToken: 'device', appType: 2, type: 1 }]])
  upushInit()
  expect(listeners).toBe(1)
})
