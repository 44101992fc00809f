/*
 * Catches up on what one user of one company is owed: overdue leads are recycled, then reminders
 * go out, then the daily and weekly reports. What keeps a message from going out twice is stored
 * in the tables, as told on an appointment and reported_on in the user's rules. Both are written
 * before the message they stand for, and sendDueMessages can thus be called as often as the user
 * asks.
 */
import { ClueStatus, ListType } from '../../src/utils/clue-codes'
import type { Call } from '../frame/api'
import type { Database } from '../frame/database'
import type { Period } from '../frame/read'
import { daysFrom, day, stamp } from '../frame/time'
import { recycleOverdue } from './clue-life'
import { cluePage } from './clue-messages'
import { changeNotices, rulesFor } from './clue-rules'
import { clueFollowUps, clues } from './clues'
import { contractPage, customerPage } from './customer-messages'
import { companyLink, MessageType, notify, Scene, URGENT, type Message } from './messages'
import { periodOf, PeriodType, within } from './periods'
import { appointments, ReminderType, type Appointment } from './reminders'

// The local server runs no timers: what has become due is sent when the user asks for his messages.

const REPORT_HOUR = '08:00'

/** Where a reminder's message leads, and the scene by which the app knows the right that this needs. */
function linkOf({ type, obj_id, company_id }: Appointment): Pick<Message, 'page' | 'scene_id'> {
  const record = { id: obj_id, company_id }
  if (type === ReminderType.clue) return { scene_id: Scene.clue, page: cluePage(record, ListType.mine) }
  if (type === ReminderType.customer) return { scene_id: Scene.customer, page: customerPage(record) }
  // Whatever is neither a lead nor a customer is taken for a contract, so a new reminder type
  // needs its own branch above.
  return { scene_id: Scene.contract, page: contractPage(record) }
}

/**
 * The message is dated by the appointment, not by the moment of sending, so one that is fetched
 * late still sits at its due time. It doesn't set told; that is up to the caller.
 */
export function tellOfAppointment(db: Database, now: Date, due: Appointment): void {
  notify(db, now, {
    company_id: due.company_id,
    user_id: due.user_id,
    ...linkOf(due),
    type: MessageType.reminder,
    msg_level: URGENT,
    title: '预约提醒',
    subtitle: due.title,
    content: [`预约时间：${due.remind_at.slice(0, 16)}`, ...(due.remark ? [`备注：${due.remark}`] : [])],
    created_at: due.remind_at,
  })
}

function sendReminders({ db, now, company, user }: Call): void {
  const untold = { company_id: company.id, user_id: user.id, told: false }
  // Times are compared as text, which works only while remind_at has the format that stamp writes.
  // One that falls due at this very moment is included.
  for (const due of appointments(db).list(untold, ({ remind_at }) => remind_at <= stamp(now))) {
    appointments(db).update(due.id, { told: true })
    tellOfAppointment(db, now, due)
  }
}

function sendReport(
  { db, now, company, user }: Call,
  title: string,
  subtitle: string,
  period?: Period,
): void {
  const whose = { company_id: company.id, user_id: user.id }
  const mine = clues(db).list({ company_id: company.id, follower_id: user.id })
  // Only the present status and its time are known, so a lead that was converted in the period but
  // has since changed status isn't counted.
  const became = (wanted: number) =>
    mine.filter(({ status, status_at }) => status === wanted && within(status_at, period))
  // The keys are the labels that the user reads, in this order; three new leads give "新增线索：3条".
  // Follow-ups are counted by who wrote them, the other lines by who follows the lead now.
  const counts = {
    新增线索: mine.filter(({ created_at }) => within(created_at, period)),
    跟进记录: clueFollowUps(db).list(whose, ({ created_at }) => within(created_at, period)),
    转化客户: became(ClueStatus.converted),
    转为无效: became(ClueStatus.invalid),
  }
  const content = Object.entries(counts).map(([label, rows]) => `${label}：${rows.length}条`)
  notify(db, now, {
    ...whose,
    type: MessageType.clue,
    title,
    subtitle,
    content,
    page: `/sub-packages/clues/pages/clues/clues?${companyLink(company.id)}`,
  })
}

function sendReports(call: Call): void {
  const { db, now, company, user } = call
  const { daily_remind, week_remind, reported_on = '' } = rulesFor(db, company.id, user.id)
  // Before the report hour nothing is marked, so a later request on the same day still brings the
  // reports.
  if (!(daily_remind || week_remind) || reported_on === day(now) || now < daysFrom(now, 0, REPORT_HOUR))
    return
  changeNotices(db, company.id, user.id, { reported_on: day(now) })
  const [yesterday, lastWeek] = [PeriodType.yesterday, PeriodType.lastWeek].map(type => periodOf(type, now))
  if (daily_remind) sendReport(call, '线索日报', '昨日线索情况', yesterday)
  // The weekly report goes out if the last reporting day isn't later than the end of last week. If
  // that week ended on the 14th, a reported_on of the 12th lets it through and the 15th holds it
  // back; an empty one, for a user never reported to, sorts before any day and passes.
  if (week_remind && reported_on <= lastWeek![1]) sendReport(call, '线索周报', '上周线索情况', lastWeek)
}

export function sendDueMessages(call: Call): void {
  recycleOverdue(call)
  sendReminders(call)
  sendReports(call)
}
