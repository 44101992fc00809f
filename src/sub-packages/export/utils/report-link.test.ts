/*
 * Compares the whole link that `reportLinks` gives for each area with an expected one. The client
 * rows show that the kind picks the path while the team flag picks `data_type`.
 */
import { expect, test } from 'vitest'
import { settings } from '@/settings'
import { reportLinks } from './report-link'

const period = '2026-05-01,2026-05-31'
const chosen = `department_id=5,9&time=${period}`

// The commas of lists and periods stay as they are, but `&` and `=` inside a value are escaped, so
// the last row's kind cannot add a second `time`.
test.each([
  ['client', { value: 1 }, false, `customer/mall/getExportList?${chosen}&data_type=1`],
  ['client', { value: 2 }, true, `contract/mall/getExportList?${chosen}&data_type=2`],
  ['clues', undefined, true, `clue/export/list?dept_ids=5,9&time_range=${period}`],
  ['approve', { value: 2 }, false, `approve/run/getExportList?${chosen}&type=2`],
  ['target', {}, true, `target/stat/getExportList?${chosen}&field=&type=&obj_id=`],
  [
    'target',
    { field: 'contract_money', type: 1, obj_id: 0 },
    true,
    `target/stat/getExportList?${chosen}&field=contract_money&type=1&obj_id=0`,
  ],
  ['approve', { value: '1&time=' }, false, `approve/run/getExportList?${chosen}&type=1%26time%3D`],
])('the report of %s with the kind %o', (from, keys, isTeam, link) => {
  // Without keys the kind stays undefined instead of becoming an object with an empty name.
  const report = { kind: keys && { name: '', ...keys }, departmentIds: '5,9', period, isTeam }
  expect(reportLinks.get(from)!(report)).toBe(`${settings.apiBaseUrl}/manage/${link}`)
})
