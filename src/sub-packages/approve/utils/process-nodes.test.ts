/*
 * Pins down the Chinese texts that describe a node of an approval process. Approver nodes go
 * through `approverText`, which picks a sentence by `process_type`; copy nodes go through
 * `userText` and `copyNotes`, which keep named receivers apart from extra notes.
 */
import { expect, test } from 'vitest'
import type { ApprovalProcessNode } from '@/store/records/approvals'
import { approverText, copyNotes, newApproverNode, newCopyNode, userText } from './process-nodes'

// Names come out by ascending id, so 5 precedes 16 although it is written second. An approver node
// ignores `msg_layers`, and a head's text ignores `user_name`. An `approval_type` of 0 adds no
// term, so the last row ends after 单选.
test.each<[Partial<ApprovalProcessNode>, string]>([
  [{}, ''],
  [{ process_type: 1, user_name: { 16: '钱四', 5: '李二' }, msg_layers: [1] }, '指定成员：李二、钱四'],
  [{ process_type: 1 }, '指定成员：不限范围'],
  [{ process_type: 2, department_layers: 10, user_name: { 18: '周六' } }, '指定部门负责人：第十级部门负责人'],
  [
    { process_type: 3, department_layers: 3, approval_order: 2 },
    '从 直接部门负责人 审批到 第三级部门负责人 从上至下',
  ],
  [{ process_type: 4, user_ids: 0, optional: 2, approval_type: 3 }, '申请人自选：不限范围、多选、依次审批'],
  [{ process_type: 4, user_ids: ['0'], optional: 1, approval_type: 1 }, '申请人自选：不限范围、单选、或签'],
  [{ process_type: 4, user_ids: [5], optional: 1, approval_type: 0 }, '申请人自选：指定范围、单选'],
])('the approver node %j reads "%s"', (fields, text) => {
  expect(approverText({ ...newApproverNode(), ...fields })).toBe(text)
})

test.each<[Partial<ApprovalProcessNode>, string, string[]]>([
  [{}, '', []],
  [{ user_name: { 3: '丙', 1: '甲' }, msg_layers: [1, 2] }, '甲、丙、直接部门负责人、第二部门负责人', []],
  [{ msg_layers: 0, choice_msg: 1, applicant_msg: 2 }, '', ['申请人自选', '抄送给申请人本人']],
  [{ choice_msg: 2, applicant_msg: 1 }, '', []],
])('the copy node %j reads "%s" with the notes %j', (fields, text, notes) => {
  const node = { ...newCopyNode(), ...fields }
  expect([userText(node), copyNotes(node)]).toEqual([text, notes])
})
