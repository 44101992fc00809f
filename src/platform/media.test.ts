import { afterEach, expect, test, vi } from 'vitest'
import { openDocument } from './files'
import { chooseVideos } from './media'

afterEach(() => vi.restoreAllMocks())

test('a chooser that was cancelled without a word ends with the next touch', async () => {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(() => {})
  const chosen = chooseVideos()
  document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  expect(await chosen).toEqual([])
})

test("WeChat's browser keeps no file, and the user is told where he can", () => {
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  const file = { path: 'blob:1', name: '报表.csv' }
  expect(openDocument(file)).toBe(true)
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android 13 MicroMessenger/8.0')
  expect(openDocument(file)).toBe(false)
  expect(click).toHaveBeenCalledOnce()
  expect(document.querySelector('.app-toast')?.textContent).toContain('在浏览器中打开')
})
