import { ApprovalKind, NodeType, RunStatus } from '../../../src/utils/approval-codes'
import type { Seeding } from '../../frame/api'
import { minutes } from '../../frame/time'
import { advance, awaitedIds, decide, revoke, sentCopies } from '../../model/approval-course'
import { processOf } from '../../model/approval-processes'
import { momentOf, newRun } from '../../model/approval-runs'
import { isOpen, runs, templateOf, type Run } from '../../model/approvals'
import { memberOf } from '../../model/organisation'

/** A run as it should stand at the first start. */
export interface PastRun {
  id?: number
  company_id: number
  kind: ApprovalKind
  record_id: number
  applicant_id: number
  created_at: string
  status: RunStatus
  /** What the signers said. */
  opinion?: string
  /** Whom the applicant added to the copies. */
  copied_ids?: number[]
  /** Who hasn't read his copy yet. */
  unread_ids?: number[]
}

/** Plays the run through its process. The record is seeded as it stands already, and nobody gets a message. */
export function addPastRun({ db, now }: Seeding, past: PastRun): Run {
  const { company_id, record_id, status, opinion = '', copied_ids = [], unread_ids = [] } = past
  const template = templateOf(db, company_id, past.kind)!
  const copyNode = processOf(db, template).find(({ type }) => type === NodeType.copy)
  const submitted = new Date(past.created_at.replace(' ', 'T'))
  const run = runs(db).insert({
    id: past.id,
    ...newRun(db, submitted, {
      template,
      record_id,
      applicant: memberOf(db, company_id, past.applicant_id)!,
      addedCopies: copied_ids.map(user_id => ({ node_id: copyNode!.id, user_id })),
    }),
  })

  const later = momentOf(db, company_id, new Date(Math.min(now.getTime(), submitted.getTime() + minutes(25))))
  const sign = (agreed: boolean) => decide(run, awaitedIds(run)[0]!, { agreed, opinion, files: [] }, later)
  advance(run, later)
  if (status === RunStatus.inProgress) sign(true)
  if (status === RunStatus.passed) while (isOpen(run)) sign(true)
  if (status === RunStatus.refused) sign(false)
  if (status === RunStatus.revoked) revoke(run, later)

  for (const copy of sentCopies(run)) copy.read = !unread_ids.includes(copy.user_id)
  runs(db).update(run.id, run)
  return run
}
