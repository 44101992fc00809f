import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import type { SignInRecord } from '../../src/store/records/account'
import {
  companies,
  leadsDepartment,
  memberOf,
  members,
  people,
  personRecord,
  type Company,
  type Member,
  type Person,
} from '../model/organisation'
import type { Database, Row } from './database'
import { isMobile } from './read'
import { refuse } from './refusal'

export function hashed(password: string): string {
  const salt = randomBytes(16)
  return `${salt.toString('hex')}:${scryptSync(password, salt, 32).toString('hex')}`
}

export function isPassword(password: string, hash: string): boolean {
  const [salt = '', key = ''] = hash.split(':')
  const wanted = Buffer.from(key, 'hex')
  return !!key && timingSafeEqual(scryptSync(password, Buffer.from(salt, 'hex'), wanted.length), wanted)
}

/** Refuses a number that can't become somebody's way into his account. */
export function checkFree(db: Database, phone: string): void {
  if (!isMobile(phone)) throw refuse('请输入正确的手机号')
  if (people(db).find({ phone })) throw refuse('该手机号已被使用')
}

interface Session extends Row {
  /** The hash of the token: the token itself is known to its owner only. */
  token: string
  user_id: number
  company_id: number
}

const sessions = (db: Database) => db.table<Session>('session')
const hashOf = (token: string) => createHash('sha256').update(token).digest('hex')

/** Opens a session, and answers with its token. */
export function newToken(db: Database, user_id: number, company_id: number): string {
  const token = randomBytes(24).toString('hex')
  sessions(db).insert({ token: hashOf(token), user_id, company_id })
  return token
}

interface SignedIn {
  user: Person
  company: Company
  member: Member
}

/** Who holds the token, if he still belongs to the company that he entered with it. */
export function whoHolds(db: Database, token: string): SignedIn | undefined {
  const session = token ? sessions(db).find({ token: hashOf(token) }) : undefined
  if (!session) return undefined
  const user = people(db).get(session.user_id)
  const company = companies(db).get(session.company_id)
  const member = memberOf(db, session.company_id, session.user_id)
  return user && company && !company.closed && member?.status === 1 ? { user, company, member } : undefined
}

/** Ends the sessions of a person, of a company, or the one session of a token. */
export function signOut(
  db: Database,
  whose: { user_id?: number; company_id?: number; token?: string },
  but = '',
) {
  const match = { ...whose, token: whose.token && hashOf(whose.token) }
  for (const { id, token } of sessions(db).list(match)) if (token !== hashOf(but)) sessions(db).remove(id)
}

/** The companies that a person may enter. */
export const openCompanies = (db: Database, user_id: number): Company[] =>
  members(db)
    .list({ user_id, status: 1 })
    .map(({ company_id }) => companies(db).get(company_id)!)
    .filter(({ closed }) => !closed)

/** Signs a person in to a company, by default to the one that he was in last. */
export function signIn(
  db: Database,
  user: Person,
  link: (path: string) => string,
  company_id = user.company_id,
): SignInRecord {
  const open = openCompanies(db, user.id)
  const company = open.find(({ id }) => id === company_id) ?? open[0]
  if (!company) throw refuse('您已不在任何企业中，请联系管理员')
  people(db).update(user.id, { company_id: company.id })
  const member = memberOf(db, company.id, user.id)!
  return {
    token: newToken(db, user.id, company.id),
    role: member.role,
    is_manage: leadsDepartment(db, member) ? 1 : 2,
    first_login: user.password ? 2 : 1,
    id: user.id,
    user: personRecord(db, member, link),
  }
}
