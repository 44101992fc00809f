import { shallowReactive } from 'vue'
import { usePagedList, type PagedList } from '@/flows/paged-list'
import { onPullDownRefresh } from '@/platform/pages'
import { dispatch } from '@/store'
import type { ApprovalRun } from '@/store/records/approvals'
import { ListSide } from '@/utils/approval-codes'
import { formatDate } from '@/utils/dates'
import { filterQuery, type RunFilters } from './run-filters'

/** The tabs of the runs that are addressed to the user. */
export const ListTab = { waiting: 1, handled: 2, copied: 3 } as const

export interface RunList {
  list: PagedList<ApprovalRun>
  tab: number
  filters: RunFilters
  readonly isFiltered: boolean
  /** Sets or drops some filters and leaves the others. */
  filterBy(changes: RunFilters): void
  /** Drops all filters but those given. */
  clearFilters(kept?: RunFilters): void
  /** Only the search goes along to another tab. */
  showTab(tab: number): void
}

/** The runs of a list page, with its tab and its filters. The page says when they are loaded. */
export function useRunList(side: (typeof ListSide)[keyof typeof ListSide]): RunList {
  // Stands before the list, which then reloads without the filters.
  onPullDownRefresh(() => {
    if (runs.isFiltered) runs.clearFilters()
  })
  const runs: RunList = shallowReactive({
    list: usePagedList({
      query: () => ({ type: side, approveStatus: runs.tab, ...filterQuery(runs.filters) }),
      ask: query => dispatch('getApproveList', query),
      rows: ({ list = [], total }) => ({
        list: list.map(run => ({ ...run, created_at: formatDate(run.created_at, 'MM/dd') })),
        total,
      }),
      size: 10,
      tellsEnd: true,
    }),
    tab: ListTab.waiting,
    filters: {},
    get isFiltered() {
      return Object.values(runs.filters).some(Boolean)
    },
    filterBy: changes => runs.clearFilters({ ...runs.filters, ...changes }),
    clearFilters(kept = {}) {
      runs.filters = kept
      void runs.list.renew()
    },
    showTab(tab) {
      runs.tab = tab
      runs.clearFilters({ name: runs.filters.name })
    },
  })
  return runs
}
