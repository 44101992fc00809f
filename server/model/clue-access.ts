import { ClueStatus } from '../../src/utils/clue-codes'
import { refuse, type Call } from '../frame/api'
import type { Database, Match } from '../frame/database'
import { clueTypesOf } from './clue-fields'
import { poolDepartments } from './clue-rules'
import { assignments, clues, type Clue } from './clues'
import { customers, isServedBy } from './customers'
import { companies, leadsDepartment, peopleIn, teamOf, type Member } from './organisation'
import { readablePeople } from './scopes'
import { buyersOf } from './trade'

// Who may see a lead and who may work on it follows from his relation to it, never from the list that he names.

/** What a user's relation to a lead follows from. */
export const relationFields = [
  'id',
  'company_id',
  'type',
  'status',
  'follower_id',
  'helper_ids',
  'reader_ids',
  'creator_id',
  'origin_company_id',
] as const
type Test = (clue: Pick<Clue, (typeof relationFields)[number]>) => boolean

/** Whether a lead lies in a pool that is open to the member. */
export function inPoolOf(db: Database, member: Member): Test {
  const { company_id, user_id, role } = member
  const types = clueTypesOf(companies(db).get(company_id)!)
  // A store has rules for its own type only; they hold for the business leads that it was handed, too.
  const ruledType = ({ type }: Pick<Clue, 'type'>) => (types.includes(type) ? type : types[0]!)
  const closedTypes = types.filter(type => {
    const allowed = poolDepartments(db, company_id, type).map(({ id }) => id)
    return !role && allowed.length > 0 && !peopleIn(db, company_id, allowed).has(user_id)
  })
  return clue =>
    clue.company_id === company_id &&
    clue.status === ClueStatus.pooled &&
    !closedTypes.includes(ruledType(clue))
}

export const hasTeamList = ({ db, member, may }: Call): boolean =>
  may('clue_data') || leadsDepartment(db, member)

/** The user's relations to leads. */
export function relationsOf({ db, company, user, member, may }: Call) {
  const managed = teamOf(db, member, false)
  const seen = teamOf(db, member, may('clue_data'))
  const handedOn = new Set(
    assignments(db)
      .list({ company_id: company.id, user_id: user.id })
      .map(({ clue_id }) => clue_id),
  )
  const dealerIds = new Set(buyersOf(db, company).map(({ id }) => id))
  const isOurs: Test = clue => clue.company_id === company.id
  const isMine: Test = clue =>
    isOurs(clue) && (clue.follower_id === user.id || clue.helper_ids.includes(user.id))
  const isTeams: Test = clue => isOurs(clue) && seen.has(clue.follower_id)
  const isPooled = inPoolOf(db, member)
  // What a dealer makes of a lead is shown as long as the link to him is in force.
  const isRelated: Test = clue =>
    (isOurs(clue) || dealerIds.has(clue.company_id)) &&
    (handedOn.has(clue.id) || (clue.origin_company_id === company.id && clue.creator_id === user.id))
  const mayWork: Test = clue => isMine(clue) || (isOurs(clue) && managed.has(clue.follower_id))
  const mayRead: Test = clue =>
    [isMine, isTeams, isPooled, isRelated].some(test => test(clue)) ||
    (isOurs(clue) && clue.reader_ids.includes(user.id))
  return { isMine, isTeams, isPooled, isRelated, mayWork, mayRead }
}

/** The company's leads and those that it has handed to its present dealers, with what `find` reads of them. */
export function knownClues<T extends Pick<Clue, 'company_id'>>(
  { db, company }: Call,
  find: (match: Match<Clue>) => T[],
): T[] {
  const handedOn = assignments(db).list({ company_id: company.id })
  const away = find({ id: { among: handedOn.map(({ clue_id }) => clue_id) } })
  const dealerIds = new Set(buyersOf(db, company).map(({ id }) => id))
  return [...find({ company_id: company.id }), ...away.filter(({ company_id }) => dealerIds.has(company_id))]
}

/** The customer's page leads to the lead that he came from. */
function servesItsCustomer(call: Call, clue: Clue): boolean {
  const customer = customers(call.db).find({ company_id: call.company.id, clue_id: clue.id })
  return customer !== undefined && isServedBy(customer, readablePeople(call, 'customer'))
}

export function readableClue(call: Call, id: number): Clue {
  const clue = clues(call.db).get(id)
  if (clue && (relationsOf(call).mayRead(clue) || servesItsCustomer(call, clue))) return clue
  throw refuse(clue?.company_id === call.company.id ? '您没有查看该线索的权限' : '线索不存在或已删除')
}

/** The lead, if the user follows it, helps with it, or manages its follower. */
export function workableClue(call: Call, id: number): Clue {
  const clue = readableClue(call, id)
  if (relationsOf(call).mayWork(clue)) return clue
  if (clue.company_id !== call.company.id) throw refuse('该线索已指派给其他企业，只能查看')
  if (clue.status === ClueStatus.pooled) throw refuse('该线索在公海中，请先抢单')
  throw refuse('只有跟进人、协作人及其上级可以操作该线索')
}

/** The lead, if it waits in a pool that is open to the user. */
export function pooledClue(call: Call, id: number): Clue {
  const clue = clues(call.db).find({ id, company_id: call.company.id })
  if (!clue) throw refuse('线索不存在或已删除')
  if (clue.follower_id === call.user.id) throw refuse('该线索已由您跟进')
  if (clue.status !== ClueStatus.pooled) throw refuse('手慢了，该线索已不在公海')
  if (!inPoolOf(call.db, call.member)(clue)) throw refuse('您所在的部门不能使用该公海')
  return clue
}
