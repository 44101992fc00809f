import type { Collection, Database, Row } from '../frame/database'

/** What a person, or the whole team (`user_id` 0), wants to reach in a month, and has reached so far. */
export interface Target extends Row {
  company_id: number
  user_id: number
  /** "yyyy-MM". */
  month: string
  obj_name: string
  unit: string
  target_total: number
  total: number
}

export const targets = (db: Database): Collection<Target> => db.collection('target')
