/*
 * Checks which entries of the bar a user's rights leave visible, which one is marked as current,
 * and where a tap leads. `show` sets the rights in the shared store before it mounts the bar.
 */
import { createApp } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { state } from '@/store'
import type { TabbarItem } from './row-tab'
import Tabbar from './tabbar.vue'

/**
 * `vi.mock` is moved above the imports, so the spy it uses must be created in `vi.hoisted`.
 */
const { redirectTo } = vi.hoisted(() => ({ redirectTo: vi.fn() }))
vi.mock('@/platform/pages', async original => ({ ...(await original<object>()), redirectTo }))

const tabbarList: TabbarItem[] = [
  { text: '线索', url: '/leads', auth: 'clue_use' },
  { text: '统计', url: '/figures', auth: 'clue_data' },
  { text: '设置', auth: 'clue_setting' },
]

function show(value: number, rights: string[]) {
  state.my.authList = rights
  const place = document.createElement('div')
  createApp(Tabbar, { value, tabbarList }).mount(place)
  return [...place.querySelectorAll('button')]
}
const texts = (buttons: HTMLElement[]) => buttons.map(button => button.textContent?.trim())

beforeEach(() => redirectTo.mockClear())

test('entries without a right are left out; the present page is still the one that was named', () => {
  // The value 2 is a position in the full list: the last entry stays current although it is now
  // the second button.
  const buttons = show(2, ['clue_use', 'clue_setting'])
  expect(texts(buttons)).toEqual(['线索', '设置'])
  expect(texts(buttons.filter(button => button.hasAttribute('aria-current')))).toEqual(['设置'])
})

test('a tap opens the other pages, never the present one again', () => {
  const [leads, figures] = show(0, ['clue_use', 'clue_data'])
  leads!.click()
  expect(redirectTo).not.toHaveBeenCalled()
  figures!.click()
  expect(redirectTo).toHaveBeenCalledExactlyOnceWith('/figures')
})
