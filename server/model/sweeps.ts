import { sweepStatuses } from '../../src/utils/clue-codes'
import type { Database, Row, Table } from '../frame/database'
import type { Household } from './clues'
import { namesById } from './lists'

export const sweepStatusNames = namesById(sweepStatuses)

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

export const sweeps = (db: Database): Table<Sweep> => db.table('sweep')
