/*
 * Mounts the date picker, opens it and works its wheels through the DOM to check which range it
 * hands out. `show` gives each test a new picker, helpers for tapping and flicking, and one list
 * that records both events in the order they come.
 */
import { createApp, h, nextTick, ref } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import DatePicker from './date-picker.vue'

// Month 2 is March, so today is 10 March 2028, in a leap year. Only `Date` is faked; timers stay
// real.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(2028, 2, 10) }))
afterEach(() => vi.useRealTimers())

async function show(props: Record<string, unknown>) {
  // The helpers search the whole document, so the columns of an earlier picker would be found
  // first if they were left here.
  document.body.replaceChildren()
  const picker = ref()
  const events: unknown[][] = []
  const onConfirm = (...given: unknown[]) => events.push(['confirm', ...given])
  const onConfirmTime = (...given: unknown[]) => events.push(['confirmTime', ...given])
  const app = createApp(() => h(DatePicker as never, { ref: picker, onConfirm, onConfirmTime, ...props }))
  app.mount(document.createElement('div'))
  picker.value.open()
  await nextTick()
  const wheel = (column: number) => [
    ...document.querySelectorAll('.van-picker-column')[column]!.querySelectorAll<HTMLElement>('li'),
  ]
  const tap = async (text: string, column?: number) => {
    const places = column === undefined ? [...document.querySelectorAll('button')] : wheel(column)
    places.find(place => place.textContent!.includes(text))!.click()
    // One tick would not be enough for a handler that itself waits for a tick before it changes
    // anything more.
    for (let step = 0; step < 4; step++) await nextTick()
  }
  // The three touches follow each other without a pause, so the wheel is still turning when this
  // returns.
  const flick = (column: number, distance: number) => {
    const turned = document.querySelectorAll('.van-picker-column')[column]!
    for (const [type, clientY] of [
      ['touchstart', 0],
      ['touchmove', distance],
      ['touchend', distance],
    ] as const)
      turned.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientX: 0, clientY }] }))
  }
  return { events, tap, flick, days: () => wheel(2).length, months: () => wheel(1).length }
}

it('confirms two texts where no day after today is offered', async () => {
  const { events, tap, days, months } = await show({ isCurrentDate: true })
  expect([months(), days()]).toEqual([3, 10])
  await tap('02', 1)
  // The month wheel now stands on February 2028, which lies wholly before today and so offers all
  // 29 days.
  expect(days()).toBe(29)
  await tap('01', 2)
  await tap('结束')
  await tap('02', 1)
  await tap('29', 2)
  await tap('确定')
  const month = ['2028-02-01', '2028-02-29']
  expect(events).toEqual([
    ['confirm', month],
    ['confirmTime', month],
  ])
})

it('puts the two days in order', async () => {
  const { events, tap } = await show({ time: '2025-02-28,2026-12-31' })
  await tap('结束')
  // This makes the end 2024-12-31, earlier than the start 2025-02-28, so the two must change
  // places. Without `isCurrentDate`, `confirm` carries parts instead of texts.
  await tap('2024', 0)
  await tap('确定')
  expect(events).toEqual([
    [
      'confirm',
      { start: { year: '2024', month: '12', day: '31' }, end: { year: '2025', month: '02', day: '28' } },
    ],
    ['confirmTime', ['2024-12-31', '2025-02-28']],
  ])
})

it('sets the start with a wheel that is still turning when the end is tapped', async () => {
  const { events, tap, flick } = await show({ time: '2025-02-28,2026-12-31' })
  // The flick takes the start's year from 2025 to 1990. The tap on 结束 must settle that year for
  // the start before the wheels go over to the end.
  flick(0, 60)
  await tap('结束')
  await tap('确定')
  expect(events[1]).toEqual(['confirmTime', ['1990-02-28', '2026-12-31']])
})

it.each([
  { time: '2025-02-28,2026-12-31' },
  { time: [+new Date(2025, 1, 28), +new Date(2026, 11, 31)] },
  {
    chooceTime: {
      start: { year: '2025', month: '02', day: '28' },
      end: { year: '2026', month: '12', day: '31' },
    },
  },
])('hands the given range back unless a wheel is turned: %o', async props => {
  const { events, tap } = await show(props)
  await tap('结束')
  await tap('开始')
  await tap('确定')
  expect(events).toEqual([
    [
      'confirm',
      { start: { year: '2025', month: '02', day: '28' }, end: { year: '2026', month: '12', day: '31' } },
    ],
    ['confirmTime', ['2025-02-28', '2026-12-31']],
  ])
})
