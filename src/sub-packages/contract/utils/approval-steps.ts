import type { Contact } from '@/store/modules/my'
import type { ApprovalProcessNode } from '@/store/records/approvals'
import { ApproverKind, approverKinds, nameIn, NodeType, signingRules } from '@/utils/approval-codes'

/** A node of an approval process, as the applicant sees it. */
export interface ApprovalStep {
  id: number
  isCopy: boolean
  title: string
  /** The heads of several levels decide one after the other, in the way that this names. */
  chain?: { badge: string }
  persons: Contact[]
  mayAdd: boolean
}

/** Whom the applicant has last picked for a node, in the order in which he first opened the nodes. */
export type CopyPicks = Map<number, Contact[]>

const approverTitle = ({ process_type, department_name = [] }: ApprovalProcessNode): string =>
  process_type === ApproverKind.head ? department_name.join('、') : nameIn(approverKinds, process_type)

/** Whole numbers as keys come in ascending order by themselves. */
const presetPersons = ({ user_name, user_picture_url }: ApprovalProcessNode): Contact[] =>
  Object.entries(user_name ?? {}).map(([id, name]) => {
    const picture = user_picture_url?.[id] ?? ''
    return { id: Number(id), name, picture, picture_url: picture }
  })

const eachOnce = (persons: Contact[]) =>
  persons.filter((person, place) => persons.findIndex(({ id }) => id === person.id) === place)

/** Preset persons get their copy whatever is picked, so they stay on the screen. */
export const approvalSteps = (nodes: ApprovalProcessNode[], picks: CopyPicks): ApprovalStep[] =>
  nodes
    .filter(({ type }) => type === NodeType.approver || type === NodeType.copy)
    .map(node => {
      const { id = 0, process_type, approval_type } = node
      const isCopy = node.type === NodeType.copy
      return {
        id,
        isCopy,
        title: isCopy ? '抄送人' : approverTitle(node),
        chain:
          !isCopy && process_type === ApproverKind.headsInTurn
            ? { badge: nameIn(signingRules, approval_type) }
            : undefined,
        persons: eachOnce([...presetPersons(node), ...(picks.get(id) ?? [])]),
        mayAdd: isCopy && node.choice_msg === 1,
      }
    })

export const copyRows = (picks: CopyPicks) =>
  [...picks].flatMap(([id, persons]) =>
    eachOnce(persons).map(person => ({
      id,
      user_id: person.id,
      user_name: person.name,
      user_head_path: person.picture_url ?? '',
    })),
  )
