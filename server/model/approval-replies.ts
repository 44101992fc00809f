/*
 * Turns stored runs into what the client shows: a short card, or a full detail with fields,
 * progress and remarks. The progress begins with an entry made up for the application and closes
 * with one for the run's result. Between them stand the run's steps, whose status is worked out
 * from the run's position and decisions rather than stored.
 */
import type {
  ApprovalField,
  ApprovalProgressNode,
  ApprovalRun,
  ApprovalRunDetail,
  ApprovalSigner,
} from '../../src/store/records/approvals'
import { amountFields, ApprovalKind, NodeType, RunStatus } from '../../src/utils/approval-codes'
import { fromCents, groupDigits } from '../../src/utils/money'
import type { Call } from '../frame/api'
import { isOpen, remarks, runStatusNames } from './approvals'
import type { Decision, Run, RunField, SigningStep } from './approvals'
import { members } from './organisation'

const TEXT_FIELD = 1
const FILES_FIELD = 3

const textOf = (field: RunField) =>
  'cents' in field ? groupDigits(fromCents(field.cents)) : 'text' in field ? field.text : ''

export const runCard = ({ id, title, status, created_at, fields }: Run): ApprovalRun => ({
  id,
  title,
  status,
  status_name: runStatusNames[status],
  created_at,
  arr_list: fields
    .filter(({ onCard }) => onCard)
    .map(field => ({ name: field.name, value: [{ value: textOf(field) }] })),
})

function detailField({ link }: Call, { kind }: Run, field: RunField): ApprovalField {
  const { name } = field
  if ('paths' in field) {
    const addresses = field.paths.map(link)
    // The shape depends on the kind: a claim's files are bare addresses, those of other kinds are
    // wrapped in objects.
    const value = kind === ApprovalKind.claim ? addresses : addresses.map(value => ({ value }))
    return { name, type: FILES_FIELD, value }
  }
  // Fields named in amountFields go out as plain amounts without grouped digits; other amounts
  // become grouped text.
  const value = 'cents' in field && amountFields.includes(name) ? fromCents(field.cents) : textOf(field)
  return { name, type: TEXT_FIELD, value: [{ value }] }
}

const shown = (status: RunStatus, status_name = runStatusNames[status]) => ({ status, status_name })

/**
 * A passed run stands beyond its last step, so the first branch covers all its steps. In a refused
 * or revoked run, the step at the position takes the run's own status. In an open run one decision
 * is enough for `inProgress`: of two signers who must both agree, the first signature turns it
 * from `waiting`.
 */
function stepStatus(run: Run, step: SigningStep, place: number) {
  if (place < run.position) {
    if (step.signers.length) return shown(RunStatus.passed)
    return shown(RunStatus.passed, step.skippable ? '无审批人，已跳过' : '无审批人，自动同意')
  }
  if (!isOpen(run)) return shown(run.status)
  return shown(step.signers.some(({ decision }) => decision) ? RunStatus.inProgress : RunStatus.waiting)
}

export function runDetail(call: Call, run: Run): ApprovalRunDetail {
  const { db, link } = call
  const { company_id } = run
  // Status isn't asked for, so a member who no longer counts as staff is still named. An id
  // without a member gets an empty name.
  const staff = new Map(
    members(db)
      .list({ company_id })
      .map(member => [member.user_id, member]),
  )
  const nameOf = (user_id: number) => staff.get(user_id)?.name ?? ''
  const person = (user_id: number) => ({
    user_name: nameOf(user_id),
    user_head_path: link(staff.get(user_id)?.picture ?? ''),
  })
  // Serves copy recipients too, who have no decision and so get status 0 and empty fields.
  const signer = ({ user_id, decision }: { user_id: number; decision?: Decision }): ApprovalSigner => ({
    ...person(user_id),
    status: decision ? (decision.agreed ? RunStatus.passed : RunStatus.refused) : 0,
    updated_at: decision?.at ?? '',
    content: decision?.opinion ?? '',
    file_path: decision?.files.map(({ name, path }) => ({ name, value: link(path) })) ?? [],
  })

  // A run that has stopped will never reach its later steps.
  const steps = isOpen(run) ? run.steps : run.steps.slice(0, run.position + 1)
  const course = steps.map((step, place): ApprovalProgressNode => {
    if (step.type === 'signing')
      return { type: NodeType.approver, ...stepStatus(run, step, place), sign_list: step.signers.map(signer) }
    const status =
      place < run.position ? shown(RunStatus.passed, '已抄送') : shown(RunStatus.waiting, '待抄送')
    return { type: NodeType.copy, ...status, sign_list: step.recipients.map(signer) }
  })
  // The application is dressed as an agreement, so that `signer` shows the applicant as passed at
  // the time when the run was created.
  const applied = { agreed: true, at: run.created_at, opinion: '', files: [] }

  return {
    info: {
      type: run.kind,
      title: run.title,
      ...shown(run.status),
      approval_status: run.status,
      user_name: nameOf(run.applicant_id),
      approve_id: run.record_id,
      customer_name: run.customer_name,
      arr_list: run.fields.map(field => detailField(call, run, field)),
    },
    levelList: [
      {
        type: NodeType.start,
        ...shown(RunStatus.passed, '已提交'),
        sign_list: [signer({ user_id: run.applicant_id, decision: applied })],
      },
      ...course,
      { type: NodeType.end, ...shown(run.status), sign_list: [] },
    ],
    msgList: remarks(db)
      .list({ company_id, run_id: run.id })
      .map(({ user_id, created_at, text, mentioned_ids }) => ({
        ...person(user_id),
        created_at,
        msg: text,
        to_user_name: mentioned_ids.map(nameOf).join('、'),
      })),
  }
}
