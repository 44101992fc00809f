/*
 * Opens attachments through one mounted preview and checks what is sent with a download, what the
 * user is told when it fails, and how an address decides the kind of display. The component and
 * the mocks are shared by the tests, so each looks at the last call or clears a mock first.
 */
import { createApp } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import { downloadFile, openDocument } from '@/platform/files'
import { setStorageSync } from '@/platform/storage'
import { attachmentKind } from './attachment-kind'
import Preview from './preview.vue'

vi.mock('@/platform/files')
vi.mock('@/platform/feedback')

const { preview } = createApp(Preview).mount(document.createElement('div')) as InstanceType<typeof Preview>
beforeEach(() => setStorageSync('token', 'secret'))

// An address that begins with "//" names another host, though its first character looks like a
// path on the own server.
test.each([
  ['/manage/report/export', { Authorization: 'secret' }],
  ['https://elsewhere.example/report.xlsx', undefined],
  ['//elsewhere.example/report.xlsx', undefined],
])('the token goes to the own server only: %s', (url, header) => {
  preview('file', url)
  expect(downloadFile).toHaveBeenLastCalledWith({ url, header })
})

test('a download that fails is told, and nothing is opened', async () => {
  vi.mocked(openDocument).mockClear()
  vi.mocked(downloadFile).mockRejectedValueOnce(new Error())
  preview('file', '/gone')
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledWith('文件下载失败'))
  expect(openDocument).not.toHaveBeenCalled()
})

test('a refused download shows the reason of the server', async () => {
  vi.mocked(openDocument).mockClear()
  // A refusal arrives as a download that succeeded but holds JSON text instead of a file.
  vi.mocked(downloadFile).mockResolvedValueOnce('{"code":1,"msg":"一次最多导出一年的报表"}')
  preview('file', '/refused')
  await vi.waitFor(() =>
    expect(showToast).toHaveBeenLastCalledWith('一次最多导出一年的报表', expect.anything()),
  )
  expect(openDocument).not.toHaveBeenCalled()
})

// Capitals in the ending make no difference, and an ending in neither list, like "mov", gives a
// file.
test.each([
  ['/f/a.PDF', 'file'],
  ['/f/a.xlsx', 'file'],
  ['/f/a.JPG', 'img'],
  ['/f/a.svg', 'img'],
  ['/f/a.mp4', 'video'],
  ['/f/a.mov', 'file'],
  ['', 'file'],
])('%s is shown as %s', (url, kind) => expect(attachmentKind(url)).toBe(kind))
