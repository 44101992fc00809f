// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { PageData } from '../../src/store/records/common'
import { owner, partTimer, storeOwner, testServer, type Reply, type TestServer } from '../testing'
import { Api, refuse } from './api'
import type { Row } from './database'
import { num, sent } from './params'
import { Proofs } from './proofs'
import { router } from './router'
import { records } from './simple-records'

interface Label extends Row {
  company_id: number
  name: string
  sort: number
}

const path = '/manage/sample/label'
let server: TestServer
let app: ReturnType<typeof router>

beforeAll(async () => {
  server = await testServer()
  const { db, clock } = server.server
  const api = new Api()
  records<Label>(api, path, {
    rows: db => db.collection('sample_label'),
    title: '标签',
    needs: { right: 'workon_setting' },
    blank: () => ({ sort: 1 }),
    read: ({ sort }) => ({ sort: sent(sort, num) }),
    removing({ sort }) {
      if (sort > 8) throw refuse('标签已被使用')
    },
  })
  app = router({ api, db, clock, proofs: new Proofs(clock, () => {}), files: '', dist: '' })
})
afterAll(() => server.server.close())

async function caller(account: string) {
  const { token } = await server.as(account)
  return async <T = unknown>(call: string, body?: object): Promise<Reply<T>> => {
    const method = body ? 'POST' : 'GET'
    const headers = { Authorization: token }
    const answer = await app.request(`${path}/${call}`, {
      method,
      headers,
      body: body && JSON.stringify(body),
    })
    return (await answer.json()) as Reply<T>
  }
}

test('simple records are listed, read, saved and deleted within their company and its rights', async () => {
  const mine = await caller(owner)
  for (const name of ['工地', '小区', '工厂'])
    expect((await mine('addOrUpdate', { id: '', name })).code).toBe(0)
  const listed = async (query: string) => (await mine<PageData<Label>>(`getList?${query}`)).data
  expect(await listed('page=2&size=2')).toMatchObject({ total: 3, list: [{ name: '工厂', sort: 1 }] })
  const [first] = (await listed('search_val=工')).list
  const id = first!.id

  expect((await mine('addOrUpdate', { name: ' 小区 ' })).msg).toBe('标签名称已存在')
  expect((await mine('addOrUpdate', { id, name: '' })).msg).toBe('请输入标签名称')
  expect((await mine('addOrUpdate', { id, sort: '9' })).code).toBe(0)
  expect((await mine(`detail?id=${id}`)).data).toMatchObject({ name: '工地', sort: 9 })

  for (const account of [partTimer, storeOwner]) {
    const other = await caller(account)
    expect((await other('addOrUpdate', { id, name: '改名' })).code).not.toBe(0)
    expect((await other('delete', { id })).code).not.toBe(0)
  }
  expect((await mine('delete', { id })).msg).toBe('标签已被使用')
  await mine('addOrUpdate', { id, sort: 2 })
  expect((await mine('delete', { id })).code).toBe(0)
  expect((await mine(`detail?id=${id}`)).code).not.toBe(0)
})
