import type { Reminder } from '../../src/store/records/home'
import type { Database, Row, Table } from '../frame/database'
import { stamp } from '../frame/time'

export const ReminderType = { clue: 1, customer: 2, contract: 3 } as const

/** An appointment of a person. */
export interface Appointment extends Row, Reminder {
  company_id: number
  user_id: number
  /** Its time has come and he was sent a message. */
  told: boolean
}

export const appointments = (db: Database): Table<Appointment> => db.table('appointment')

/** The appointments of a person that are still to come. */
export const reminders = (db: Database, user_id: number, company_id: number, now: Date): Appointment[] =>
  appointments(db).list({ user_id, company_id }, ({ remind_at }) => remind_at > stamp(now))

/** The records of a `ReminderType` of which a person is still to be reminded. */
export const remindedOf = (
  db: Database,
  user_id: number,
  company_id: number,
  now: Date,
  kind: number,
): Set<number> =>
  new Set(
    reminders(db, user_id, company_id, now)
      .filter(({ type }) => type === kind)
      .map(({ obj_id }) => obj_id),
  )
