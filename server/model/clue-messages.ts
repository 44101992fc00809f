import { ListType } from '../../src/utils/clue-codes'
import type { Database } from '../frame/database'
import type { Acting } from './acting'
import { inPoolOf } from './clue-access'
import { rulesFor, type Notices } from './clue-rules'
import type { Clue } from './clues'
import { companyLink, MessageType, notify } from './messages'
import { mayUse, personName, staffOf } from './organisation'
import { regionText } from './region-choice'
import { tagName } from './system-tags'

/** The page of a lead as a message links it: the app switches to its company first. */
export const cluePage = ({ id, company_id }: Pick<Clue, 'id' | 'company_id'>, listType: number): string =>
  `/sub-packages/clues/pages/clues/clues-detail?id=${id}&listType=${listType}&${companyLink(company_id)}`

interface News {
  title: string
  subtitle: string
  listType: number
  /** The switch by which the receiver may have turned it off. */
  notice?: keyof Notices
}

export function tellOfClue(db: Database, now: Date, clue: Clue, user_id: number, news: News): void {
  const { title, subtitle, listType, notice } = news
  if (notice && !rulesFor(db, clue.company_id, user_id)[notice]) return
  const facts = {
    客户: clue.name,
    区域: regionText(clue, ''),
    来源: tagName(db, clue.source_id),
  }
  notify(db, now, {
    company_id: clue.company_id,
    user_id,
    type: MessageType.clue,
    title,
    subtitle,
    content: Object.entries(facts).flatMap(([label, fact]) => (fact ? `${label}：${fact}` : [])),
    page: cluePage(clue, listType),
  })
}

export const tellAssigned = ({ db, now, user }: Acting, clue: Clue, user_id: number): void =>
  tellOfClue(db, now, clue, user_id, {
    title: '您有一条新线索',
    subtitle: `${personName(db, clue.company_id, user.id)} 指派给您`,
    listType: ListType.mine,
    notice: 'assign_remind',
  })

/** Tells everybody who could grab it that a new lead lies in the pool. */
export function announceInPool(db: Database, now: Date, clue: Clue, subtitle: string): void {
  const news = {
    title: '公海有新线索，快来抢单',
    subtitle,
    listType: ListType.pool,
    notice: 'grab_remind',
  } as const
  for (const member of staffOf(db, clue.company_id))
    if (mayUse(db, member, 'clue_use') && inPoolOf(db, member)(clue))
      tellOfClue(db, now, clue, member.user_id, news)
}
