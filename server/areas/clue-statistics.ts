/*
 * Answers five requests for figures about leads: today's counts by status, a trend by day, how
 * many dealers are active, and rankings of communities and of dealers. A measure turns a company's
 * leads into entries with a person, a time and an amount. For the views that a caller can choose,
 * inView picks which companies and people count, and the helpers for entries then cut the result
 * to a period and add it up. The activity figures and the ranking of dealers take no view and go
 * straight to the dealers of the region.
 */
import type { DayCount, Named, TrendDay } from '../../src/store/records/common'
import { ClueStatus } from '../../src/utils/clue-codes'
import type { Api, Call } from '../frame/api'
import type { Database } from '../frame/database'
import * as read from '../frame/read'
import { clues } from '../model/clues'
import { communities } from '../model/communities'
import {
  during,
  largestFirst,
  ofPeople,
  todayCounts,
  totalOf,
  totalsBy,
  trendOf,
  type Entry,
} from '../model/entries'
import { clueContacts, clueHolder, enteredClues, holderFields, withUnheldClues } from '../model/measures'
import type { Company } from '../model/organisation'
import { chosenPeriod, periodCode, periodCodes, within } from '../model/periods'
import { regionNames } from '../model/regions'
import { checkView, peopleInView, View } from '../model/scopes'
import { buyersOf } from '../model/trade'

const right = 'clue_use'
const { pooled, followed, converted, invalid } = ClueStatus

/**
 * The company is an argument of its own and not read from the call, so that the region view can
 * run the same measure once for each dealer.
 */
type Measure<T extends Entry = Entry> = (db: Database, company_id: number) => T[]

/** Each lead on the day on which it got its present status. */
const byStatus = (db: Database, company_id: number, wanted?: number) =>
  clues(db)
    .pick({ company_id, status: wanted }, ...holderFields, 'status', 'status_at')
    .map(clue => ({
      user_id: clueHolder(clue, company_id),
      at: clue.status_at,
      amount: 1,
      status: clue.status,
    }))

/**
 * Fixes the status and leaves a function of database and company, the shape that the table of
 * events needs. The status goes into the pick itself, so leads of other statuses never become
 * entries.
 */
const inStatus =
  (wanted: number): Measure =>
  (db, company_id) =>
    byStatus(db, company_id, wanted)

/** What trends and the ranking of companies count, by the code that the app sends. */
const events: Record<number, { name: string; measure: Measure }> = {
  1: { name: '新建', measure: enteredClues },
  4: { name: '转化', measure: inStatus(converted) },
  5: { name: '无效', measure: inStatus(invalid) },
  6: { name: '沟通次数', measure: clueContacts },
}

/** What the ranking of communities counts. */
const statusGroups: Record<number, number[]> = {
  2: [pooled],
  3: [followed],
  4: [converted],
  5: [invalid],
  7: [pooled, followed, converted, invalid],
}

/**
 * Pooled leads get no row here, though the ranking of communities can count them.
 */
const overviewRows = [
  ['跟进中', followed],
  ['已无效', invalid],
  ['已转化', converted],
] as const

/** What dealers are ranked by: each for itself, or by their provinces. */
const dimensions: Record<number, (dealer: Company) => Named> = {
  1: ({ id, name }) => ({ id, name }),
  // Dealers of one province share this id, which is what lets dealerRanking merge them. A province
  // without a known name still gets its row, under a fixed text.
  2: ({ province_id }) => ({ id: province_id, name: regionNames(province_id)[0] ?? '未知地区' }),
}

const viewFields = { stat_type: read.oneOf(Object.values(View)).or(View.own) }
const trendPeriod = { time_type: periodCode(periodCodes.trend), time_range: read.period() }
const rankingPeriod = { time_type: periodCode(periodCodes.clueRanking), time_range: read.period() }
/**
 * The codes arrive as rows of the events table, so trend gets names and measures and looks up
 * nothing itself: 1 and 4 become the rows for 新建 and 转化.
 */
const trendFields = { ...viewFields, ...trendPeriod, trend_types: read.list(read.entryOf(events), 4) }
const communityFields = { ...viewFields, ...rankingPeriod, cmt_type: read.entryOf(statusGroups) }
const dealerFields = { ...rankingPeriod, ccr_wd: read.entryOf(dimensions), ccr_type: read.entryOf(events) }

/** The companies of the user's region: the dealers to which his company can hand leads. */
function dealersInRegion(call: Call): Company[] {
  // The handlers activity and dealerRanking read no stat_type, so this is where their caller is
  // checked for the region view.
  checkView(call, 'clue', View.region)
  return buyersOf(call.db, call.company)
}

function inView<T extends Entry>(
  call: Call,
  { stat_type }: read.Input<typeof viewFields>,
  measure: Measure<T>,
): T[] {
  if (stat_type === View.region) return dealersInRegion(call).flatMap(({ id }) => measure(call.db, id))
  const people = peopleInView(call, 'clue', stat_type)
  // Only the team view passes its people through withUnheldClues first; the other views compare
  // the entries with the people as they stand.
  return ofPeople(
    measure(call.db, call.company.id),
    stat_type === View.team ? withUnheldClues(call, people) : people,
  )
}

function overview(input: read.Input<typeof viewFields>, call: Call): DayCount[] {
  // Without a wanted status byStatus gives the leads of all of them, so one reading serves the
  // three rows, which are told apart by status afterwards.
  const all = inView(call, input, byStatus)
  const figures = overviewRows.map(([name, wanted]) => ({
    name,
    entries: all.filter(({ status }) => status === wanted),
  }))
  return todayCounts(figures, call.now)
}

function trend(input: read.Input<typeof trendFields>, call: Call): TrendDay[] {
  // The Set drops codes that were sent twice, so 1, 1, 4 gives two lines and not three. With no
  // code at all the trend shows newly entered leads.
  const chosen = input.trend_types.length ? [...new Set(input.trend_types)] : [events[1]!]
  const figures = chosen.map(({ name, measure }) => ({ name, entries: inView(call, input, measure) }))
  return trendOf(figures, chosenPeriod(input.time_type, input.time_range, call.now))
}

/** A lead counts on the day of its latest follow-up or change of status. */
function communityRanking(
  input: read.Input<typeof communityFields>,
  call: Call,
): { name: string; total: number }[] {
  // Leads without a community or with an unwanted status drop out before anything is counted. Each
  // one left gives a single entry: with a change of status on 2 May and a follow-up on 5 May, it
  // counts on 5 May only.
  const worked = inView(call, input, (db, company_id) =>
    enteredClues(db, company_id, 'status', 'status_at', 'followed_at', 'community_id')
      .filter(({ clue }) => clue.community_id && input.cmt_type.includes(clue.status))
      .map(({ user_id, clue: { status_at, followed_at, community_id } }) => ({
        user_id,
        at: followed_at > status_at ? followed_at : status_at,
        amount: 1,
        community_id,
      })),
  )
  const period = chosenPeriod(input.time_type, input.time_range, call.now)
  // Adding up by id and not by name keeps two communities of the same name apart.
  const totals = totalsBy(during(worked, period), ({ community_id }) => community_id)
  return largestFirst(totals).flatMap(([id, total]) => {
    // An id without a record gives no row, as flatMap swallows the empty array.
    const community = communities(call.db).get(id)
    return community ? { name: community.name, total } : []
  })
}

/** A dealer is active when it has entered a lead itself; those that were handed to it don't count. */
function activity(
  input: read.Input<typeof trendPeriod>,
  call: Call,
): { active_num: number; not_active_num: number } {
  const period = chosenPeriod(input.time_type, input.time_range, call.now)
  const dealers = dealersInRegion(call)
  // One lead entered within the period is enough, so the search stops at the first.
  const active = dealers.filter(({ id }) =>
    clues(call.db)
      .pick({ company_id: id, origin_company_id: id }, 'created_at')
      .some(({ created_at }) => within(created_at, period)),
  )
  return { active_num: active.length, not_active_num: dealers.length - active.length }
}

function dealerRanking(input: read.Input<typeof dealerFields>, call: Call): (Named & { num: number })[] {
  const period = chosenPeriod(input.time_type, input.time_range, call.now)
  const rows = new Map<number, Named & { num: number }>()
  for (const dealer of dealersInRegion(call)) {
    const { id, name } = input.ccr_wd(dealer)
    const num = totalOf(during(input.ccr_type.measure(call.db, dealer.id), period))
    // By province, a dealer with 4 followed by one with 3 gives one row: the first call stores 4,
    // the second finds it and stores 7. By company the ids differ, so nothing is merged.
    rows.set(id, { id, name, num: num + (rows.get(id)?.num ?? 0) })
  }
  // Dealers or provinces with equal numbers stay in the order in which they first came up.
  return [...rows.values()].sort((a, b) => b.num - a.num)
}

export default (api: Api): void => {
  api.get('/manage/clue/stat/overview', right, viewFields, overview)
  api.get('/manage/clue/stat/clueTrend', right, trendFields, trend)
  api.get('/manage/clue/stat/community', right, communityFields, communityRanking)
  api.get('/manage/clue/stat/activeCompany', right, trendPeriod, activity)
  api.get('/manage/clue/stat/companyClueRank', right, dealerFields, dealerRanking)
}
