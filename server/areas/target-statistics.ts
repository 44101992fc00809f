/*
 * Reports how far people have come with their monthly targets: progress with a rank, a daily
 * trend, a ranking of staff and a record of single achievements. The answers are built from the
 * entries that an indicator yields, cut down to a period and to the people whom the caller may
 * view, then summed and passed through replyNumber. Refunds are entries with a negative amount, so
 * a total can fall below zero. Nothing is stored here.
 */
import type { PageData } from '../../src/store/records/common'
import type { TargetDetail, TargetRankingRow, TargetSpeedItem } from '../../src/store/records/targets'
import type { Api, Call } from '../frame/api'
import { direction, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { dayOf, during, ofPeople, replyNumber, totalOf, totalsBy, type Entry } from '../model/entries'
import { departments, ledBy, members, namesOf, peopleIn } from '../model/organisation'
import { percent } from '../model/percent'
import { chosenPeriod, daysOf, monthPeriod, periodCode, periodCodes } from '../model/periods'
import { peopleInView, readablePeople, View, viewField } from '../model/scopes'
import { indicatorsOf, openIndicators } from '../model/target-indicators'
import { staffInMonth, targetsInMonth, targetTotal } from '../model/targets'
import { indicatorFields, monthField, namedIndicator, namedOrAll } from './targets/fields'

const right = 'target_manage_use'
const ItemType = { adds: 1, takesAway: 2 } as const

const speedFields = { data_type: viewField, stat_time: monthField }
const trendFields = {
  ...indicatorFields,
  data_type: viewField,
  time_type: periodCode(periodCodes.trend),
  stat_time: read.period(),
}
const rankingFields = { ...indicatorFields, ...paging, stat_time: monthField, sort: direction }
const recordFields = { ...indicatorFields, ...paging, ...speedFields }

/** Equal totals share a place, and who has achieved nothing has none. */
const placeAmong = (totals: Iterable<number>, total: number): number =>
  total > 0 ? 1 + [...totals].filter(other => other > total).length : 0

/**
 * Ranks the user among everyone with an entry, so it needs the entries of the whole company. With
 * totals of 9, 7, 7 and 3, both people with 7 are second and the one with 3 is fourth. A user
 * without entries counts as 0 and gets 0 for no place.
 */
const personalPlace = ({ user }: Call, achieved: Entry[]): number => {
  const totals = totalsBy(achieved, ({ user_id }) => user_id)
  return placeAmong(totals.values(), totals.get(user.id) ?? 0)
}

/** The place of a manager's department among those beside it; the whole company has none. */
function teamPlace({ db, company, user, may }: Call, achieved: Entry[]): number {
  const all = departments(db).list({ company_id: company.id })
  // Only the first department that the user leads is ranked. Leading none, or one without a
  // parent, gives 0, as does the right to the data of all targets.
  const his = departments(db).get(ledBy(all, user.id)[0])
  if (may('target_manage_data') || !his?.pid) return 0
  const total = ({ id }: { id: number }) => totalOf(ofPeople(achieved, peopleIn(db, company.id, [id])))
  // His own department is among the siblings, which does no harm because only greater totals push
  // it down.
  return placeAmong(all.filter(({ pid }) => pid === his.pid).map(total), total(his))
}

function progress({ data_type, stat_time }: read.Input<typeof speedFields>, call: Call): TargetSpeedItem[] {
  const { db, company } = call
  const people = peopleInView(call, 'target_manage', data_type)
  const theirs = targetsInMonth(db, company.id, stat_time).filter(({ user_id }) => people.has(user_id))
  const placeOf = data_type === View.own ? personalPlace : teamPlace
  return openIndicators(db, company.id).map(indicator => {
    // The entries stay those of the whole company here, because the place is measured against
    // others. Only the total below is narrowed to the people in view.
    const achieved = during(indicator.achievements(), monthPeriod(stat_time))
    const [total, target] = [totalOf(ofPeople(achieved, people)), targetTotal(theirs, indicator)]
    // A total below zero is reported as it is but counts as 0 for the percentage: refunds that
    // bring it to -200 show -200 at the percentage of nothing achieved.
    return {
      obj_name: indicator.head.obj_name,
      total: replyNumber(total, indicator),
      target_total: replyNumber(target, indicator),
      percent: percent(Math.max(total, 0), target),
      unit: indicator.head.unit,
      rank: placeOf(call, achieved),
    }
  })
}

function trend(input: read.Input<typeof trendFields>, call: Call): { stat_time: string; num: number }[] {
  const people = peopleInView(call, 'target_manage', input.data_type)
  const indicator = namedIndicator(indicatorsOf(call.db, call.company.id), input)
  // The sums cover all days on record; the period is applied below by reading just the days that
  // belong to it.
  const totals = totalsBy(ofPeople(indicator.achievements(), people), dayOf)
  // Going through the days of the period, not through the totals, gives a day without entries a 0
  // instead of a gap.
  return daysOf(chosenPeriod(input.time_type, input.stat_time, call.now)).map(stat_time => ({
    stat_time,
    num: replyNumber(totals.get(stat_time) ?? 0, indicator),
  }))
}

function ranking(input: read.Input<typeof rankingFields>, call: Call): PageData<TargetRankingRow> {
  const { db, company, link } = call
  const month = input.stat_time
  const team = peopleInView(call, 'target_manage', View.team)
  const indicator = namedIndicator(indicatorsOf(db, company.id), input)
  const totals = totalsBy(during(indicator.achievements(), monthPeriod(month)), ({ user_id }) => user_id)
  // Targets are looked up by person and then by the indicator's key. Whoever has no target for the
  // month is reckoned with 0.
  const set = new Map(targetsInMonth(db, company.id, month).map(({ user_id, values }) => [user_id, values]))
  const staff = new Set(staffInMonth(db, company.id, month).map(({ user_id }) => user_id))
  // Someone who isn't on the month's staff still has a row if he achieved something in it, and
  // staff without any entry appear with 0. Both must be in the caller's view.
  const rows = members(db)
    .list({ company_id: company.id }, ({ user_id: id }) => team.has(id) && (staff.has(id) || totals.has(id)))
    .map(({ user_id, name, picture }) => {
      const total = totals.get(user_id) ?? 0
      return {
        user_id,
        user_name: name,
        picture_url: link(picture),
        value: replyNumber(total, indicator),
        percent: percent(Math.max(total, 0), set.get(user_id)?.[indicator.key] ?? 0),
        unit: indicator.head.unit,
      }
    })
    .sort((a, b) => b.value - a.value || b.percent - a.percent)
  // Rows are sorted from the highest value down, with the percentage deciding ties, so ascending
  // order is the exact reverse. Paging comes last, so that pages follow the ranking. Reversing in
  // place touches only the array built above.
  return paged(input.sort === 'asc' ? rows.reverse() : rows, input)
}

/** Its pages hold days, the latest first. */
function records(input: read.Input<typeof recordFields>, call: Call): TargetDetail {
  const { db, company } = call
  const people = peopleInView(call, 'target_manage', input.data_type)
  const month = monthPeriod(input.stat_time)
  // Entries are cut to the people and the month once per indicator, then reused for the monthly
  // totals, the daily totals and the items. namedFor holds the people whose subjects the caller
  // may read.
  const counted = namedOrAll(openIndicators(db, company.id), input).map(indicator => ({
    indicator,
    achieved: during(ofPeople(indicator.achievements(), people), month),
    namedFor: readablePeople(call, indicator.subjects),
  }))
  // Every counted indicator gets a total, even without entries in the period, so the lists for the
  // month and for the days have the same order and length.
  const totalsIn = (period: read.Period) =>
    counted.map(({ indicator, achieved }) => ({
      obj_name: indicator.head.obj_name,
      total: replyNumber(totalOf(during(achieved, period)), indicator),
    }))
  const nameOf = namesOf(db, company.id)
  // A period with the same day at both ends covers that day. An amount of -500 becomes an item
  // that takes away, labelled as a refund, with a total of 500. The subject is worked out only if
  // the caller may read it and is masked otherwise.
  const itemsOn = (date: string) =>
    counted.flatMap(({ indicator, achieved, namedFor }) =>
      during(achieved, [date, date]).map(({ user_id, at, amount, subject }) => ({
        type: amount < 0 ? ItemType.takesAway : ItemType.adds,
        title: `${namedFor.has(user_id) ? subject() : '***'}（${amount < 0 ? '退款' : indicator.head.obj_name}）`,
        created_at: at,
        total: replyNumber(Math.abs(amount), indicator),
        user_name: nameOf(user_id),
      })),
    )
  // Days with an entry for several indicators appear once, and days without entries are left out.
  // Sorting them as texts matches the calendar as long as dayOf puts year, month and day in this
  // order.
  const days = [...new Set(counted.flatMap(({ achieved }) => achieved.map(dayOf)))].sort().reverse()
  // The monthly totals are the same on each page. Items are built only for the days of the
  // requested page.
  return {
    total_list: totalsIn(month),
    list: paged(days, input).list.map(date => ({
      stat_time: date,
      total_day_list: totalsIn([date, date]),
      data: itemsOn(date),
    })),
  }
}

export default (api: Api): void => {
  // The workbench shows its rings to everybody.
  api.get('/manage/target/stat/getSpeedList', 'any member', speedFields, progress)
  api.get('/manage/target/stat/getTrendList', right, trendFields, trend)
  api.get('/manage/target/stat/getStatToBTopList', right, rankingFields, ranking)
  api.get('/manage/target/stat/getTrendRecordList', right, recordFields, records)
}
