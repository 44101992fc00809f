import type { Named } from '@/store/records/common'

export const CUSTOM_PERIOD = 0

/** What the sweep list is narrowed to. */
export interface SweepFilter {
  regionIds: number[]
  community?: Named
  status?: number
  /** The code of a period of creation, or `CUSTOM_PERIOD` for the two days below. */
  period?: number
  start: string
  end: string
}

export const noFilter = (): SweepFilter => ({ regionIds: [0, 0, 0], start: '', end: '' })

/** What is wrong with the filter's days; two empty ones are no range. */
export function rangeFault({ start, end }: Pick<SweepFilter, 'start' | 'end'>): string | undefined {
  if (!start) return end ? '请选择开始时间' : undefined
  if (!end) return '请选择结束时间'
  return start > end ? '开始时间不能大于结束时间' : undefined
}

/** The filter as the server is asked for it; what isn't chosen is undefined. */
export const filterQuery = ({ regionIds, community, status, period, start, end }: SweepFilter) => ({
  regionIds: regionIds.some(Boolean) ? regionIds.join() : undefined,
  communityId: community?.id,
  status,
  timeType: period === CUSTOM_PERIOD ? undefined : period,
  timeRange: start ? `${start},${end}` : undefined,
})

export const isNarrowed = (filter: SweepFilter): boolean => Object.values(filterQuery(filter)).some(Boolean)
