import type { ApprovalProcessNode } from '@/store/records/approvals'
import { ApproverKind, nameIn, NodeType, signingRules } from '@/utils/approval-codes'
import { numbered } from '@/utils/numbered'

const levelsNamed = (nameOf: (numeral: string) => string) =>
  numbered('直接部门负责人', ...[...'二三四五六七八九十'].map(nameOf))

export const approverLevels = levelsNamed(numeral => `第${numeral}级部门负责人`)
const copyLevels = levelsNamed(numeral => `第${numeral}部门负责人`)
export const headOrders = numbered('从下至上', '从上至下')
export const pickModes = numbered('单选', '多选')

export const isOpenToAnyone = ({ user_ids }: ApprovalProcessNode) => user_ids === 0 || user_ids?.[0] === '0'

/** The people of a node by ascending id, as whole-number keys come by themselves, then the heads who get a copy. */
export function userText({ type, user_name = {}, msg_layers }: ApprovalProcessNode): string {
  const levels = type === NodeType.copy && Array.isArray(msg_layers) ? msg_layers : []
  return [...Object.values(user_name), ...levels.map(level => nameIn(copyLevels, level))].join('、')
}

/** Empty while the node hasn't been set. */
export function approverText(node: ApprovalProcessNode): string {
  const level = nameIn(approverLevels, node.department_layers)
  switch (node.process_type) {
    case ApproverKind.members:
      return `指定成员：${userText(node) || '不限范围'}`
    case ApproverKind.head:
      return `指定部门负责人：${level}`
    case ApproverKind.headsInTurn:
      return `从 直接部门负责人 审批到 ${level} ${nameIn(headOrders, node.approval_order)}`
    case ApproverKind.applicantsChoice: {
      const scope = isOpenToAnyone(node) ? '不限范围' : '指定范围'
      const terms = [scope, nameIn(pickModes, node.optional), nameIn(signingRules, node.approval_type)]
      return `申请人自选：${terms.filter(Boolean).join('、')}`
    }
    default:
      return ''
  }
}

/** Who gets a copy besides those that the node names. */
export const copyNotes = ({ choice_msg, applicant_msg }: ApprovalProcessNode): string[] => [
  ...(choice_msg === 1 ? ['申请人自选'] : []),
  ...(applicant_msg === 2 ? ['抄送给申请人本人'] : []),
]

/** A node as it is saved. */
export const withDisplayTexts = (node: ApprovalProcessNode) => ({
  ...node,
  userText: userText(node),
  ...(node.type === NodeType.approver && { approverText: approverText(node) }),
})

/** Approvers and copies: what stands between the start and the end, and can be set, moved and deleted. */
export const isStep = ({ type }: ApprovalProcessNode) => type === NodeType.approver || type === NodeType.copy

export const withStepsInOrder = (nodes: ApprovalProcessNode[], steps: ApprovalProcessNode[]) => [
  ...nodes.filter(({ type }) => type === NodeType.start),
  ...steps,
  ...nodes.filter(({ type }) => type === NodeType.end),
]

export const newApproverNode = (): ApprovalProcessNode => ({
  flow_id: '',
  name: '审批节点',
  type: NodeType.approver,
  process_type: '',
  department_ids: [0],
  user_ids: [],
  user_name: {},
  approval_type: 0,
  approval_order: 0,
  responsible_exist: 0,
  optional: 0,
})

export const newCopyNode = (): ApprovalProcessNode => ({
  flow_id: '',
  name: '抄送节点',
  type: NodeType.copy,
  user_ids: [],
  user_name: {},
  msg_layers: '',
  choice_msg: '',
  applicant_msg: '',
})
