// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { owner, partTimer, salesman, testServer, type Reply, type TestServer } from '../testing'
import { Api, type Area } from './api'
import { Database } from './database'
import { spreadsheet } from './download'
import * as read from './read'
import { inOrder, type Seed } from './seeds'

const path = '/manage/sample'
/**
 * Filled by the set-up function below each time a company is set up, and read by the test that
 * registers one.
 */
const setUpCompanies: string[] = []

const samples: Area = api => {
  api.get(`${path}/either`, ['contract_use', 'product_setting'], {}, () => 'seen')
  api.post(`${path}/echo`, 'any member', { text: read.text(10) }, ({ text }) => text)
  api.get(`${path}/export`, 'admin', {}, () =>
    spreadsheet('客户/报表', ['=1+1', ' @cmd', '-12.50', '说"好",\n再见'], { 备注: text => text }),
  )
  api.onNewCompany(({ company }) => setUpCompanies.push(company.name))
}

let api: TestServer
let token: string
beforeAll(async () => {
  api = await testServer({ moreAreas: [samples] })
  token = (await api.as(owner)).token
})
afterAll(() => api.server.close())

test('one of the listed rights is enough for a call', async () => {
  expect((await (await api.as(salesman))(`${path}/either`)).data).toBe('seen')
  expect((await (await api.as(partTimer))(`${path}/either`)).msg).toBe('您没有权限进行此操作，请联系管理员')
})

test('a doubled path and an async handler fail when they are declared', () => {
  const declared = new Api()
  declared.get('/a', 'admin', {}, () => 1)
  // Both ways of declaring end in `add`, which compares method and path only, so a call without
  // sign-in collides with one for admins.
  expect(() => declared.open.get('/a', {}, () => 2)).toThrow('declared twice')
  // The kind of function is what gets it refused; the handler is never run.
  expect(() => declared.post('/b', 'admin', {}, async () => 1)).toThrow('async')
})

// `null` is valid JSON and still refused, since it can't hold fields. The record in the query
// names its field `toString`, which would break a plain conversion to text.
test.each([
  ['broken JSON', '', 'application/json', '{"text"', '请求的内容无法读取'],
  ['JSON without fields', '', 'application/json', 'null', '请求的内容无法读取'],
  ['a broken form', '', 'multipart/form-data; boundary=x', '--x\r\nnothing', '请求的内容无法读取'],
  ['a record for a text', '?text[toString]=1', 'application/json', '', '内容不正确'],
  ['a large body', '', 'application/json', JSON.stringify({ more: 'x'.repeat(3_000_000) }), '提交的内容过多'],
])('%s is refused', async (_, query, type, body, message) => {
  const headers = { Authorization: token, 'Content-Type': type }
  const answer = await fetch(`${api.server.url}${path}/echo${query}`, { method: 'POST', headers, body })
  expect(((await answer.json()) as Reply).msg).toBe(message)
})

test('an export comes as a named file in which no cell is a formula', async () => {
  const answer = await fetch(`${api.server.url}${path}/export`, { headers: { Authorization: token } })
  // The two apostrophes belong to the `UTF-8''` before the name, and the slash of the title has
  // become `_`.
  expect(decodeURIComponent(answer.headers.get('Content-Disposition')!)).toContain("''客户_报表.csv")
  // `text()` drops the byte order mark, so the table seems to begin with its heading. A space
  // before `@` doesn't save a cell from its apostrophe, while `-12.50` goes without one because it
  // is a plain number. Quotes are doubled, and the comma and line break stay inside their cell.
  expect(await answer.text()).toBe(`"备注"\r\n"'=1+1"\r\n"' @cmd"\r\n"-12.50"\r\n"说""好"",\n再见"\r\n`)
})

test('every area sets up a company that registers', async () => {
  await api.register()
  // Only the last name is compared, so companies that were set up earlier don't matter.
  expect(setUpCompanies.at(-1)).toBe('嘉兴佳美地板')
})

test('no row is found for a missing id, and a write that outlasts its function is undone', () => {
  const db = new Database(':memory:')
  const rows = db.table<{ id: number; owner_id: number }>('row')
  rows.insert({ owner_id: 1 })
  // `list` leaves out a field without a value, but `find` must not: with the condition dropped,
  // both lookups would return row 1.
  expect([rows.get(undefined), rows.find({ owner_id: undefined })]).toEqual([undefined, undefined])
  // The insert has already run when `write` sees the promise and throws, so the row count below
  // proves a rollback and not merely a refusal.
  expect(() => db.write(() => Promise.resolve(rows.insert({ owner_id: 2 })))).toThrow()
  expect(rows.list()).toHaveLength(1)
  db.close()
})

test('seeds run after those that they name', () => {
  // Takes the names that each seed waits for, and turns the sorted seeds back into their names by
  // identity.
  const order = (after: Record<string, string[]>) => {
    const seeds = Object.entries(after).map(([name, after]) => [name, { name, after, default() {} }] as const)
    return inOrder(new Map<string, Seed>(seeds)).map(seed => seeds.find(([, own]) => own === seed)![0])
  }
  // The seeds are given in exactly the wrong order, so keeping the order of the map would fail.
  expect(order({ approvals: ['customers'], customers: ['staff'], staff: [] })).toEqual([
    'staff',
    'customers',
    'approvals',
  ])
  // A misspelt name must stop the sorting, or the seed would run without what it waits for.
  expect(() => order({ approvals: ['custmers'] })).toThrow("custmers, which doesn't exist")
  // The message spells out the whole circle, back to the name it began with.
  expect(() => order({ a: ['b'], b: ['a'] })).toThrow('a → b → a')
})
