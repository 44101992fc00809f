/*
 * Checks how the nodes of an approval process are shown to the applicant, and which rows his picks
 * for copies send. Both parts run on nodes built from one set of defaults, so each case names only
 * the fields that matter to it.
 */
import { expect, test } from 'vitest'
import type { ApprovalProcessNode } from '@/store/records/approvals'
import { approvalSteps, copyRows, type CopyPicks } from './approval-steps'

/**
 * Type 2 by default, which makes an approver node; a copy node needs type 3.
 */
const node = (fields: Partial<ApprovalProcessNode>): ApprovalProcessNode => ({
  id: 1,
  flow_id: 3,
  name: '',
  type: 2,
  user_ids: 0,
  user_name: {},
  user_picture_url: {},
  ...fields,
})

test.each<[Partial<ApprovalProcessNode>, string, string | undefined, boolean]>([
  [{ process_type: 1, approval_type: 2 }, '指定成员', undefined, false],
  [{ process_type: 2, department_name: ['销售部', '售后部'] }, '销售部、售后部', undefined, false],
  [{ process_type: 3, approval_type: 3 }, '连续多级部门负责人', '依次审批', false],
  [{ process_type: 4, choice_msg: 1 }, '申请人自选', undefined, false],
  [{ process_type: '' }, '', undefined, false],
  [{ type: 3, choice_msg: 1 }, '抄送人', undefined, true],
  [{ type: 3, choice_msg: 2 }, '抄送人', undefined, false],
])('between start and end, the node %j is headed "%s"', (fields, title, badge, mayAdd) => {
  // The nodes of type 1 and 4 around the tested one must vanish, so exactly one step is expected.
  const steps = approvalSteps([node({ type: 1 }), node(fields), node({ type: 4 })], new Map())
  expect(steps.map(step => [step.title, step.chain?.badge, step.mayAdd])).toEqual([[title, badge, mayAdd]])
})

test('picked persons follow the preset ones, each once, and only opened nodes send rows', () => {
  const nodes = [
    node({ id: 8, type: 3, user_name: { 16: '钱四', 5: '李二' } }),
    node({ id: 9, type: 3, user_name: { 7: '王一' } }),
  ]
  const zhao = { id: 15, name: '赵三', picture_url: '/zhao.png' }
  // Person 16 is both preset and picked, and 15 is picked twice.
  const picks: CopyPicks = new Map([[8, [zhao, { id: 16, name: '钱四' }, zhao]]])
  const shown = approvalSteps(nodes, picks).map(({ persons }) => persons.map(({ id }) => id))
  // Presets come first in ascending id order, 5 and 16; of the picks 15, 16, 15 only the first 15
  // is new.
  expect(shown).toEqual([[5, 16, 15], [7]])
  // Rows come from the picks alone: 16 is sent although preset, while 5 and the whole of node 9
  // are not.
  expect(copyRows(picks)).toEqual([
    { id: 8, user_id: 15, user_name: '赵三', user_head_path: '/zhao.png' },
    { id: 8, user_id: 16, user_name: '钱四', user_head_path: '' },
  ])
})
