import type { LogLine } from '../../src/store/records/common'
import type { Database, Row, Table } from '../frame/database'
import { latestFirst } from '../frame/pages'
import { stamp } from '../frame/time'
import { SYSTEM_ID, type Acting } from './acting'
import { personName } from './organisation'

type Kind = 'clue' | 'customer' | 'contract' | 'partner'

/** Who did what to a record. `company_id` is his: a lead takes its log along to a dealer. */
interface Operation extends Row {
  company_id: number
  record_id: number
  user_id: number
  text: string
  /** What the text is about, such as the names of tags. */
  details: string[]
  created_at: string
}

const operations = (db: Database, kind: Kind): Table<Operation> => db.table(`${kind}_operation`)

export function logOperation(
  { db, now, user }: Acting,
  kind: Kind,
  { id: record_id, company_id }: Row & { company_id: number },
  text: string,
  details: string[] = [],
): void {
  operations(db, kind).insert({
    company_id,
    record_id,
    user_id: user.id,
    text,
    details,
    created_at: stamp(now),
  })
}

/** The log of a record, the latest first. */
export const operationsOn = (db: Database, kind: Kind, record_id: number): Operation[] =>
  latestFirst(operations(db, kind).list({ record_id }))

export function forgetOperations(db: Database, kind: Kind, record_id: number): void {
  for (const { id } of operationsOn(db, kind, record_id)) operations(db, kind).remove(id)
}

export const operatorName = (db: Database, { company_id, user_id }: Operation): string =>
  user_id === SYSTEM_ID ? '系统' : personName(db, company_id, user_id)

/** The log as the pages of customers and contracts show it. */
export const logLines = (db: Database, log: Operation[]): LogLine[] =>
  log.map(operation => ({
    created_at: operation.created_at,
    username: operatorName(db, operation),
    desc: operation.text,
  }))
