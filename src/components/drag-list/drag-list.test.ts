/*
 * Drags one row of a mounted list with pointer events on a fake clock, and checks the order that
 * the list reports. How long the row is held before it moves decides whether it can be dragged at
 * all.
 */
import { createApp, h, type Component } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import DragList from './drag-list.vue'

const ROW = 50
const rows = ['a', 'b', 'c', 'd'].map(id => ({ id }))
const change = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  change.mockClear()
  // Four rows in a height of 200 make steps of 50 pixels, although `itemHeight` is 100.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(ROW * rows.length)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

function drag(position: number, to: number, held: number): void {
  const host = document.createElement('div')
  createApp(() => h(DragList as Component, { list: rows, itemHeight: 100, onChange: change })).mount(host)
  const event = (type: string, clientY: number) =>
    new PointerEvent(type, { bubbles: true, isPrimary: true, clientY })
  host.querySelectorAll('li')[position]!.dispatchEvent(event('pointerdown', position * ROW + 10))
  vi.advanceTimersByTime(held)
  // Moves and the release go to the window, not to the row.
  dispatchEvent(event('pointermove', to * ROW + 10))
  vi.advanceTimersByTime(50)
  dispatchEvent(event('pointerup', to * ROW + 10))
}

// A drop at 9 lands in the last place, and a drop on the row's own place still reports once.
test.each([
  [0, 2, 'b,c,a,d'],
  [3, 0, 'd,a,b,c'],
  [1, 9, 'a,c,d,b'],
  [1, 1, 'a,b,c,d'],
])('row %i dropped at %i', (position, to, order) => {
  drag(position, to, 400)
  expect(change).toHaveBeenCalledOnce()
  expect(change.mock.calls[0]![0].map((row: { id: string }) => row.id).join()).toBe(order)
})

test('a row that is not held stays', () => {
  drag(0, 2, 100)
  expect(change).not.toHaveBeenCalled()
})
