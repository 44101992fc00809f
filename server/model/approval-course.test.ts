/*
 * Checks how a run moves, on plain objects and with no database. Each row of the table builds a
 * run from steps and settings, lets the first awaited person agree until nobody is awaited, and
 * compares who was asked in each round with the expected lists. A separate test covers refusal,
 * which ends a run early.
 */
import { expect, test } from 'vitest'
import { RunStatus, SigningRule } from '../../src/utils/approval-codes'
import { advance, awaitedIds, decide, sentCopies, type Moment } from './approval-course'
import { AskAgain, type Run, type Step } from './approvals'

const LEFT = 99
const STAND_IN = 50
const OWNER = 60
const moment: Moment = { at: '2026-05-06 10:00:00', isStaff: id => id !== LEFT, owner_id: OWNER }

const signing =
  (rule: SigningRule, skippable = false) =>
  (...ids: number[]): Step => ({
    type: 'signing',
    rule,
    skippable,
    signers: ids.map(user_id => ({ user_id })),
  })
const any = signing(SigningRule.anyOne)
const all = signing(SigningRule.all)
const inTurn = signing(SigningRule.inTurn)
const skippable = signing(SigningRule.anyOne, true)
const copy = (user_id: number): Step => ({ type: 'copy', recipients: [{ user_id, read: false }] })

function start(steps: Step[], settings: Partial<Run> = {}): Run {
  const run = {
    steps,
    position: 0,
    status: RunStatus.waiting,
    ask_again: AskAgain.always,
    stand_in_id: 0,
    ...settings,
  } as Run
  advance(run, moment)
  return run
}

const sign = (run: Run, user_id: number, agreed = true) =>
  decide(run, user_id, { agreed, opinion: '', files: [] }, moment)

const never = { ask_again: AskAgain.never }
const unlessConsecutive = { ask_again: AskAgain.unlessConsecutive }
const standIn = { stand_in_id: STAND_IN }

// Of those who are asked, the first agrees.
test.each<[string, Step[], Partial<Run>, asked: number[][]]>([
  ['one of several is enough', [any(1, 2), any(3)], {}, [[1, 2], [3]]],
  ['all must agree', [all(1, 2)], {}, [[1, 2], [2]]],
  ['one after the other', [inTurn(2, 1)], {}, [[2], [1]]],
  ['asked at every step', [any(1), any(1)], {}, [[1], [1]]],
  ['asked only once', [any(1), any(2), any(1)], never, [[1], [2]]],
  ['his earlier agreement is no agreement of the others', [any(1), all(1, 2)], never, [[1], [2]]],
  ['who was asked but did not decide is asked again', [any(1, 2), any(2)], never, [[1, 2], [2]]],
  ['spared when his turn comes', [any(1), inTurn(2, 1, 3)], never, [[1], [2], [3]]],
  [
    'spared right after his agreement only',
    [any(1), copy(9), any(1), any(2), any(1)],
    unlessConsecutive,
    [[1], [2], [1]],
  ],
  ['no steps', [], {}, []],
  ['no signer and no stand-in', [any(), any(1)], {}, [[1]]],
  ['no signer', [any()], standIn, [[STAND_IN]]],
  ['no signer at a step that may be skipped', [skippable()], standIn, []],
  ['the only signer has left', [any(LEFT)], standIn, [[STAND_IN]]],
  ['one of those who must agree has left', [all(LEFT, 1)], standIn, [[1]]],
  ['the stand-in has left', [any()], { stand_in_id: LEFT }, [[OWNER]]],
])('%s', (_, steps, settings, expected) => {
  const run = start(steps, settings)
  const asked: number[][] = []
  // One signature may move the run over several steps. With any(1), any(2), any(1) and `never`,
  // 2's signature also settles the third step by 1's earlier one, so the loop ends after [1] and
  // [2].
  for (let ids = awaitedIds(run); ids.length; ids = awaitedIds(run)) {
    expect(run.status).toBe(asked.length ? RunStatus.inProgress : RunStatus.waiting)
    asked.push(ids)
    sign(run, ids[0]!)
  }
  expect(asked).toEqual(expected)
  expect(run.status).toBe(RunStatus.passed)
})

test('one refusal ends the run, and later copies stay unsent', () => {
  const run = start([copy(8), any(1, 2), copy(9)])
  // The position stays at index 1, the refused step, and sentCopies looks only before it: 8 has
  // his copy and 9 hasn't.
  sign(run, 2, false)
  expect(run.status).toBe(RunStatus.refused)
  expect(awaitedIds(run)).toEqual([])
  expect(sentCopies(run).map(({ user_id }) => user_id)).toEqual([8])
})
