export interface Period {
  id: number
  name: string
}

export const LAST_YEAR = 12

/** The reporting periods, with the codes by which the server knows them. */
export const timeList: readonly Period[] = [
  { name: '今天', id: 1 },
  { name: '昨天', id: 2 },
  { name: '本周', id: 3 },
  { name: '上周', id: 4 },
  { name: '本月', id: 5 },
  { name: '上月', id: 6 },
  { name: '本季度', id: 7 },
  { name: '上一季度', id: 8 },
  { name: '本年度', id: 9 },
  { name: '上一年度', id: LAST_YEAR },
]

/** A period by its code, or two days joined by ","; both are empty for any time. */
export interface PeriodChoice {
  timeType: number | ''
  timeRange: string
}

/** Two days as "2024.03.01-2024.03.31". */
export const dottedRange = (days: readonly string[]): string =>
  days.map(day => day.replaceAll('-', '.')).join('-')

export const anyTime = (): PeriodChoice => ({ timeType: '', timeRange: '' })
