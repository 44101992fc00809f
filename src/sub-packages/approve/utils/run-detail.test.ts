/*
 * Covers two decisions about a run: how a field of the application is shown, and what its
 * applicant can still do. Both depend on the kind of run, so rows differ in kind as well as in
 * type or status.
 */
import { expect, test } from 'vitest'
import type { ApprovalField } from '@/store/records/approvals'
import { ApprovalKind } from '@/utils/approval-codes'
import { applicantAction, shownField } from './run-detail'

const { contract, collection, claim } = ApprovalKind

// Only amount fields turn an empty value into 0.00; another text stays empty. A type 3 field
// yields its files under certain names or in a claim, so 其他文件 in a contract gives an empty list.
test.each<[string, number, ApprovalField['value'], number, string | string[]]>([
  ['合同金额', 1, [{ value: '1234567.5' }], contract, '1,234,567.50'],
  ['定金/首笔回款', 1, [], contract, '0.00'],
  ['合同编号', 1, [{ value: '20260001' }, { value: '2' }], contract, '20260001'],
  ['备注', 1, [], collection, ''],
  ['现场', 2, ['/a.png', { src: '/b.png' }], contract, ['/a.png', '/b.png']],
  ['合同附件', 3, [{ value: '/a.pdf' }], contract, ['/a.pdf']],
  ['其他文件', 3, [{ value: '/a.pdf' }], contract, []],
  ['附件', 3, ['/a.png'], claim, ['/a.png']],
])('the field %s of type %i', (name, type, value, kind, shown) => {
  expect(shownField({ name, type, value }, kind)).toEqual(shown)
})

test.each([
  [contract, 1, 'follow'],
  [claim, 2, 'follow'],
  [claim, 3, undefined],
  [claim, 4, 'edit'],
  [collection, 4, undefined],
  [claim, 5, undefined],
])('the applicant of a run of kind %i and status %i can %s', (kind, status, action) => {
  expect(applicantAction(kind, status)).toBe(action)
})
