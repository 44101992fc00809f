import { TaskProgress } from '../../src/utils/task-codes'
import type { Database, Row, Table } from '../frame/database'
import type { Period } from '../frame/read'
import { day } from '../frame/time'
import type { Acting } from './acting'

// The tasks that people take on for a day, and those that they have done. Work earns points with or without a receipt.

export interface DayTask {
  company_id: number
  user_id: number
  task_id: number
  day: string
}

interface Receipt extends Row, DayTask {
  /** How often he means to do it. */
  custom_num: number
}

interface Completion extends Row, DayTask {
  integral: number
  /** 1 when it is one of the times that were taken on; what is done beyond them makes up for no other day. */
  planned: 0 | 1
  /** The lead that it was done on, 0 for none. */
  clue_id: number
  description: string
  remark: string
  created_at: string
}

/** Somebody has reminded his team to receive the day's tasks. */
interface TaskReminder extends Row {
  company_id: number
  user_id: number
  day: string
}

export const taskReminders = (db: Database): Table<TaskReminder> => db.table('task_reminder')

// A year holds some 100,000 rows. Each way of grouping them has an index in its order, with all that is added up.
const groupOrders = [
  ['company_id', 'day', 'user_id', 'task_id'],
  ['company_id', 'user_id', 'day', 'task_id'],
  ['company_id', 'task_id', 'user_id', 'day'],
] as const

export function receipts(db: Database): Table<Receipt> {
  const rows = db.table<Receipt>('task_receipt')
  for (const order of groupOrders) rows.indexed(...order, 'custom_num')
  return rows
}

export function completions(db: Database): Table<Completion> {
  const rows = db.table<Completion>('task_completion')
  for (const order of groupOrders) rows.indexed(...order, 'integral', 'planned')
  return rows.indexed('company_id', 'clue_id', 'task_id')
}

/** Takes a task on for the day; what was done of it earlier that day counts. */
export function receive({ db, now, user }: Acting, company_id: number, task_id: number, times: number): void {
  const dayTask = { company_id, user_id: user.id, task_id, day: day(now) }
  receipts(db).insert({ ...dayTask, custom_num: times })
  for (const { id } of completions(db).list(dayTask).slice(0, times))
    completions(db).update(id, { planned: 1 })
}

export function addCompletion(db: Database, done: Omit<Completion, 'id' | 'day' | 'planned'>): void {
  const { company_id, user_id, task_id, created_at } = done
  const dayTask = { company_id, user_id, task_id, day: created_at.slice(0, 10) }
  const receipt = receipts(db).find(dayTask)
  const isPlanned = receipt && completions(db).list(dayTask).length < receipt.custom_num
  completions(db).insert({ ...done, ...dayTask, planned: isPlanned ? 1 : 0 })
}

interface Progress extends Receipt {
  completed_num: number
  /** A `TaskProgress`. */
  status: number
}

/** The tasks that these people received in a period, each with how far it got. */
export function progressOf(db: Database, company_id: number, people: number[], period: Period): Progress[] {
  const match = { company_id, user_id: { among: people }, day: { between: period } }
  const key = (row: Omit<DayTask, 'company_id'>) => `${row.day} ${row.user_id} ${row.task_id}`
  const done = completions(db).totals(match, ['day', 'user_id', 'task_id'], [])
  const counts = new Map(done.map(row => [key(row), row.count]))
  return receipts(db)
    .list(match)
    .map(receipt => {
      const completed_num = counts.get(key(receipt)) ?? 0
      const unfinished = completed_num ? TaskProgress.begun : TaskProgress.notBegun
      const status = completed_num >= receipt.custom_num ? TaskProgress.done : unfinished
      return { ...receipt, completed_num, status }
    })
}

export const isDone = ({ status }: Progress): boolean => status === TaskProgress.done
