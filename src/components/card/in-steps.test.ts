/*
 * Drives the stepping by hand, frame by frame, with faked timers. The one list is used throughout,
 * so each expectation starts from the length the one before it left.
 */
import { nextTick, ref } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { useInSteps } from './in-steps'

afterEach(() => void vi.useRealTimers())

test('new rows come in steps, and a list that is read again keeps its length', async () => {
  vi.useFakeTimers()
  const count = ref(10)
  const shown = useInSteps(() => Array.from({ length: count.value }))
  async function steps(rows: number) {
    count.value = rows
    // A set drops the frames in which nothing grew.
    const lengths = new Set<number>()
    for (let frame = 0; frame < 12; frame++) {
      await nextTick()
      lengths.add(shown.value.length)
      vi.advanceTimersToNextFrame()
    }
    return [...lengths]
  }
  expect(await steps(10)).toEqual([2, 4, 6, 8, 10])
  // Ten rows are already drawn, so the step is now 5: 10 + 5 = 15, then the remaining 2.
  expect(await steps(17)).toEqual([15, 17])
  expect(await steps(10)).toEqual([10])
  expect(await steps(0)).toEqual([0])
  expect(await steps(3)).toEqual([2, 3])
})
