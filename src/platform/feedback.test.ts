import { afterEach, expect, test, vi } from 'vitest'
import { showLoading, showToast } from './feedback'

afterEach(() => vi.useRealTimers())

const isBlocked = () => !!document.querySelector('.masked')

test.each<[string, () => void]>([
  ['its time is over', () => vi.advanceTimersByTime(2000)],
  ['another toast takes its place', () => showToast('已取消')],
  ['the loading indicator takes its place', () => showLoading()],
])('a masked toast blocks the screen until %s', (_, happens) => {
  vi.useFakeTimers()
  showToast('保存成功', { mask: true, duration: 2000 })
  vi.advanceTimersByTime(1999)
  expect(isBlocked()).toBe(true)
  happens()
  expect(isBlocked()).toBe(false)
})
