import type { Database } from '../frame/database'

/** Who changes a record, and when: a call has these fields, and so can a seed. */
export interface Acting {
  db: Database
  now: Date
  user: { id: number }
}
