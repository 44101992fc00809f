import type { Contact } from '@/store/modules/my'
import type { ApprovalProcessNode } from '@/store/records/approvals'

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

const [APPROVER, COPY] = [2, 3]
const CHAIN_OF_HEADS = 3
const badges: Record<number, string> = { 1: '或签', 2: '会签', 3: '依次审批' }

function approverTitle({ process_type, department_name = [] }: ApprovalProcessNode): string {
  const titles = ['指定成员', department_name.join('、'), '连续多级部门负责人', '申请人自选']
  return titles[Number(process_type) - 1] ?? ''
}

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
    .filter(({ type }) => type === APPROVER || type === COPY)
    .map(node => {
      const { id = 0, process_type, approval_type = 0 } = node
      const isCopy = node.type === COPY
      return {
        id,
        isCopy,
        title: isCopy ? '抄送人' : approverTitle(node),
        chain:
          !isCopy && process_type === CHAIN_OF_HEADS ? { badge: badges[approval_type] ?? '' } : undefined,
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
