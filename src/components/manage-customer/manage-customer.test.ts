/*
 * Taps through the chooser and checks what it hands over on confirming, before and after its list
 * is replaced by a longer one.
 */
import { createApp, h, nextTick, shallowReactive } from 'vue'
import { expect, it, vi } from 'vitest'
import ManageCustomer from './manage-customer.vue'

it('keeps one customer chosen while more are loaded', async () => {
  const ensure = vi.fn()
  // The index serves as id, so the first customer has id 0.
  const [a, b, c] = ['A', 'B', 'C'].map((name, id) => ({ id, name }))
  const props = shallowReactive({ departmentList: [a, b], onEnsure: ensure })
  const host = document.createElement('div')
  createApp(() => h(ManageCustomer as never, { ...props })).mount(host)
  const tap = async (place: string, index = 0) => {
    host.querySelectorAll<HTMLElement>(place)[index]!.click()
    await nextTick()
  }
  await tap('.confirm')
  await tap('.c-customer-choice', 0)
  await tap('.c-customer-choice', 1)
  // A second tap on B keeps it chosen; it doesn't clear the choice.
  await tap('.c-customer-choice', 1)
  props.departmentList = [a, b, c]
  await nextTick()
  expect(host.querySelectorAll('[aria-checked=true]')).toHaveLength(1)
  await tap('.confirm')
  expect(ensure.mock.calls).toEqual([[[]], [[b]]])
})
