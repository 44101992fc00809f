import type { NewsItem } from '../../src/store/records/home'
import type { Database, Row, Table } from '../frame/database'
import { stamp } from '../frame/time'

export const MessageType = {
  notice: 1,
  reminder: 2,
  clue: 3,
  service: 4,
  clock: 5,
  approval: 6,
  customer: 7,
  contract: 8,
  collection: 9,
  order: 10,
  company: 11,
} as const

export const MessageStatus = { read: 1, unread: 2 } as const

/** The `msg_level` of what can't wait. */
export const URGENT = 2

/** With one of these the app asks for the right to that record, not for the right of the message's type. */
export const Scene = { clue: 450, customer: 452, contract: 453 } as const

/** The end of a query by which a page first switches to the company of its record. */
export const companyLink = (company_id: number): string => `from=1&company_id=${company_id}`

export interface Message extends Row, Pick<NewsItem, 'type' | 'status' | 'msg_level' | 'title' | 'subtitle'> {
  company_id: number
  user_id: number
  content: string | string[]
  /** The kind of event that it tells of. */
  scene_id: number
  /** The page of the app that it opens. */
  page: string
  created_at: string
}

export const messages = (db: Database): Table<Message> => db.table('message')

type Told = Pick<Message, 'company_id' | 'user_id' | 'type' | 'title' | 'content'> & Partial<Message>

/** Tells a person something; it is unread and stands first in his list. */
export const notify = (db: Database, now: Date, told: Told): Message =>
  messages(db).insert({
    status: MessageStatus.unread,
    msg_level: 1,
    // The list of kinds shows one line of each message.
    subtitle: typeof told.content === 'string' ? told.content : '',
    scene_id: 0,
    page: '',
    created_at: stamp(now),
    ...told,
  })
