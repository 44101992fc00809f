/*
 * Checks which message wins when toasts and the loading indicator meet. The module keeps one
 * toast, one waiting toast and one indicator, so the order of calls within a test decides the
 * outcome.
 */
import { expect, test, vi } from 'vitest'
import { hideLoading, showLoading, showToast } from './feedback'

const isShown = (name: string) => !!document.querySelector(`.app-${name}`)

test('what was told stays while the next page loads, and ends an indicator', () => {
  showToast('转化成功', { icon: 'success' })
  showLoading()
  hideLoading()
  expect(isShown('toast')).toBe(true)
  showLoading()
  showToast('保存成功')
  expect([isShown('toast'), isShown('loading')]).toEqual([true, false])
})

test('a toast that waits comes when the one before it has had its time, unless something newer is told', () => {
  vi.useFakeTimers()
  const shown = () => document.querySelector('.app-toast')?.textContent
  showToast('充值成功')
  showToast('网络错误', { waits: true })
  expect(shown()).toBe('充值成功')
  vi.advanceTimersByTime(1500)
  expect(shown()).toBe('网络错误')
  showToast('没有权限', { waits: true })
  // A toast that doesn't wait empties the waiting place too, so nothing follows it.
  showToast('请选择记账科目')
  vi.advanceTimersByTime(1500)
  expect(shown()).toBeUndefined()
  // Two leads that were taken at once are told once.
  showToast('抢单成功')
  // The same text isn't queued but drawn anew, and its 1500 ms start again.
  showToast('抢单成功', { waits: true })
  vi.advanceTimersByTime(1500)
  expect(shown()).toBeUndefined()
  vi.useRealTimers()
})

test('what was done is told before what could not be read, whichever came first', () => {
  vi.useFakeTimers()
  showToast('网络错误')
  showToast('没有权限', { waits: true })
  showToast('抢单成功', { icon: 'success', waits: true })
  // Neither displaces the success: the first finds the waiting place taken and has no icon, the
  // second equals the shown text and only redraws it.
  for (const failure of ['没有权限', '网络错误']) showToast(failure, { waits: true })
  vi.advanceTimersByTime(1500)
  const toast = document.querySelector<HTMLElement>('.app-toast')
  expect([toast?.textContent, toast?.dataset.icon]).toEqual(['抢单成功', 'success'])
  vi.useRealTimers()
})
