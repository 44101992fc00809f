import { afterEach, expect, test, vi } from 'vitest'
import { useLastTap } from './last-tap'
import { openTestPage } from './test-page'

afterEach(() => vi.useRealTimers())

test('the last of quick taps acts, unless another page has opened meanwhile', () => {
  vi.useFakeTimers()
  const act = vi.fn()
  const [tap] = openTestPage(() => useLastTap(act))
  tap('first')
  vi.advanceTimersByTime(900)
  tap('second')
  vi.advanceTimersByTime(1000)
  tap('third')
  openTestPage(() => {})
  vi.advanceTimersByTime(1000)
  expect(act.mock.calls).toEqual([['second']])
})
