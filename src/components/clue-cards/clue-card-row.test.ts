/*
 * Checks what a lead's card offers and tells in each place, and when a lead counts as urgent. The
 * cases change single fields of one followed lead that has a phone and a WeChat id, so each row of
 * a table shows just what makes the difference.
 */
import { expect, test } from 'vitest'
import type { ClueRecord } from '@/store/records/clues'
import { formatDate } from '@/utils/dates'
import { clueCardRow, isUrgent } from './clue-card-row'

const clue = (fields: Partial<ClueRecord>) =>
  ({ status: 2, phone: '139', wechat: 'wx', updated_at: '2020-03-04 05:06:07', ...fields }) as ClueRecord

// Status 2 is a followed lead, 1 a pooled one, and list type 5 offers nothing whatever the status.
// Spaces count as a missing phone or WeChat id. A missing phone turns the call off in the list but
// not in a source, and a missing WeChat id matters only in the search.
test.each([
  ['list', 1, {}, ['call', 'follow']],
  ['list', 1, { phone: '  ', wechat: '' }, ['call off', 'follow']],
  ['list', 2, { can_edit: 0 }, ['call']],
  ['list', 3, { status: 1 }, ['assign', 'grab']],
  ['list', 1, { status: 3 }, []],
  ['list', 5, {}, []],
  ['list', 5, { status: 1 }, []],
  ['search', undefined, { wechat: ' ' }, ['call', 'follow off']],
  ['search', 3, { status: 1 }, []],
  ['source', 8, { phone: '' }, ['call', 'follow']],
  ['source', 8, { status: 1 }, ['assign', 'grab']],
  ['source', 8, { status: 1, can_grab: 0 }, []],
] as const)('in the %s of list type %s a lead with %j offers %j', (place, listType, fields, offered) => {
  const { actions } = clueCardRow(clue(fields), place, listType)
  expect(actions.map(({ action, disabled }) => (disabled ? `${action} off` : action))).toEqual(offered)
})

test.each([
  ['list', 1, 2, true],
  ['list', 1, 3, true],
  ['list', 1, 4, false],
  ['list', 2, 2, false],
  ['search', 1, 2, false],
] as const)('in the %s of list type %i, status %i can be pinned: %s', (place, listType, status, can) => {
  expect(!!clueCardRow(clue({ status }), place, listType).isMoreShow).toBe(can)
})

test('only the list tells the follower, the repeats and the recycle time', () => {
  const full = clue({
    lfs_username: '赵三',
    repeat_add_num: 1,
    recycle_time: '2030-01-02 03:04:05',
    last_follow_msg: '#到店 3#楼',
  })
  // No list type is passed, so these fields depend on the place alone. Just the first # goes: "#到店
  // 3#楼" becomes "到店 3#楼", while the search keeps the text whole.
  const told = (['list', 'source', 'search'] as const)
    .map(place => clueCardRow(full, place))
    .map(row => [row.lfs_username, row.repeat_add_num, row.recycleTime, row.lastFollowMsg])
  expect(told).toEqual([
    ['赵三', 1, '2030-01-02 03:04', '到店 3#楼'],
    [undefined, undefined, undefined, '到店 3#楼'],
    [undefined, undefined, undefined, '#到店 3#楼'],
  ])
})

test.each([
  [5, 2, true],
  [72, 2, false],
  [-2, 2, false],
  [5, 3, false],
])('recycled in %i hours, a lead of status %i is urgent: %s', (hours, status, urgent) => {
  // The time is counted from the real clock, so the cases hold on whatever day they run.
  expect(isUrgent(clue({ status, recycle_time: formatDate(Date.now() + hours * 3600_000) }))).toBe(urgent)
})
