import { onScopeDispose, shallowReactive, watch } from 'vue'
import { writesEnded } from '@/platform/http'
import { onShow, usePage } from '@/platform/pages'
import type { Page } from '@/platform/pages/page'
import { askWhile, failureOf, type Ask } from './ask'
import { companySwitch } from './push-link'

export { unlessRefused, type Ask } from './ask'

/** Failed means that the network let us down, refused that the server said no: a lost network must not look like a deleted record. */
export type LoadState = 'loading' | 'ready' | 'empty' | 'failed' | 'refused'

/** What the server holds may have changed whenever a write has ended, and what counts as today at midnight. */
const serverState = () => `${writesEnded.value} ${new Date().toDateString()}`

/** What the pages that catch up have last read. */
const shownStates = new WeakMap<Page, string>()

/** Whether the page shows what the server holds after the last write. */
export const isCaughtUp = (page: Page | undefined) => !!page && shownStates.get(page) === serverState()

export type LastWish = ReturnType<typeof useLastWish>

/**
 * Lets only the last wish win. A reading answers "done" when it has come to its end, and nothing when a later
 * wish has taken its place.
 */
export function useLastWish() {
  const page = usePage()
  let last = 0
  let isGone = false
  /** Nothing until the first reading. */
  let stateRead: string | undefined
  let catchesUp = false
  onScopeDispose(() => (isGone = true))

  async function lastWish(
    read: (ask: Ask) => Promise<void>,
  ): Promise<'done' | 'failed' | 'refused' | undefined> {
    const wish = ++last
    const isWanted = () => wish === last && !isGone
    if (companySwitch()) await companySwitch()
    if (!isWanted()) return undefined
    const state = (stateRead = serverState())
    try {
      await read(askWhile(isWanted))
      if (catchesUp && page && isWanted()) shownStates.set(page, state)
      return 'done'
    } catch (error) {
      const failure = failureOf(error)
      if (!isWanted()) return undefined
      stateRead = failure
      return failure
    }
  }

  /**
   * Runs `load` when the page is in sight and the server may hold something else than was last read. What the page
   * reloads by itself comes first.
   */
  function catchUpWith(load: () => unknown): void {
    catchesUp = true
    function catchUp(): void {
      if (page?.onTop.value && !isGone && stateRead !== undefined && stateRead !== serverState()) load()
    }
    onShow(() => queueMicrotask(catchUp))
    watch(writesEnded, () => setTimeout(catchUp), { flush: 'sync' })
  }
  return Object.assign(lastWish, { catchUpWith })
}

export interface Loaded<T> {
  state: LoadState
  data: T | undefined
  /** Reads again; what is shown stays until the answer is there, and when it doesn't come. */
  load(): Promise<boolean>
  /** Reads something else: what was shown goes at once. */
  renew(): Promise<boolean>
  /**
   * Reads again after a save, or what the next letters of a search find: what was shown goes when the answer doesn't
   * come, so that nobody edits it or takes it for the present hits.
   */
  reload(): Promise<boolean>
  /**
   * For what the page shows for as long as it is open, called in its setup: loads whenever the page comes into sight,
   * and again when something was written since.
   */
  keepFresh(): void
}

/**
 * Data that a page reads from the server. `read` may make several calls, each through `ask`:
 *
 *   const company = useLoad(ask => ask('getComoanyDetail'))
 */
export function useLoad<T>(
  read: (ask: Ask) => Promise<T>,
  isEmpty: (data: T) => boolean = data => Array.isArray(data) && !data.length,
): Loaded<T> {
  const lastWish = useLastWish()
  async function load(goesOnFailure = false): Promise<boolean> {
    if (loaded.data === undefined) loaded.state = 'loading'
    const end = await lastWish(async ask => {
      const data = (await read(ask)) ?? undefined
      loaded.state = data === undefined || isEmpty(data) ? 'empty' : 'ready'
      loaded.data = data
    })
    if (end && end !== 'done') {
      // That there was nothing before doesn't tell that there is nothing now.
      if (goesOnFailure || loaded.state === 'empty') loaded.data = undefined
      if (loaded.data === undefined) loaded.state = end
    }
    return end === 'done'
  }
  const loaded: Loaded<T> = shallowReactive({
    state: 'loading',
    data: undefined,
    load: () => load(),
    renew() {
      loaded.state = 'loading'
      loaded.data = undefined
      return load()
    },
    reload: () => load(true),
    keepFresh() {
      onShow(() => void load())
      lastWish.catchUpWith(() => load(true))
    },
  })
  return loaded
}
