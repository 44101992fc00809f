import { ApprovalKind, ApproverKind, NodeType, SigningRule } from '../../src/utils/approval-codes'
import type { Database, Row, Table } from '../frame/database'
import {
  approvalKindNames,
  AskAgain,
  templates,
  type CopyStep,
  type SigningStep,
  type Step,
  type Template,
} from './approvals'
import { departments, staffOf, type Company, type Department, type Member } from './organisation'

export const HIGHEST_LEVEL = 10

/** A node of a template's process. Level 1 is the applicant's own department, 2 the one above it. */
export interface ProcessNode extends Row {
  company_id: number
  template_id: number
  position: number
  type: NodeType
  /** The approvers, those among whom the applicant chooses (none for anyone), or who gets a copy. */
  user_ids: number[]

  approver_kind: ApproverKind
  rule: SigningRule
  level: number
  from_above: boolean
  skips_without_head: boolean
  chooses_several: boolean

  copied_levels: number[]
  applicant_may_add: boolean
  copies_applicant: boolean
}

const processNodes = (db: Database): Table<ProcessNode> => db.table('approval_node')

type NodeSettings = Omit<ProcessNode, 'id' | 'company_id' | 'template_id' | 'position'>

const blankNode: Omit<NodeSettings, 'type'> = {
  user_ids: [],
  approver_kind: ApproverKind.unset,
  rule: SigningRule.anyOne,
  level: 1,
  from_above: false,
  skips_without_head: false,
  chooses_several: false,
  copied_levels: [],
  applicant_may_add: false,
  copies_applicant: false,
}

export type NodeDraft = Pick<ProcessNode, 'type'> & Partial<NodeSettings & Row>

export const approvedBy = (...user_ids: number[]): NodeDraft => ({
  type: NodeType.approver,
  approver_kind: ApproverKind.members,
  user_ids,
})

export const processOf = (db: Database, { id, company_id }: Template): ProcessNode[] =>
  processNodes(db)
    .list({ company_id, template_id: id })
    .sort((a, b) => a.position - b.position)

/** Makes these the nodes between the template's start and its end. */
export function setProcess(db: Database, template: Template, between: NodeDraft[]): void {
  const former = processOf(db, template)
  for (const { id } of former) processNodes(db).remove(id)
  const nodes = [former[0] ?? { type: NodeType.start }, ...between, former.at(-1) ?? { type: NodeType.end }]
  const place = { company_id: template.company_id, template_id: template.id }
  nodes.forEach((node, position) => processNodes(db).insert({ ...blankNode, ...node, ...place, position }))
}

/** The owner stands in where a step has no signer, so that nothing passes unseen. */
export const addTemplate = (db: Database, company: Company, kind: ApprovalKind, id?: number): Template =>
  templates(db).insert({
    id,
    company_id: company.id,
    kind,
    name: approvalKindNames[kind],
    desc: `${approvalKindNames[kind]}审批`,
    enabled: true,
    ask_again: AskAgain.never,
    stand_in_id: company.user_id,
  })

/** What a company begins with: its owner decides, and applicants choose who gets a copy. */
export function addFirstTemplates(db: Database, company: Company): void {
  for (const kind of Object.values(ApprovalKind))
    setProcess(db, addTemplate(db, company, kind), [
      approvedBy(company.user_id),
      { type: NodeType.copy, applicant_may_add: true },
    ])
}

/** The member's first department and those above it, each with the leaders that still work there. */
export function chainOf(db: Database, { company_id, department_ids }: Member): Department[] {
  const all = new Map(
    departments(db)
      .list({ company_id })
      .map(department => [department.id, department]),
  )
  const staff = new Set(staffOf(db, company_id).map(({ user_id }) => user_id))
  const chain: Department[] = []
  for (let department = all.get(department_ids[0] ?? 0); department; department = all.get(department.pid))
    chain.push({ ...department, leader_ids: department.leader_ids.filter(id => staff.has(id)) })
  return chain
}

/** The departments whose heads decide at the node, in the order in which they do. */
export function decidingDepartments(node: ProcessNode, chain: Department[]): Department[] {
  if (node.approver_kind === ApproverKind.head) return chain.slice(node.level - 1, node.level)
  if (node.approver_kind !== ApproverKind.headsInTurn) return []
  const led = chain.slice(0, node.level).filter(({ leader_ids }) => leader_ids.length)
  return node.from_above ? led.reverse() : led
}

function signingSteps(node: ProcessNode, chain: Department[]): SigningStep[] {
  const step = (user_ids: number[], rule = node.rule): SigningStep => ({
    type: 'signing',
    rule,
    signers: user_ids.map(user_id => ({ user_id })),
    skippable: node.skips_without_head,
  })
  const heads = decidingDepartments(node, chain).map(({ leader_ids }) => leader_ids)
  switch (node.approver_kind) {
    case ApproverKind.members:
      return [step(node.user_ids)]
    case ApproverKind.head:
      return [step(heads.flat())]
    case ApproverKind.headsInTurn:
      // Each level is a step of its own, for which one of its heads speaks.
      return heads.length ? heads.map(level => step(level, SigningRule.anyOne)) : [step([])]
    default:
      // The applicant is offered no choice of approvers, so such a node is like one that was never set.
      return [step([])]
  }
}

/** Who gets a copy at the node before the applicant adds anybody. */
const presetRecipientIds = (node: ProcessNode, applicant: Member, chain: Department[]): number[] => [
  ...new Set([
    ...node.user_ids,
    ...node.copied_levels.flatMap(level => chain[level - 1]?.leader_ids ?? []),
    ...(node.copies_applicant ? [applicant.user_id] : []),
  ]),
]

/** A person whom the applicant adds to a copy node. */
export interface AddedCopy {
  node_id: number
  user_id: number
}

/** The steps that the template's process has for this applicant. */
export function stepsFor(db: Database, template: Template, applicant: Member, added: AddedCopy[]): Step[] {
  const chain = chainOf(db, applicant)
  const staff = new Set(staffOf(db, template.company_id).map(({ user_id }) => user_id))
  const copySteps = (node: ProcessNode): CopyStep[] => {
    const chosen = added.filter(({ node_id }) => node.applicant_may_add && node_id === node.id)
    const ids = [...presetRecipientIds(node, applicant, chain), ...chosen.map(({ user_id }) => user_id)]
    const recipients = [...new Set(ids)]
      .filter(id => staff.has(id))
      .map(user_id => ({ user_id, read: false }))
    return recipients.length ? [{ type: 'copy', recipients }] : []
  }
  return processOf(db, template).flatMap<Step>(node => {
    if (node.type === NodeType.approver) return signingSteps(node, chain)
    return node.type === NodeType.copy ? copySteps(node) : []
  })
}
