/*
 * Writes the messages that approvals send and links each to the page its receiver needs.
 * tellProgress compares a run with its state before the change to find who is newly asked or newly
 * copied, and tells the applicant of a pass or a refusal. Urging and mentioning are told on
 * request. All of them go through tell, which leaves out the acting person.
 */
import { ApprovalKind, RunStatus } from '../../src/utils/approval-codes'
import type { Acting } from './acting'
import { inYuan } from './amounts'
import { awaitedIds, refusalOf, sentCopies } from './approval-course'
import { amountOf, approvalKindNames, type Run } from './approvals'
import { MessageType, notify, Scene, URGENT, type Message } from './messages'
import { personName } from './organisation'

const pageOf = {
  deciding: ({ id }: Run) => `/sub-packages/approve/pages/approve-contract?id=${id}&type=1`,
  looking: ({ id }: Run) => `/sub-packages/approve/pages/approve-contract?id=${id}&type=2`,
  readingCopy: ({ id }: Run) => `/sub-packages/approve/pages/approve-contract?id=${id}&type=3`,
  applicant: ({ id }: Run) => `/sub-packages/approve/pages/submit-contract?id=${id}`,
}

type Text = Pick<Message, 'title' | 'content' | 'page'> & Partial<Pick<Message, 'msg_level' | 'scene_id'>>

/** Nobody is told what he has just done himself. */
function tell({ db, now, user }: Acting, { company_id }: Run, user_ids: number[], text: Text): void {
  // The set keeps somebody named twice from getting two messages.
  for (const user_id of new Set(user_ids))
    if (user_id !== user.id) notify(db, now, { company_id, user_id, type: MessageType.approval, ...text })
}

/**
 * An empty customer name drops out, so no stray comma is left.
 */
const summary = (run: Run) =>
  [run.title, run.customer_name && `客户：${run.customer_name}`, `金额 ${inYuan(amountOf(run))}`]
    .filter(Boolean)
    .join('，')

const actorName = ({ db, user }: Acting, run: Run) => personName(db, run.company_id, user.id)

/** Tells those whose turn has come, those to whom a copy has gone out, and the applicant of the result. */
export function tellProgress(acting: Acting, run: Run, before?: Run): void {
  const kind = approvalKindNames[run.kind]
  const content = `${summary(run)}。`

  // At an unchanged position, those awaited before aren't told again: when 1 signs at a step that
  // both 1 and 2 must sign, 2 stays awaited and hears nothing new. With signers in turn, the next
  // one wasn't awaited before and is told. Without `before` the run has just started, so everybody
  // awaited is new.
  const alreadyAsked = before?.position === run.position ? awaitedIds(before) : []
  const asked = awaitedIds(run).filter(id => !alreadyAsked.includes(id))
  tell(acting, run, asked, { title: `${kind}审批待您处理`, content, page: pageOf.deciding(run) })

  // The position only grows, so new copies stand at the end of the list: with 1 sent before and 3
  // now, the last 2 are told.
  const copies = sentCopies(run).slice(before ? sentCopies(before).length : 0)
  const copied = copies.map(({ user_id }) => user_id)
  tell(acting, run, copied, { title: `${kind}审批抄送给您`, content, page: pageOf.readingCopy(run) })

  // A contract is submitted from its own page too, by people who have no right to approvals.
  const link = {
    page: pageOf.applicant(run),
    scene_id: run.kind === ApprovalKind.contract ? Scene.contract : 0,
  }
  if (run.status === RunStatus.passed)
    tell(acting, run, [run.applicant_id], { title: `${kind}审批已通过`, content, ...link })
  if (run.status === RunStatus.refused) {
    const reason = refusalOf(run) && `审批意见：${refusalOf(run)}`
    tell(acting, run, [run.applicant_id], { title: `${kind}审批未通过`, content: content + reason, ...link })
  }
}

export const urgeSigners = (acting: Acting, run: Run): void =>
  tell(acting, run, awaitedIds(run), {
    title: `${actorName(acting, run)}催您审批`,
    content: `${summary(run)}。`,
    msg_level: URGENT,
    page: pageOf.deciding(run),
  })

export const tellMentioned = (acting: Acting, run: Run, user_ids: number[], text: string): void =>
  tell(acting, run, user_ids, {
    title: `${actorName(acting, run)}在审批中提到了您`,
    content: `${run.title}：${text}`,
    page: pageOf.looking(run),
  })
