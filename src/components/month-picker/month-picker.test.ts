/*
 * Mounts the month picker at a fixed day, turns it by half years and checks which months can be
 * reached, which one is marked and what the picker tells. The chosen month stays May 2024
 * throughout; only the year on show follows the turns.
 */
import { createApp, nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import MonthPicker from './month-picker.vue'

beforeEach(() => void vi.setSystemTime(new Date(2024, 4, 31)))
afterEach(() => void vi.useRealTimers())

// `years` holds one entry more than `turns`, because the picker tells its state once before any
// click.
test.each([
  { turns: [], first: '1月', marked: ['5月'], years: [2024] },
  { turns: ['前'], first: '7月', marked: [], years: [2024, 2023] },
  { turns: ['后'], first: '7月', marked: [], years: [2024] },
  { turns: ['后', '后'], first: '1月', marked: [], years: [2024, 2025] },
  { turns: ['前', '后'], first: '1月', marked: ['5月'], years: [2024, 2023, 2024] },
])('in May, the turns $turns show the half from $first', async ({ turns, first, marked, years }) => {
  const place = document.createElement('div')
  const onGetSelDate = vi.fn()
  createApp(MonthPicker, { onGetSelDate }).mount(place)
  for (const way of turns) place.querySelector<HTMLElement>(`[aria-label=${way}半年]`)!.click()
  await nextTick()

  // Months inside an inert part stand in the strip too, but can't be used, so they don't count as
  // shown.
  const months = [...place.querySelectorAll('.strip button')].filter(month => !month.closest('[inert]'))
  expect(months[0]!.textContent).toBe(first)
  const pressed = months.filter(month => month.matches('[aria-pressed=true]'))
  expect(pressed.map(month => month.textContent)).toEqual(marked)
  expect(onGetSelDate.mock.calls).toEqual(years.map(curYear => [{ selYear: 2024, selMouth: 5, curYear }]))
})
