import type { ClockMonth } from '@/store/records/attendance'

/** The figures of a day or a month; a day has no minutes. */
export type CommuteStat = Partial<
  ClockMonth<'normal_count' | 'abnormal_count' | 'normal_total' | 'abnormal_total'>['commute_stat']
>

const figure = (value?: number) => Number(value) || 0

/** A person's totals and a team's come under different names. `share` is the normal one, in per cent. */
export function totalsOf(stat: CommuteStat) {
  const normal = figure(stat.normal_count ?? stat.normal_total)
  const abnormal = figure(stat.abnormal_count ?? stat.abnormal_total)
  return { normal, abnormal, share: (normal * 100) / (normal + abnormal) || 0 }
}

export function faultCounts(stat: CommuteStat, period: 'day' | 'month') {
  const fault = (name: string, count?: number, minutes?: number) => ({
    name,
    count: figure(count),
    minutes: period === 'month' ? figure(minutes) : 0,
  })
  const absence = fault('旷工', stat.not_working_count, stat.not_working_minute)
  const wrongPlace = fault('地点异常', stat.position_abnormal_count)
  return [
    fault('迟到', stat.late_count, stat.late_minute),
    fault('早退', stat.leaving_early_count, stat.leaving_early_minute),
    ...(period === 'month' || absence.count ? [absence] : []),
    fault('缺卡', stat.miss_card_count),
    ...(period === 'month' || wrongPlace.count ? [wrongPlace] : []),
  ]
}
