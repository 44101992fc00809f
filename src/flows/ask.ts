import { hideLoading, showLoading } from '@/platform/feedback'
import { dispatch, type ActionName, type ActionPayload, type ActionResult } from '@/store'
import { NetworkFailure, type ApiReply } from '@/utils/request'
import { retryWhenFree } from '@/utils/retry-when-free'
import { SignedInElsewhere } from '@/utils/sign-in-token'

/** The data of a reply; of the first one where two modules define the action; else what the action answers. */
type DataOf<Answer> = Answer extends null | undefined
  ? never
  : Answer extends ApiReply<infer Data>
    ? Data
    : Answer extends (ApiReply<infer Data> | null | undefined)[]
      ? Data
      : Answer

/**
 * Runs an action, again as soon as its path is free, and answers with the reply's data. It fails unless the server
 * answers with a success. A function stands in for the name where the call is more than one action.
 */
export interface Ask {
  <N extends ActionName>(name: N, ...payload: ActionPayload<N>): Promise<DataOf<Awaited<ActionResult<N>>>>
  <Answer>(call: () => Promise<Answer>): Promise<DataOf<Answer>>
}

/** The wish was overtaken by a later one, or its page has gone: its answer is of no use. */
class Outdated extends Error {}
/** The server refused; the user has been shown why. */
class Refused extends Error {}

const isReply = (answer: unknown): answer is ApiReply =>
  typeof answer === 'object' && answer !== null && 'code' in answer && 'msg' in answer

function dataOf(answer: unknown): unknown {
  const reply = Array.isArray(answer) && isReply(answer[0]) ? answer[0] : answer
  if (reply === undefined || reply === null) throw new Refused()
  if (!isReply(reply)) return reply
  if (reply.code !== 0) throw new Refused()
  return reply.data
}

const dispatchByName = dispatch as (name: string, payload: unknown) => Promise<unknown>

export const askWhile = (isWanted: () => boolean) =>
  (async (action: string | (() => Promise<unknown>), payload?: unknown) => {
    const call = typeof action === 'string' ? () => dispatchByName(action, payload) : action
    const answer = await retryWhenFree(call, () => {
      if (!isWanted()) throw new Outdated()
    })
    return dataOf(answer)
  }) as Ask

const askInAnyCase = askWhile(() => true) as (...call: unknown[]) => Promise<unknown>

/** For what belongs to a save: the user sees that it runs, and it goes on when he has left the page. */
export const askToTheEnd = ((...call: unknown[]) => {
  showLoading()
  return askInAnyCase(...call).finally(hideLoading)
}) as Ask

/** Why asking came to nothing. An error of the app's own is reported, and is a failure to the user. */
export function failureOf(error: unknown): 'failed' | 'refused' {
  if (error instanceof Refused) return 'refused'
  const isExpected = [NetworkFailure, SignedInElsewhere, Outdated].some(kind => error instanceof kind)
  if (!isExpected) reportError(error)
  return 'failed'
}

/** Nothing when the server refuses: the user has been told, and the rest goes on. */
export async function unlessRefused<T>(asked: Promise<T>): Promise<T | undefined> {
  try {
    return await asked
  } catch (error) {
    if (error instanceof Refused) return undefined
    throw error
  }
}
