/*
 * Drives the quantity queue against a server whose replies the test gives by hand, with a fake
 * clock. This makes it possible to change quantities while a call is open, and to check what is
 * sent, kept or dropped after success, refusal and network failure.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { NetworkFailure } from '@/utils/request'
import { createQuantityQueue } from './quantity-queue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Each call stays pending until the test answers it or lets it fail; `sent` shows the calls as
 * texts such as '1x3,2x6'.
 */
function slowServer() {
  const calls: { lines: string; answer(code: number): void; fail(): void }[] = []
  const onRefused = vi.fn()
  const queue = createQuantityQueue({
    onRefused,
    send: lines =>
      new Promise((resolve, reject) =>
        calls.push({
          lines: lines.map(line => `${line.cart_id}x${line.goods_count}`).join(),
          answer: code => resolve({ code, msg: '', data: null }),
          fail: () => reject(new NetworkFailure()),
        }),
      ),
  })
  return { queue, calls, onRefused, sent: () => calls.map(call => call.lines) }
}

// The change at 700 ms restarts the quiet time of 800 ms, so nothing is sent after 799 more and
// everything after 800.
test('a run of taps is one update, and a change during it follows', async () => {
  const { queue, calls, sent } = slowServer()
  queue.change(1, 2)
  await vi.advanceTimersByTimeAsync(700)
  queue.change(2, 6)
  queue.change(1, 3)
  await vi.advanceTimersByTimeAsync(799)
  expect(sent()).toEqual([])
  await vi.advanceTimersByTimeAsync(1)

  // This replaces the entry that is under way. Its reply marks only the old entry as saved, so the
  // loop sends 4 next, and `flush` joins the running loop instead of starting another.
  queue.change(1, 4)
  const isSaved = queue.flush()
  calls[0]!.answer(0)
  // Lets the pending promise callbacks run; the second call doesn't exist before that.
  await vi.advanceTimersByTimeAsync(0)
  calls[1]!.answer(0)
  expect(await isSaved).toBe(true)
  expect(sent()).toEqual(['1x3,2x6', '1x4'])
})

test('a lost update is sent again, a refused one is taken back', async () => {
  const { queue, calls, onRefused, sent } = slowServer()
  queue.change(1, 9)
  const lost = queue.flush()
  calls[0]!.fail()
  // After a network failure the quantity is kept unsaved, so the next flush sends it again.
  expect([await lost, queue.countOf(1)]).toEqual([false, 9])

  const refused = queue.flush()
  calls[1]!.answer(1)
  expect([await refused, queue.countOf(1)]).toEqual([false, undefined])
  expect(sent()).toEqual(['1x9', '1x9'])
  expect(onRefused).toHaveBeenCalledOnce()
})

test('a refused quantity takes no other one back', async () => {
  const { queue, calls, onRefused, sent } = slowServer()
  queue.change(1, 9)
  queue.change(2, 3)
  const isSaved = queue.flush()
  for (const code of [1, 1, 0]) {
    calls.at(-1)!.answer(code)
    await vi.advanceTimersByTimeAsync(0)
  }
  expect(sent()).toEqual(['1x9,2x3', '1x9', '2x3'])
  expect([await isSaved, queue.countOf(1), queue.countOf(2)]).toEqual([false, undefined, 3])
  expect(onRefused).toHaveBeenCalledOnce()
})

test('a reload replaces what was saved before it, and not what is changed during it', async () => {
  const { queue, calls } = slowServer()
  queue.change(1, 2)
  const reload = queue.readAfterSending(async () => queue.change(2, 7))
  calls[0]!.answer(0)
  await reload
  expect([queue.countOf(1), queue.countOf(2)]).toEqual([undefined, 7])
})
