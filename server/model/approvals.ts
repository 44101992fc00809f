import { ApprovalKind, RunStatus, SigningRule } from '../../src/utils/approval-codes'
import { own, type Call } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { latestFirst } from '../frame/pages'
import { stamp } from '../frame/time'

export const approvalKindNames: Record<ApprovalKind, string> = { 1: '合同', 2: '回款', 3: '报销' }

export const runStatusNames: Record<RunStatus, string> = {
  1: '待审批',
  2: '审批中',
  3: '审批通过',
  4: '不通过',
  5: '已撤销',
}

/** When somebody who has agreed meets the same run again, he is asked: never, unless he has just agreed, always. */
export const AskAgain = { never: 1, unlessConsecutive: 2, always: 3 } as const
export type AskAgain = (typeof AskAgain)[keyof typeof AskAgain]

/** A company has one template of each kind; its id is the `flow_id` of the calls. */
export interface Template extends Row {
  company_id: number
  kind: ApprovalKind
  name: string
  desc: string
  enabled: boolean
  ask_again: AskAgain
  /** Who decides a step that has no signer; with 0 such a step is agreed. */
  stand_in_id: number
}

export interface Decision {
  agreed: boolean
  at: string
  opinion: string
  files: { name: string; path: string }[]
}

interface Signer {
  user_id: number
  decision?: Decision
}

export interface SigningStep {
  type: 'signing'
  rule: SigningRule
  signers: Signer[]
  /** Without a signer the step is left out, instead of going to the stand-in. */
  skippable: boolean
}

export interface CopyStep {
  type: 'copy'
  recipients: { user_id: number; read: boolean }[]
}

export type Step = SigningStep | CopyStep

/** A field of the record as it was submitted; lists show those that are `onCard`. */
export type RunField = { name: string; onCard?: true } & (
  { text: string } | { cents: number } | { paths: string[] }
)

/** One record's way through a process. It keeps what it started with, whatever is edited meanwhile. */
export interface Run extends Row, Pick<Template, 'company_id' | 'kind' | 'ask_again' | 'stand_in_id'> {
  template_id: number
  record_id: number
  applicant_id: number
  title: string
  customer_name: string
  fields: RunField[]
  steps: Step[]
  /** The place of the step at which it waits or has stopped; past the last once it has passed. */
  position: number
  status: RunStatus
  /** Who was mentioned in an opinion or a remark, and may therefore look at it. */
  mentioned_ids: number[]
  created_at: string
  /** Empty while it is open. */
  ended_at: string
}

interface Remark extends Row {
  company_id: number
  run_id: number
  user_id: number
  text: string
  mentioned_ids: number[]
  created_at: string
}

export const templates = (db: Database): Table<Template> => db.table('approval_template')
export const runs = (db: Database): Table<Run> => db.table<Run>('approval_run').indexed('kind', 'record_id')
export const remarks = (db: Database): Table<Remark> => db.table('approval_remark')

export const templateOf = (db: Database, company_id: number, kind: ApprovalKind): Template | undefined =>
  templates(db).find({ company_id, kind })

export const ownTemplate = ({ db, company }: Call, id: number): Template =>
  own(templates(db), id, company, '审批模板不存在')

export const isOpen = ({ status }: Run): boolean =>
  status === RunStatus.waiting || status === RunStatus.inProgress

/** The runs of a record, the latest first. */
export const runsOf = (db: Database, kind: ApprovalKind, record_id: number): Run[] =>
  latestFirst(runs(db).list({ kind, record_id }))

export const lastRunOf = (db: Database, kind: ApprovalKind, record_id: number): Run | undefined =>
  runsOf(db, kind, record_id)[0]

export const openRunOf = (db: Database, kind: ApprovalKind, record_id: number): Run | undefined =>
  runsOf(db, kind, record_id).find(isOpen)

/** Revokes the record's open run, if it has one. What becomes of the record is the caller's affair. */
export function withdrawOpenRun(db: Database, now: Date, kind: ApprovalKind, record_id: number): void {
  const run = openRunOf(db, kind, record_id)
  if (run) runs(db).update(run.id, { status: RunStatus.revoked, ended_at: stamp(now) })
}

/** The cents that the run is about: the first amount among its fields. */
export const amountOf = ({ fields }: Run): number => fields.find(field => 'cents' in field)?.cents ?? 0
