import type { Database, Row, Table } from '../frame/database'
import { checkFree, signOut } from '../frame/sign-in'
import { people } from './organisation'

/** An account elsewhere by which a person signs in; `type` is 10 and 12 for WeChat, 14 for Apple. */
interface Binding extends Row {
  type: number
  open_id: string
  user_id: number
}

/** A phone that gets a person's messages. */
interface Device extends Row {
  user_id: number
  device_token: string
  app_type: number
  /** 1 Android, 2 iOS. */
  type: number
}

export const bindings = (db: Database): Table<Binding> => db.table('binding')
export const devices = (db: Database): Table<Device> => db.table('device')

/**
 * Gives an account to whoever holds a number that nobody has proved. Every earlier way into the account ends, or its
 * former holder would follow the number into each company that hires it.
 */
export function reassignAccount(db: Database, user_id: number, phone: string): void {
  checkFree(db, phone)
  people(db).update(user_id, { phone, password: '' })
  signOut(db, { user_id })
  for (const rows of [bindings(db), devices(db)]) for (const { id } of rows.list({ user_id })) rows.remove(id)
}
