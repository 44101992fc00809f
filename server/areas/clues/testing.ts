import { afterEach, beforeEach } from 'vitest'
import type { ClueDetail, ClueRecord } from '../../../src/store/records/clues'
import type { PageData } from '../../../src/store/records/common'
import type { NewsItem } from '../../../src/store/records/home'
import { accepted, testServer, type Reply, type TestServer } from '../../testing'

type Ask = <T = unknown>(path: string, body?: object) => Promise<Reply<T>>

/** The calls about leads as one person makes them; paths without a slash lie under /manage/clue/. */
export function clueDesk(ask: Ask) {
  const call: Ask = (path, body) => ask(path.startsWith('/') ? path : `/manage/clue/${path}`, body)
  const data = <T>(path: string, body?: object) => accepted(call<T>(path, body))
  const rows = async <T>(path: string) => (await data<PageData<T>>(path)).list
  const cards = (query: string) => rows<ClueRecord>(`index/getPageList?size=999&${query}`)
  return {
    call,
    data,
    rows,
    cards,
    ids: async (query: string) => (await cards(query)).map(({ id }) => id),
    detail: (id: number) => data<ClueDetail>(`index/detail?id=${id}`),
    step: (id: number, status_type: number, more = {}) =>
      call<{ client_id: number }>('index/updateStatus', { id, status_type, ...more }),
    add: async (form = {}) =>
      (await data<{ id: number }>('index/addOrUpdate', { name: '新线索', source_id: 31, ...form })).id,
    messages: (type: number) => rows<NewsItem>(`/framework/push/index/getList?type=${type}`),
  }
}

/** Gives each test of a file a server of its own, seeded on a Wednesday morning. */
export function freshServers() {
  let api: TestServer
  beforeEach(async () => void (api = await testServer({ now: new Date('2026-05-06T10:00') })))
  afterEach(() => api.server.close())
  return {
    api: () => api,
    /** Signs in the demonstration person with this id. */
    as: async (id: number) => clueDesk(await api.as(`1380000${String(id).padStart(4, '0')}`)),
  }
}
