/** The `type` of a node, in a template's process and in the course of a run. */
export const NodeType = { start: 1, approver: 2, copy: 3, end: 4 } as const
export type NodeType = (typeof NodeType)[keyof typeof NodeType]

/** Who decides at an approver node: its `process_type`. */
export const ApproverKind = { unset: 0, members: 1, head: 2, headsInTurn: 3, applicantsChoice: 4 } as const
export type ApproverKind = (typeof ApproverKind)[keyof typeof ApproverKind]

/** How several approvers of one node decide: its `approval_type`. */
export const SigningRule = { anyOne: 1, all: 2, inTurn: 3 } as const
export type SigningRule = (typeof SigningRule)[keyof typeof SigningRule]

/** Of a run, and of each approver node in its course. */
export const RunStatus = { waiting: 1, inProgress: 2, passed: 3, refused: 4, revoked: 5 } as const
export type RunStatus = (typeof RunStatus)[keyof typeof RunStatus]

/** What is approved. Ids of contracts, collections and claims overlap, so a record is named by kind and id. */
export const ApprovalKind = { contract: 1, collection: 2, claim: 3 } as const
export type ApprovalKind = (typeof ApprovalKind)[keyof typeof ApprovalKind]

/** What is done with a run: its `update_status`. */
export const RunUpdate = { pass: 1, refuse: 2, markRead: 3, revoke: 4 } as const

/** Which runs a list holds: those addressed to the user, or those that he submitted. */
export const ListSide = { addressed: 1, submitted: 2 } as const

/** The fields of an application that hold a plain amount: whoever shows them sets the separators. */
export const amountFields = ['合同金额', '定金/首笔回款']

export const approverKinds = [
  { id: ApproverKind.members, name: '指定成员' },
  { id: ApproverKind.head, name: '指定部门负责人' },
  { id: ApproverKind.headsInTurn, name: '连续多级部门负责人' },
  { id: ApproverKind.applicantsChoice, name: '申请人自选' },
]

export const signingRules = [
  { id: SigningRule.anyOne, name: '或签' },
  { id: SigningRule.all, name: '会签' },
  { id: SigningRule.inTurn, name: '依次审批' },
]

/** Empty for a code that isn't in the list. */
export const nameIn = (
  list: readonly { id: number; name: string }[],
  code: number | '' | undefined,
): string => list.find(({ id }) => id === code)?.name ?? ''
