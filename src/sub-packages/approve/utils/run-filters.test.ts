/*
 * Checks that one set of filters gives both the right query and the right label. `toEqual` skips
 * keys that are undefined, so filters that are off need no mention, while `userId` is an empty
 * list even then.
 */
import { expect, test } from 'vitest'
import { applicantsLabel, filterQuery, submittedLabel } from './run-filters'

const start = { year: '2025', month: '12', day: '30' }
const end = { year: '2026', month: '01', day: '05' }

test.each([
  [undefined, {}, undefined],
  [{ id: 1, name: '近7日' }, { days: 1 }, '近7日'],
  [{ start, end }, { createAt: '2025-12-30~2026-01-05' }, '12/30-01/05'],
])('the submission date %j is asked for as %j', (submitted, query, label) => {
  expect(filterQuery({ submitted })).toEqual({ userId: [], ...query })
  expect(submittedLabel({ submitted })).toBe(label)
})

// Several applicants shrink to the first name and the total, the first one included: three people
// read 李二等3人.
test.each([
  [[], undefined],
  [['李二'], '李二'],
  [['李二', '赵三', '钱四'], '李二等3人'],
])('the applicants %j are called %s', (names, label) => {
  expect(applicantsLabel({ applicants: names.map((name, id) => ({ id, name })) })).toBe(label)
})
