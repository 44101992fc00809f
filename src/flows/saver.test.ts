/*
 * Drives `useSaver` against a small server made of `held` and `sent`. Every send waits until the
 * test accepts it, refuses it or loses its reply, which makes it possible to change the value
 * while a save is running.
 */
import { beforeEach, expect, test } from 'vitest'
import { NetworkFailure } from '@/utils/request'
import { useSaver, type Saver } from './saver'
import { closeTestPage, openTestPage, settled } from './test-page'

let saver: Saver<string>
let sent: { value: string; answer(code: number): Promise<void>; loseReply(): Promise<void> }[]

beforeEach(() => {
  sent = []
  let held = 'a'
  const send = (value: string) =>
    new Promise((resolve, reject) =>
      sent.push({
        value,
        answer(code) {
          if (code === 0) held = value
          resolve({ code, msg: '', data: null })
          return settled()
        },
        // The server has taken the value although the sender sees a failure.
        loseReply: () => ((held = value), reject(new NetworkFailure()), settled()),
      }),
    )
  ;[saver] = openTestPage(() => useSaver({ read: async () => held, send }))
})

test('nothing is saved before the load', async () => {
  expect(await saver.change('b')).toBe(false)
  expect(sent).toEqual([])
})

test('of the changes made during a save the latest is sent, also when the page has been left', async () => {
  await saver.load()
  for (const value of ['b', 'c', 'a']) void saver.change(value)
  closeTestPage()
  await sent[0]!.answer(0)
  await sent[1]!.answer(0)
  // While "b" is under way the value becomes "c" and then "a", so "c" is skipped. "a" equals the
  // loaded value but must still be sent, because "b" has replaced it by then.
  expect(sent.map(({ value }) => value)).toEqual(['b', 'a'])
})

test.each([
  ['is refused', () => sent[1]!.answer(5), 'b'],
  ['got no reply', () => sent[1]!.loseReply(), 'c'],
])('after a change that %s the server decides what is shown', async (_, end, shown) => {
  await saver.load()
  void saver.change('b')
  const isTaken = saver.change('c')
  await sent[0]!.answer(0)
  expect(saver.value).toBe('c')
  await end()
  // A refusal puts back "b", the last value taken. After a lost reply the saver loads again and
  // finds "c", yet the change still answers false.
  expect([saver.value, await isTaken]).toEqual([shown, false])
})

test('a reload does not undo what was changed while it ran', async () => {
  await saver.load()
  const reload = saver.load()
  void saver.change('b')
  await reload
  expect(saver.value).toBe('b')
})
