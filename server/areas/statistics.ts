/*
 * Counts leads, won customers, signed contracts and collected money for a group of people over a
 * period, and serves the result as figures, funnels or a spreadsheet. A request is first turned
 * into sets of people, one for each right, and into a period; the dated entries of the whole
 * company are then cut down by both and counted. The export is built from the same analysis as the
 * screen, so the two agree for equal input. Everything is worked out anew on each request and
 * nothing is stored.
 */
import type { DayCount, NamedCount } from '../../src/store/records/common'
import { CONVERSION_STAGE, SystemTagType } from '../../src/utils/clue-codes'
import type { Api, Call } from '../frame/api'
import { spreadsheet } from '../frame/download'
import * as read from '../frame/read'
import { day } from '../frame/time'
import { peopleInScope } from '../model/customer-access'
import { dayCount, during, ofPeople, type Entry, type Figure } from '../model/entries'
import {
  collected,
  enteredClues,
  reachedStage,
  signedContracts,
  stageFields,
  withUnheldClues,
  wonCustomers,
} from '../model/measures'
import { leadsDepartment } from '../model/organisation'
import { percent } from '../model/percent'
import { periodFields, periodOf } from '../model/periods'
import { countedModules, narrowed, viewsIn, visiblePeople, type Narrowing } from '../model/scopes'
import { tagsOf } from '../model/system-tags'

// The data briefing: how leads turn into customers, contracts and money.

const Counting = { added: 1, accumulated: 2 } as const

const briefFields = { user_ids: read.ids(), dept_ids: read.ids(), ...periodFields }
/**
 * stat_date has an effect only on accumulated figures, and the period fields only on added ones.
 */
const analysisFields = {
  ...briefFields,
  stat_type: read.oneOf(Object.values(Counting)).or(Counting.added),
  stat_date: read.date(),
}
type Query = read.Input<typeof analysisFields>

type Brief = Record<
  'common' | 'accumulate',
  { clue_num: number; client_num: number; conversion_rate: string }
>

interface Analysis {
  overview: DayCount[]
  clue_funnel: NamedCount[]
  follow_stage_funnel: NamedCount[]
}

/** Whom the app names when nobody was chosen: everybody, the departments of who leads one, or the user himself. */
function ownScope({ db, member }: Call): Narrowing {
  // An empty narrowing sets no limit of its own, so an administrator sees as far as his rights
  // reach.
  if (member.role > 0) return {}
  return leadsDepartment(db, member) ? { dept_ids: member.department_ids } : { user_ids: [member.user_id] }
}

/** The people whose leads, customers and money are counted: those who were chosen, as far as each right goes. */
function briefedPeople(call: Call, { user_ids, dept_ids }: read.Input<typeof briefFields>) {
  // Two empty lists count as no choice. As soon as either holds an id, the user's own scope is no
  // longer applied.
  const chosen = user_ids.length || dept_ids.length ? { user_ids, dept_ids } : ownScope(call)
  // Leads, customers and money each follow their own right, so one user may have three different
  // sets. A choice can only shrink a set: naming people out of reach leaves it empty and the
  // figures at 0.
  return {
    leads: narrowed(call, withUnheldClues(call, visiblePeople(call, 'clue')), chosen),
    customers: narrowed(call, peopleInScope(call, 'customer_data'), chosen),
    money: narrowed(call, peopleInScope(call, 'contract_data'), chosen),
  }
}

function brief(input: read.Input<typeof briefFields>, call: Call): Brief {
  const { db, company, now } = call
  const people = briefedPeople(call, input)
  const leads = ofPeople(enteredClues(db, company.id), people.leads)
  const won = ofPeople(wonCustomers(db, company.id), people.customers)
  // Without a period all entries count, which is how the accumulated half is made.
  const countsIn = (period?: read.Period) => {
    const [clue_num, client_num] = [during(leads, period).length, during(won, period).length]
    // The rate sets the customers won in the period against the leads entered in it, whether or
    // not they stem from those leads: 1 customer and 4 leads give 25%.
    return { clue_num, client_num, conversion_rate: `${percent(client_num, clue_num)}%` }
  }
  // A range that was picked by hand wins over the named period.
  return { common: countsIn(input.time_range ?? periodOf(input.time_type, now)), accumulate: countsIn() }
}

function countedPeriod(
  { stat_type, stat_date, time_type, time_range }: Query,
  now: Date,
): read.Period | undefined {
  // The empty string sorts before any date, so the period is open at the start and ends with
  // stat_date, or with today when none was sent.
  if (stat_type === Counting.accumulated) return ['', stat_date || day(now)]
  return time_range ?? periodOf(time_type, now)
}

/** A lead's way ends with its conversion, wherever that stage stands among the tags. */
const stagesInOrder = ({ db, company }: Call) =>
  tagsOf(db, company.id, SystemTagType.stage).sort(
    (a, b) => Number(a.name === CONVERSION_STAGE) - Number(b.name === CONVERSION_STAGE),
  )

function analysis(query: Query, call: Call): Analysis {
  const { db, company, now } = call
  const people = briefedPeople(call, query)
  const period = countedPeriod(query, now)
  // Every figure and funnel step passes through here, so people and period are applied in the same
  // way throughout.
  const counted = (entries: Entry[], whose: ReadonlySet<number>) => during(ofPeople(entries, whose), period)
  // The stage fields are asked for in addition because the stage funnel below reads them from
  // these leads.
  const allLeads = enteredClues(db, company.id, ...stageFields)
  const leads = counted(allLeads, people.leads)
  const won = counted(wonCustomers(db, company.id), people.customers)
  const signed = counted(signedContracts(db, company.id), people.money)
  const paid = counted(collected(db, company.id), people.money)

  const isAccumulated = query.stat_type === Counting.accumulated
  const kind = isAccumulated ? '累计' : '新增'
  const figures: Figure[] = [
    { name: `${kind}线索`, entries: leads },
    { name: `${kind}客户`, entries: won },
    { name: '合同金额', entries: signed, isMoney: true },
    { name: '回款金额', entries: paid, isMoney: true },
  ]
  // These are all leads of the company, not those already cut to the period: people and period are
  // applied to the entries that reachedStage returns.
  const staged = allLeads.map(({ clue }) => clue)
  // The day's figure belongs to stat_date only when figures are accumulated; otherwise it is
  // today's, even if a past range was picked.
  return {
    overview: figures.map(figure => dayCount(figure, (isAccumulated && query.stat_date) || day(now))),
    clue_funnel: [
      { name: '线索', num: leads.length },
      { name: '客户', num: won.length },
      { name: '签约', num: signed.length },
    ],
    follow_stage_funnel: stagesInOrder(call).map(stage => ({
      name: stage.name,
      num: counted(reachedStage(staged, stage), people.leads).length,
    })),
  }
}

function report(query: Query, call: Call) {
  const { overview, clue_funnel, follow_stage_funnel } = analysis(query, call)
  // A missing period is shown as everything up to today.
  const [from, to] = countedPeriod(query, call.now) ?? ['', day(call.now)]
  // Each step is measured against the one before it, and the first has no rate: 4, 2 and 1 give an
  // empty cell, 50% and 50%.
  const funnel = (part: string, stages: NamedCount[]) =>
    stages.map((stage, place) => ({
      ...stage,
      part,
      rate: place ? `${percent(stage.num, stages[place - 1]!.num)}%` : '',
    }))
  // The overview gets an empty rate so that all rows have the same shape for the columns below.
  const rows = [
    ...overview.map(figure => ({ ...figure, part: '概览', rate: '' })),
    ...funnel('从线索到成交转化分析', clue_funnel),
    ...funnel('线索跟进阶段漏斗', follow_stage_funnel),
  ]
  return spreadsheet('数据简报', rows, {
    统计时段: () => (from ? `${from} 至 ${to}` : `截至 ${to}`),
    类别: row => row.part,
    指标: row => row.name,
    数值: row => row.num,
    阶段转化率: row => row.rate,
  })
}

export default (api: Api): void => {
  api.get(
    '/manage/basic/stat/getPrivilegeMenu',
    'any member',
    { module_type: read.oneOf(countedModules) },
    (input, call) => viewsIn(call, input.module_type),
  )
  api.get('/manage/basic/stat/getDealAnalyseBrief', 'any member', briefFields, brief)
  api.get('/manage/basic/stat/getClueDealAnalyse', 'any member', analysisFields, analysis)
  // The export takes the same fields as the analysis, so a query from the screen can be sent on
  // unchanged.
  api.download('/manage/basic/stat/exportClientInfo', 'any member', analysisFields, report)
}
