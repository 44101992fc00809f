import { onScopeDispose, shallowReactive } from 'vue'
import { insist } from '@/utils/insist'
import { NetworkFailure, type ApiReply } from '@/utils/request'

/** Failed means that the network let us down, refused that the server said no: a lost network must not look like a deleted record. */
export type LoadState = 'loading' | 'ready' | 'empty' | 'failed' | 'refused'

/** Makes a call again as soon as its path is free, and fails unless it is answered with a success. */
export type Ask = <T>(call: () => Promise<T>) => Promise<NonNullable<T>>

/** The wish was overtaken by a later one, or its page has gone: its answer is of no use. */
class Outdated extends Error {}
/** The server refused; the user has been shown why. */
class Refused extends Error {}

const isReply = (answer: unknown): answer is ApiReply =>
  typeof answer === 'object' && answer !== null && 'code' in answer && 'msg' in answer

function refused(answer: unknown): boolean {
  // A name that two modules define answers with a list of replies.
  const reply = Array.isArray(answer) && isReply(answer[0]) ? answer[0] : answer
  return reply === undefined || reply === null || (isReply(reply) && reply.code !== 0)
}

const askWhile =
  (wanted: () => boolean): Ask =>
  async call => {
    const given = await insist(call, () => {
      if (!wanted()) throw new Outdated()
    })
    if (refused(given)) throw new Refused()
    return given!
  }

/**
 * Lets only the last wish win. A reading answers "done" when it has come to its end, and nothing when a later
 * wish has taken its place.
 */
export function useLastWish() {
  let last = 0
  onScopeDispose(() => last++)
  return async (read: (ask: Ask) => Promise<void>): Promise<'done' | 'failed' | 'refused' | undefined> => {
    const wish = ++last
    const wanted = () => wish === last
    try {
      await read(askWhile(wanted))
      return 'done'
    } catch (error) {
      if (error instanceof Outdated || !wanted()) return undefined
      if (error instanceof Refused) return 'refused'
      if (error instanceof NetworkFailure) return 'failed'
      throw error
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
}

/**
 * Data that a page reads from the server. `read` may make several calls, each through `ask`:
 *
 *   const company = useLoad(async ask => (await ask(() => dispatch('getComoanyDetail'))).data)
 */
export function useLoad<T>(
  read: (ask: Ask) => Promise<T>,
  isEmpty: (data: T) => boolean = data => Array.isArray(data) && !data.length,
): Loaded<T> {
  const lastWish = useLastWish()
  const loaded: Loaded<T> = shallowReactive({
    state: 'loading',
    data: undefined,
    async load() {
      if (loaded.data === undefined) loaded.state = 'loading'
      const end = await lastWish(async ask => {
        const data = await read(ask)
        loaded.data = data
        loaded.state = isEmpty(data) ? 'empty' : 'ready'
      })
      if (end && end !== 'done' && loaded.data === undefined) loaded.state = end
      return end === 'done'
    },
    renew() {
      loaded.state = 'loading'
      loaded.data = undefined
      return loaded.load()
    },
  })
  return loaded
}

/** Nothing when the server refuses: the user has been told, and the rest goes on. */
export async function ifGiven<T>(asked: Promise<T>): Promise<T | undefined> {
  try {
    return await asked
  } catch (error) {
    if (error instanceof Refused) return undefined
    throw error
  }
}
