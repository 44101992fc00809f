// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { UploadResult } from '../../src/store/records/common'
import { salesman, testServer, type Reply, type TestServer } from '../testing'

let api: TestServer
let token: string
beforeAll(async () => {
  api = await testServer()
  token = (await api.as(salesman)).token
})
afterAll(() => api.server.close())

/**
 * The default for `as` is read at each call, so it finds the token that `beforeAll` has set by
 * then.
 */
async function upload(name: string, content: BlobPart, as = token) {
  const form = new FormData()
  form.append('resource_hash', '1')
  form.append('module_directory', '21')
  form.append('file', new Blob([content]), name)
  const answer = await fetch(`${api.server.url}/framework/attachment/index/upload`, {
    method: 'POST',
    headers: { Authorization: as },
    body: form,
  })
  return (await answer.json()) as Reply<UploadResult>
}

test('a picture comes back as it was, at a full address', async () => {
  // 0x89 at the start and 255 anywhere are invalid in UTF-8, so bytes that passed through a text
  // on their way would come back changed.
  const picture = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0, 1, 2, 255])
  // The ending is in capitals on purpose: `keep` makes it `.png`, and only lower-case endings
  // count as ones to show in place.
  const { data } = await upload('客厅 效果图.PNG', picture)
  expect(data.file_url).toBe(`${api.server.url}/${data.file_path}`)
  const answer = await fetch(data.file_url)
  expect(answer.headers.get('Content-Type')).toBe('image/png')
  expect(answer.headers.get('Content-Disposition')).toBeNull()
  expect(new Uint8Array(await answer.arrayBuffer())).toEqual(picture)
})

// Only the last ending decides, so `page.png.html` is kept as `.html`; `none` has no ending and is
// handed over as a file too.
test.each(['page.html', 'drawing.svg', 'code.js', 'page.xhtml', 'none', 'page.png.html'])(
  'nothing uploaded runs in the browser: %s',
  async name => {
    const { data } = await upload(name, '<script>alert(1)</script>')
    const { headers } = await fetch(data.file_url)
    expect(headers.get('Content-Disposition')).toBe('attachment')
    expect(headers.get('X-Content-Type-Options')).toBe('nosniff')
  },
)

test('files keep to their folder, and only signed-in people store any', async () => {
  // Of the sent name only `.png` survives; the rest is a random UUID, so the folders in it lead
  // nowhere.
  const { data } = await upload('../../../etc/evil.png', 'x')
  expect(data.file_path).toMatch(/^stored-files\/[\w-]+\.png$/)
  // `fetch` resolves a plain `..` before it sends anything. With the slash written as %2F there is
  // no such segment, and the server receives the address as it stands.
  for (const address of ['/stored-files/..%2Fdata.db', '/stored-files/%2e%2e/data.db', '/stored-files/'])
    expect((await fetch(api.server.url + address)).status).toBe(404)
  expect((await upload('a.png', 'x', 'made-up')).code).toBe(100)
  expect((await upload('a.png', '')).code).not.toBe(0)
})

test('who sends too much is told so', { timeout: 30_000 }, async () => {
  expect((await upload('a.mp4', new Uint8Array(51 * 1024 * 1024))).msg).toBe('文件不能超过50M')
})
