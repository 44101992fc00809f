import { afterEach, beforeEach } from 'vitest'
import type { ClueDetail, ClueRecord } from '../../../src/store/records/clues'
import type { PageData } from '../../../src/store/records/common'
import type { NewsItem } from '../../../src/store/records/home'
import { savedValues } from '../../../src/components/general-form/field'
import { accepted, testServer, type Reply, type TestServer } from '../../testing'

type Ask = <T = unknown>(path: string, body?: object) => Promise<Reply<T>>

/** The calls about leads as one person makes them; paths without a slash lie under /manage/clue/. */
export function clueDesk(ask: Ask) {
  const call: Ask = (path, body) => ask(path.startsWith('/') ? path : `/manage/clue/${path}`, body)
  const data = <T>(path: string, body?: object) => accepted(call<T>(path, body))
  const rows = async <T>(path: string) => (await data<PageData<T>>(path)).list
  const detail = (id: number) => data<Required<ClueDetail>>(`index/detail?id=${id}`)
  const cards = (query: string) => rows<ClueRecord>(`index/getPageList?size=999&${query}`)
  return {
    call,
    data,
    rows,
    cards,
    ids: async (query: string) => (await cards(query)).map(({ id }) => id),
    detail,
    /** Changes some of the company's rules, or of the user's own (`pConfig`). */
    setRules: async (changes: object, config = 'config') =>
      data(`${config}/addOrUpdate`, { ...(await data<object>(`${config}/detail`)), ...changes }),
    /** Saves a lead whole, as its form does. */
    async edit(id: number, changes: object) {
      const { field_groups, province_id, city_id, area_id, ...clue } = await detail(id)
      const region_ids = [province_id, city_id, area_id]
      return call<{ id: number }>('index/addOrUpdate', {
        ...clue,
        region_ids,
        ...savedValues(field_groups),
        ...changes,
      })
    },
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
