/*
 * Looks for the alarm colour in the drawn summary; totalsOf gives a share of 0 in both cases, so
 * the share alone can't tell them apart.
 */
import { createApp, h } from 'vue'
import { expect, test } from 'vitest'
import CommuteSummary from './commute-summary.vue'

test.each([
  ['a day on which nobody has to work raises no alarm', 0, 0, false],
  ['one person who is late does', 0, 1, true],
])('%s', (_, normal_total, abnormal_total, isRed) => {
  const host = document.createElement('div')
  const stat = { normal_total, abnormal_total }
  createApp(() => h(CommuteSummary, { stat, period: 'day', unit: '人' })).mount(host)
  expect(host.innerHTML.includes('#EF4A3E')).toBe(isRed)
})
