/*
 * Checks that hand-over records are grouped by month and day and turned into timeline entries.
 */
import { expect, test } from 'vitest'
import { formatList } from './inherit-records'

const record = (id: number, created_at: string, type_name = '线索分配') => ({
  id,
  created_at,
  operator_user_name: '王一',
  type_name,
  description: '将3条线索分配给',
  assignee_user_name: '李二',
})

// Records 1 and 4 share a day although their years differ, because the year takes no part in the
// grouping.
test('hand-overs stand by month and day, as they first occur', () => {
  const days = formatList([
    record(1, '2026-03-02 09:00:00'),
    record(2, '2026-02-11 09:00:00', '#线索#分配'),
    record(3, '2026-03-01 09:00:00'),
    record(4, '2025-03-02 09:00:00'),
  ])
  expect(days.map(day => [day.createdMonth, day.createdDay, day.list.map(({ id }) => id)])).toEqual([
    ['03', '02', [1, 4]],
    ['03', '01', [3]],
    ['02', '11', [2]],
  ])
  // Only the first # is removed, so the second one stays in the tag.
  expect(days[2]!.list[0]).toMatchObject({ tag_name: '线索#分配', content: '将3条线索分配给李二' })
})
