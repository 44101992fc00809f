import { ClueStatus } from '../../src/utils/clue-codes'
import { ContractStatus } from '../../src/utils/contract-codes'
import type { Seeding } from '../frame/api'
import { sorted } from '../frame/pages'
import { day, stamp } from '../frame/time'
import { setSections } from '../model/amount-sections'
import { blankFollowUp } from '../model/clue-follow-ups'
import { clueFollowUps, clues } from '../model/clues'
import { communities } from '../model/communities'
import { customers } from '../model/customers'
import { dealers, storesOf } from '../model/dealers'
import { during } from '../model/entries'
import { signedContracts } from '../model/measures'
import { monthOf, monthPeriod } from '../model/periods'
import { cluesOf } from './clues/histories'
import { tell } from './contracts'
import { demoDealer } from './dealers'
import { brand } from './organisation'

export const after = ['contracts', 'clues', 'dealers']

/** Rankings open a page of their own from the eleventh row on. */
const ROWS = 12
const FIRST_GROUP = 101

const smallJobs = ['踢脚线更换', '阳台地板', '次卧强化地板', '旧地板打磨翻新']

/** Intervals of 1,000 yuan, each with a deal of this month. */
function seedSections(seeding: Seeding): void {
  const { db, now } = seeding
  const sections = Array.from({ length: ROWS }, (_, place) => ({
    min_money: place && place * 1000 + 1,
    max_money: (place + 1) * 1000,
  }))
  setSections(db, brand, sections)
  const deals = during(signedContracts(db, brand), monthPeriod(monthOf(now)))
  for (const [place, { min_money, max_money }] of sections.entries()) {
    if (deals.some(({ amount }) => amount >= min_money * 100 && amount <= max_money * 100)) continue
    const customer = customers(db).find({ company_id: brand, follow_id: FIRST_GROUP + place })!
    const daysKnown = Math.floor((now.getTime() - Date.parse(customer.created_at)) / 86_400_000)
    const signedAgo = Math.min(6 + place, now.getDate() - 1, daysKnown)
    const title = smallJobs[Math.floor((place * smallJobs.length) / ROWS)]
    tell(seeding, { customer, title, yuan: max_money - 120, status: ContractStatus.signed, signedAgo }, place)
    // The deal may be older than his latest news.
    const { id, updated_at } = customer
    if (customers(db).get(id)!.updated_at < updated_at) customers(db).update(id, { updated_at })
  }
}

/** Leads in twelve communities have been followed up today, at whatever hour the data is made. */
function seedCommunities({ db, now }: Seeding): void {
  const followed = clues(db).list(
    { company_id: brand, status: ClueStatus.followed },
    ({ follower_id, followed_at }) => follower_id >= FIRST_GROUP && followed_at !== '',
  )
  const latestOfEach = new Map(
    sorted(followed, ({ followed_at }) => followed_at, 'asc').map(clue => [clue.community_id, clue]),
  )
  const chosen = sorted([...latestOfEach.values()], ({ followed_at }) => followed_at).slice(0, ROWS)
  const content = '电话回访，客户说这两天给答复'
  for (const { id, follower_id: user_id, followed_at } of chosen) {
    if (followed_at.startsWith(day(now))) continue
    const at = stamp(now)
    clueFollowUps(db).insert({
      ...blankFollowUp,
      company_id: brand,
      clue_id: id,
      user_id,
      content,
      created_at: at,
    })
    clues(db).update(id, { followed_at: at, last_follow_msg: content })
  }
  // Its name holds the characters that break an address or a chart's label when they aren't escaped.
  const { id, community_id } = chosen[0]!
  const odd = communities(db).insert({
    ...communities(db).get(community_id)!,
    // As the oldest it pushes no other community off the first page of the picker.
    id: 60,
    name: '阳光&花园#1 50%',
  })
  clues(db).update(id, { community_id: odd.id })
}

/** The stores that the brand has opened enter leads of their own, so that its region has a ranking. */
function seedRegion(seeding: Seeding): void {
  const { db } = seeding
  const stores = dealers(db)
    .list({ company_id: brand, linked_company_id: 0 }, ({ id }) => id !== demoDealer)
    .flatMap(dealer => storesOf(db, dealer))
  for (const [place, store] of stores.entries()) {
    const { id: company_id, user_id: follower_id, province_id, city_id, area_id, address } = store
    const sample = communities(db).find({ company_id: brand })!
    const region = { province_id, city_id, area_id, address }
    communities(db).insert({ ...sample, ...region, id: undefined, company_id, name: '锦绣家园' })
    const add = cluesOf(seeding, company_id, 2000 + place * 100)
    const count = 14 - place * 3
    for (let turn = 0; turn < count; turn++) {
      const status = turn % 5 === 4 ? ClueStatus.invalid : ClueStatus.followed
      add({ follower_id, status, idle: (turn / count) ** 2 * 12 * 24, followUps: turn % 3 })
    }
  }
}

export default (seeding: Seeding): void => {
  seedSections(seeding)
  seedCommunities(seeding)
  seedRegion(seeding)
}
