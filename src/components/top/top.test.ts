/*
 * Taps "more" on a ranking and counts the rows after each tap, then hands it a new list. Rows
 * unfold five at a time up to ten; after that a tap asks the page for more through `onMore`.
 */
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import Top from './top.vue'

const headData = { fir: 'TOP', sec: '名称', thi: '数量' }
const rowsOf = (length: number) =>
  Array.from({ length }, (_, index) => ({ sort: index + 1, name: '甲', count: 1 }))

// With 7 rows the second step shows the rest and nothing is opened. With 10 rows all are visible,
// yet a `total` of 19 still makes the last tap call `onMore`.
test.each([
  { held: 5, total: 0, steps: [5], openings: 0 },
  { held: 7, total: 0, steps: [5, 7], openings: 0 },
  { held: 12, total: 0, steps: [5, 10], openings: 1 },
  { held: 10, total: 19, steps: [5, 10], openings: 1 },
])('$held rows of $total show in the steps $steps', async ({ held, total, steps, openings }) => {
  const place = document.createElement('div')
  const rows = shallowRef(rowsOf(held))
  const onMore = vi.fn()
  createApp(() => h(Top, { headData, rows: rows.value, total, onMore })).mount(place)
  for (const count of steps) {
    expect(place.querySelectorAll('.row')).toHaveLength(count)
    place.querySelector<HTMLElement>('.more')?.click()
    await nextTick()
  }
  expect(onMore).toHaveBeenCalledTimes(openings)
  // A new list folds the ranking back to its first five rows.
  rows.value = rowsOf(12)
  await nextTick()
  expect(place.querySelectorAll('.row')).toHaveLength(5)
})
