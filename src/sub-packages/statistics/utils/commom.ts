import { ref } from 'vue'
import { dayText, formatDate, readDate } from '@/utils/dates'

export interface Choice {
  id: number | string
  name: string
}

/** A filter of a card. */
export interface StatisticsPicker {
  name: string
  list: Choice[]
  /** The ids of the chosen items, oldest pick first. */
  chosen: Choice['id'][]
  multiple?: boolean
  /** The most items that can be chosen at once. */
  limit?: number
}

/** What a card is called and what the user has chosen on it; `datesOf` tells the days that he hasn't. */
export interface StatisticsData {
  title: string
  /** What its ranking counts, for the page that shows the whole of it. */
  ranking?: 'amounts' | 'dimensions' | 'communities'
  pickerList: StatisticsPicker[]
  /** A card without periods has no period row. */
  dateList: Choice[]
  dateCurrent: number
  /** Two days, "yyyy-MM-dd". */
  customDate?: [string, string]
  hasMonthRow?: boolean
  /** "yyyy-MM". */
  dateNum?: string
  /** The two months that are compared, "yyyy-MM". */
  contrast?: [string, string]
  /** The order of a ranking that the server sorts. */
  sortType?: 'desc' | 'asc'
}

export type CardSetup = Pick<StatisticsData, 'title'> & Partial<StatisticsData>

const withCustom = (...entries: [id: number, name: string][]): Choice[] => [
  ...entries.map(([id, name]) => ({ id, name })),
  { id: '', name: '自定义' },
]

/** Each call of the server has its own codes for the periods. */
export const periods = {
  standard: withCustom([1, '今日'], [2, '昨日'], [3, '本周'], [4, '本月']),
  leads: withCustom([1, '今日'], [2, '昨日'], [3, '本周'], [5, '本月']),
  pointRankings: withCustom([1, '今日'], [2, '昨日'], [3, '本周'], [4, '上周'], [5, '本月'], [6, '上月']),
  pointTrends: withCustom([7, '近7天'], [30, '近30天']),
  customerTrend: withCustom([1, '近7天'], [2, '近30天']),
  leadAndTargetTrends: withCustom([11, '近7天'], [10, '近30天']),
}

/** The day on which figures were last asked for, so that a card shows the days that its figures are of. */
export const today = ref(dayText())
export const followToday = () => void (today.value = dayText())

function daysAgo(days: number): string {
  const date = readDate(today.value)
  date.setDate(date.getDate() - days)
  return dayText(date)
}

function monthsAgo(months: number): string {
  const date = readDate(today.value)
  date.setMonth(date.getMonth() - months, 1)
  return formatDate(date, 'yyyy-MM')
}

/** The days and months of a card: those that the user has chosen, else what is usual today. */
export const datesOf = ({ customDate, dateNum, contrast }: Partial<StatisticsData>) => ({
  customDate: customDate ?? [daysAgo(30), daysAgo(0)],
  dateNum: dateNum ?? monthsAgo(0),
  contrast: contrast ?? [monthsAgo(2), monthsAgo(1)],
})

export const newRecord = (setup: CardSetup): StatisticsData => ({
  pickerList: [],
  dateList: periods.standard,
  dateCurrent: 0,
  ...setup,
})

/** A picker on which the first `count` items are chosen; with a `limit` it takes several. */
export const newPicker = (name: string, list: Choice[], { limit = 0, count = 1 } = {}): StatisticsPicker => ({
  name,
  list,
  chosen: list.slice(0, count).map(({ id }) => id),
  ...(limit ? { multiple: true, limit } : {}),
})

export const chosenNames = ({ list, chosen }: StatisticsPicker): string[] =>
  chosen.flatMap(id => list.find(item => item.id === id)?.name ?? [])

/** The choice after a tap; nothing when the tap would take away the last item of a choice that isn't full. */
export function afterTap({ chosen, limit }: Pick<StatisticsPicker, 'chosen' | 'limit'>, id: Choice['id']) {
  const isFull = chosen.length === limit
  if (!chosen.includes(id)) return [...chosen.slice(isFull ? 1 : 0), id]
  return chosen.length === 1 && !isFull ? undefined : chosen.filter(other => other !== id)
}

/** A card's choices as the server takes them. */
export function getApiParams(record: StatisticsData) {
  const { pickerList, dateList, dateCurrent } = record
  const timeType = dateList[dateCurrent]?.id
  return {
    pickerChoose: pickerList.map(({ list, chosen }) =>
      list
        .map(({ id }) => id)
        .filter(id => chosen.includes(id))
        .join(),
    ),
    timeType: timeType ?? '',
    time: timeType === '' ? datesOf(record).customDate.join() : '',
  }
}
export type CardQuery = ReturnType<typeof getApiParams>
