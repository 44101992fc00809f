/*
 * Checks choosing, downloading and opening files without a real chooser, network or browser
 * download: spies stand in for the clicks, `fetch` and the user agent. The outcome is read from
 * the returned value and from the toast left in the document.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { downloadFile, openDocument } from './files'
import { chooseVideos } from './media'

afterEach(() => vi.restoreAllMocks())

test('a chooser that was cancelled without a word ends with the next touch', async () => {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(() => {})
  const chosen = chooseVideos()
  // The listener sits on the window in the capture phase and waits 500 ms before it reads the
  // input, so this test really lasts that long.
  document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  expect(await chosen).toEqual([])
})

test('a chosen file of another kind is refused aloud', async () => {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(() => {})
  const chosen = chooseVideos()
  const input = document.querySelector('input')!
  // A `File` made without a type has an empty one, which doesn't start with `video/`; the name
  // plays no part.
  vi.spyOn(input, 'files', 'get').mockReturnValue([new File([], 'a.pdf')] as unknown as FileList)
  input.dispatchEvent(new Event('change'))
  expect(await chosen).toEqual([])
  expect(document.querySelector('.app-toast')?.textContent).toBe('只能添加视频')
})

test.each([
  ['text/html', '{"code":1,"msg":"没有权限"}', 'string'],
  ['application/json', '{}', 'string'],
  ['text/html', '姓名,电话\n{"周甲"},138', 'object'],
  ['application/octet-stream', '{"name":"周甲"}', 'object'],
])('a refusal is told from a document: %s %s', async (type, content, kind) => {
  const headers = { 'content-type': type }
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(content, { headers }))
  expect(typeof (await downloadFile({ url: '/report' }))).toBe(kind)
})

test("WeChat's browser keeps no file, and the user is told where he can", () => {
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  const file = { path: 'blob:1', name: '报表.csv' }
  expect(openDocument(file)).toBe(true)
  // Changed between two calls with the same file, so only the browser can account for the
  // different answers.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android 13 MicroMessenger/8.0')
  expect(openDocument(file)).toBe(false)
  expect(click).toHaveBeenCalledOnce()
  expect(document.querySelector('.app-toast')?.textContent).toContain('在浏览器中打开')
})
