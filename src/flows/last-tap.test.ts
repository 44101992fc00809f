/*
 * Checks on fake timers which of several taps acts, and what closing the page does to one that is
 * still waiting.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { useLastTap } from './last-tap'
import { closeTestPage, openTestPage } from './test-page'

afterEach(() => vi.useRealTimers())

test('the last of quick taps acts, unless another page has opened meanwhile', () => {
  vi.useFakeTimers()
  const act = vi.fn()
  const [tap] = openTestPage(() => useLastTap(act))
  // The second tap comes at 900 ms, before the first has waited its 1000, and acts at 1900.
  tap('first')
  vi.advanceTimersByTime(900)
  tap('second')
  vi.advanceTimersByTime(1000)
  tap('third')
  openTestPage(() => {})
  vi.advanceTimersByTime(1000)
  expect(act.mock.calls).toEqual([['second']])
})

test.each([
  [false, 0],
  [true, 1],
])('the page is closed during the wait; acting after leaving: %s', (actsAfterLeaving, times) => {
  vi.useFakeTimers()
  const act = vi.fn()
  const [tap] = openTestPage(() => useLastTap(act, 500, { actsAfterLeaving }))
  tap()
  closeTestPage()
  expect(act).toHaveBeenCalledTimes(times)
  // Goes past the wait, so a timer that survived the closing would show as a second call.
  vi.advanceTimersByTime(500)
  expect([tap.isWaiting, act.mock.calls.length]).toEqual([false, times])
})
