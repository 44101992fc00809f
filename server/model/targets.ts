import type { Database, Row, Table } from '../frame/database'
import { stamp } from '../frame/time'
import type { Acting } from './acting'
import { sum } from './amounts'
import { replyNumber } from './entries'
import { members, type Member } from './organisation'
import type { Indicator } from './target-indicators'

// A person's month:  no target ──save──► set ──a leader confirms──► confirmed ──the month ends──► past
// He changes his own values until they are confirmed, his leaders until the month is past.

/** What a person wants to reach in a month. A team's target is the sum of its people's. */
export interface Target extends Row {
  company_id: number
  user_id: number
  /** "yyyy-MM". */
  month: string
  /** By the key of the indicator: a count, or cents. */
  values: Record<string, number>
}

/** A leader has confirmed the month for these people. */
interface Confirmation extends Row {
  company_id: number
  month: string
  user_ids: number[]
}

interface TargetChange extends Row {
  company_id: number
  operator_id: number
  /** Whose targets it concerns. */
  user_ids: number[]
  lines: string[]
  created_at: string
}

export const targets = (db: Database): Table<Target> => db.table('month_target')
export const targetChanges = (db: Database): Table<TargetChange> => db.table('target_change')
const confirmations = (db: Database): Table<Confirmation> => db.table('target_confirmation')

/** Those who worked in the company to the end of the month, or still do. */
export const staffInMonth = (db: Database, company_id: number, month: string): Member[] =>
  members(db).list(
    { company_id },
    ({ status, resigned_time }) => status === 1 || resigned_time.slice(0, 7) > month,
  )

/** The month's targets; those of people who left meanwhile no longer bind their team. */
export function targetsInMonth(db: Database, company_id: number, month: string): Target[] {
  const staff = new Set(staffInMonth(db, company_id, month).map(({ user_id }) => user_id))
  return targets(db).list({ company_id, month }, ({ user_id }) => staff.has(user_id))
}

export const targetTotal = (some: readonly Target[], { key }: Indicator): number =>
  sum(some.map(({ values }) => values[key] ?? 0))

export const confirmedPeople = (db: Database, company_id: number, month: string): Set<number> =>
  new Set(
    confirmations(db)
      .list({ company_id, month })
      .flatMap(({ user_ids }) => user_ids),
  )

function log({ db, now, user }: Acting, company_id: number, user_ids: number[], lines: string[]): void {
  targetChanges(db).insert({ company_id, operator_id: user.id, user_ids, lines, created_at: stamp(now) })
}

const monthName = (month: string) => `${month.slice(0, 4)}年${Number(month.slice(5))}月`

/** Sets a person's values of these indicators, and logs those that change. */
export function setTarget(
  acting: Acting,
  { company_id, user_id, name }: Member,
  month: string,
  wanted: readonly (readonly [Indicator, number])[],
): void {
  const rows = targets(acting.db)
  const stored = rows.find({ company_id, user_id, month })
  const values = { ...stored?.values }
  const lines: string[] = []
  for (const [indicator, value] of wanted) {
    const { key, head } = indicator
    const before = values[key]
    if (value === before) continue
    const written = (amount: number) => `${replyNumber(amount, indicator)}${head.unit ?? ''}`
    lines.push(`${head.obj_name}：${before === undefined ? '' : `${written(before)} → `}${written(value)}`)
    values[key] = value
  }
  if (!lines.length) return
  if (stored) rows.update(stored.id, { values })
  else rows.insert({ company_id, user_id, month, values })
  log(
    acting,
    company_id,
    [user_id],
    [`${stored ? '修改' : '制定'}了${name}的${monthName(month)}目标`, ...lines],
  )
}

export function confirmMonth(
  acting: Acting,
  company_id: number,
  month: string,
  team: readonly number[],
): void {
  const confirmed = confirmedPeople(acting.db, company_id, month)
  const user_ids = team.filter(user_id => !confirmed.has(user_id))
  if (!user_ids.length) return
  confirmations(acting.db).insert({ company_id, month, user_ids })
  log(acting, company_id, user_ids, [`确定了${monthName(month)}的团队目标`])
}
