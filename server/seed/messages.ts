/*
 * Rebuilds the message list from rows that other seeds have already laid out. It first clears what
 * those seeds caused to be sent, then walks clues, customers, approvals, orders, appointments,
 * clockings and link requests, and calls the model's own telling functions at the time of each
 * event. Last of all, older messages are marked as read. The order matters: clearing has to come
 * first, and marking has to come after everything that adds messages.
 */
import { ApprovalKind } from '../../src/utils/approval-codes'
import { ClueStatus, ListType } from '../../src/utils/clue-codes'
import { CollectionStatus, ContractStatus } from '../../src/utils/contract-codes'
import { OrderStatus } from '../../src/utils/purchase-codes'
import type { Seeding } from '../frame/api'
import type { Row } from '../frame/database'
import { sorted } from '../frame/pages'
import { daysFrom, minutes, stamp } from '../frame/time'
import { actingAt, SYSTEM_ID } from '../model/acting'
import { tellMentioned, tellProgress as tellRunProgress, urgeSigners } from '../model/approval-messages'
import { isOpen, remarks, runs } from '../model/approvals'
import { commutes } from '../model/clock-records'
import { tellOfFaults } from '../model/clocking'
import { announceInPool, cluePage, tellAssigned } from '../model/clue-messages'
import { assignments, clueFollowUps, clues } from '../model/clues'
import { collections } from '../model/collections'
import { contracts } from '../model/contracts'
import { tellCollaborators, tellOfCollection, tellOfContract } from '../model/customer-messages'
import { customers } from '../model/customers'
import { tellOfAppointment } from '../model/due-messages'
import { LinkAudit, links, tellOfApplication } from '../model/links'
import { messages, MessageStatus, MessageType, notify } from '../model/messages'
import { tellDispatched, tellProgress as tellOrderProgress } from '../model/order-messages'
import { orders, waybillsOf } from '../model/orders'
import { companies, personName, staffOf } from '../model/organisation'
import { appointments } from '../model/reminders'
import { brand, store } from './organisation'

// The messages tell of the demonstration rows, in the words and to the people that the server itself would choose.

export const after = ['approvals', 'attendance', 'links', 'orders', 'reminders', 'statistics']

/**
 * Of the notices below, those from 9 and 5 days ago become read, while the one from yesterday is
 * left as it was sent.
 */
const UNREAD_DAYS = 3
const wangYi = 7

/**
 * Keeps at most count rows; a shorter list is kept whole.
 */
const latest = <T extends Row>(rows: T[], timeOf: (row: T) => string, count: number) =>
  sorted(rows, timeOf).slice(0, count)
/**
 * For messages with no person behind them. The time is that of the event, so that the message is
 * dated in the past and not at the moment of seeding.
 */
const bySystemAt = ({ db }: Seeding, time: string) => actingAt(db, SYSTEM_ID, time)

const notices = [
  [MessageType.notice, 9, '欢迎使用门店助手', '在“全部功能”中长按图标，可以调整工作台上的常用功能。'],
  [MessageType.service, 5, '短信余量不足', '本月剩余短信不足100条，余量用完后将无法向客户发送通知。'],
  [
    MessageType.notice,
    1,
    '系统维护通知',
    '为提升服务稳定性，系统将于本周六凌晨2:00至4:00进行维护，期间无法登录，请提前安排工作。',
  ],
] as const

/**
 * Everyone on the company's staff gets a copy of their own, so one person can read a notice
 * without changing it for the others.
 */
function seedNotices({ db, now }: Seeding, company_id: number): void {
  for (const { user_id } of staffOf(db, company_id))
    for (const [type, days, title, content] of notices)
      notify(db, daysFrom(now, -days, '09:00'), { company_id, user_id, type, title, content })
}

function seedClueMessages(seeding: Seeding, company_id: number): void {
  const { db } = seeding
  const pooled = clues(db).list({ company_id, status: ClueStatus.pooled })
  // Dated by status_at, the time at which the clue took its present status.
  for (const clue of latest(pooled, ({ status_at }) => status_at, 2))
    announceInPool(db, bySystemAt(seeding, clue.status_at).now, clue, '暂时无人跟进')
  for (const { clue_id, user_id } of assignments(db).list({ company_id })) {
    const clue = clues(db).get(clue_id)!
    // The message goes to whoever follows the clue now, and the user of the assignment row acts as
    // sender. Clues without a follower, such as those given back, have nobody to tell.
    if (clue.follower_id) tellAssigned(actingAt(db, user_id, clue.updated_at), clue, clue.follower_id)
  }
}

/** More than one page of a kind: the owner has heard of his staff's latest follow-ups. */
function seedFollowUpNews({ db }: Seeding): void {
  // The owner's own follow-ups are left out, as he would otherwise get news of himself.
  const ofStaff = clueFollowUps(db).list({ company_id: brand }, told => told.user_id !== wangYi)
  for (const { clue_id, user_id, content, created_at } of latest(ofStaff, told => told.created_at, 60)) {
    const clue = clues(db).get(clue_id)!
    // This check comes after the cut to 60, so skipped clues are not replaced and fewer than 60
    // messages may result.
    if (clue.company_id !== brand || !clue.follower_id) continue
    // Written as read from the start, even when younger than the closing pass would reach, so this
    // bulk does not swell the unread count. An empty follow-up text is dropped and leaves just the
    // customer line.
    notify(db, actingAt(db, user_id, created_at).now, {
      company_id: brand,
      user_id: wangYi,
      type: MessageType.clue,
      status: MessageStatus.read,
      title: '线索动态',
      subtitle: `${personName(db, brand, user_id)} 更新了跟进记录`,
      content: [`客户：${clue.name}`, content].filter(Boolean),
      page: cluePage(clue, ListType.team),
    })
  }
}

function seedCustomerMessages(seeding: Seeding, company_id: number): void {
  const { db } = seeding
  // Without cooperating users there is nobody to address, so those customers are filtered out
  // before the latest six are taken.
  const shared = customers(db).list({ company_id }, customer => customer.cooperation_user_ids.length > 0)
  for (const customer of latest(shared, ({ created_at }) => created_at, 6))
    tellCollaborators(
      actingAt(db, customer.follow_id, customer.created_at),
      customer,
      customer.cooperation_user_ids,
    )
  const signed = contracts(db).list({ company_id, status: ContractStatus.signed })
  for (const contract of latest(signed, ({ created_at }) => created_at, 8))
    tellOfContract(bySystemAt(seeding, contract.created_at), contract, '已生效')
  // Unlike contracts, passed payments are not capped; each one is told of, at the time of its last
  // update.
  for (const payment of collections(db).list({ company_id, status: CollectionStatus.passed }))
    tellOfCollection(bySystemAt(seeding, payment.updated_at), payment)
}

function seedApprovalMessages(seeding: Seeding, company_id: number): void {
  const { db, now } = seeding
  const all = runs(db).list({ company_id })
  const waiting = all.filter(isOpen)
  const ended = all.filter(run => !isOpen(run))
  // Open runs are all told of, ended ones just for the latest ten. An open run has no end time, so
  // its message falls back to the time of creation.
  for (const run of [...waiting, ...latest(ended, ({ ended_at }) => ended_at, 10)])
    tellRunProgress(bySystemAt(seeding, run.ended_at || run.created_at), run)
  for (const { run_id, user_id, mentioned_ids, text, created_at } of remarks(db).list({ company_id }))
    tellMentioned(actingAt(db, user_id, created_at), runs(db).get(run_id)!, mentioned_ids, text)
  const urged = waiting.find(({ kind }) => kind === ApprovalKind.contract)
  // Urging happens seven minutes ago, in the name of the applicant, so that a fresh message stands
  // near the top. With no open contract run, nothing is sent.
  if (urged) urgeSigners(actingAt(db, urged.applicant_id, stamp(new Date(+now - minutes(7)))), urged)
}

function seedOrderMessages(seeding: Seeding): void {
  const { db } = seeding
  // Covers the orders of all companies, which is why this runs once and not inside the loop over
  // brand and store.
  for (const order of orders(db).list({}, ({ status }) => status !== OrderStatus.completed)) {
    const waybill = waybillsOf(db, order).at(-1)
    // An order with a waybill is told of by its last one, even if several exist. Without one, it
    // gets a progress message, unless complete_at shows that it is already over.
    if (waybill) tellDispatched(bySystemAt(seeding, order.dispatched_at || order.audit_at), order, waybill)
    else if (!order.complete_at)
      tellOrderProgress(bySystemAt(seeding, order.audit_at || order.created_at), order)
  }
}

export default (seeding: Seeding): void => {
  const { db, now } = seeding
  // The other seeds have told of half a year's work while they laid it out.
  for (const { id } of messages(db).list()) messages(db).remove(id)

  // The supplier is not in this list, though the steps after the loop can still concern it.
  for (const company_id of [brand, store]) {
    seedNotices(seeding, company_id)
    seedClueMessages(seeding, company_id)
    seedCustomerMessages(seeding, company_id)
    seedApprovalMessages(seeding, company_id)
  }
  seedFollowUpNews(seeding)
  seedOrderMessages(seeding)
  for (const passed of appointments(db).list({ told: true })) tellOfAppointment(db, now, passed)
  const lastFortnight = stamp(daysFrom(now, -14))
  // Dates are compared as text. A bare date sorts before the same date with a time behind it, so
  // the day exactly fourteen days back is left out.
  for (const commute of commutes(db).list({}, ({ date }) => date > lastFortnight))
    tellOfFaults(bySystemAt(seeding, `${commute.date} ${commute.time}`), commute)
  // The applicant is authorize_company_id and the company told is company_id. For the request of
  // two days ago, the supplier applies and the brand hears of it.
  for (const link of links(db).list({ audit_status: LinkAudit.waiting })) {
    const applicant = companies(db).get(link.authorize_company_id)!
    tellOfApplication(db, bySystemAt(seeding, link.created_at).now, applicant, link.company_id)
  }

  const readBefore = stamp(daysFrom(now, -UNREAD_DAYS))
  // Stamps are compared as text, so a message exactly three days old is not touched.
  for (const { id } of messages(db).list({}, ({ created_at }) => created_at < readBefore))
    messages(db).update(id, { status: MessageStatus.read })
}
