/*
 * Answers the read calls about points: one person's account, the completions of a month or of a
 * day, and the staff ranking. The two detail calls go through completionsIn, which settles whose
 * work may be read before it lists any, and their totals are summed from the very list that is
 * sent. The account and the ranking both take places from staffRanking, so a place is counted
 * among the same people in either reply.
 */
import type { DayCompletions, PointsAccount, TaskCompletion } from '../../src/store/records/tasks'
import type { Api, Call } from '../frame/api'
import { latestFirst } from '../frame/pages'
import * as read from '../frame/read'
import { day, daysFrom } from '../frame/time'
import { sum } from '../model/amounts'
import { staffOf } from '../model/organisation'
import { monthOf, monthPeriod, periodCodes } from '../model/periods'
import { monthAndYearPoints, placeIn, ranking } from '../model/point-figures'
import { iconPath, taskFinder } from '../model/point-tasks'
import { readablePeople } from '../model/scopes'
import { completions } from '../model/task-work'
import { chosenPerson, personFinder, use, whoseField } from './points/look-ups'

const detailFields = { ...whoseField, setting_id: read.id().optional() }
/**
 * After reading, time_type is no longer a code but a function from the current time to a period;
 * entry 5 of the table stands in when none is sent.
 */
const rankingFields = { time_type: read.entryOf(periodCodes.pointsRanking).or(periodCodes.pointsRanking[5]) }

/**
 * chosenPerson throws when the caller may not see this person, so a refused call ends before the
 * list is read.
 */
function completionsIn(call: Call, input: read.Input<typeof detailFields>, period: read.Period) {
  const { db, company, link } = call
  const user_id = chosenPerson(call, input.user_id)
  const taskOf = taskFinder(db, company.id)
  // What is noted of work for a customer is its amount.
  const seesAmounts = readablePeople(call, 'contract').has(user_id)
  const found = completions(db).list({
    company_id: company.id,
    day: { between: period },
    user_id,
    task_id: input.setting_id,
  })
  // The order set here is what the callers build on. A remark is blanked only if the completion
  // has no clue_id and the caller can't read this person's contracts.
  return latestFirst(found).map(
    ({ id, task_id, clue_id, integral, description, remark, created_at }): TaskCompletion => ({
      id,
      integral_setting_id: task_id,
      integral,
      description,
      remark: clue_id || seesAmounts ? remark : '',
      updated_at: created_at,
      setting: { name: taskOf(task_id).name, icon_url: link(iconPath(taskOf(task_id))) },
    }),
  )
}

const totalsOf = (done: TaskCompletion[]) => ({
  task_num: done.length,
  integral: sum(done.map(({ integral }) => integral)),
})

/** "2月23日", and "2月23日 昨天" while it is close. */
function dayLabel(date: string, now: Date): string {
  // The place of a word in the array is how many days back it means: with now on 24 February,
  // "02-23" equals the day at index 1, so 昨天 is kept. An older date matches none and stands alone.
  const close = ['今天', '昨天', '前天'].filter((_, ago) => day(daysFrom(now, -ago)) === date)
  return [`${Number(date.slice(5, 7))}月${Number(date.slice(8))}日`, ...close].join(' ')
}

/** The ranking that all staff see, of those who still work here. */
function staffRanking({ db, company }: Call, period: read.Period) {
  const people = staffOf(db, company.id).map(({ user_id }) => user_id)
  return ranking({ db, company_id: company.id, people, period })
}

export default (api: Api): void => {
  api.get('/manage/integral/index/account', use, whoseField, (input, call): PointsAccount => {
    const { db, company, now } = call
    const user_id = chosenPerson(call, input.user_id)
    return {
      ...monthAndYearPoints({ db, company_id: company.id, people: [user_id] }, now),
      month_ranking: placeIn(staffRanking(call, monthPeriod(monthOf(now))), user_id),
      user: personFinder(call)(user_id),
    }
  })

  api.get(
    '/manage/integral/index/detailList',
    use,
    { ...detailFields, month: read.month() },
    (input, call) => {
      const done = completionsIn(call, input, monthPeriod(input.month || monthOf(call.now)))
      // A Set keeps the order of insertion, so the days come out latest first, as their
      // completions do.
      const days = new Set(done.map(({ updated_at }) => updated_at.slice(0, 10)))
      const list = [...days].map((date): DayCompletions => {
        const ofDay = done.filter(({ updated_at }) => updated_at.startsWith(date))
        return { time: dayLabel(date, call.now), ...totalsOf(ofDay), list: ofDay }
      })
      return { ...totalsOf(done), list }
    },
  )

  api.get('/manage/integral/task/detail', use, { ...detailFields, date: read.date() }, (input, call) => {
    const date = input.date || day(call.now)
    // A single day is a period that has this day as both its ends.
    const data = completionsIn(call, input, [date, date])
    return { ...totalsOf(data), data }
  })

  api.get('/manage/integral/statistics/rankingList', use, rankingFields, ({ time_type }, call) => {
    const ranked = staffRanking(call, time_type(call.now))
    const personOf = personFinder(call)
    const num = placeIn(ranked, call.user.id)
    // Places count from 1, hence num - 1. A caller who isn't in the ranking has no entry there and
    // gets 0 points.
    return {
      user: { ...personOf(call.user.id), num, integral: ranked[num - 1]?.integral ?? 0 },
      list: ranked.map(({ user_id, integral }) => ({ user: personOf(user_id), integral })),
    }
  })
}
