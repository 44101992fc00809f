import type { Database, Match } from '../frame/database'
import type { Period } from '../frame/read'
import { sum } from './amounts'
import { percent } from './percent'
import { periodOf, PeriodType } from './periods'
import { tasksOf } from './point-tasks'
import { completions, receipts, type DayTask } from './task-work'

/** Whose work is counted, and of which days. */
export interface Counted {
  db: Database
  company_id: number
  people: Iterable<number>
  period: Period
  /** All tasks when it is missing. */
  task_id?: number
}

type Key = 'day' | 'user_id' | 'task_id'

/** What to match and to group by. Named, and first in the grouping, the tasks lead the database to their index. */
function selection<K extends Key>(
  { db, company_id, people, period, task_id }: Counted,
  keys: K[],
): [Match<DayTask>, K[]] {
  const match = { company_id, day: { between: period }, user_id: { among: [...people] } }
  if (!task_id && keys[0] !== 'task_id') return [match, keys]
  const among = task_id ? [task_id] : tasksOf(db, company_id).map(({ id }) => id)
  return [{ ...match, task_id: { among } }, [...new Set(['task_id', ...keys])] as K[]]
}

/** Points and the number of completions for each value of these fields, the most points first. */
export const pointsBy = <K extends Key>(counted: Counted, ...keys: K[]) =>
  completions(counted.db)
    .totals(...selection(counted, keys), ['integral', 'planned'])
    .sort((a, b) => b.integral - a.integral)

export const pointsIn = (counted: Counted): number =>
  sum(pointsBy(counted, 'user_id').map(row => row.integral))

export const monthAndYearPoints = (whose: Omit<Counted, 'period'>, now: Date) => ({
  sum_month: pointsIn({ ...whose, period: periodOf(PeriodType.month, now)! }),
  sum_year: pointsIn({ ...whose, period: periodOf(PeriodType.year, now)! }),
})

/** How many tasks were received (`count`), and for how many times (`custom_num`). */
export const receiptsBy = <K extends Key>(counted: Counted, key: K) =>
  receipts(counted.db).totals(...selection(counted, [key]), ['custom_num'])

/** Points and completion rates, of everything that was done or received; the most points first. */
export function resultsBy<K extends Key>(counted: Counted, key: K) {
  const idOf = (row: Pick<DayTask, K>) => row[key]
  const done = new Map(pointsBy(counted, key).map(row => [idOf(row), row]))
  const taken = new Map(receiptsBy(counted, key).map(row => [idOf(row), row.custom_num]))
  return [...new Set([...done.keys(), ...taken.keys()])].map(id => {
    const { integral = 0, count = 0, planned = 0 } = done.get(id) ?? {}
    const received = taken.get(id) ?? 0
    return { id, integral, count, planned, received, rate: percent(planned, received) }
  })
}

/** The people who have earned points, the best first. */
export const ranking = (counted: Counted) => pointsBy(counted, 'user_id').filter(row => row.integral > 0)

/** From 1; 0 for somebody without points. */
export const placeIn = (ranked: { user_id: number }[], user_id: number): number =>
  ranked.findIndex(row => row.user_id === user_id) + 1

/** For each task who earned most with it, the most points first. */
export function champions(counted: Counted) {
  const rows = pointsBy(counted, 'task_id', 'user_id').filter(row => row.integral > 0)
  return rows.filter(row => row === rows.find(({ task_id }) => task_id === row.task_id))
}
