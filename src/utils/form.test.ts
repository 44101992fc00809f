// @vitest-environment node
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { keepFile } from '@/platform/files'
import { settings } from '@/settings'

/**
 * The mock factories below are lifted above the imports, so the record they write to has to be
 * made by vi.hoisted.
 */
const shown = vi.hoisted(() => ({ toast: '', loading: false }))
vi.mock('@/platform/feedback', () => ({
  // A toast takes the indicator's place. On a failure uploadPhotos doesn't call hideLoading
  // itself, so this is what clears `loading`.
  showToast: (text: string) => Object.assign(shown, { toast: text, loading: false }),
  showLoading: () => (shown.loading = true),
  hideLoading: () => (shown.loading = false),
}))
vi.mock('@/platform/storage', () => ({ getStorageSync: () => 'secret' }))
vi.mock('@/platform/pages', () => ({ getCurrentPages: () => [], reLaunch: () => {} }))
vi.stubGlobal('location', { href: 'http://127.0.0.1/' })

/**
 * Imported here rather than at the top, since a static import would run before `location` is
 * stubbed.
 */
const { getUrlRelativePath, uploadPhotos } = await import('./form')

let server: Server
let seen: { body: string; token?: string }[] = []
let answer: (count: number) => { status?: number; body: string } | 'hang up'

beforeAll(async () => {
  server = createServer(async (request, response) => {
    let body = ''
    for await (const part of request) body += part
    seen.push({ body, token: request.headers.authorization })
    // The request has been recorded by now, so the count starts at 1 and the first upload gets
    // "stored-files/1.png".
    const given = answer(seen.length)
    if (given === 'hang up') return request.socket.destroy()
    response.writeHead(given.status ?? 200).end(given.body)
  }).listen(0, '127.0.0.1')
  // Port 0 lets the system pick a free port, which address() can tell only once the server
  // listens.
  await new Promise(resolve => server.once('listening', resolve))
  settings.apiBaseUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => server.close())

beforeEach(() => {
  seen = []
  // Changed in place, because the mocks hold on to this very object.
  Object.assign(shown, { toast: '', loading: false })
  answer = count => ({ body: JSON.stringify({ code: 0, data: { file_path: `stored-files/${count}.png` } }) })
})

const picture = (name: string) => keepFile(new File(['pixels'], name, { type: 'image/png' })).path

test('only what is new is sent, and every picture keeps its place', async () => {
  const stored = 'https://files.example/stored-files/a.png'
  const given = [stored, picture('新.png'), stored]
  // The outer two only lose their origin; the middle one is request 1, so its path lands between
  // them.
  expect(await uploadPhotos(given, 11)).toEqual([
    'stored-files/a.png',
    'stored-files/1.png',
    'stored-files/a.png',
  ])
  expect(given[0]).toBe(stored)
  expect(seen).toHaveLength(1)
  expect(seen[0]!.token).toBe('secret')
  expect(seen[0]!.body).toMatch(/name="module_directory"\s+11\s/)
  expect(seen[0]!.body).toMatch(/name="file"; filename="新.png"/)
  // The indicator goes by a 200 ms timer after the answer, so this has to be polled for.
  await vi.waitFor(() => expect(shown.loading).toBe(false))
})

test('without pictures nothing is sent or shown', async () => {
  expect(await uploadPhotos(undefined)).toBeUndefined()
  expect(await uploadPhotos([])).toEqual([])
  expect(shown.loading).toBe(false)
})

// Only the refusal shows the server's own words: uploadFileImg adds no general toast to a
// BusinessError that has a message.
test.each([
  ['a server that hangs up', 'hang up' as const, /上传失败/],
  ['an error page', { status: 502, body: '<html>' }, /上传失败/],
  ['a reply without a path', { body: '{"code":0,"data":null}' }, /上传失败/],
  ['a refusal', { body: '{"code":400,"msg":"文件不能超过50M"}' }, /文件不能超过50M/],
])('%s fails the upload, and the indicator goes', async (_, given, toast) => {
  answer = () => given
  await expect(uploadPhotos([picture('a.png'), picture('b.png')])).rejects.toThrow()
  expect(shown.toast).toMatch(toast)
  expect(shown.loading).toBe(false)
  // The pictures go one after the other, so the failure of a.png ends the loop before b.png is
  // sent.
  expect(seen).toHaveLength(1)
})

// The origin with its port and the slash after it are cut off; an address without a leading slash
// stays as it is.
test('the stored path is what the address is made of', () => {
  for (const address of [
    'http://a.example:81/stored-files/x.png',
    '/stored-files/x.png',
    'stored-files/x.png',
  ])
    expect(getUrlRelativePath(address)).toBe('stored-files/x.png')
})
