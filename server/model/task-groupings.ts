/*
 * Resolves daily tasks at call time: a grouping names staff by department or singly, and a
 * member's tasks come from the groupings whose resolved staff include him.
 */
import type { Database, Row, Table } from '../frame/database'
import { peopleIn, staffOf, type Member } from './organisation'

/** Which staff have which daily tasks; the root department stands for the whole company. */
export interface Grouping extends Row {
  company_id: number
  name: string
  integral_setting_ids: number[]
  department_ids: number[]
  user_ids: number[]
}

export const groupings = (db: Database): Table<Grouping> => db.table('task_grouping')

export function staffIn(db: Database, { company_id, department_ids, user_ids }: Grouping): Member[] {
  const inside = peopleIn(db, company_id, department_ids)
  // Filtering the staff list yields a person named both ways once.
  return staffOf(db, company_id).filter(({ user_id }) => inside.has(user_id) || user_ids.includes(user_id))
}

/**
 * Ids repeat across groupings: [1, 2] and [2, 3] give [1, 2, 2, 3].
 */
export const dailyTaskIds = (db: Database, { company_id, id }: Member): number[] =>
  groupings(db)
    .list({ company_id }, grouping => staffIn(db, grouping).some(member => member.id === id))
    .flatMap(({ integral_setting_ids }) => integral_setting_ids)
