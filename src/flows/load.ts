import { onScopeDispose, shallowReactive } from 'vue'
import { askWhile, failureOf, type Ask } from './ask'
import { companySwitch } from './push-link'

export { unlessRefused, type Ask } from './ask'

/** Failed means that the network let us down, refused that the server said no: a lost network must not look like a deleted record. */
export type LoadState = 'loading' | 'ready' | 'empty' | 'failed' | 'refused'

/**
 * Lets only the last wish win. A reading answers "done" when it has come to its end, and nothing when a later
 * wish has taken its place.
 */
export function useLastWish() {
  let last = 0
  let isGone = false
  onScopeDispose(() => (isGone = true))
  return async (read: (ask: Ask) => Promise<void>): Promise<'done' | 'failed' | 'refused' | undefined> => {
    const wish = ++last
    const isWanted = () => wish === last && !isGone
    if (companySwitch()) await companySwitch()
    if (!isWanted()) return undefined
    try {
      await read(askWhile(isWanted))
      return 'done'
    } catch (error) {
      const failure = failureOf(error)
      return isWanted() ? failure : undefined
    }
  }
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
  })
  return loaded
}
