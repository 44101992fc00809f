import type { Call } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { stamp } from '../frame/time'
import { holds, members, menuFor } from './organisation'

// Only who has the right to clock is expected to, and only for the time in which he had it.

interface EarlierClockers extends Row {
  company_id: number
  until: string
  user_ids: number[]
}

const earlierClockers = (db: Database): Table<EarlierClockers> => db.table('earlier_clockers')

const presentClockers = (db: Database, company_id: number): number[] =>
  members(db)
    .list({ company_id }, member => holds(menuFor(db, member), 'workon_use'))
    .map(({ user_id }) => user_id)

/** Keeps who could clock until now. Whatever gives or takes rights calls it first. */
export function keepClockers({ db, company, now }: Pick<Call, 'db' | 'company' | 'now'>): void {
  const user_ids = presentClockers(db, company.id)
  earlierClockers(db).insert({ company_id: company.id, until: stamp(now), user_ids })
}

/** Tells whether somebody had the right to clock at a time. */
export function clockersOf(db: Database, company_id: number): (user_id: number, time: string) => boolean {
  const earlier = earlierClockers(db).list({ company_id })
  const present = presentClockers(db, company_id)
  return (user_id, time) => (earlier.find(({ until }) => time < until)?.user_ids ?? present).includes(user_id)
}
