import type { Database, Row, Table } from '../frame/database'
import { day } from '../frame/time'
import type { RolePoints, TaskDefinition } from './point-tasks'

// What a company has made of the tasks. Without any row all are on and pay their default points.

/** Something that an administrator has set, to hold from a day on. */
interface Dated {
  user_id: number
  created_at: string
  effective_time: string
}

interface PointChange extends Row, Dated, RolePoints {
  company_id: number
  task_id: number
}

interface ClosedTask extends Row {
  company_id: number
  task_id: number
}

/** Both bounds belong to it: days between two lead tasks, or cents of a contract. */
interface PointRange extends RolePoints {
  min: number
  max: number
}

export interface ConditionVersion extends Dated {
  /** Both are 0 in a condition on contracts. */
  start_task_id: number
  end_task_id: number
  ranges: PointRange[]
}

export interface Condition extends Row {
  company_id: number
  /** A `PointSettingType`: leads or contracts. */
  kind: number
  /** Every save, the oldest first. */
  versions: ConditionVersion[]
}

export const pointChanges = (db: Database): Table<PointChange> => db.table('point_change')
export const closedTasks = (db: Database): Table<ClosedTask> => db.table('closed_task')
export const conditions = (db: Database): Table<Condition> => db.table('point_condition')

/** From when a change holds: never for days that are past, whose points have been earned. */
export const effectiveFrom = (wanted: string, now: Date): string => (wanted > day(now) ? wanted : day(now))

/** Of the saves, the newest whose day has come. */
const inForce = <T extends Dated>(saves: T[], today: string): T | undefined =>
  saves.findLast(({ effective_time }) => effective_time <= today)

export const rolePoints = (set: RolePoints): RolePoints => ({
  founder_integral: set.founder_integral,
  follower_integral: set.follower_integral,
  collaborator_integral: set.collaborator_integral,
})

export const pointsOn = (db: Database, company_id: number, task: TaskDefinition, today: string): RolePoints =>
  rolePoints(inForce(pointChanges(db).list({ company_id, task_id: task.id }), today) ?? task.defaults)

export const isOpen = (db: Database, company_id: number, task_id: number): boolean =>
  !closedTasks(db).find({ company_id, task_id })

export const conditionsOn = (db: Database, company_id: number, kind: number, today: string) =>
  conditions(db)
    .list({ company_id, kind })
    .flatMap(({ versions }) => inForce(versions, today) ?? [])
