// @vitest-environment node
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { request } from 'node:http'
import { tmpdir } from 'node:os'
import path from 'node:path'
import Sqlite from 'libsql'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { PageData } from '../src/store/records/common'
import type { StaffDetail, StaffRecord } from '../src/store/records/account'
import { nested } from './frame/request'
import { companies } from './model/organisation'
import { owner, testServer, type TestServer } from './testing'

/**
 * One server serves the tests that only read or that expect a refusal, so a test that added or
 * removed staff on it would upset the count of 26 below. Tests that restart, wipe or damage data,
 * or set the time, start servers of their own and close them.
 */
let api: TestServer
beforeAll(async () => void (api = await testServer()))
afterAll(() => api.server.close())

test('replies come in an envelope, and only a known token is answered', async () => {
  const unread = '/framework/push/index/getUnreadNum'
  const mine = await api.as(owner)
  expect(await mine(unread)).toEqual({ code: 0, msg: '成功', data: { num: expect.any(Number) } })
  // No token and an unknown one get the same code, 100. The unknown path below is asked with a
  // valid token, so its 404 isn't about signing in.
  expect((await api.call(unread)).code).toBe(100)
  expect((await api.call(unread, undefined, 'made-up')).code).toBe(100)
  expect((await mine('/manage/no/such/call')).code).toBe(404)
})

test('lists come in pages that neither repeat nor skip a row', async () => {
  const mine = await api.as(owner)
  const page = async (number: number) =>
    (await mine<PageData<StaffRecord>>(`/account/user/index/list?page=${number}&size=10`)).data
  // With 26 rows and 10 to a page, the third page holds the last 6. The fourth lies past the end
  // and has to come back empty, not as an error.
  const pages = [await page(1), await page(2), await page(3), await page(4)]
  expect(pages.map(({ list }) => list.length)).toEqual([10, 10, 6, 0])
  expect(pages[0]).toMatchObject({ total: 26, page: 1, size: 10, page_count: 3 })
  // The lengths above add up to 26, so a row that came twice would leave fewer than 26 different
  // ids, and another row would be missing.
  expect(new Set(pages.flatMap(({ list }) => list.map(({ id }) => id))).size).toBe(26)
})

test('a call that is refused halfway leaves nothing behind', async () => {
  const mine = await api.as(owner)
  const nobody = 999
  // The id that exists stands before the one that nobody has: a handler that kept what it wrote on
  // the way would already have moved 101 when it fails at 999.
  const move = { id: 9, department: [{ id: 6, user_ids: [101, nobody] }] }
  expect((await mine('/account/user/department/batchMove', move)).code).not.toBe(0)
  const { data } = await mine<StaffDetail>('/account/user/index/details?id=101')
  expect(data.department_ids).toEqual([6])
})

test('records may come under keys with an index, and none of them reaches a prototype', () => {
  const fields = [
    ['item[0][sku]', '7'],
    ['item[0][num]', '2'],
    ['__proto__[admin]', '1'],
    ['a[constructor]', '1'],
  ] as const
  // An index becomes a plain key, so the result is an object with the key 0 and not an array. The
  // field under __proto__ is dropped, while constructor stays as an ordinary key.
  expect(nested(fields)).toEqual({ item: { 0: { sku: '7', num: '2' } }, a: { constructor: '1' } })
  // A new object would inherit admin if the value had ended up on Object.prototype.
  expect({}).not.toHaveProperty('admin')
})

test('what was saved is there after a restart, and signed-in people stay signed in', async () => {
  const data = mkdtempSync(path.join(tmpdir(), 'store-assistant-test-'))
  try {
    const before = await testServer({ data })
    const mine = await before.as(owner)
    await mine('/account/user/department/addOrUpdate', { name: '设计部', pid: 1 })
    // The folder has to be let go before the next start, as a server that still uses it makes a
    // fresh start fail.
    await before.server.close()

    const after = await testServer({ data })
    // The token is the one from before the restart, so this call shows both that the department
    // was saved and that the session was.
    const found = await after.call('/account/user/department/list?search_val=设计', undefined, mine.token)
    expect(found.data).toMatchObject([{ name: '设计部' }])
    await after.server.close()

    // A fresh start forgets the sessions along with the rest, hence 100 for the same token.
    const anew = await testServer({ data, fresh: true })
    expect((await anew.call('/account/user/department/list', undefined, mine.token)).code).toBe(100)
    await anew.server.close()
  } finally {
    rmSync(data, { recursive: true })
  }
})

test('a fresh start wipes nothing that a server uses, nor when its port is taken', async () => {
  const data = mkdtempSync(path.join(tmpdir(), 'store-assistant-test-'))
  const first = await testServer({ data })
  const mine = await first.as(owner)
  const port = Number(new URL(first.server.url).port)
  const anew = { data, fresh: true }
  // The server takes its port before it opens the folder, so this attempt fails before fresh can
  // wipe anything.
  await expect(testServer({ ...anew, port })).rejects.toThrow('EADDRINUSE')
  // Without the taken port the start gets as far as the folder, and is refused there because the
  // first server uses it.
  await expect(testServer(anew)).rejects.toThrow('正在使用')
  expect((await mine('/account/user/department/list')).code).toBe(0)
  await first.server.close()
  await (await testServer(anew)).server.close()
  rmSync(data, { recursive: true })
})

// Each row gives a label, the words expected in the error, and a function from the sound bytes to
// the harmed ones.
test.each([
  ['emptied', '是空的', () => Buffer.alloc(0)],
  ['overwritten', '已损坏', () => Buffer.from('no data')],
  ['cut', '已损坏', (file: Buffer) => file.subarray(0, file.length / 2)],
  ['partly overwritten', '已损坏', (file: Buffer) => file.fill(7, file.length / 2)],
])('a data file that was %s is named and left as it is', async (_, fault, harm) => {
  const data = mkdtempSync(path.join(tmpdir(), 'store-assistant-test-'))
  const file = path.join(data, 'data.db')
  const sound = new Sqlite(file)
  // The text is 200,000 characters long, so the file spans many pages and its second half holds
  // data that cutting or overwriting destroys.
  sound.exec(
    'PRAGMA journal_mode = WAL; CREATE TABLE sample (text); INSERT INTO sample VALUES (hex(zeroblob(100000)))',
  )
  // Closing the last connection moves the write-ahead log into data.db; read earlier, the file
  // could lack the table.
  sound.close()
  const harmed = harm(readFileSync(file))
  writeFileSync(file, harmed)
  await expect(testServer({ data })).rejects.toThrow(new RegExp(`${file} ${fault}.*--fresh`))
  // The refused start must not have repaired, emptied or replaced the file; only the start with
  // fresh below may do that.
  expect(readFileSync(file).equals(harmed)).toBe(true)
  await (await testServer({ data, fresh: true })).server.close()
  rmSync(data, { recursive: true })
})

test('data that older seeds filled is kept, with a hint how to begin anew', async () => {
  const data = mkdtempSync(path.join(tmpdir(), 'store-assistant-test-'))
  // Nobody signs in here, so no text messages mix with the hints in this list.
  const told: string[] = []
  const start = async () => (await testServer({ data, tell: line => told.push(line) })).server
  try {
    await (await start()).close()
    const unchanged = await start()
    expect(told).toEqual([])
    // The stored version no longer equals the hash of the seeds, which makes the next start give
    // the hint and leave the rows alone.
    unchanged.db.table<{ id: number; version: string }>('seeded').update(1, { version: 'older' })
    await unchanged.close()
    await (await start()).close()
    expect(told).toEqual([expect.stringContaining('--fresh')])
  } finally {
    rmSync(data, { recursive: true })
  }
})

test('the demonstration rows count their dates from the time that the server is given', async () => {
  const { server } = await testServer({ now: '2031-03-01 09:00' })
  expect(server.clock.now().getFullYear()).toBe(2031)
  // Started in 2031, the company dates from 2029: the year follows the given time and not the real
  // one.
  expect(companies(server.db).get(12)?.created_at).toMatch(/^2029-/)
  await server.close()
})

test('text messages and the clock are for this machine only', async () => {
  const status = (headers: Record<string, string>) =>
    new Promise(resolve => {
      const { port } = new URL(api.server.url)
      request({ port, host: '127.0.0.1', path: '/local/outbox', headers }, ({ statusCode }) =>
        resolve(statusCode),
      ).end()
    })
  expect(await status({})).toBe(200)
  expect(await status({ Host: 'evil.example' })).toBe(403)
  expect(await status({ Origin: 'https://evil.example' })).toBe(403)
})
