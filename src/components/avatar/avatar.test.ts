import { createApp, h } from 'vue'
import { expect, test } from 'vitest'
import Avatar from './avatar.vue'

test.each([
  [' 王一', '王'],
  // A rare character takes two places of a text.
  ['𠮷一', '𠮷'],
  ['', ''],
])('shows the whole first character of "%s"', (name, shown) => {
  const host = document.createElement('div')
  createApp(() => h(Avatar, { name })).mount(host)
  expect(host.textContent).toBe(shown)
})
