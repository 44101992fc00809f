/*
 * Mounts the bar on detached elements and checks two things: how often a confirming click gets
 * through, and how chosen contracts are named. The naming depends on the signed-in user's company
 * as well as on the props, so those cases write to the shared store before they mount.
 */
import { createApp, h } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import { state } from '@/store'
import type { SignInRecord } from '@/store/records/account'
import BottomTag from './bottom-tag.vue'

function show(props: Record<string, unknown>) {
  const host = document.createElement('div')
  createApp(() => h(BottomTag as never, props)).mount(host)
  return host
}

// Fake timers are global, so they are taken back even when a test fails.
afterEach(() => vi.useRealTimers())

it('confirms once a second', () => {
  vi.useFakeTimers()
  const click = vi.fn()
  const button = show({ onClick: click }).querySelector<HTMLElement>('.confirm')!
  button.click()
  button.click()
  expect(click).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(1000)
  button.click()
  expect(click).toHaveBeenCalledTimes(2)
})

// C-1 goes by its customer 李二 only with industry 9 and no module; changing either one brings its
// own name back. 王一 has no client and keeps his name throughout.
it.each([
  { industry_id: 9, module: '', chips: ['王一', '李二的合同'] },
  { industry_id: 9, module: 'purchase', chips: ['王一', 'C-1'] },
  { industry_id: 3, module: '', chips: ['王一', 'C-1'] },
])(
  'names contracts by their customer in one trade: $industry_id $module',
  ({ industry_id, module, chips }) => {
    state.login.loginData = { user: { company: { industry_id } } } as SignInRecord
    const tagList = [{ name: '王一' }, { name: 'C-1', client: { name: '李二' } }]
    const shown = [...show({ tagList, module }).querySelectorAll('li')].map(chip => chip.textContent)
    expect(shown).toEqual(chips)
  },
)
