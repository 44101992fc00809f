/*
 * Computes the customer statistics: today's key figures, a trend over days and the distribution of
 * signed contracts. Each takes entries from the measures, keeps those of the people in view and
 * leaves counting or summing to the entries model. The distribution groups contracts by type or by
 * amount, using the sections that the last two calls read and replace. Nothing is stored here
 * except these sections.
 */
import type { DayCount, Named, NamedCount, TrendDay } from '../../src/store/records/common'
import type { AmountSection } from '../../src/store/records/customers'
import { refuse, type Api, type Call } from '../frame/api'
import type { Database } from '../frame/database'
import * as read from '../frame/read'
import { sectionName, sectionsOf, setSections, type Section } from '../model/amount-sections'
import { contractTypeNames } from '../model/contracts'
import {
  during,
  largestFirst,
  ofPeople,
  todayCounts,
  totalOf,
  totalsBy,
  trendOf,
  type Entry,
  type Figure,
} from '../model/entries'
import {
  collected,
  customerContacts,
  oneEach,
  signedContracts,
  waived,
  wonCustomers,
} from '../model/measures'
import { percent } from '../model/percent'
import { chosenPeriod, periodCode, periodCodes } from '../model/periods'
import { peopleInView, viewField } from '../model/scopes'

const right = 'customer_use'
const Grouping = { contractType: 1, amount: 2 } as const

/**
 * `read` delivers all entries of a company; narrowing them to people and period is left to the
 * caller.
 */
interface Line extends Named {
  isMoney?: boolean
  read: (db: Database, company_id: number) => Entry[]
}

const lines: Line[] = [
  { id: 1, name: '新增客户', read: wonCustomers },
  { id: 2, name: '自建客户', read: (...of) => wonCustomers(...of).filter(({ clue_id }) => !clue_id) },
  { id: 3, name: '转化客户', read: (...of) => wonCustomers(...of).filter(({ clue_id }) => clue_id) },
  { id: 4, name: '联系跟进次数', read: customerContacts },
  { id: 5, name: '合同成交单数', read: (...of) => oneEach(signedContracts(...of)) },
  { id: 6, name: '合同成交额', isMoney: true, read: signedContracts },
  { id: 7, name: '收款总数', isMoney: true, read: collected },
]

/**
 * The accepted types come from `lines`, so a new line can be requested without a change here.
 */
const trendFields = {
  data_type: viewField,
  type: read.list(read.oneOf(lines.map(({ id }) => id))),
  time_type: periodCode(periodCodes.customerTrend),
  time: read.period(),
}
const distributionFields = {
  data_type: viewField,
  index: read.oneOf(Object.values(Grouping)),
  time_type: periodCode(periodCodes.customerDistribution),
  time: read.period(),
}
const bound = read.whole(0, 999_999_999).called('区间值')
/**
 * An omitted `data` has to stay distinct from an empty list, as only the former is refused when
 * saving.
 */
const sectionFields = { data: read.list(read.record({ min_money: bound, max_money: bound }), 100).ifSent() }

function keyFigures({ db, company }: Call, people: ReadonlySet<number>): Figure[] {
  const won = ofPeople(wonCustomers(db, company.id), people)
  const signed = ofPeople(signedContracts(db, company.id), people)
  const paid = ofPeople(collected(db, company.id), people)
  const letGo = ofPeople(waived(db, company.id), people)
  // Payments and waivers enter with a minus sign, so that the sum is what remains: 1000 signed,
  // 300 paid and 100 waived give 1000 - 300 - 100 = 600. The entries are copied for this, because
  // `paid` and `letGo` are used again below with their positive amounts.
  const owed = [...signed, ...[...paid, ...letGo].map(entry => ({ ...entry, amount: -entry.amount }))]
  return [
    { name: '客户总数', entries: won },
    { name: '自建客户', entries: won.filter(({ clue_id }) => !clue_id) },
    { name: '转化客户', entries: won.filter(({ clue_id }) => clue_id) },
    { name: '联系跟进次数', entries: ofPeople(customerContacts(db, company.id), people) },
    { name: '合同成交单数', entries: oneEach(signed) },
    { name: '合同成交额', entries: signed, isMoney: true },
    { name: '收款总数', entries: paid, isMoney: true },
    { name: '剩余应收款', entries: owed, isMoney: true },
    // It stands between the others only where something was waived.
    ...(totalOf(letGo) ? [{ name: '减免金额', entries: letGo, isMoney: true }] : []),
  ]
}

function trend(input: read.Input<typeof trendFields>, call: Call): { arr: Named[]; statList: TrendDay[] } {
  const people = peopleInView(call, 'customer', input.data_type)
  // Without a chosen type the trend shows the first line alone.
  const chosen = input.type.length ? lines.filter(({ id }) => input.type.includes(id)) : lines.slice(0, 1)
  const figures = chosen.map(line => ({
    ...line,
    entries: ofPeople(line.read(call.db, call.company.id), people),
  }))
  // `arr` names all lines whatever was chosen, while `statList` holds figures for the chosen ones
  // only.
  return {
    arr: lines.map(({ id, name }) => ({ id, name })),
    statList: trendOf(figures, chosenPeriod(input.time_type, input.time, call.now)),
  }
}

function distribution(
  input: read.Input<typeof distributionFields>,
  call: Call,
): (NamedCount & { per: number })[] {
  const { db, company, now } = call
  const people = peopleInView(call, 'customer', input.data_type)
  const period = chosenPeriod(input.time_type, input.time, now)
  const sections = sectionsOf(db, company.id)
  // People and period are applied before grouping, so `deals` is also the whole on which the
  // shares are based. Each deal carries its group's name, and groups of the same name fall
  // together.
  const deals = during(ofPeople(signedContracts(db, company.id), people), period).map(deal => ({
    ...deal,
    group:
      input.index === Grouping.amount ? sectionName(sections, deal.amount) : contractTypeNames[deal.type]!,
  }))
  // `oneEach` makes the totals count contracts instead of adding up money: 2 of 8 deals give `num`
  // 2 and a share of 2 in 8. Without deals there are no groups, so no share of zero is ever
  // computed.
  return largestFirst(totalsBy(oneEach(deals), ({ group }) => group)).map(([name, num]) => ({
    name,
    num,
    per: percent(num, deals.length),
  }))
}

function checkAscending(sections: Section[]): void {
  for (const [place, { min_money, max_money }] of sections.entries()) {
    // Start and end may be equal. The messages count groups from 1, hence `place + 1`.
    if (min_money > max_money) throw refuse(`第${place + 1}组的开始区间不能大于结束区间，请重新输入`)
    // The first section has no predecessor and is held against 0. Touching sections pass, as do
    // gaps: 0 to 100 followed by 100 to 500 or by 300 to 500 is accepted, but 80 to 500 is refused
    // because it overlaps.
    if (min_money < (sections[place - 1]?.max_money ?? 0))
      throw refuse(`第${place + 1}组的开始区间不能小于第${place}组结束区间，请重新输入`)
  }
}

export default (api: Api): void => {
  // The figures cover all entries of the people in view; `todayCounts` gets the current time to
  // pick out the day.
  api.get(
    '/manage/customer/stat/getBriefingList',
    right,
    { data_type: viewField },
    ({ data_type }, call): DayCount[] =>
      todayCounts(keyFigures(call, peopleInView(call, 'customer', data_type)), call.now),
  )
  api.get('/manage/customer/stat/getTrendList', right, trendFields, trend)
  api.get('/manage/customer/stat/getDistributionList', right, distributionFields, distribution)

  api.get(
    '/manage/customer/stat/getDistributionConfigList',
    right,
    {},
    (_, { db, company }): AmountSection[] => sectionsOf(db, company.id),
  )

  // Reading the sections takes the ordinary right, but changing them takes the settings right,
  // since they shape the distribution for the whole company.
  api.post(
    '/manage/customer/stat/updateDistributionConfig',
    'customer_setting',
    sectionFields,
    ({ data }, { db, company }) => {
      if (!data) throw refuse('请填写区间')
      // The whole list is checked before it is handed over, so a refused list leaves the stored
      // sections in place.
      checkAscending(data)
      setSections(db, company.id, data)
    },
  )
}
