/*
 * Gives the brand its approval switches, customer tags, price ranges and follow-up tags. Customers
 * and contracts seeded later rely on the ids and the order set here.
 */
import { toCents } from '../../src/utils/money'
import type { Seeding } from '../frame/api'
import {
  approvalSwitches,
  conditionTags,
  customerTags,
  FIRST_FOLLOW_TAGS,
  followTags,
} from '../model/customer-settings'
import { brand } from './organisation'

export const after = ['organisation']

/**
 * A tag's id is its group's plus its place from 1, so 意向 has 11 and 12. Ten tags would run into
 * the next group.
 */
const tagGroups = [
  [10, '意向', ['高意向', '低意向']],
  [20, '户型', ['三居', '两居', '复式或别墅']],
  [30, '服务', ['已量房', '重点客户', '售后服务中']],
] as const

/**
 * In yuan; each range ends a cent before the next begins.
 */
const conditions = [
  ['小单', 0, 9999.99],
  ['中单', 10_000, 49_999.99],
  ['大单', 50_000, 1_000_000],
] as const

export default ({ db }: Seeding): void => {
  const company_id = brand
  approvalSwitches(db).insert({ company_id, contracts: true, collections: true })
  // Groups have `pid` 0, by which the customers seed tells them from the tags.
  for (const [pid, name, tags] of tagGroups) {
    customerTags(db).insert({ id: pid, company_id, pid: 0, name })
    tags.forEach((name, place) => customerTags(db).insert({ id: pid + 1 + place, company_id, pid, name }))
  }
  for (const [name, from, to] of conditions)
    conditionTags(db).insert({ company_id, name, begin_price: toCents(from), end_price: toCents(to) })
  for (const name of FIRST_FOLLOW_TAGS) followTags(db).insert({ company_id, name })
}
