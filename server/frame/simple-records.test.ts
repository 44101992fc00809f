// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { PageData } from '../../src/store/records/common'
import { owner, partTimer, storeOwner, testServer, type TestServer } from '../testing'
import { refuse, type Area } from './api'
import type { Database, Row } from './database'
import * as read from './read'
import { simpleRecords } from './simple-records'

interface Label extends Row {
  company_id: number
  name: string
  sort: number
  type: number
}

const path = '/manage/sample/label'

/**
 * A family made up for this test, handed to the test server as one more area. It uses optional
 * parts of `simpleRecords`: a filter, an extra, and a check before removal.
 */
const labels: Area = api =>
  simpleRecords(api, {
    calls: {
      list: `${path}/getList`,
      detail: `${path}/detail`,
      save: `${path}/addOrUpdate`,
      remove: `${path}/delete`,
    },
    rows: (db: Database) => db.table<Label>('sample_label'),
    title: '标签',
    needs: { view: 'any member', change: 'workon_setting' },
    filters: { type: read.oneOf([1, 2]).optional() },
    // A missing or zero `type` filters nothing, which the search with `type=0` below relies on.
    isListed: (label, { type }) => !type || label.type === type,
    fields: { sort: read.whole(0, 99).ifSent() },
    extras: { type: read.oneOf([1, 2]).or(1) },
    // Only a new record gets its `type` from here, 1 unless another is sent. As `type` is an extra
    // and not a stored field, a later save can't change it.
    blank: (_, { type }) => ({ sort: 1, type }),
    beforeRemove({ sort }) {
      // Gives the test a removal that is refused: a label with `sort` 9 can't be deleted, one with
      // 2 can.
      if (sort > 8) throw refuse('标签已被使用')
    },
  })

let server: TestServer
// `void` drops the assigned value, since Vitest would take a function returned from `beforeAll`
// for a teardown.
beforeAll(async () => void (server = await testServer({ moreAreas: [labels] })))
afterAll(() => server.server.close())

async function caller(account: string) {
  const call = await server.as(account)
  return <T>(name: string, body?: object) => call<T>(`${path}/${name}`, body)
}

test('simple records are listed, read, saved and deleted within their company and its rights', async () => {
  const mine = await caller(owner)
  for (const name of ['工地', '小区', '工厂'])
    expect((await mine('addOrUpdate', { id: '', name })).code).toBe(0)
  const listed = async (query: string) => (await mine<PageData<Label>>(`getList?${query}`)).data
  // Three labels in pages of two leave the third, 工厂, alone on page 2, with the `sort` of 1 from
  // `blank`.
  expect(await listed('page=2&size=2')).toMatchObject({ total: 3, list: [{ name: '工厂', sort: 1 }] })
  expect(await listed('type=2')).toMatchObject({ total: 0 })
  // Both 工地 and 工厂 match 工; the older one stands first.
  const [first] = (await listed('search_val=工&type=0')).list
  const id = first!.id

  // The spaces are trimmed before names are compared, so this counts as a second 小区.
  expect((await mine('addOrUpdate', { name: ' 小区 ' })).msg).toBe('标签名称已存在')
  expect((await mine('addOrUpdate', { id, name: '' })).msg).toBe('请输入标签名称')
  // The label may keep its own name, as a row isn't compared with itself. `sort` arrives as text
  // and is stored as a number, while `type` and `company_id` leave the row as it was.
  expect((await mine('addOrUpdate', { id, name: '工地', sort: '9', type: 2, company_id: 20 })).code).toBe(0)
  expect((await mine(`detail?id=${id}`)).data).toMatchObject({ name: '工地', sort: 9, type: 1 })

  for (const account of [partTimer, storeOwner]) {
    const other = await caller(account)
    expect((await other('addOrUpdate', { id, name: '改名' })).code).not.toBe(0)
    expect((await other('delete', { id })).code).not.toBe(0)
  }
  expect((await mine('delete', { id })).msg).toBe('标签已被使用')
  await mine('addOrUpdate', { id, name: '工地', sort: 2 })
  expect((await mine('delete', { id })).code).toBe(0)
  expect((await mine(`detail?id=${id}`)).code).not.toBe(0)
})

// If the id of a deleted row were given out again, 仓库 would get the one that 展会 had, and the
// repeated delete would remove it.
test('a repeated delete does not hit the record that was added since', async () => {
  const mine = await caller(owner)
  const { id } = (await mine<Label>('addOrUpdate', { name: '展会' })).data
  await mine('delete', { id })
  await mine('addOrUpdate', { name: '仓库' })
  expect((await mine('delete', { id })).msg).toBe('标签不存在或已删除')
})
