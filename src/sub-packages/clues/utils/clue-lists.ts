import type { StatCard } from '@/components/stat-nav-bar/stat-card'
import type { ClueDetail, ClueListStat } from '@/store/records/clues'
import { ClueStatus, ListType } from '@/utils/clue-codes'
import { cluesType } from '@/utils/filters'
import { isLeader, todoAuth } from '@/utils/rights'

/** One of the lists between which the user switches. */
export interface ClueModule {
  title: string
  type: number
}

export const clueModule = (type: number): ClueModule => ({ title: cluesType(type) ?? '', type })

export function offeredModules(): ClueModule[] {
  const seesTeam = isLeader() || todoAuth('clue_data')
  return [ListType.mine, ListType.team, ListType.pool, ListType.related]
    .filter(type => seesTeam || type !== ListType.team)
    .map(clueModule)
}

const statusCounts = [
  { name: '待分配', status: ClueStatus.pooled, count: 'pool' },
  { name: '跟进中', status: ClueStatus.followed, count: 'follow' },
  { name: '已转化', status: ClueStatus.converted, count: 'complete' },
  { name: '已无效', status: ClueStatus.invalid, count: 'invalid' },
] as const

/** The status tabs of a list; they can be used before their counts are there. */
export const statusTabs = (
  listType: number,
  counts?: Partial<ClueListStat>,
): (StatCard & { status: number })[] =>
  statusCounts
    .filter(({ status }) => status !== ClueStatus.pooled || listType === ListType.related)
    .map(({ name, status, count }) => ({
      name,
      status,
      num: counts ? (counts[`${count}_total`] ?? 0) : '--',
      day_num: counts ? (counts[`${count}_incr`] ?? 0) : '--',
    }))

/** A list begins on its first tab, or on that of the lead last seen when the work on it has ended. */
export function openingStatus(listType: number, { status }: Partial<ClueDetail> = {}): number {
  if (status === ClueStatus.converted || status === ClueStatus.invalid) return status
  return listType === ListType.related ? ClueStatus.pooled : ClueStatus.followed
}
