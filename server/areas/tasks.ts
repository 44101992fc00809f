/*
 * Serves the tasks one person can receive each day: what is offered, what he has received or still
 * may, a month's calendar, and receiving itself. `offeredTasks` narrows the fixed basic tasks to
 * those open in the company, and `hasReceived` tells from today's receipts which are taken.
 * Received work of any day comes from `progressOf`, and both the day list and the calendar are
 * built on it.
 */
import type { DayTasks, OfferedTask, ReceivedTask } from '../../src/store/records/tasks'
import { DayMark, MyTaskView, OfferView, ReceiveStatus, TaskProgress } from '../../src/utils/task-codes'
import { refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { day } from '../frame/time'
import { sum } from '../model/amounts'
import { namesOf, staffOf } from '../model/organisation'
import { monthOf, monthPeriod } from '../model/periods'
import { champions, pointsIn } from '../model/point-figures'
import { isOpen } from '../model/point-settings'
import { basicTasks, fixedTask } from '../model/point-tasks'
import { dailyTaskIds } from '../model/task-groupings'
import { isDone, progressOf, receipts, receive } from '../model/task-work'
import { chosenPerson, taskAmong, taskHead, use, whoseField } from './points/look-ups'

const myTaskFields = {
  ...whoseField,
  type: read.oneOf(Object.values(MyTaskView)).or(MyTaskView.received),
  date: read.date(),
}
const offerFields = { type: read.oneOf(Object.values(OfferView)).or(OfferView.daily) }
const receiptFields = {
  list: read.list(read.record({ id: read.id(), custom_num: read.whole(1, 9999).called('领取次数') }), 50),
}

function offeredTasks({ db, company, member }: Call, view: number) {
  // `undefined` means no narrowing by grouping, so the other view offers every open task. An empty
  // list from the groupings, by contrast, offers none.
  const daily = view === OfferView.daily ? dailyTaskIds(db, member) : undefined
  return basicTasks.filter(({ id }) => (!daily || daily.includes(id)) && isOpen(db, company.id, id))
}

/**
 * The day is part of the key, so a task received yesterday is free to be received again today.
 */
const hasReceived = ({ db, company, user, now }: Call, task_id: number) =>
  !!receipts(db).find({ company_id: company.id, day: day(now), user_id: user.id, task_id })

/**
 * A single day is asked for as a period that starts and ends on it.
 */
const receivedOn = (call: Call, user_id: number, date: string): ReceivedTask[] =>
  progressOf(call.db, call.company.id, [user_id], [date, date]).map(progress => ({
    integral_setting_id: progress.task_id,
    custom_num: progress.custom_num,
    completed_num: progress.completed_num,
    status: progress.status,
    setting: taskHead(call, fixedTask(progress.task_id), date),
  }))

/**
 * Concerns the caller and today, whatever person or date was sent. The rows have the same shape as
 * received ones, with one round planned and none done, so the totals of the day list work on
 * either.
 */
const stillToReceive = (call: Call): ReceivedTask[] =>
  offeredTasks(call, OfferView.daily)
    .filter(({ id }) => !hasReceived(call, id))
    .map(task => ({
      integral_setting_id: task.id,
      custom_num: 1,
      completed_num: 0,
      status: TaskProgress.notBegun,
      setting: taskHead(call, task),
    }))

export default (api: Api): void => {
  api.get('/manage/integral/task/list', use, offerFields, ({ type }, call): OfferedTask[] => {
    const { db, company, now } = call
    const people = staffOf(db, company.id).map(({ user_id }) => user_id)
    // The champions are those of the running month among the present staff, not of the day. A task
    // nobody leads yet looks up the name of user 0.
    const best = champions({ db, company_id: company.id, people, period: monthPeriod(monthOf(now)) })
    const nameOf = namesOf(db, company.id)
    return offeredTasks(call, type).map(task => ({
      ...taskHead(call, task),
      id: task.id,
      integral_setting_id: task.id,
      type: task.module,
      receive_status: hasReceived(call, task.id) ? ReceiveStatus.received : ReceiveStatus.open,
      champion_name: nameOf(best.find(({ task_id }) => task_id === task.id)?.user_id ?? 0),
    }))
  })

  api.get('/manage/integral/task/myTaskList', use, myTaskFields, (input, call): DayTasks => {
    const { db, company, now } = call
    const user_id = chosenPerson(call, input.user_id)
    const date = input.date || day(now)
    const data = input.type === MyTaskView.received ? receivedOn(call, user_id, date) : stillToReceive(call)
    // The estimate multiplies the planned rounds by the points of one: 3 rounds at 5 points and 1
    // round at 10 make 25. `integral` is what was really earned on that day and does not depend on
    // the chosen view.
    return {
      task_num: data.length,
      completed_task_num: data.filter(({ status }) => status === TaskProgress.done).length,
      estimate_integral: sum(data.map(({ custom_num, setting }) => custom_num * setting.founder_integral)),
      integral: pointsIn({ db, company_id: company.id, people: [user_id], period: [date, date] }),
      data,
    }
  })

  api.get('/manage/integral/task/calendar', use, { ...whoseField, month: read.month() }, (input, call) => {
    const period = monthPeriod(input.month || monthOf(call.now))
    const received = progressOf(call.db, call.company.id, [chosenPerson(call, input.user_id)], period)
    // Days without a received task are absent from the answer. Sorting as text is right because
    // the dates start with the year, and slicing '2024-05-07' at 8 gives 7. One unfinished task is
    // enough to mark the whole day unfinished.
    return [...new Set(received.map(({ day }) => day))].sort().map(date => ({
      day: Number(date.slice(8)),
      status: received.filter(({ day }) => day === date).every(isDone)
        ? DayMark.finished
        : DayMark.unfinished,
    }))
  })

  // The app's quick list still holds what was received singly since it was loaded, so such tasks are skipped.
  api.post('/manage/integral/task/add', use, receiptFields, ({ list }, call) => {
    const { db, company } = call
    if (!list.length) throw refuse('请选择要领取的任务')
    // Refuses just when nothing in the list is left to receive; a mixed list goes on to the loop.
    if (list.every(({ id }) => hasReceived(call, id))) throw refuse('每天只允许领取一次')
    for (const { id, custom_num } of list) {
      // Comes before the skip because the name is needed for the refusal below, and an id outside
      // the basic tasks should fail in any case.
      const { name } = taskAmong(basicTasks, id)
      if (hasReceived(call, id)) continue
      // Asked after the skip, so a task that was received today and closed since then does not
      // block the rest of the list.
      if (!isOpen(db, company.id, id)) throw refuse(`任务“${name}”已关闭`)
      receive(call, company.id, id, custom_num)
    }
  })
}
