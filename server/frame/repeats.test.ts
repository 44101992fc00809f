/*
 * Checks `actOnce` against a database in memory. One helper plays a row of writes, each with a
 * key, a text and a user, and gathers both the answers and the notes that were saved. Comparing
 * the two shows whether a write ran again or was answered from the kept reply. The last tests call
 * `actOnce` directly, for a write that fails and for a reply that carries a token.
 */
import { expect, test } from 'vitest'
import { Database, type Row } from './database'
import { refuse } from './refusal'
import { actOnce } from './repeats'

interface Note extends Row {
  text: string
}

/** A server on which one write arrives after the other; each answers with the texts of the notes. */
function arriving(...writes: [key: string | undefined, text: string, user?: number][]) {
  const db = new Database(':memory:')
  const notes = db.table<Note>('note')
  const texts = () => notes.list().map(({ text }) => text)
  // The writes run one after the other on one database, so each finds the replies kept for those
  // before it. A refusal becomes text, which keeps `answers[i]` in step with `writes[i]`.
  const answers = writes.map(([key, text, user = 1]) => {
    try {
      return actOnce(db, user, key, { text }, () => {
        notes.insert({ text })
        return texts()
      })
    } catch (error) {
      return String(error)
    }
  })
  return { answers, saved: texts() }
}

type Write = [key: string | undefined, text: string, user?: number]

test.each<[string, Write, Write, string[]]>([
  ['the second try of an entry', ['a', 'x'], ['a', 'x'], ['x']],
  ['two like entries', ['a', 'x'], ['b', 'x'], ['x', 'x']],
  ['calls without a key', [undefined, 'x'], [undefined, 'x'], ['x', 'x']],
  ['the same key of another user', ['a', 'x'], ['a', 'y', 2], ['x', 'y']],
])('%s', (_, first, second, saved) => {
  const after = arriving(first, second)
  expect(after.saved).toEqual(saved)
  // One saved note means that the second write was not run, so it must repeat the first answer,
  // `['x']`. Had it run, its answer would be `['x', 'x']`.
  if (saved.length === 1) expect(after.answers[1]).toEqual(after.answers[0])
})

test('an entry that was changed after it had arrived is refused, and the first content still answered', () => {
  const { answers, saved } = arriving(['a', 'x'], ['a', 'y'], ['a', 'x'])
  expect(saved).toEqual(['x'])
  expect(answers.slice(1)).toEqual([expect.stringContaining('已保存'), ['x']])
})

test('a refused write may be tried again', () => {
  const db = new Database(':memory:')
  expect(() =>
    db.write(() =>
      actOnce(db, 1, 'a', {}, () => {
        // The throw leaves `actOnce` before it keeps a reply, so key `a` is still unknown and the
        // next call runs its own action.
        throw refuse('不行')
      }),
    ),
  ).toThrow('不行')
  expect(actOnce(db, 1, 'a', {}, () => 'now')).toBe('now')
})

test('a second try to sign in gets a token of its own, as none is kept', () => {
  const db = new Database(':memory:')
  const signIn = () => actOnce(db, 0, 'a', {}, () => ({ token: 'secret', id: 1, user: { company_id: 2 } }))
  expect(signIn()).toMatchObject({ token: 'secret' })
  expect(JSON.stringify(db.table('kept_reply').list())).not.toContain('secret')
  // The new token is 24 random bytes written as 48 hex digits, so it can't be the word `secret`.
  expect(signIn()).toMatchObject({ id: 1, token: expect.stringMatching(/^[0-9a-f]{48}$/) })
})
