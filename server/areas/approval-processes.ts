/*
 * Reads and replaces the steps of a template's approval process, translating between the editor's
 * number codes and the model's nodes. On the way in, nodeFields reads a node, draftOf keeps the
 * settings that count for its kind, and setProcess stores the drafts. On the way out, processOf
 * gives the nodes and nodeRecord turns each into the editor's form, with the people it would mean
 * for the caller. The flag objects serve both directions, so a code is read and written by the
 * same rule.
 */
import type { ApprovalProcessNode } from '../../src/store/records/approvals'
import { ApproverKind, NodeType, SigningRule } from '../../src/utils/approval-codes'
import type { Api, Call } from '../frame/api'
import * as read from '../frame/read'
import {
  chainOf,
  decidingDepartments,
  HIGHEST_LEVEL,
  processOf,
  setProcess,
  type NodeDraft,
  type ProcessNode,
} from '../model/approval-processes'
import { ownTemplate } from '../model/approvals'
import { checkColleagues, staffOf, type Member } from '../model/organisation'

const nodeNames: Record<NodeType, string> = { 1: '开始', 2: '审批节点', 3: '抄送节点', 4: '结束' }

/** The node's flags are 1 or 2, and which of them means yes differs from flag to flag. */
const flag = (yes: 1 | 2) => ({
  reader: read
    .oneOf([1, 2])
    .optional()
    .map(code => code === yes),
  // 3 - yes is the other code of the pair: with yes 2, true gives 2 and false gives 1; with yes 1
  // it is the reverse.
  code: (isSet: boolean) => (isSet ? yes : 3 - yes),
})
const fromAbove = flag(2)
const skipsWithoutHead = flag(2)
const choosesSeveral = flag(2)
/**
 * The one flag here whose yes is 1.
 */
const applicantMayAdd = flag(1)
const copiesApplicant = flag(2)

const level = read.whole(1, HIGHEST_LEVEL)

/**
 * One reader serves all node types, so it accepts settings that don't fit the type; draftOf sorts
 * them out.
 */
const nodeFields = {
  id: read.id().optional(),
  type: read.oneOf(Object.values(NodeType)),
  user_ids: read.ids(100).called('成员'),
  process_type: read.oneOf(Object.values(ApproverKind)).or(ApproverKind.unset),
  approval_type: read.oneOf(Object.values(SigningRule)).or(SigningRule.anyOne),
  department_layers: level.or(1),
  approval_order: fromAbove.reader,
  responsible_exist: skipsWithoutHead.reader,
  optional: choosesSeveral.reader,
  msg_layers: read.list(level.or(0), HIGHEST_LEVEL),
  choice_msg: applicantMayAdd.reader,
  applicant_msg: copiesApplicant.reader,
}

const processFields = {
  flow_id: read.id(),
  data: read.list(read.record(nodeFields), 50).called('流程节点').required(),
}

/**
 * The kinds for which user_ids has a meaning; for the others the list is emptied.
 */
const namesMembers = (kind: ApproverKind) =>
  kind === ApproverKind.members || kind === ApproverKind.applicantsChoice

/** The editor leaves the settings of a node's former kind in it; those mustn't act. */
function draftOf(node: read.Input<typeof nodeFields>): NodeDraft {
  const { type, user_ids, process_type: approver_kind } = node
  if (type === NodeType.copy)
    return {
      type,
      user_ids,
      copied_levels: [...new Set(node.msg_layers)].filter(Boolean),
      applicant_may_add: node.choice_msg,
      copies_applicant: node.applicant_msg,
    }
  // Three settings depend on the kind: people are kept only where they are named, heads in turn
  // always sign in turn, and skipping for want of a head applies to the single head only.
  return {
    type,
    approver_kind,
    user_ids: namesMembers(approver_kind) ? user_ids : [],
    rule: approver_kind === ApproverKind.headsInTurn ? SigningRule.inTurn : node.approval_type,
    level: node.department_layers,
    from_above: node.approval_order,
    skips_without_head: approver_kind === ApproverKind.head && node.responsible_exist,
    chooses_several: node.optional,
  }
}

/** A node with the people that it would have for an application of the user's; those who have left are not among them. */
function nodeRecord({ db, company, member, link }: Call, node: ProcessNode): ApprovalProcessNode {
  const staff = staffOf(db, company.id)
  // Follows the order of ids rather than that of the staff, and an id without a member yields
  // nothing.
  const present = (ids: number[]) => ids.flatMap(id => staff.filter(({ user_id }) => user_id === id))
  const named = present(node.user_ids)
  // The chain starts from the caller, so the same node can show other departments and heads to
  // another member.
  const led = decidingDepartments(node, chainOf(db, member))
  const people = [...named, ...present(led.flatMap(({ leader_ids }) => leader_ids))]
  // Keyed by user id, so somebody who is both named and a head appears once.
  const byId = (valueOf: (person: Member) => string) =>
    Object.fromEntries(people.map(person => [person.user_id, valueOf(person)]))

  const record: ApprovalProcessNode = {
    id: node.id,
    flow_id: node.template_id,
    name: nodeNames[node.type],
    type: node.type,
    user_ids: named.map(({ user_id }) => user_id),
    user_name: byId(({ name }) => name),
    user_picture_url: byId(({ picture }) => link(picture)),
  }
  if (node.type === NodeType.copy)
    return {
      ...record,
      msg_layers: node.copied_levels.length ? node.copied_levels : 0,
      choice_msg: applicantMayAdd.code(node.applicant_may_add),
      applicant_msg: copiesApplicant.code(node.copies_applicant),
    }
  // The start and the end have no settings beyond the common ones.
  if (node.type !== NodeType.approver) return record
  // These fields override those of the common record. Where nobody is named, user_ids and
  // department_ids are 0 instead of empty lists. A single named member gives approval_type 0, as a
  // signing rule needs several signers.
  return {
    ...record,
    process_type: node.approver_kind || '',
    user_ids: named.length ? record.user_ids : 0,
    department_ids: named.length ? named.map(({ department_ids }) => String(department_ids[0] ?? 0)) : 0,
    department_name: led.map(({ name }) => name),
    department_layers: node.level,
    approval_type: node.approver_kind === ApproverKind.members && named.length === 1 ? 0 : node.rule,
    approval_order: fromAbove.code(node.from_above),
    responsible_exist: skipsWithoutHead.code(node.skips_without_head),
    optional: choosesSeveral.code(node.chooses_several),
  }
}

export default (api: Api): void => {
  // Every applicant sees the process before he submits.
  const templateId = { flow_id: read.id().required('请选择审批流程') }
  api.get(
    '/manage/approve/process/getList',
    'any member',
    templateId,
    ({ flow_id }, call): ApprovalProcessNode[] =>
      processOf(call.db, ownTemplate(call, flow_id)).map(node => nodeRecord(call, node)),
  )

  api.post(
    '/manage/approve/process/addOrUpdate',
    'examine_setting',
    processFields,
    ({ flow_id, data }, call) => {
      const { db } = call
      const template = ownTemplate(call, flow_id)
      const isBetween = ({ type }: { type: NodeType }) => type === NodeType.approver || type === NodeType.copy
      // Ids that the sent nodes may still claim. Each can be claimed once.
      const unclaimedIds = new Set(
        processOf(db, template)
          .filter(isBetween)
          .map(({ id }) => id),
      )
      // delete is true only for an id still in the set. If the template has 32 and 33, and the
      // data holds 33, 33 and 41, the first keeps 33 and the others count as new. Start and end
      // are left out, so where they stood in the data doesn't matter.
      const drafts = data
        .filter(isBetween)
        .map(node => ({ ...draftOf(node), id: unclaimedIds.delete(node.id ?? 0) ? node.id : undefined }))
      // Must precede setProcess, so that an id that doesn't pass leaves the stored process as it
      // was.
      checkColleagues(
        call,
        drafts.flatMap(({ user_ids = [] }) => user_ids),
      )
      setProcess(db, template, drafts)
    },
  )
}
