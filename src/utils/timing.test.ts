/*
 * Fake timers replay bursts of calls, so that each expected text gives a call's number and the
 * exact ms at which it ran.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { debounce, debounceFun, throttle } from './timing'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Calls with 1, 2, 3, ... at these times; answers what ran, and when. */
function runsOf(make: (run: (call: number) => void) => (call: number) => void, times: number[]): string[] {
  const ran: string[] = []
  const start = Date.now()
  const call = make(number => ran.push(`${number} at ${Date.now() - start}`))
  times.forEach((time, index) => setTimeout(() => call(index + 1), time))
  vi.runAllTimers()
  return ran
}

test('debounce runs the last call of a burst', () =>
  expect(runsOf(run => debounce(run, 100), [0, 50, 120, 400])).toEqual(['3 at 220', '4 at 500']))

// Call 3 runs at 120 + 100 = 220, which ends the burst, so call 4 counts as a first one again.
test('debounceFun runs the first call at once and the last one later', () =>
  expect(runsOf(run => debounceFun(run, 100), [0, 50, 120, 400])).toEqual(['1 at 0', '3 at 220', '4 at 400']))

// The 200 ms count from the making of the function, so call 1 waits; call 4 at 210 runs at once
// and cancels call 3.
test('throttle runs now and then during a burst, and after it', () =>
  expect(runsOf(run => throttle(run, 100, 200), [0, 90, 180, 210, 300])).toEqual(['4 at 210', '5 at 400']))
