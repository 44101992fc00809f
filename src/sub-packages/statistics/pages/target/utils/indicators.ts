/*
 * Turns the server's indicators into picker choices and reads the chosen one back out of a record
 * for queries, headings, rows and posters. The picker holds positions, so `chosenIndicator` is the
 * way from a picked id to the `field`, `type` and `obj_id` that the server takes.
 */
import { toTopRows, type TopRow } from '@/components/top/rows'
import type { TargetIndicator, TargetRankingRow } from '@/store/records/targets'
import { filterMoneys, fromCents, toCents } from '@/utils/money'
import { datesOf, newPicker, type StatisticsData } from '../../../utils/commom'
import { targetRankPoster } from '../../../utils/target-posters'

export type IndicatorChoice = Pick<TargetIndicator, 'id' | 'field' | 'type' | 'obj_id'> & { name: string }

/** The server's ids repeat between the fixed indicators and the stages, so a choice has its position as its id. */
export const indicatorChoices = (indicators: readonly TargetIndicator[]): IndicatorChoice[] =>
  indicators.map(({ obj_name, field, type, obj_id }, id) => ({ id, name: obj_name, field, type, obj_id }))

/** The indicator that was `chosen` before stays so while it is open. */
export function indicatorPicker(choices: IndicatorChoice[], chosen?: IndicatorChoice) {
  const picker = newPicker('选择指标', choices)
  // Compared by `field` and `obj_id`, because the id is a position that shifts with the list: an
  // indicator that moves from position 3 to 1 stays chosen, now with id 1. When it is gone, the
  // first choice is taken.
  const same = choices.find(({ field, obj_id }) => field === chosen?.field && obj_id === chosen.obj_id)
  return [same ? { ...picker, chosen: [same.id] } : picker]
}

/**
 * Undefined without a picker, or while its list is empty.
 */
export const chosenIndicator = ({ pickerList: [picker] }: StatisticsData) =>
  picker?.list.find(({ id }) => id === picker.chosen[0]) as IndicatorChoice | undefined

/** The chosen indicator as the server takes it. */
export function indicatorFields(record: StatisticsData) {
  // Without a chosen indicator all three fields are undefined.
  const { field, type, obj_id: objId } = chosenIndicator(record) ?? {}
  return { field, type, objId }
}

export const rankingQuery = (record: StatisticsData) => ({
  ...indicatorFields(record),
  statTime: datesOf(record).dateNum,
  sort: record.sortType,
})

/**
 * The name is cut to four characters to fit the column: "新增客户数" gives "新增客户/完成率".
 */
export const rankingHead = (record: StatisticsData) => ({
  fir: 'TOP',
  sec: '姓名',
  thi: `${chosenIndicator(record)?.name.slice(0, 4) ?? ''}/完成率`,
})

export const rankingRows = (list: readonly TargetRankingRow[]) =>
  toTopRows(list, ({ user_name = '', picture_url, value, percent, unit }) => ({
    name: user_name,
    count: `${filterMoneys(value)}/${fromCents(toCents(percent))}%`,
    avatar: picture_url,
    value,
    unit,
  }))

/**
 * An indicator must be chosen by now, since its name is read without a fallback.
 */
export const rankingPoster = (record: StatisticsData, rows: readonly TopRow[], { isWhole = false } = {}) =>
  targetRankPoster({
    month: datesOf(record).dateNum,
    indicatorName: chosenIndicator(record)!.name,
    rows,
    isWhole,
  })
