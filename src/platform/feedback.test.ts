import { expect, test } from 'vitest'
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
