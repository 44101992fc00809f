import type { Reminder } from '../../src/store/records/home'
import type { Collection, Database, Row } from '../frame/database'
import { stamp } from '../frame/time'

/** An appointment of a person. */
export interface Appointment extends Row, Reminder {
  company_id: number
  user_id: number
}

export const appointments = (db: Database): Collection<Appointment> => db.collection('appointment')

/** The appointments of a person that are still to come. */
export const reminders = (db: Database, user_id: number, company_id: number, now: Date): Appointment[] =>
  appointments(db).list({ user_id, company_id }, ({ remind_at }) => remind_at > stamp(now))
