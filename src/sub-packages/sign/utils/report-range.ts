/** Two days, written "yyyy-MM-dd". */
export interface ReportRange {
  start: string
  end: string
}

export const monthUpTo = (day: string): ReportRange => ({ start: `${day.slice(0, 7)}-01`, end: day })

/** Why a range can't be chosen; nothing when it can. */
export function rangeRefusal({ start, end }: ReportRange, today: string): string | undefined {
  if (start > end) return '结束日期不能早于开始日期'
  return end >= today ? '只能获取当天之前的报表' : undefined
}
