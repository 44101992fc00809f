import { shallowReactive } from 'vue'
import { showToast } from '@/platform/feedback'
import { onPullDownRefresh, onReachBottom, stopPullDownRefresh, usePage } from '@/platform/pages'
import type { Entry } from '@/utils/entry'
import type { ApiReply } from '@/utils/request'
import { failureOf } from './ask'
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
  /** The list stays on page 1 and asks for this many more rows each time. */
  growBy?: number
  /** Where the rows are in the reply's data; by default under `list`. */
  rows?: (data: Data) => PagedReply<T>
  /** Runs when the user pulls the page down, beside the reload of the list. */
  refresh?: () => unknown
  /** While false, as under a search history or another tab, pulling down and scrolling leave the list alone. */
  isShown?: () => boolean
  /** Scrolling to the last row is answered with a toast: this text, or the usual one. */
  tellsEnd?: boolean | string
}

export interface PagedList<T, Data = unknown> {
  state: LoadState
  rows: T[]
  total: number
  /** The data of the last reply, for the sums and counts that come with the rows. */
  data: Data | undefined
  /** Whether the last row has been loaded. */
  finished: boolean
  /** What happens at the end of the list: the next page is coming, or could not be loaded. */
  more: 'idle' | 'loading' | 'failed'
  /** Reads as far as the list is shown again; the rows stay until that is there. */
  load(): Promise<boolean>
  /** Reads another list: the rows go at once. */
  renew(): Promise<boolean>
  next(): Promise<void>
  /** For calls that would do the same thing to its rows twice. It ends when the list has been read again, and with the day. */
  readonly entry: Entry
}

/** When rows were added on the server meanwhile, a page begins with rows that the one before ended with. */
function unknownRows<T>(rows: T[], next: T[]): T[] {
  const idOf = (row: T) => (row as { id?: unknown }).id
  const known = new Set(rows.map(idOf))
  return next.filter(row => idOf(row) === undefined || !known.has(idOf(row)))
}

/**
 * A list that is read page by page; pulling the page down reloads it, reaching its end brings the next page. What
 * another page saves shows when the user is back.
 */
export function usePagedList<
  Query extends object,
  Data,
  T = Data extends PagedReply<infer Row> ? Row : never,
>(source: PagedSource<Query, T, Data>): PagedList<T, Data> {
  const { size: firstSize = 20, growBy, isShown = () => true } = source
  const rowsOf = source.rows ?? (data => data as unknown as PagedReply<T>)
  const lastWish = useLastWish()
  const ownPage = usePage()
  let query: Query | undefined
  /** How many pages are shown, or how often the size has been raised, plus one. */
  let steps = 1
  let reload: Promise<unknown> | undefined

  /** Reads as far as `step`, from the page `first` on. */
  const read = (queryOf: () => Query, step: number, first = 1) =>
    lastWish(async ask => {
      const wanted = queryOf()
      async function readPage(page: number, size: number, before: T[] = []) {
        const data = ((await ask(() => source.ask({ ...wanted, page, size }))) ?? undefined) as
          Data | undefined
        const found = data === undefined ? undefined : rowsOf(data)
        const next = found?.list ?? []
        const total = Number(found?.total) || 0
        const added = unknownRows(before, next)
        const rows = [...before, ...added]
        // A server may send less than it was asked for: then only the total tells the end.
        const finished = !next.length || (total ? rows.length >= total : next.length < size)
        // When earlier rows have moved away, others have slipped into their place, past this page.
        const hasMoved = total > 0 && (total !== list.total || added.length < next.length)
        return { data, rows, total, finished, hasMoved }
      }
      async function readPages() {
        let page = first
        let read = await readPage(page, firstSize, page > 1 ? list.rows : [])
        if (page > 1 && read.hasMoved) read = await readPage((page = 1), firstSize)
        while (!read.finished && page < step) read = await readPage(++page, firstSize, read.rows)
        return read
      }
      const { data, rows, total, finished } = await (growBy
        ? readPage(1, firstSize + growBy * (step - 1))
        : readPages())
      query = wanted
      steps = step
      list.data = data
      list.rows = rows
      list.total = total || rows.length
      list.finished = finished
      list.state = rows.length ? 'ready' : 'empty'
    })

  /** Whether the rows are those of the present search and filter. */
  const showsWish = () => JSON.stringify(source.query()) === JSON.stringify(query)

  async function readAnew(step: number): Promise<boolean> {
    if (list.state !== 'ready' && list.state !== 'empty') list.state = 'loading'
    list.more = 'idle'
    const end = await (reload = read(source.query, step))
    // Rows of another search would pass for those of this one, and none for a sure sign that there is nothing.
    if (end && end !== 'done' && (!list.rows.length || !showsWish())) list.state = end
    return end === 'done'
  }

  const list: PagedList<T, Data> = shallowReactive({
    state: 'loading',
    rows: [],
    total: 0,
    data: undefined,
    finished: false,
    more: 'idle',
    get entry() {
      return lastWish.presentEntry()
    },
    load: () => readAnew(growBy || showsWish() ? steps : 1),
    renew() {
      list.state = 'loading'
      list.rows = []
      steps = 1
      return readAnew(1)
    },
    async next() {
      const isThereMore = () => list.state === 'ready' && !list.finished
      if (!isThereMore() || list.more === 'loading') return
      list.more = 'loading'
      // A reload that is under way comes to its end first: the next page follows on what it brings.
      const awaited = reload
      await awaited
      // A later reload shows another list, whose end the user hasn't reached.
      if (reload !== awaited) return
      const end = isThereMore() ? await read(() => query!, steps + 1, steps + 1) : 'done'
      if (end) list.more = end === 'done' ? 'idle' : 'failed'
    },
  })

  lastWish.catchUpWith(() => isShown() && list.load())
  onReachBottom(() => {
    if (!isShown() || list.more === 'failed') return
    // A short list has its end in sight without the user looking for more.
    const hasScrolled = !!ownPage?.scroller?.scrollTop
    if (source.tellsEnd && list.state === 'ready' && list.finished && hasScrolled)
      // A row that has gone brings the end nearer too, and its toast is the one to read.
      showToast(source.tellsEnd === true ? '暂无更多内容' : source.tellsEnd, { yields: true })
    void list.next()
  })
  onPullDownRefresh(async () => {
    const refresh = async () => source.refresh?.()
    if (isShown()) await Promise.all([readAnew(1), refresh().catch(failureOf)])
    stopPullDownRefresh(ownPage)
  })
  return list
}
