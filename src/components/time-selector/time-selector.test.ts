/*
 * Mounts the selector, taps one end of its range and answers in place of the date sheet. A date
 * that is taken must come out as a `datetimePicker` event and as the text shown; one that is
 * refused must give a toast and leave both alone. The clock stands at 15 June 2026, which the rows
 * with "today" as the limit depend on.
 */
import { createApp, h, nextTick } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import TimeSelector from './time-selector.vue'

/**
 * `vi.mock` is lifted above the imports, so the object that its factory fills has to be created
 * just as early.
 */
const sheet = vi.hoisted(() => ({ choose: (_date: string) => {} }))
vi.mock('../date-sheet/date-sheet.vue', async () => {
  const { defineComponent } = await import('vue')
  const component = defineComponent({
    emits: ['close', 'confirm'],
    setup(_, { emit }) {
      sheet.choose = date => emit('confirm', date)
      return () => null
    },
  })
  return { default: component }
})

// Months count from 0, so this is 15 June. Only `Date` is faked: the other timers keep running.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 5, 15, 9) }))
afterEach(() => vi.useRealTimers())

const june = [+new Date(2026, 5, 5), +new Date(2026, 5, 10)]
const months = [+new Date(2026, 3, 5), +new Date(2026, 4, 10)]

// The limits themselves are allowed: with 5 to 10 June, a start on the 10th passes and one on the
// 11th doesn't. With an empty `time`, a start on the 14th is told with today as its end.
it.each([
  { end: '开始', chosen: '2026-06-10', told: ['2026-06-10', '2026-06-10'] },
  { end: '开始', chosen: '2026-06-11', toast: '开始时间不能超过结束时间' },
  { end: '结束', chosen: '2026-06-05', told: ['2026-06-05', '2026-06-05'] },
  { end: '结束', chosen: '2026-06-04', toast: '结束时间不能小于开始时间' },
  { end: '结束', chosen: '2026-06-15', told: ['2026-06-05', '2026-06-15'] },
  { end: '结束', chosen: '2026-06-16', toast: '结束时间不能大于当前时间' },
  { modeType: 'year-month', end: '结束', chosen: '2026-06', told: ['2026-04', '2026-06'] },
  { modeType: 'year-month', end: '结束', chosen: '2026-07', toast: '结束时间不能大于当前时间' },
  { time: [], end: '开始', chosen: '2026-06-14', told: ['2026-06-14', '2026-06-15'] },
])('$end $chosen', async ({ end, chosen, told, toast, modeType = 'date', ...props }) => {
  // A toast left by an earlier row would otherwise be found by the last check.
  document.body.replaceChildren()
  const host = document.createElement('div')
  const datetimePicker = vi.fn()
  // `??` lets the empty array through, so that row really starts without a range.
  const time = props.time ?? (modeType === 'date' ? june : months)
  createApp(() => h(TimeSelector as never, { time, modeType, onDatetimePicker: datetimePicker })).mount(host)
  const shown = () => host.textContent
  const before = shown()
  host.querySelector<HTMLElement>(`[aria-label=${end}时间]`)!.click()
  sheet.choose(chosen)
  await nextTick()
  expect(datetimePicker.mock.calls).toEqual(told ? [[told]] : [])
  expect(shown()).toBe(told ? told.join('至') : before)
  expect(document.querySelector('.app-toast')?.textContent).toBe(toast)
})
