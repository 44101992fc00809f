import { expect, test } from 'vitest'
import { Database, type Row } from './database'
import { refuse } from './refusal'
import { actOnce } from './repeats'

interface Note extends Row {
  text: string
}

/** A server on which one write arrives after the other; each answers with the texts of the notes. */
function arriving(...writes: [header: string | undefined, text: string, user?: number][]) {
  const db = new Database(':memory:')
  const notes = db.table<Note>('note')
  const texts = () => notes.list().map(({ text }) => text)
  const answers = writes.map(([header, text, user = 1]) => {
    try {
      return actOnce(db, user, header, () => {
        notes.insert({ text })
        return texts()
      })
    } catch (error) {
      return String(error)
    }
  })
  return { answers, saved: texts() }
}

test.each<[string, Parameters<typeof arriving>, string[]]>([
  [
    'the second try of an entry',
    [
      ['a 1 once', 'x'],
      ['a 1 once', 'x'],
    ],
    ['x'],
  ],
  [
    'two like entries',
    [
      ['a 1 once', 'x'],
      ['b 1 once', 'x'],
    ],
    ['x', 'x'],
  ],
  [
    'calls without a key',
    [
      [undefined, 'x'],
      [undefined, 'x'],
    ],
    ['x', 'x'],
  ],
  [
    'the same key of another user',
    [
      ['a 1 once', 'x'],
      ['a 1 once', 'y', 2],
    ],
    ['x', 'y'],
  ],
  [
    'an edit that went on',
    [
      ['a 1', 'x'],
      ['a 2', 'y'],
    ],
    ['x', 'y'],
  ],
  [
    'a first edit that comes last',
    [
      ['a 2', 'y'],
      ['a 1', 'x'],
    ],
    ['y'],
  ],
  [
    'a first entry that comes last',
    [
      ['a 2 once', 'y'],
      ['a 1 once', 'x'],
    ],
    ['y'],
  ],
])('%s', (_, writes, saved) => {
  const after = arriving(...writes)
  expect(after.saved).toEqual(saved)
  if (saved.length === 1) expect(after.answers[1]).toEqual(after.answers[0])
})

test('an entry that was changed after it had arrived is refused, also the next time', () => {
  const { answers, saved } = arriving(['a 1 once', 'x'], ['a 2 once', 'y'], ['a 2 once', 'y'])
  expect(saved).toEqual(['x'])
  expect(answers.slice(1)).toEqual([expect.stringContaining('已保存'), expect.stringContaining('已保存')])
})

test('a refused write may be tried again', () => {
  const db = new Database(':memory:')
  expect(() =>
    db.write(() =>
      actOnce(db, 1, 'a 1 once', () => {
        throw refuse('不行')
      }),
    ),
  ).toThrow('不行')
  expect(actOnce(db, 1, 'a 1 once', () => 'now')).toBe('now')
})

test('a second try to sign in gets a token of its own, as none is kept', () => {
  const db = new Database(':memory:')
  const signIn = () => actOnce(db, 0, 'a 1', () => ({ token: 'secret', id: 1, user: { company_id: 2 } }))
  expect(signIn()).toMatchObject({ token: 'secret' })
  expect(JSON.stringify(db.table('kept_reply').list())).not.toContain('secret')
  expect(signIn()).toMatchObject({ id: 1, token: expect.stringMatching(/^[0-9a-f]{48}$/) })
})
