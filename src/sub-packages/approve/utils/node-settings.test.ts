/*
 * Checks that what an approver or copy node holds survives the way through its settings page. Each
 * approver case reads a stored node with `approverSettings`, lays the user's edits over the result
 * and compares what `approverChanges` would write back. The copy cases go through `copyChanges`
 * alone, which takes the stored node and the new recipients together.
 */
import { expect, test } from 'vitest'
import {
  approverChanges,
  approverSettings,
  copyChanges,
  startSettings,
  type ApproverSettings,
  type NodeChanges,
} from './node-settings'
import { newApproverNode, newCopyNode } from './process-nodes'

const li = { id: 5, name: '李二', department_ids: [5] }
const qian = { id: 16, name: '钱四', department_ids: [5, 9] }
const onlyLi = { user_ids: [5], user_name: { 5: '李二' }, department_ids: ['5'] }
/**
 * Departments are written as one flat list of strings: 5 from the first member, then 5 and 9 from
 * the second, so three entries stand for two people.
 */
const both = { user_ids: [5, 16], user_name: { 5: '李二', 16: '钱四' }, department_ids: ['5', '5', '9'] }
const anyone: NodeChanges = { user_ids: 0, user_name: {}, department_ids: 0 }

// Each row holds a title, the stored fields, the edits and the fields written. In the row of heads
// in turn, fresh settings put `order` and `level` back to 1, yet 2 and 4 are written, because that
// kind takes `endOrder` and `endLevel`.
test.each<[string, NodeChanges, Partial<ApproverSettings>, NodeChanges]>([
  [
    'one member has no rule',
    {},
    { members: [li], signingRule: 2 },
    { process_type: 1, ...onlyLi, approval_type: 0 },
  ],
  [
    'a second member brings the rule that one is enough',
    { process_type: 1, ...onlyLi, approval_type: 0 },
    { members: [li, qian] },
    { process_type: 1, ...both, approval_type: 1 },
  ],
  [
    'one head',
    {},
    { kind: 2, order: 2, level: 3, endLevel: 9, withoutHead: 2, signingRule: 2 },
    { process_type: 2, approval_order: 2, department_layers: 3, responsible_exist: 2, approval_type: 2 },
  ],
  [
    'heads in turn keep their end over a change of the kind',
    { process_type: 2, approval_order: 2, department_layers: 4 },
    startSettings(3, { endOrder: 2, endLevel: 4 }),
    { process_type: 3, approval_order: 2, department_layers: 4 },
  ],
  [
    'the choice among members names the new ones',
    { process_type: 4, ...onlyLi, optional: 2, approval_type: 3 },
    { members: [li, qian] },
    { process_type: 4, ...both, optional: 2, approval_type: 3 },
  ],
  [
    'the choice among all names nobody',
    { process_type: 4, ...onlyLi, user_ids: ['0'] },
    {},
    { process_type: 4, ...anyone, optional: 1, approval_type: 1 },
  ],
])('%s', (_, stored, edits, written) => {
  const settings = approverSettings({ ...newApproverNode(), ...stored })
  // `toEqual` also fails on a surplus field with a value, so a kind that wrote another kind's
  // fields would be caught.
  expect(approverChanges({ ...settings, ...edits })).toEqual(written)
})

test('each member of a stored node keeps his own department', () => {
  // Whole-number keys of `user_name` come in ascending order, 5 before 16, while `user_ids` has 16
  // first. The department must therefore be found by the id's position: 5 stands at index 1 and
  // gets '5', 16 at index 0 and gets '9'.
  const node = {
    ...newApproverNode(),
    ...both,
    process_type: 1,
    user_ids: [16, 5],
    department_ids: ['9', '5'],
  }
  expect(approverSettings(node).members).toEqual([li, { ...qian, department_ids: [9] }])
})

// The empty strings of a new copy node count as unset and become 0, 2 and 1; values already chosen
// stay.
test.each<[NodeChanges, NodeChanges]>([
  [{}, { msg_layers: 0, choice_msg: 2, applicant_msg: 1 }],
  [{ choice_msg: 1 }, { msg_layers: 0, choice_msg: 1, applicant_msg: 1 }],
  [
    { msg_layers: [2], applicant_msg: 2 },
    { msg_layers: [2], choice_msg: 2, applicant_msg: 2 },
  ],
])('the copy node %j is saved with %j', (stored, kept) => {
  expect(copyChanges({ ...newCopyNode(), ...stored }, [li])).toEqual({
    user_ids: [5],
    user_name: { 5: '李二' },
    ...kept,
  })
})
