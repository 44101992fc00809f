import { createApp, h, shallowRef } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { newListeners, pageKey, tell, type Page } from '@/platform/pages/page'
import { NetworkFailure, type ApiReply } from '@/utils/request'
import { usePagedList, type PagedList } from './paged-list'

interface Row {
  id: number
}
interface Asked {
  kind: string
  page: number
  size: number
  answer: (ids: number[]) => Promise<void>
  fail: (error?: Error) => Promise<void>
}

const newPage = (): Page => ({
  id: 1,
  path: '/list',
  query: {},
  canPullDown: true,
  listeners: newListeners(),
  onTop: shallowRef(true),
  refreshing: shallowRef(false),
})
const settled = () => new Promise<void>(resolve => setTimeout(resolve))

let page: Page
let asked: Asked[]
let kind: string
let list: PagedList<Row>

/** Each request waits until the test answers it. */
const ask = (query: Omit<Asked, 'answer' | 'fail'>) =>
  new Promise<ApiReply<{ list: Row[] }>>((resolve, reject) => {
    asked.push({
      ...query,
      answer: ids => (resolve({ code: 0, msg: '成功', data: { list: ids.map(id => ({ id })) } }), settled()),
      fail: (error = new NetworkFailure()) => (reject(error), settled()),
    })
  })

const reachBottom = () => (tell(page, 'reachBottom'), settled())
const ids = () => list.rows.map(row => row.id)

beforeEach(() => {
  page = newPage()
  asked = []
  kind = 'a'
  const setup = () => {
    list = usePagedList({ query: () => ({ kind }), ask, size: 2 })
    return () => h('i')
  }
  createApp({ setup }).provide(pageKey, page).mount(document.createElement('div'))
  void list.load()
})

test('a page that failed is asked for again, and none is skipped', async () => {
  await asked[0]!.answer([1, 2])
  await reachBottom()
  await asked[1]!.fail()
  expect(list.more).toBe('failed')
  void list.next()
  await settled()
  expect(asked[2]).toMatchObject({ page: 2 })
  await asked[2]!.answer([3])
  expect(ids()).toEqual([1, 2, 3])
  expect(list.finished).toBe(true)
})

test('a full page may have a next one, which may be empty', async () => {
  await asked[0]!.answer([1, 2])
  expect(list.finished).toBe(false)
  await reachBottom()
  await asked[1]!.answer([])
  expect(list).toMatchObject({ finished: true, state: 'ready', more: 'idle' })
  await reachBottom()
  expect(asked).toHaveLength(2)
})

test('a row that moved to the next page meanwhile is shown once', async () => {
  await asked[0]!.answer([5, 4])
  await reachBottom()
  await asked[1]!.answer([4, 3])
  expect(ids()).toEqual([5, 4, 3])
  expect(list.finished).toBe(false)
})

test('reaching the end during a reload waits for the reload', async () => {
  await asked[0]!.answer([1, 2])
  void list.load()
  await reachBottom()
  expect(asked).toHaveLength(2)
  await asked[1]!.answer([7, 8])
  expect(asked[2]).toMatchObject({ page: 2 })
  await asked[2]!.answer([9])
  expect(ids()).toEqual([7, 8, 9])
})

test('later pages ask for what page 1 asked for, until the list is read anew', async () => {
  await asked[0]!.answer([1, 2])
  kind = 'b'
  await reachBottom()
  expect(asked[1]).toMatchObject({ kind: 'a', page: 2 })
  void list.renew()
  expect(list).toMatchObject({ state: 'loading', rows: [] })
  await asked[1]!.answer([3, 4])
  expect(list.state).toBe('loading')
  await asked[2]!.answer([20])
  expect(asked[2]).toMatchObject({ kind: 'b', page: 1 })
  expect(ids()).toEqual([20])
})

test('a failed reload keeps the rows; without any the failure is shown', async () => {
  await asked[0]!.fail()
  expect(list.state).toBe('failed')
  void list.load()
  expect(list.state).toBe('loading')
  await asked[1]!.answer([1])
  void list.load()
  await asked[2]!.fail()
  expect(list.state).toBe('ready')
  expect(ids()).toEqual([1])
})
