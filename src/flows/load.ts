import { onScopeDispose, shallowReactive, watch } from 'vue'
import { writesEnded } from '@/platform/http'
import { onShow, usePage } from '@/platform/pages'
import { newEntry, type Entry } from '@/utils/entry'
import { askWhile, failureOf, type Ask } from './ask'
import { companySwitch, isShutOut } from './push-link'

export { unlessRefused, type Ask } from './ask'

/** Failed means that the network let us down, refused that the server said no: a lost network must not look like a deleted record. */
export type LoadState = 'loading' | 'ready' | 'empty' | 'failed' | 'refused'

/** What the server holds may have changed whenever a write has ended, and what counts as today at midnight. */
const serverState = () => `${writesEnded.value} ${new Date().toDateString()}`

/**
 * Lets only the last wish win. A reading answers "done" when it has come to its end, and nothing when a later
 * wish has taken its place.
 */
export function useLastWish() {
  const page = usePage()
  let last = 0
  let isGone = false
  /** The state that was last asked for, and the one that is shown: nothing before the first reading. */
  let stateAsked: string | undefined
  let stateShown: string | undefined
  const entry = newEntry()
  let entryDay = ''
  onScopeDispose(() => (isGone = true))

  async function lastWish(
    read: (ask: Ask) => Promise<void>,
  ): Promise<'done' | 'failed' | 'refused' | undefined> {
    const wish = ++last
    const isWanted = () => wish === last && !isGone
    const entering = companySwitch(page)
    const failure = entering && (await entering)
    if (!isWanted()) return undefined
    if (failure) return (stateAsked = failure)
    const state = (stateAsked = serverState())
    try {
      await read(askWhile(isWanted))
      stateShown = state
      if (entry.mayBeSaved && state === serverState()) Object.assign(entry, newEntry())
      return 'done'
    } catch (error) {
      const failure = failureOf(error)
      if (!isWanted()) return undefined
      stateAsked = failure
      return failure
    }
  }

  /**
   * For what is done to the data that is shown: when that was read again, or on another day, the user means something
   * new.
   */
  function presentEntry(): Entry {
    const day = new Date().toDateString()
    if (day !== entryDay) Object.assign(entry, newEntry())
    entryDay = day
    return entry
  }

  const isBehind = (state: string | undefined) => state !== undefined && state !== serverState()

  /**
   * Runs `load` when the page is in sight and the server may hold something else than was last read. What the page
   * reloads by itself comes first.
   */
  function catchUpWith(load: () => unknown): void {
    function catchUp(): void {
      if (page?.onTop.value && !isGone && isBehind(stateAsked)) load()
    }
    onShow(() => queueMicrotask(catchUp))
    // A lost switch of the company is a write too: the load that it fails would try it again, and so on.
    watch(writesEnded, () => setTimeout(() => isShutOut(page) || catchUp()), { flush: 'sync' })
  }
  return Object.assign(lastWish, { presentEntry, catchUpWith, isOutdated: () => isBehind(stateShown) })
}

export interface Loaded<T> {
  state: LoadState
  data: T | undefined
  /**
   * What came last, also after a lost network has taken `data` away: what the user types into belongs to it, and so
   * outlasts that.
   */
  lastRead: T | undefined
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
  /** For calls that would do the same thing to it twice. It ends when the data has been read again, and with the day. */
  readonly entry: Entry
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
  let latest: ReturnType<typeof lastWish>
  async function load(goesOnFailure = false): Promise<boolean> {
    if (loaded.data === undefined) loaded.state = 'loading'
    let awaited = (latest = lastWish(async ask => {
      const data = (await read(ask)) ?? undefined
      loaded.state = data === undefined || isEmpty(data) ? 'empty' : 'ready'
      loaded.data = loaded.lastRead = data
    }))
    const end = await awaited
    // Who waits for the data waits for the load that has overtaken this one.
    while (!end && awaited !== latest) await (awaited = latest)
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
    lastRead: undefined,
    load: () => load(),
    renew() {
      loaded.state = 'loading'
      loaded.data = loaded.lastRead = undefined
      return load()
    },
    reload: () => load(true),
    keepFresh() {
      // What was shown before a write would mislead.
      const loadAgain = () => void load(lastWish.isOutdated())
      onShow(loadAgain)
      lastWish.catchUpWith(loadAgain)
    },
    get entry() {
      return lastWish.presentEntry()
    },
  })
  return loaded
}
