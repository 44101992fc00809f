/*
 * Redraws a mounted picker in two ways, with the same list and with a new one, and reads the shown
 * name after each.
 */
import { createApp, h, nextTick, ref } from 'vue'
import { expect, test } from 'vitest'
import CommonPicker from './common-picker.vue'

const customers = [
  { id: 1, name: '客户数' },
  { id: 2, name: '合同数' },
]

test('starts with the first item of every new list, not with every new drawing of the page', async () => {
  const list = ref(customers)
  const drawings = ref(0)
  const host = document.createElement('div')
  const page = () =>
    h(CommonPicker, { columns: [list.value], edit: true, cid: 2, 'data-drawing': drawings.value })
  createApp(page).mount(host)
  const shown = () => host.querySelector('button span')!.textContent
  expect(shown()).toBe('合同数')
  // The page builds a new columns array at each drawing, but the list inside is the same, so the
  // choice must stay.
  drawings.value++
  await nextTick()
  expect(shown()).toBe('合同数')
  list.value = [{ id: 3, name: '积分' }]
  await nextTick()
  expect(shown()).toBe('积分')
})
