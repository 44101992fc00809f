/*
 * Checks how a lead's follow-up stages and its decoration choice become a titled row of steps. The
 * stage cases vary where the record of creator and time sits in the list, then compare the title,
 * the reached count and the ids that may still be tapped. The clock is fixed because the notes
 * depend on the current year.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { decorationProgress, stageProgress } from './clue-stages'

// Months count from 0, so this is 1 June 2026: dates of 2026 lose their year in the notes, those
// of 2025 keep it.
beforeEach(() => void vi.setSystemTime(new Date(2026, 5, 1)))
afterEach(() => void vi.useRealTimers())

const done = { creator: '李二', created_at: '2026-05-09 14:30:00' }
const stages = (first = {}, last = {}) => [
  { id: 61, name: '初次沟通', ...first },
  { id: 62, name: '转客户' },
  { id: 63, name: '到店', ...last },
]

test.each([
  ['nothing reached', 2, stages(), '跟进阶段', 0, [61, 63, 99999]],
  ['the first reached', 2, stages(done), '跟进阶段：初次沟通', 1, [63, 99999]],
  ['one skipped', 2, stages({}, done), '跟进阶段：到店', 2, [99999]],
  ['in the pool', 1, stages(done), '跟进阶段：初次沟通', 1, []],
  ['converted', 3, stages(done), '跟进阶段', 3, []],
])('stages: %s', (_, status, follow_stage_list, title, reached, tappable) => {
  const progress = stageProgress({ status, follow_stage_list }, false)
  expect(progress).toMatchObject({ title, reached })
  // The conversion comes last here although the list has it in the middle.
  expect(progress.steps.map(({ name }) => name)).toEqual(['初次沟通', '到店', '转客户'])
  expect(progress.steps.filter(step => step.isTappable).map(({ id }) => id)).toEqual(tappable)
})

test.each([
  ['2026-05-09 14:30:00', false, ['05.09', '李二']],
  ['2025-12-31 08:05:00', true, ['2025.12.31', '08:05', '李二']],
])('a stage reached at %s', (created_at, showsTime, notes) => {
  const follow_stage_list = stages({ ...done, created_at })
  expect(stageProgress({ status: 2, follow_stage_list }, showsTime).steps[0]!.notes).toEqual(notes)
})

test.each([
  [72, '装修进度：水电', 2],
  [0, '装修进度', 0],
])('decoration %i', (decorate_cdt_id, title, reached) => {
  const decorate_cdt_list = [
    { id: 71, name: '毛坯' },
    { id: 72, name: '水电' },
  ]
  expect(decorationProgress({ status: 2, decorate_cdt_id, decorate_cdt_list })).toMatchObject({
    title,
    reached,
  })
})
