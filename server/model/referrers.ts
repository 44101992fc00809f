import type { Database, Row, Table } from '../frame/database'

/** A person who recommends the company to others. */
export interface Referrer extends Row {
  company_id: number
  /** The member of staff who looks after him. */
  owner_id: number
  name: string
  phone: string
  /** 0 for none. */
  tag_id: number
  created_at: string
}

interface ReferrerTag extends Row {
  company_id: number
  name: string
}

export const referrers = (db: Database): Table<Referrer> => db.table('referrer')
export const referrerTags = (db: Database): Table<ReferrerTag> => db.table('referrer_tag')
