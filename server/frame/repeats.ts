import type { SignInRecord } from '../../src/store/records/account'
import type { Database, Row } from './database'
import { isRecord } from './reader'
import { Refusal, refuse } from './refusal'
import { newToken } from './sign-in'

/** What a write was answered with, in case the reply is lost on its way. */
interface KeptReply extends Row {
  user_id: number
  key: string
  version: number
  data: unknown
}

/** So many of each user's latest replies are kept; who hasn't signed in yet is user 0. */
const MOST_KEPT = 50

const isSignIn = (data: unknown): data is SignInRecord => isRecord(data) && 'token' in data

/**
 * Runs a write that may arrive more than once. Its header says "key version", with "once" after it for what can't be
 * done again with other content. The same version is answered as it was before, and an older one, which comes late,
 * with what has taken its place.
 */
export function actOnce(
  db: Database,
  user_id: number,
  header: string | undefined,
  act: () => unknown,
): unknown {
  const [key, version, once] = (header ?? '').split(' ')
  if (!key) return act()
  const replies = db.table<KeptReply>('kept_reply').indexed('user_id')
  const kept = replies.list({ user_id })
  const earlier = kept.find(reply => reply.key === key)
  if (earlier && earlier.version >= Number(version)) {
    const { data } = earlier
    return isSignIn(data) ? { ...data, token: newToken(db, data.id, data.user.company_id) } : data
  }
  if (earlier && once) throw refuse('上次提交的内容已保存，这次的修改没有保存，请返回查看')
  const data = act() ?? null
  if (data instanceof Refusal) return data
  for (const old of [...kept.slice(0, 1 - MOST_KEPT), ...(earlier ? [earlier] : [])]) replies.remove(old.id)
  // A token is known to its owner only: a second try gets another.
  const withoutToken = isSignIn(data) ? { ...data, token: '' } : data
  replies.insert({ user_id, key, version: Number(version), data: withoutToken })
  return data
}
