/*
 * Drives a paged list on a page of the test stack against a server whose replies the test releases
 * by hand. `ask` puts each request in `asked`, and answering or failing an entry settles it and
 * lets the list take it in. So the test decides how replies, scrolls, reloads and saves
 * interleave, and an index in `asked` is the order in which requests went out. Before each test a
 * list of size 2 is opened whose first request already waits in `asked[0]`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { showToast } from '@/platform/feedback'
import { writesEnded } from '@/platform/http'
import { onShow } from '@/platform/pages'
import { tell, type Page } from '@/platform/pages/page'
import { NetworkFailure, type ApiReply } from '@/utils/request'
import { usePagedList, type PagedList } from './paged-list'
import { closeTestPage, openTestPage, settled } from './test-page'

interface Row {
  id: number
}
interface Asked {
  kind: string
  page: number
  size: number
  /**
   * With `null` the reply is a success without data. Without `total` the list must judge its end
   * by the number of rows.
   */
  answer: (ids: number[] | null, total?: number) => Promise<void>
  fail: (error?: Error) => Promise<void>
}

let page: Page
let asked: Asked[]
let kind: string
let list: PagedList<Row>

/** Each request waits until the test answers it. */
const ask = (query: Omit<Asked, 'answer' | 'fail'>) =>
  new Promise<ApiReply<{ list: Row[]; total?: number }>>((resolve, reject) => {
    asked.push({
      ...query,
      answer(ids, total) {
        const data = ids && { list: ids.map(id => ({ id })), total }
        resolve({ code: 0, msg: '成功', data: data! })
        return settled()
      },
      // Rejects first, then returns the wait, so that awaiting `fail` sees the list after the
      // failure.
      fail: (error = new NetworkFailure()) => (reject(error), settled()),
    })
  })

const reachBottom = () => (tell(page, 'reachBottom'), settled())
const ids = () => list.rows.map(row => row.id)

function openList(
  options: Pick<Parameters<typeof usePagedList>[0], 'growBy' | 'refresh' | 'isShown' | 'tellsEnd'> = {},
) {
  asked = []
  kind = 'a'
  ;[list, page] = openTestPage(() => usePagedList({ query: () => ({ kind }), ask, size: 2, ...options }))
  // Not awaited: it ends only when the test answers `asked[0]`.
  void list.load()
}
beforeEach(() => openList())

test('a page that failed is asked for again, and none is skipped', async () => {
  await asked[0]!.answer([1, 2])
  await reachBottom()
  await asked[1]!.fail()
  expect(list.more).toBe('failed')
  // Called directly, because scrolling does nothing once `more` is 'failed'.
  void list.next()
  await settled()
  // The step count rises only on success, so it is still 1 here and the page asked for is 2 again,
  // not 3.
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
  // The empty page ends the list, but the two rows before it keep the state at 'ready'.
  expect(list).toMatchObject({ finished: true, state: 'ready', more: 'idle' })
  await reachBottom()
  expect(asked).toHaveLength(2)
})

test('a row that moved to the next page meanwhile is shown once', async () => {
  await asked[0]!.answer([5, 4])
  await reachBottom()
  await asked[1]!.answer([4, 3])
  expect(ids()).toEqual([5, 4, 3])
  // Only row 3 is new, yet two rows came for a size of 2. Without a total the end is judged by
  // what was sent, not by what was added.
  expect(list.finished).toBe(false)
})

// In the first case the total falls from 4 to 3. In the second it stays 4, but row 1 comes again,
// so only one of the two rows is new. Either sign makes the list read pages 1 and 2 again, which
// brings row 3 that had slipped onto page 1.
test.each([
  { change: 'a row has gone', next: { ids: [4], total: 3 }, anew: [[2, 3], [4]] },
  {
    change: 'a row has moved to the end',
    next: { ids: [4, 1], total: 4 },
    anew: [
      [2, 3],
      [4, 1],
    ],
  },
])('when $change meanwhile, none is skipped', async ({ next, anew }) => {
  await asked[0]!.answer([1, 2], 4)
  await reachBottom()
  await asked[1]!.answer(next.ids, next.total)
  for (const [index, rows] of anew.entries()) {
    expect(asked[2 + index]).toMatchObject({ page: index + 1, size: 2 })
    await asked[2 + index]!.answer(rows, next.total)
  }
  expect([ids(), list.finished]).toEqual([anew.flat(), true])
})

test('what another page saves shows when the user is back, as far as he had scrolled', async () => {
  await asked[0]!.answer([1, 2], 4)
  await reachBottom()
  await asked[1]!.answer([3, 4], 4)
  const comeBack = () => (closeTestPage(), settled())
  openTestPage(() => {})
  await comeBack()
  expect(asked).toHaveLength(2)

  openTestPage(() => {})
  await comeBack()
  expect(asked).toHaveLength(2)
  // Coming back reads the list again only after a write has ended, as the two rounds without one
  // show.
  writesEnded.value++
  await settled()
  expect(asked[2]).toMatchObject({ page: 1, size: 2 })
  await asked[2]!.answer([2, 3], 4)
  // Page 1 is there, but the list had reached page 2: the old rows stay until both are read, then
  // change at once.
  expect(ids()).toEqual([1, 2, 3, 4])
  await asked[3]!.answer([4, 1], 4)
  expect(ids()).toEqual([2, 3, 4, 1])
})

test('a server that sends less than it was asked for cuts no list off', async () => {
  await asked[0]!.answer([1], 3)
  // One row for a size of 2 would pass for the last page; the total of 3 keeps the list open.
  expect(list.finished).toBe(false)
  await reachBottom()
  await asked[1]!.answer([2], 3)
  await reachBottom()
  await asked[2]!.answer([3], 3)
  expect([ids(), list.finished]).toEqual([[1, 2, 3], true])
})

test('a list that reloads by itself whenever it shows is read once after a save', async () => {
  // Drops the request of the list opened before the test, so that the count below is that of `own`
  // alone.
  asked = []
  openTestPage(() => {
    const own = usePagedList({ query: () => ({ kind }), ask, size: 2 })
    onShow(() => void own.load())
  })
  await asked[0]!.answer([1])
  openTestPage(() => {})
  writesEnded.value++
  await settled()
  closeTestPage()
  await settled()
  // One read from opening and one from coming back: the page's own load and the catching up after
  // the write must not add up to three.
  expect(asked).toHaveLength(2)
})

test('reaching the end during a reload waits for the reload', async () => {
  await asked[0]!.answer([1, 2])
  void list.load()
  await reachBottom()
  // `next` waits for the reload, so no page 2 is requested yet; it would follow on rows that are
  // about to go.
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
  // The query of page 1 was kept when its reply came; mixing in rows of 'b' would join two
  // different lists.
  expect(asked[1]).toMatchObject({ kind: 'a', page: 2 })
  void list.renew()
  expect(list).toMatchObject({ state: 'loading', rows: [] })
  // The page 2 reply of the list that was given up arrives late and must change nothing.
  await asked[1]!.answer([3, 4])
  expect(list.state).toBe('loading')
  await asked[2]!.answer([20])
  expect(asked[2]).toMatchObject({ kind: 'b', page: 1 })
  expect(ids()).toEqual([20])
})

test('a reload that is lost is made up for when the page shows next', async () => {
  await asked[0]!.answer([1])
  void list.load()
  await asked[1]!.fail()
  // No write has ended here: the lost reload alone makes the list read again on the next show.
  openTestPage(() => {})
  closeTestPage()
  await settled()
  await asked[2]!.answer([2, 1])
  expect(ids()).toEqual([2, 1])
})

test('a failed reload keeps the rows; without any the failure is shown', async () => {
  await asked[0]!.fail()
  expect(list.state).toBe('failed')
  void list.load()
  expect(list.state).toBe('loading')
  await asked[1]!.answer([])
  expect(list.state).toBe('empty')
  void list.load()
  await asked[2]!.fail()
  // An empty list has no rows to keep, so its failed reload shows as a failure, unlike the one
  // further down that has row 1.
  expect(list.state).toBe('failed')
  void list.load()
  await asked[3]!.answer([1])
  void list.load()
  await asked[4]!.fail()
  expect(list.state).toBe('ready')
  expect(ids()).toEqual([1])
})

test('another search begins with the first page, and does not leave the rows of the one before when it fails', async () => {
  await asked[0]!.answer([1, 2])
  await reachBottom()
  await asked[1]!.answer([3, 4])
  kind = 'b'
  void list.load()
  // Two pages were shown, but they belong to 'a'; a changed query sets the depth back to one page.
  expect(asked[2]).toMatchObject({ kind: 'b', page: 1, size: 2 })
  await asked[2]!.fail()
  // The rows of 'a' are no answer to 'b', so they don't keep the state at 'ready'.
  expect(list.state).toBe('failed')
})

test('an end that was reached during a reload adds nothing to a later one with another filter', async () => {
  await asked[0]!.answer([1, 2])
  void list.load()
  await reachBottom()
  kind = 'b'
  void list.load()
  await asked[1]!.answer([1, 2])
  await asked[2]!.answer([20, 21])
  // `next` had waited for the first reload and finds a later one in its place, so it gives up.
  // Otherwise page 2 of 'b' would be a fourth request.
  expect(asked).toHaveLength(3)
  expect([ids(), list.more]).toEqual([[20, 21], 'idle'])
})

test('a full page that completes the total is the last one', async () => {
  await asked[0]!.answer([1, 2], 2)
  await reachBottom()
  // Without the total, two rows for a size of 2 would leave the end open and cost another request.
  expect(asked).toHaveLength(1)
})

test('a success without data is an empty list', async () => {
  await asked[0]!.answer(null)
  expect(list.state).toBe('empty')
})

test('a pull-down ends although what is refreshed beside the list fails', async () => {
  openList({ refresh: () => Promise.reject(new NetworkFailure()) })
  page.refreshing.value = true
  tell(page, 'pullDownRefresh')
  // `asked[0]` is the first load, which the pull-down has overtaken; its own reload is `asked[1]`.
  await asked[1]!.answer([1])
  expect(page.refreshing.value).toBe(false)
})

test('a list that is out of sight is neither continued nor refreshed', async () => {
  const isShown = vi.fn(() => false)
  openList({ isShown })
  await asked[0]!.answer([1, 2])
  page.refreshing.value = true
  tell(page, 'pullDownRefresh')
  await reachBottom()
  // Nothing is read, but the pull-down still has to end, or its sign would stay on the page.
  expect([asked.length, page.refreshing.value]).toEqual([1, false])
})

test('a growing list stays on page 1, keeps its size for a reload or a search, and begins anew when it is renewed', async () => {
  openList({ growBy: 3 })
  await asked[0]!.answer([1, 2])
  await reachBottom()
  await asked[1]!.fail()
  void list.next()
  await settled()
  await asked[2]!.answer([0, 1, 2, 3])
  // Four rows for a size of 5 are the end.
  expect([ids(), list.finished]).toEqual([[0, 1, 2, 3], true])
  void list.load()
  kind = 'b'
  void list.load()
  void list.renew()
  // The size is 2 + 3 × (step − 1): 2 at first, then 5 for the growth that fails, its repeat, the
  // reload and the search. `renew` goes back to step 1 and so to 2.
  expect(asked.map(({ page, size }) => `${page}:${size}`)).toEqual(['1:2', '1:5', '1:5', '1:5', '1:5', '1:2'])
})

// Silent cases: with a total of 3 a row is still to come, at `scrollTop` 0 the end was in sight
// from the start, and `false` turns the toast off.
test.each([
  { tellsEnd: true, total: 2, scrollTop: 300, told: '暂无更多内容' },
  { tellsEnd: '没有更多了', total: 2, scrollTop: 300, told: '没有更多了' },
  { tellsEnd: true, total: 3, scrollTop: 300, told: undefined },
  { tellsEnd: true, total: 2, scrollTop: 0, told: undefined },
  { tellsEnd: false, total: 2, scrollTop: 300, told: undefined },
])(
  'the end is told only to who has scrolled to the last row: %o',
  async ({ tellsEnd, total, scrollTop, told }) => {
    showToast('')
    openList({ tellsEnd })
    page.scroller = { scrollTop } as HTMLElement
    await asked[0]!.answer([1, 2], total)
    await reachBottom()
    const shown = () => document.querySelector('.app-toast')?.textContent
    expect(shown()).toBe(told)
    showToast('删除成功')
    await reachBottom()
    // The toast of the end yields to one that is already showing, so a second arrival at the end
    // doesn't hide it.
    expect(shown()).toBe('删除成功')
  },
)
