import type { Collection, Database, Row } from '../frame/database'
import type { Household } from './clues'

export const SweepStatus = { pending: 1, converted: 2, invalid: 3 } as const
export const sweepStatusNames: Record<number, string> = { 1: '待处理', 2: '已转化', 3: '无效' }

/** A visit at a door; it becomes a lead as soon as there is a way to reach the household. */
export interface Sweep extends Row, Household {
  company_id: number
  creator_id: number
  /** A `SweepStatus`. */
  status: number
  /** The lead that it became, 0 for none. */
  clue_id: number
  created_at: string
}

export const sweeps = (db: Database): Collection<Sweep> => db.collection('sweep')
