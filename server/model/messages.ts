import type { NewsItem } from '../../src/store/records/home'
import type { Collection, Database, Row } from '../frame/database'
import { stamp } from '../frame/time'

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

export const messages = (db: Database): Collection<Message> => db.collection('message')

type Told = Pick<Message, 'company_id' | 'user_id' | 'type' | 'title' | 'content'> & Partial<Message>

/** Tells a person something; it is unread and stands first in his list. */
export const notify = (db: Database, now: Date, told: Told): Message =>
  messages(db).insert({
    status: 2,
    msg_level: 1,
    // The list of kinds shows one line of each message.
    subtitle: typeof told.content === 'string' ? told.content : '',
    scene_id: 0,
    page: '',
    created_at: stamp(now),
    ...told,
  })
