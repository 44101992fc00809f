import type { Right } from '../../src/store/records/rights'
import type { Call } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { latestFirst } from '../frame/pages'
import { stamp } from '../frame/time'
import type { Acting } from './acting'

/** The app knows a recorded call by the number 7. */
export const EventKind = { followUp: 1, contract: 2, collection: 3, customer: 4, call: 7 } as const

export const eventKindNames: Record<number, string> = {
  1: '跟进',
  2: '合同',
  3: '回款',
  4: '客户',
  7: '通话',
}

/** An entry of a customer's timeline. */
export interface TimelineEntry extends Row {
  company_id: number
  customer_id: number
  user_id: number
  kind: number
  /** The tag of a follow-up, 0 for none. */
  tag_id: number
  /** What names the entry; for a follow-up, the name that its tag had then. */
  title: string
  content: string
  /** Pictures, or the recordings of a call. */
  file_paths: string[]
  address: string
  /** 0 without a place. */
  longitude: number
  latitude: number
  created_at: string
}

export const customerEvents = (db: Database): Table<TimelineEntry> =>
  db.table<TimelineEntry>('customer_event').indexed('company_id', 'customer_id')

/** Contracts and payments are told with their amounts. */
const eventRights: Record<number, readonly Right[]> = {
  [EventKind.contract]: ['contract_use'],
  [EventKind.collection]: ['money_back_use', 'contract_use'],
}

/** What the user may know of a customer's timeline, the latest first. */
export const timelineOf = ({ db, company, may }: Call, customer_id: number): TimelineEntry[] =>
  latestFirst(
    customerEvents(db).list(
      { company_id: company.id, customer_id },
      ({ kind }) => eventRights[kind]?.some(may) ?? true,
    ),
  )

type Whose = Row & { company_id: number }

export const addEvent = (
  { db, now, user }: Acting,
  { id, company_id }: Whose,
  event: Pick<TimelineEntry, 'kind' | 'title'> & Partial<TimelineEntry>,
): TimelineEntry =>
  customerEvents(db).insert({
    company_id,
    customer_id: id,
    user_id: user.id,
    tag_id: 0,
    content: '',
    file_paths: [],
    address: '',
    longitude: 0,
    latitude: 0,
    created_at: stamp(now),
    ...event,
  })
