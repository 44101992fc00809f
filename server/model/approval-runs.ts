/*
 * Carries out what people do to runs, and what follows when a signer leaves. Whatever starts,
 * moves or ends a run changes it in place through the course functions and then goes to settle,
 * which stores it, hands a final result to the subject of its kind and sends the messages. Reading
 * a copy, mentioning and remarking don't move the run, so they store just what they change.
 */
import { RunStatus } from '../../src/utils/approval-codes'
import { own, refuse, type Call } from '../frame/api'
import type { Database } from '../frame/database'
import { stamp } from '../frame/time'
import { bySystem, type Acting } from './acting'
import { advance, awaitedIds, decide, refusalOf, revoke, sentCopies, takesPart } from './approval-course'
import type { Moment } from './approval-course'
import { tellMentioned, tellProgress, urgeSigners } from './approval-messages'
import { stepsFor, type AddedCopy } from './approval-processes'
import { subjects } from './approval-subjects'
import { approvalKindNames, isOpen, openRunOf, remarks, runs, runStatusNames } from './approvals'
import type { Decision, Run, Template } from './approvals'
import { companies, memberOf, type Member } from './organisation'

// What people do to runs: who may, what is stored, what becomes of the record, and who is told.

export const runOfCompany = ({ db, company }: Call, id: number): Run =>
  own(runs(db), id, company, '审批不存在')

/** A run is seen by those whom it concerns, and by all who may see its record. */
export function permittedRun(call: Call, id: number): Run {
  const run = runOfCompany(call, id)
  const isConcerned = takesPart(run, call.user.id) || run.mentioned_ids.includes(call.user.id)
  // Asked last, so that a signer or somebody mentioned needs no right to the record. The result is
  // unused: checkViewer has to throw to keep a viewer out.
  if (!isConcerned) subjects[run.kind].checkViewer(call, run.record_id)
  return run
}

export const momentOf = (db: Database, company_id: number, now: Date): Moment => ({
  at: stamp(now),
  // Somebody who isn't a member at all counts as having left.
  isStaff: user_id => memberOf(db, company_id, user_id)?.status === 1,
  owner_id: companies(db).get(company_id)!.user_id,
})

interface Application {
  template: Template
  record_id: number
  applicant: Member
  addedCopies: AddedCopy[]
}

/** The run of an application before its first step. */
export const newRun = (
  db: Database,
  now: Date,
  { template, record_id, applicant, addedCopies }: Application,
): Omit<Run, 'id'> => ({
  company_id: template.company_id,
  kind: template.kind,
  template_id: template.id,
  ask_again: template.ask_again,
  stand_in_id: template.stand_in_id,
  record_id,
  applicant_id: applicant.user_id,
  title: `${applicant.name}的${approvalKindNames[template.kind]}申请`,
  ...subjects[template.kind].describe(db, record_id),
  steps: stepsFor(db, template, applicant, addedCopies),
  position: 0,
  status: RunStatus.waiting,
  mentioned_ids: [],
  created_at: stamp(now),
  ended_at: '',
})

/** Stores a run that has moved, and hands its end on to the record. */
function settle(acting: Acting, run: Run, before?: Run): void {
  // Stored before the handlers run, so that one which reads the run from the table finds its
  // result. A run that is still open reaches none of them and just has its messages sent.
  runs(acting.db).update(run.id, run)
  const { on } = subjects[run.kind]
  if (run.status === RunStatus.passed) on.passed(acting, run.record_id)
  if (run.status === RunStatus.refused) on.refused(acting, run.record_id, refusalOf(run))
  if (run.status === RunStatus.revoked) on.revoked(acting, run.record_id)
  tellProgress(acting, run, before)
}

export function checkEnabled({ enabled, name }: Template): void {
  if (!enabled) throw refuse(`“${name}”审批已停用，请联系管理员`)
}

export function startRun(acting: Acting, application: Application): void {
  const { db, now } = acting
  const { template, record_id } = application
  checkEnabled(template)
  if (openRunOf(db, template.kind, record_id)) throw refuse('已在审批中，请勿重复提交')
  const run = runs(db).insert(newRun(db, now, application))
  // Comes before advance, because a run with nobody to ask passes at once, and on.passed must not
  // precede on.started.
  subjects[run.kind].on.started(acting, record_id, run.id)
  advance(run, momentOf(db, run.company_id, now))
  // Without `before`, everybody awaited and each copy already sent counts as new.
  settle(acting, run)
}

function checkOpen(run: Run): void {
  if (!isOpen(run)) throw refuse(`${run.title}已结束（${runStatusNames[run.status]}）`)
}

export function decideRun(acting: Acting, run: Run, decision: Omit<Decision, 'at'>): void {
  const { db, now, user } = acting
  checkOpen(run)
  // decide relies on this: it takes the signing step and the signer in it for granted.
  if (!awaitedIds(run).includes(user.id)) throw refuse(`${run.title}当前不由您审批`)
  // decide changes the run itself, so tellProgress needs a separate copy; compared with itself,
  // the run would show nobody newly asked.
  const before = structuredClone(run)
  decide(run, user.id, decision, momentOf(db, run.company_id, now))
  settle(acting, run, before)
}

export function revokeRun(acting: Acting, run: Run): void {
  const { db, now, user } = acting
  if (run.applicant_id !== user.id) throw refuse('只有申请人可以撤销')
  checkOpen(run)
  const before = structuredClone(run)
  revoke(run, momentOf(db, run.company_id, now))
  settle(acting, run, before)
}

/** The runs that waited for somebody who has left go on without him. */
export function passOverSigner(db: Database, now: Date, { company_id, user_id }: Member): void {
  // His status must have changed before this call, or isStaff still keeps him as a signer. advance
  // drops undecided signers who have left: where 5 has agreed and 7 leaves a step that both must
  // sign, 5 alone is enough and the run moves on. Later steps are left until the run reaches them.
  for (const run of runs(db).list({ company_id }, run => awaitedIds(run).includes(user_id))) {
    const before = structuredClone(run)
    advance(run, momentOf(db, company_id, now))
    settle(bySystem({ db, now }), run, before)
  }
}

export function urgeRun(acting: Acting, run: Run): void {
  checkOpen(run)
  urgeSigners(acting, run)
}

/** Does nothing for somebody who has no copy: a contract opens its runs as copies for whoever looks at it. */
export function markCopyRead({ db, user }: Acting, run: Run): void {
  // These are the objects inside run.steps, so marking them changes what is stored below.
  const unread = sentCopies(run).filter(({ user_id, read }) => user_id === user.id && !read)
  for (const copy of unread) copy.read = true
  if (unread.length) runs(db).update(run.id, { steps: run.steps })
}

export function mention(acting: Acting, run: Run, user_ids: number[], text: string): void {
  // This list lets them open the run in permittedRun; earlier names stay, and repeats are merged.
  runs(acting.db).update(run.id, { mentioned_ids: [...new Set([...run.mentioned_ids, ...user_ids])] })
  tellMentioned(acting, run, user_ids, text)
}

export function addRemark(acting: Acting, run: Run, text: string, mentioned_ids: number[]): void {
  const { db, now, user } = acting
  const { id: run_id, company_id } = run
  remarks(db).insert({ company_id, run_id, user_id: user.id, text, mentioned_ids, created_at: stamp(now) })
  mention(acting, run, mentioned_ids, text)
}
