/*
 * Checks what the period picker reports on confirmation, given a starting period or a range of
 * days. `show` mounts it anew for each case and returns the spy and a tap by button text.
 */
import { createApp, h, nextTick } from 'vue'
import { expect, it, vi } from 'vitest'
import TimeCustomRange from './time-custom-range.vue'

async function show(props: Record<string, unknown>) {
  // Buttons are looked up in the whole document, so those of an earlier case must go first.
  document.body.replaceChildren()
  const determine = vi.fn()
  createApp(() => h(TimeCustomRange, { ...props, onDetermine: determine })).mount(
    document.createElement('div'),
  )
  await nextTick()
  const tap = async (text: string) => {
    const buttons = [...document.querySelectorAll('button')]
    buttons.find(button => button.textContent!.includes(text))!.click()
    await nextTick()
  }
  return { determine, tap }
}

const month = { index: 4, item: { name: '本月', id: 5 } }

// The reported index is the position in the list, not the id: 12 is found at 9. An unknown id
// falls back to this month, an empty one to no period.
it.each([
  { props: {}, told: month },
  { props: { activeIndex: 12 }, told: { index: 9, item: { name: '上一年度', id: 12 } } },
  { props: { activeIndex: '7' }, told: { index: 6, item: { name: '本季度', id: 7 } } },
  { props: { activeIndex: 99 }, told: month },
  { props: { activeIndex: '' }, told: '' },
  {
    props: { activeIndex: 3, list: [{ name: '近7天', id: 3 }] },
    told: { index: 0, item: { name: '近7天', id: 3 } },
  },
])('starts with the period of the id: $props', async ({ props, told }) => {
  const { determine, tap } = await show(props)
  await tap('确定')
  // A second tap must not report again.
  await tap('确定')
  expect(determine.mock.calls).toEqual([[told]])
})

it('forgets the period when a range of the user is asked for', async () => {
  const { determine, tap } = await show({ customTime: ['2026-01-01', '2026-01-31'] })
  await tap('2026-01-31')
  await tap('确定')
  expect(determine.mock.calls).toEqual([['']])
})
