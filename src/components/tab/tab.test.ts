/*
 * Checks the badges of the tab bar and the link from each tab to its panel.
 */
import { createApp } from 'vue'
import { expect, it } from 'vitest'
import Tab from './tab.vue'

it('shows no badge for a count of 0, and each tab names a panel that is there', async () => {
  // The place must be in the document, since `getElementById` finds no panel in a detached
  // element.
  const place = document.body.appendChild(document.createElement('div'))
  const tabList = [
    { name: '待处理', badge: { value: 3 } },
    { name: '已处理', badge: { value: 0 } },
  ]
  createApp(Tab, { tabList }).mount(place)
  const tabs = () => [...place.querySelectorAll('[role=tab]')]
  await expect.poll(() => tabs().map(tab => tab.textContent)).toEqual(['待处理3', '已处理'])
  for (const tab of tabs()) expect(document.getElementById(tab.getAttribute('aria-controls')!)).not.toBeNull()
})
