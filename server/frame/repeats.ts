import { createHash } from 'node:crypto'
import type { SignInRecord } from '../../src/store/records/account'
import type { Database, Row } from './database'
import { isRecord, type RawInput } from './reader'
import { Refusal, refuse } from './refusal'
import { newToken } from './sign-in'

/** What a write was answered with, in case the reply is lost on its way. */
interface KeptReply extends Row {
  user_id: number
  /** The digest of the key that came with the write. */
  known_by: string
  /** The digest of what was sent: a password can't be guessed from it without the key. */
  content: string
  data: unknown
}

/** So many of each user's latest replies are kept; who hasn't signed in yet is user 0. */
const MOST_KEPT = 50

const digest = (text: string) => createHash('sha256').update(text).digest('hex')
const isSignIn = (data: unknown): data is SignInRecord => isRecord(data) && 'token' in data

/**
 * Runs a write that may arrive more than once: by its key the second is known, and answered like the first. With other
 * content it is refused, since what was saved is no longer what the user has before him.
 */
export function actOnce(
  db: Database,
  user_id: number,
  key: string | undefined,
  input: RawInput,
  act: () => unknown,
): unknown {
  if (!key) return act()
  const [known_by, content] = [digest(key), digest(key + JSON.stringify(input))]
  const replies = db.table<KeptReply>('kept_reply').indexed('user_id')
  const kept = replies.list({ user_id })
  const earlier = kept.find(reply => reply.known_by === known_by)
  if (earlier) {
    if (earlier.content !== content) throw refuse('上次提交的内容已保存，这次的修改没有保存，请返回查看')
    const { data } = earlier
    return isSignIn(data) ? { ...data, token: newToken(db, data.id, data.user.company_id) } : data
  }
  const data = act() ?? null
  if (data instanceof Refusal) return data
  for (const old of kept.slice(0, 1 - MOST_KEPT)) replies.remove(old.id)
  // A token is known to its owner only: a second try gets another.
  const withoutToken = isSignIn(data) ? { ...data, token: '' } : data
  replies.insert({ user_id, known_by, content, data: withoutToken })
  return data
}
