import Plane from '~icons/ph/paper-plane-tilt-fill'
import Stamp from '~icons/ph/stamp-fill'
import type { ApprovalProcessNode } from '@/store/records/approvals'
import { NodeType } from '@/utils/approval-codes'
import { approverText, userText } from './process-nodes'

/** How an approver or copy node is drawn; `text` is empty while it names nobody. */
export const stepLook = (node: ApprovalProcessNode) =>
  node.type === NodeType.approver
    ? { title: '审批人', icon: Stamp, text: approverText(node), placeholder: '请选择审批人' }
    : { title: '抄送人', icon: Plane, text: userText(node), placeholder: '请选择抄送人' }
