/*
 * Each statistic starts from one query object made by `teamIn` or `teamOn`, holding the company,
 * the people in view and a period, which the figure functions group by day, person or task. The
 * handlers then fill gaps and sort. The reminder works on `withoutTasksToday`, and the record it
 * leaves is what `unclaimedDetail` later reads as its status.
 */
import type { PersonTaskRow, TaskCompletionRow } from '../../src/store/records/tasks'
import { refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { day } from '../frame/time'
import { groupedBy } from '../model/lists'
import { MessageType, notify } from '../model/messages'
import { mayUse, staffOf } from '../model/organisation'
import { daysOf, lastDays } from '../model/periods'
import { pointsBy, receiptsBy, resultsBy } from '../model/point-figures'
import { fixedTask } from '../model/point-tasks'
import { peopleInView, View } from '../model/scopes'
import { isDone, progressOf, taskReminders } from '../model/task-work'
import { personFinder, use } from './points/look-ups'

// How a team receives and completes its tasks, day by day.

const CHART_DAYS = 7

const dayField = { date: read.date() }

const teamIn = (call: Call, period: read.Period) => ({
  db: call.db,
  company_id: call.company.id,
  people: [...peopleInView(call, 'task_integral', View.team)],
  period,
})

function teamOn(call: Call, date?: string) {
  // A missing or empty date means today. The period has the same day at both ends.
  const chosen = date || day(call.now)
  return teamIn(call, [chosen, chosen])
}

/** Those of the people who still work here and may receive tasks. */
const takingPart = ({ db, company }: Call, people: number[]): number[] =>
  staffOf(db, company.id)
    .filter(member => people.includes(member.user_id) && mayUse(db, member, use))
    .map(({ user_id }) => user_id)

/**
 * Takes those who may receive tasks and drops everyone with a receipt today; how many he received
 * or finished plays no part.
 */
function withoutTasksToday(call: Call): number[] {
  const team = teamOn(call)
  const busy = receiptsBy(team, 'user_id').map(({ user_id }) => user_id)
  return takingPart(call, team.people).filter(user_id => !busy.includes(user_id))
}

/**
 * Serves both as the record to store and as the condition to find it, so the two must keep the
 * same fields. The user is the one who reminds, so a colleague's reminder does not change his own
 * status.
 */
const todaysReminder = ({ company, user, now }: Call) => ({
  company_id: company.id,
  user_id: user.id,
  day: day(now),
})

export default (api: Api): void => {
  api.get('/manage/integral/statistics/taskList', use, {}, (_, call) => {
    const team = teamIn(call, lastDays(CHART_DAYS)(call.now))
    const received = receiptsBy(team, 'day')
    // Walks the days of the period and not the receipts, so a day without any still appears, with
    // 0. The short label is the date from its month on: '2024-05-07' becomes '05-07'.
    return daysOf(team.period).map(date => ({
      date,
      time: date.slice(5),
      num: received.find(({ day }) => day === date)?.count ?? 0,
    }))
  })

  api.get(
    '/manage/integral/statistics/personalTaskRankingList',
    use,
    dayField,
    ({ date }, call): PersonTaskRow[] => {
      const team = teamOn(call, date)
      const received = progressOf(call.db, call.company.id, team.people, team.period)
      const tasksOf = groupedBy(received, ({ user_id }) => user_id)
      const earned = new Map(pointsBy(team, 'user_id').map(({ user_id, integral }) => [user_id, integral]))
      const personOf = personFinder(call)
      // Joins those who received something on the day, even if they have since left or lost the
      // right, with those who could have. The set keeps a person in both from appearing twice.
      // People with tasks come first and points decide within each group, so one task and 0 points
      // ranks above no task and 30 points.
      return [...new Set([...received.map(({ user_id }) => user_id), ...takingPart(call, team.people)])]
        .map(user_id => ({
          user: personOf(user_id),
          task_num: tasksOf(user_id).length,
          completed_task_num: tasksOf(user_id).filter(isDone).length,
          integral: earned.get(user_id) ?? 0,
          status: tasksOf(user_id).length ? 1 : 0,
        }))
        .sort((a, b) => b.status - a.status || b.integral - a.integral)
    },
  )

  api.get(
    '/manage/integral/statistics/completeTaskRankingList',
    use,
    dayField,
    ({ date }, call): TaskCompletionRow[] =>
      resultsBy(teamOn(call, date), 'task_id')
        .filter(({ received }) => received > 0)
        .sort((a, b) => b.planned - a.planned || b.rate - a.rate)
        .map(({ id, received, planned, rate }) => ({
          setting: { id, name: fixedTask(id).name },
          task_num: received,
          completed_task_num: planned,
          complete_ratio: `${rate}%`,
        })),
  )

  api.get('/manage/integral/statistics/unclaimedDetail', use, {}, (_, call) => ({
    num: withoutTasksToday(call).length,
    status: taskReminders(call.db).find(todaysReminder(call)) ? 1 : 0,
  }))

  api.get('/manage/integral/task/reminder', use, {}, (_, call) => {
    const { db, now, company, member } = call
    // The sender gets no message himself, so `num` in `unclaimedDetail` can be one higher than the
    // number reminded. If he is the only one idle, the call is refused.
    const idle = withoutTasksToday(call).filter(user_id => user_id !== member.user_id)
    if (!idle.length) throw refuse('今日没有需要提醒的成员')
    for (const user_id of idle)
      notify(db, now, {
        company_id: company.id,
        user_id,
        type: MessageType.notice,
        title: '任务领取提醒',
        content: `${member.name}提醒您：今天还没有领取任务，领取并完成任务可获得积分。`,
        page: '/sub-packages/get-task/pages/get-task',
      })
    // Written after the messages, so a call refused for want of idle people leaves no record.
    taskReminders(db).insert(todaysReminder(call))
  })
}
