/*
 * Taps one tag of a mounted list and checks the two events that follow. Both go into one array, so
 * their order is checked as well: the new value first, then the tag.
 */
import { createApp, h } from 'vue'
import { expect, it } from 'vitest'
import MultiTag from './multi-tag.vue'

it.each([
  { value: 'A', isCheckbox: false, tapped: 1, told: 'B' },
  { value: ['A'], isCheckbox: true, tapped: 0, told: [] },
  { value: ['A'], isCheckbox: true, tapped: 1, told: ['A', 'B'] },
  { value: '', isCheckbox: true, tapped: 0, told: [] },
])('$value, then $tapped gives $told', ({ value, isCheckbox, tapped, told }) => {
  const list = [{ name: 'A' }, { name: 'B' }]
  const events: unknown[][] = []
  const props = {
    ...{ value, isCheckbox, list },
    onInput: (given: unknown) => events.push(['input', given]),
    onChange: (given: unknown) => events.push(['change', given]),
  }
  const host = document.createElement('div')
  createApp(() => h(MultiTag as never, props)).mount(host)
  host.querySelectorAll('button')[tapped]!.click()
  // The second event carries the tapped tag even when the tap has taken it out of the value.
  expect(events).toEqual([
    ['input', told],
    ['change', list[tapped]],
  ])
})
