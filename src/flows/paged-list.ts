import { shallowReactive } from 'vue'
import { onPullDownRefresh, onReachBottom, stopPullDownRefresh, usePage } from '@/platform/pages'
import type { ApiReply } from '@/utils/request'
import { useLastWish, type LoadState } from './load'

interface PagedReply<T> {
  list: T[]
  total?: number
}

interface PagedSource<Query, T, Data> {
  /** What the list is asked for; read once for page 1, later pages ask for the same. */
  query: () => Query
  ask: (query: Query & { page: number; size: number }) => Promise<ApiReply<Data> | null | undefined>
  size?: number
  /** Where the rows are in the reply's data; by default under `list`. */
  rows?: (data: Data) => PagedReply<T>
  /** Runs when the user pulls the page down, beside the reload of the list. */
  refresh?: () => unknown
}

export interface PagedList<T> {
  state: LoadState
  rows: T[]
  total: number
  /** Whether the last row has been loaded. */
  finished: boolean
  /** What happens at the end of the list: the next page is coming, or could not be loaded. */
  more: 'idle' | 'loading' | 'failed'
  /** Reads page 1 again; the rows stay until it is there. */
  load(): Promise<boolean>
  /** Reads another list: the rows go at once. */
  renew(): Promise<boolean>
  next(): Promise<void>
}

/** When rows were added on the server meanwhile, a page begins with rows that the one before ended with. */
function unknownRows<T>(rows: T[], next: T[]): T[] {
  const idOf = (row: T) => (row as { id?: unknown }).id
  const known = new Set(rows.map(idOf))
  return next.filter(row => idOf(row) === undefined || !known.has(idOf(row)))
}

/** A list that is read page by page; pulling the page down reloads it, reaching its end brings the next page. */
export function usePagedList<
  Query extends object,
  Data,
  T = Data extends PagedReply<infer Row> ? Row : never,
>(source: PagedSource<Query, T, Data>): PagedList<T> {
  const size = source.size ?? 20
  const rowsOf = source.rows ?? (data => data as unknown as PagedReply<T>)
  const lastWish = useLastWish()
  const page = usePage()
  let query: Query
  let loadedPages = 0
  let reload: Promise<unknown> | undefined

  const read = (wanted: Query, number: number) =>
    lastWish(async ask => {
      const reply = await ask(() => source.ask({ ...wanted, page: number, size }))
      const data = rowsOf(reply.data)
      const rows = data.list ?? []
      query = wanted
      loadedPages = number
      list.rows = number === 1 ? rows : [...list.rows, ...unknownRows(list.rows, rows)]
      list.total = data.total ?? list.rows.length
      list.finished = rows.length < size
      list.state = list.rows.length ? 'ready' : 'empty'
    })

  const list: PagedList<T> = shallowReactive({
    state: 'loading',
    rows: [],
    total: 0,
    finished: false,
    more: 'idle',
    async load() {
      if (list.state !== 'ready' && list.state !== 'empty') list.state = 'loading'
      list.more = 'idle'
      const reading = (reload = read(source.query(), 1))
      const end = await reading
      if (reload === reading) reload = undefined
      if (end && end !== 'done' && list.state === 'loading') list.state = end
      return end === 'done'
    },
    renew() {
      list.state = 'loading'
      list.rows = []
      return list.load()
    },
    async next() {
      const isThereMore = () => list.state === 'ready' && !list.finished
      if (!isThereMore() || list.more === 'loading') return
      list.more = 'loading'
      // A reload that is under way comes to its end first: the next page follows on what it brings.
      await reload
      const end = isThereMore() ? await read(query, loadedPages + 1) : 'done'
      if (end) list.more = end === 'done' ? 'idle' : 'failed'
    },
  })

  onReachBottom(() => {
    if (list.more !== 'failed') void list.next()
  })
  onPullDownRefresh(async () => {
    await Promise.all([list.load(), source.refresh?.()])
    stopPullDownRefresh(page)
  })
  return list
}
