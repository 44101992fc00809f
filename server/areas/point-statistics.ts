/*
 * Answers the statistics calls on points: totals, trends by day, and rankings of tasks, people and
 * champions. Handlers follow one path: inView settles whose work counts, chosenPeriod settles the
 * days, and the functions of point-figures do the counting. What is left here is to put names to
 * ids, to fill days without work with zeros, and to compare two months. The first step matters
 * most, since the view limits the figures to the people the caller may see.
 */
import type { TrendDay } from '../../src/store/records/common'
import type { ChampionRow, TaskRankingRow } from '../../src/store/records/tasks'
import { NO_COMPARISON, TrendTarget } from '../../src/utils/task-codes'
import { refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { chosenPeriod, daysOf, monthPeriod, periodCode, periodCodes } from '../model/periods'
import {
  champions,
  monthAndYearPoints,
  placeIn,
  pointsBy,
  ranking,
  resultsBy,
  type Counted,
} from '../model/point-figures'
import { taskFinder } from '../model/point-tasks'
import { peopleInView, View, viewField } from '../model/scopes'
import { companyTask, personFinder, use } from './points/look-ups'

const trendFields = { type: viewField, day: periodCode(periodCodes.pointsTrend), time: read.period() }
const taskTrendFields = {
  ...trendFields,
  setting_ids: read.ids(5),
  target: read.oneOf(Object.values(TrendTarget)).or(TrendTarget.points),
}
const rankingFields = { time_type: periodCode(periodCodes.pointsRanking), time: read.period() }
/**
 * The last entry replaces the period reader that rankingFields brings. The text stays unread at
 * this stage because its meaning depends on is_contrast.
 */
const personalFields = {
  ...rankingFields,
  setting_id: read.id().optional(),
  is_contrast: read.flag(),
  /** Two days, or the two months that are compared. */
  time: read.text(50),
}

/**
 * Gives the part that the counting functions share; callers add the period and, where wanted, a
 * task_id.
 */
const inView = (call: Call, view: 1 | 2) => ({
  db: call.db,
  company_id: call.company.id,
  people: peopleInView(call, 'task_integral', view),
})

/** The rate is that of the received tasks: work without any has none, rather than 0%. */
const figuresOf = ({ integral, count, received, rate }: ReturnType<typeof resultsBy>[number]) => ({
  integral,
  num: count,
  complete_ratio: received ? `${rate}%` : '',
})

function taskNamer({ db, company }: Call) {
  const taskOf = taskFinder(db, company.id)
  return (id: number) => ({ id, name: taskOf(id).name })
}

function personalRanking(call: Call, counted: Counted) {
  // The id of a result is whatever the results are grouped by: a user here, a task or a day in the
  // calls below.
  const personOf = personFinder(call)
  return resultsBy(counted, 'user_id').map(result => ({ user: personOf(result.id), ...figuresOf(result) }))
}

/** The second month's ranking, with the places that each person has risen since the first. */
function comparedRanking(call: Call, whose: Omit<Counted, 'period'>, months: string): TaskRankingRow[] {
  // Both months are needed, so a text with one month or none is refused.
  const [first, second] = read.list(read.month(), 2).read(months, 'time')
  if (!first || !second) throw refuse('请选择比较日期')
  const before = ranking({ ...whose, period: monthPeriod(first) })
  return personalRanking(call, { ...whose, period: monthPeriod(second) }).map((row, index) => {
    // Places count from 1, hence the 1 added to the index. Someone who was fifth and is now second
    // gets 5 - 2 = 3, and a fall from first to fourth gives -3. A person without a place in the
    // first month gets NO_COMPARISON instead of a number.
    const oldPlace = placeIn(before, row.user.id)
    return { ...row, ranking: oldPlace ? oldPlace - (index + 1) : NO_COMPARISON }
  })
}

export default (api: Api): void => {
  api.get('/manage/integral/statistics/account', use, {}, (_, call) =>
    monthAndYearPoints(inView(call, View.team), call.now),
  )

  api.get('/manage/integral/statistics/trendList', use, trendFields, ({ type, day, time }, call) => {
    const period = chosenPeriod(day, time, call.now)
    const earned = new Map(pointsBy({ ...inView(call, type), period }, 'day').map(row => [row.day, row]))
    // Days on which nobody earned points are missing from the map, so the reply walks through the
    // period's days and fills those gaps with 0.
    return daysOf(period).map(date => ({ created_at: date, integral: earned.get(date)?.integral ?? 0 }))
  })

  api.get('/manage/integral/statistics/taskTrendList', use, taskTrendFields, (input, call): TrendDay[] => {
    const counted = { ...inView(call, input.type), period: chosenPeriod(input.day, input.time, call.now) }
    const figure = input.target === TrendTarget.points ? 'integral' : 'rate'
    // Each task is counted once for the whole period and kept by day, so the loop over the days
    // below only has to look figures up.
    const lines = input.setting_ids.map(task_id => ({
      name: companyTask(call, task_id).name,
      byDay: new Map(resultsBy({ ...counted, task_id }, 'day').map(result => [result.id, result[figure]])),
    }))
    // Without a chosen task the reply is empty, rather than a row of days with no figures in them.
    if (!lines.length) return []
    return daysOf(counted.period).map(stat_date => ({
      stat_date,
      data: lines.map(({ name, byDay }) => ({ name, num: byDay.get(stat_date) ?? 0 })),
    }))
  })

  api.get(
    '/manage/integral/statistics/taskRankingList',
    use,
    { ...rankingFields, type: viewField },
    ({ type, time_type, time }, call): TaskRankingRow[] => {
      const counted = { ...inView(call, type), period: chosenPeriod(time_type, time, call.now) }
      const named = taskNamer(call)
      return resultsBy(counted, 'task_id').map(result => ({
        setting: named(result.id),
        ...figuresOf(result),
      }))
    },
  )

  api.get(
    '/manage/integral/statistics/personalRankingList',
    use,
    personalFields,
    (input, call): TaskRankingRow[] => {
      const whose = { ...inView(call, View.team), task_id: input.setting_id }
      if (input.is_contrast) return comparedRanking(call, whose, input.time)
      // Without a comparison the same text is read as a period, which the reader of the fields has
      // not done yet.
      const period = chosenPeriod(input.time_type, read.period().read(input.time, 'time'), call.now)
      return personalRanking(call, { ...whose, period })
    },
  )

  api.get(
    '/manage/integral/statistics/singleRankingList',
    use,
    rankingFields,
    ({ time_type, time }, call): ChampionRow[] => {
      const counted = { ...inView(call, View.team), period: chosenPeriod(time_type, time, call.now) }
      const [named, personOf] = [taskNamer(call), personFinder(call)]
      return champions(counted).map(({ task_id, user_id, integral }) => ({
        setting: named(task_id),
        user: personOf(user_id),
        integral,
      }))
    },
  )
}
