import type { Contact } from '@/store/modules/my'
import type { ApprovalProcessNode } from '@/store/records/approvals'
import { ApproverKind, SigningRule } from '@/utils/approval-codes'
import { isOpenToAnyone } from './process-nodes'

export type NodeChanges = Partial<ApprovalProcessNode>

export const Scope = { anyone: 0, members: 1 } as const
export const PickMode = { one: 1, several: 2 } as const
export const WithoutHead = { isException: 1, isSkipped: 2 } as const

/** What the page of an approver node lets the user set. */
export interface ApproverSettings {
  kind: number
  members: Contact[]
  /** How several approvers decide. */
  signingRule: number
  // Of the applicant's choice.
  scope: number
  pickMode: number
  // Of one head of department.
  order: number
  level: number
  withoutHead: number
  // Of the heads who decide in turn; these two outlast a change of the kind.
  endOrder: number
  endLevel: number
}

export const startSettings = (kind: number, { endOrder = 1, endLevel = 1 } = {}): ApproverSettings => ({
  kind,
  members: [],
  signingRule: SigningRule.anyOne,
  scope: Scope.anyone,
  pickMode: PickMode.one,
  order: 1,
  level: 1,
  withoutHead: WithoutHead.isException,
  endOrder,
  endLevel,
})

export function peopleOf(node: ApprovalProcessNode): Contact[] {
  const ids = (node.user_ids || []).map(String)
  return Object.entries(node.user_name ?? {}).map(([id, name]) => {
    const department = (node.department_ids || [])[ids.indexOf(id)]
    return {
      id: Number(id),
      name,
      picture_url: node.user_picture_url?.[id],
      department_ids: department ? [Number(department)] : [],
    }
  })
}

/** A 0 in the node says that the setting didn't apply so far: it opens with its first choice. */
export function approverSettings(node: ApprovalProcessNode): ApproverSettings {
  if (!node.process_type) return startSettings(ApproverKind.members)
  const order = node.approval_order || 1
  const level = node.department_layers || 1
  return {
    kind: node.process_type,
    members: isOpenToAnyone(node) ? [] : peopleOf(node),
    signingRule: node.approval_type || SigningRule.anyOne,
    scope: isOpenToAnyone(node) ? Scope.anyone : Scope.members,
    pickMode: node.optional || PickMode.one,
    order,
    level,
    withoutHead: node.responsible_exist || WithoutHead.isException,
    endOrder: order,
    endLevel: level,
  }
}

export const needsMembers = ({ kind, scope }: ApproverSettings) =>
  kind === ApproverKind.members || (kind === ApproverKind.applicantsChoice && scope === Scope.members)

const peopleFields = (people: Contact[]) => ({
  user_ids: people.map(({ id }) => id),
  user_name: Object.fromEntries(people.map(({ id, name }) => [id, name])),
})

const memberFields = (settings: ApproverSettings): NodeChanges =>
  needsMembers(settings)
    ? {
        ...peopleFields(settings.members),
        department_ids: settings.members.flatMap(({ department_ids = [] }) => department_ids.map(String)),
      }
    : { user_ids: 0, user_name: {}, department_ids: 0 }

/** Each kind writes its own fields only. */
export function approverChanges(settings: ApproverSettings): NodeChanges {
  const { kind: process_type, signingRule: approval_type } = settings
  switch (process_type) {
    case ApproverKind.members:
      return {
        process_type,
        ...memberFields(settings),
        approval_type: settings.members.length > 1 ? approval_type : 0,
      }
    case ApproverKind.head:
      return {
        process_type,
        approval_order: settings.order,
        department_layers: settings.level,
        responsible_exist: settings.withoutHead,
        approval_type,
      }
    case ApproverKind.headsInTurn:
      return { process_type, approval_order: settings.endOrder, department_layers: settings.endLevel }
    default:
      return { process_type, ...memberFields(settings), approval_type, optional: settings.pickMode }
  }
}

/** Levels and flags have no rows on the page, so the node keeps its own; a new one gets them switched off. */
export const copyChanges = (node: ApprovalProcessNode, recipients: Contact[]): NodeChanges => ({
  ...peopleFields(recipients),
  msg_layers: Array.isArray(node.msg_layers) && node.msg_layers.length ? node.msg_layers : 0,
  choice_msg: node.choice_msg || 2,
  applicant_msg: node.applicant_msg || 1,
})
