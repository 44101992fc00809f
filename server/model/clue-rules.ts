import type { Person, RegionIds } from '../../src/store/records/common'
import type { Call } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { daysFrom, stamp } from '../frame/time'
import { departments, staffOf, type Department } from './organisation'

/** Which messages about leads somebody gets; 1 on, 0 off. */
export interface Notices {
  grab_remind: number
  assign_remind: number
  recycle_remind: number
  daily_remind: number
  week_remind: number
}

/** A lead type's default collaborators, who join the new leads of `auto_user_ids` while `auto_assign` is 1. */
interface HelperRule {
  user_ids: number[]
  auto_assign: number
  auto_user_ids: number[]
}

/** A company's rules, under the company's id; its notices hold for whoever has set none of his own. */
export interface ClueRules extends Row, Notices {
  /** Days without a follow-up after which a lead returns to the pool, 0 for never. */
  recycle_day: number
  /** 1: who has a lead that he hasn't followed up may grab no other. */
  grab_limit: number
  /** 1: leads may have collaborators. */
  add_helper: number
  /** The departments that may use the pool of a lead type; all where none is named. */
  pool_limits: Partial<Record<number, number[]>>
  helper_rules: Partial<Record<number, HelperRule>>
  /** The roles whose sweeps go to the pool. */
  pool_role_ids: number[]
}

interface OwnNotices extends Row, Partial<Notices> {
  company_id: number
  user_id: number
  /** The last day on which he was sent the reports that he has asked for. */
  reported_on?: string
}

/** The staff responsible for a region, which is the smallest of the three that isn't 0. */
export interface RegionRule extends Row, RegionIds {
  company_id: number
  user_ids: number[]
}

const changedRules = (db: Database): Table<Row & Partial<ClueRules>> => db.table('clue_rules')
const ownNotices = (db: Database): Table<OwnNotices> => db.table('clue_notices')
export const regionRules = (db: Database): Table<RegionRule> => db.table('clue_region_rule')

const usualRules: Omit<ClueRules, 'id'> = {
  recycle_day: 14,
  grab_limit: 0,
  add_helper: 1,
  grab_remind: 1,
  assign_remind: 1,
  recycle_remind: 1,
  daily_remind: 0,
  week_remind: 0,
  pool_limits: {},
  helper_rules: {},
  pool_role_ids: [],
}

export const rulesOf = (db: Database, company_id: number): ClueRules => ({
  ...usualRules,
  ...changedRules(db).get(company_id),
  id: company_id,
})

/** The departments to which a lead type's pool is limited; one that was deleted limits nothing. */
export function poolDepartments(db: Database, company_id: number, type: number): Department[] {
  const ids = rulesOf(db, company_id).pool_limits[type] ?? []
  return ids.length ? departments(db).list({ company_id }, ({ id }) => ids.includes(id)) : []
}

export function changeRules(db: Database, company_id: number, changes: Partial<Omit<ClueRules, 'id'>>): void {
  if (!changedRules(db).get(company_id)) changedRules(db).insert({ id: company_id })
  changedRules(db).update(company_id, changes)
}

/** The company's rules with the person's own notices. */
export const rulesFor = (
  db: Database,
  company_id: number,
  user_id: number,
): ClueRules & Pick<OwnNotices, 'reported_on'> => ({
  ...rulesOf(db, company_id),
  ...ownNotices(db).find({ company_id, user_id }),
})

export function changeNotices(
  db: Database,
  company_id: number,
  user_id: number,
  changes: Partial<OwnNotices>,
) {
  const { id } =
    ownNotices(db).find({ company_id, user_id }) ?? ownNotices(db).insert({ company_id, user_id })
  ownNotices(db).update(id, changes)
}

/** When a lead that is taken or followed up now returns to the pool; empty for never. */
export function recycleTime(db: Database, company_id: number, now: Date): string {
  const { recycle_day } = rulesOf(db, company_id)
  return recycle_day ? stamp(daysFrom(now, recycle_day)) : ''
}

/** Those of a rule's people who still work here. */
export function presentPeople({ db, company, link }: Call): (ids: number[]) => Person[] {
  const staff = staffOf(db, company.id).map(({ user_id, name, picture }) => ({
    id: user_id,
    name,
    picture_url: link(picture),
  }))
  return ids => ids.flatMap(id => staff.find(person => person.id === id) ?? [])
}
