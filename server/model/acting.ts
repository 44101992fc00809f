import type { Database } from '../frame/database'

/** Who changes a record, and when: a call has these fields, and so can a seed. */
export interface Acting {
  db: Database
  now: Date
  user: { id: number }
}

export const SYSTEM_ID = 0

/** For what follows from a rule, and not from anybody's decision. */
export const bySystem = ({ db, now }: Omit<Acting, 'user'>): Acting => ({ db, now, user: { id: SYSTEM_ID } })

/** For seeds, which tell what somebody did at an earlier time. */
export const actingAt = (db: Database, user_id: number, time: string): Acting => ({
  db,
  now: new Date(time.replace(' ', 'T')),
  user: { id: user_id },
})
