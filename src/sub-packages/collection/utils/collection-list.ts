/*
 * Holds the choices above the collection list and loads the list to match them. The query is built
 * from one reactive object, which choose changes before it renews the list; the tab counts are
 * computed from the same reply as the rows. A status marker for collections leads to the tab of
 * those in approval.
 */
import { computed, reactive } from 'vue'
import { onStatusMarker } from '@/flows/marker'
import { usePagedList } from '@/flows/paged-list'
import { dispatch, signedIn } from '@/store'
import { CollectionStatus } from '@/utils/contract-codes'
import { statusTabs } from './collection-status'

const ownCollections = { title: '我的收款', value: 1 }
const teamCollections = { title: '团队收款', value: 2 }

export const sorts = [
  { title: '更新时间降序', order: { order_field: 'updated_at', order_type: 'desc' } },
  { title: '更新时间升序', order: { order_field: 'updated_at', order_type: 'asc' } },
  { title: '提交时间降序', order: { order_field: 'created_at', order_type: 'desc' } },
  { title: '提交时间升序', order: { order_field: 'created_at', order_type: 'asc' } },
]

/** How long the server is given to list what has just been submitted. */
const SETTLING_TIME = 1000

/** The collection list with all that the user can choose above it. */
export function useCollectionList() {
  // Decided once per call: only a user with is_manage 1 gets the team's module beside his own.
  const modules = signedIn.value.is_manage === 1 ? [ownCollections, teamCollections] : [ownCollections]
  const chosen = reactive({ module: ownCollections, tabIndex: 0, sort: sorts[0]! })

  const list = usePagedList({
    // A function, so that a request can take the choices as they are at that moment.
    query: () => ({
      data_type: chosen.module.value,
      status: statusTabs[chosen.tabIndex]?.status,
      ...chosen.sort.order,
    }),
    ask: query => dispatch('getMallGetList', query),
    size: 10,
    tellsEnd: true,
  })
  // Counts show 0 until the first reply is there.
  const tabs = computed(() =>
    statusTabs.map(({ name, counter }) => ({
      name,
      num: list.data?.stat_list[counter] ?? 0,
      day_num: list.data?.stat_day_list[counter] ?? 0,
    })),
  )

  // Choices that are not passed stay as they are. The assignment has to come before the renewal,
  // which would otherwise ask with the old ones.
  function choose(choice: Partial<typeof chosen>): void {
    Object.assign(chosen, choice)
    void list.renew()
  }

  onStatusMarker('collection', () => {
    choose({ tabIndex: statusTabs.findIndex(({ status }) => status === CollectionStatus.inApproval) })
    // The renewal in choose may come too early to include the new entry, hence a second load a
    // second later.
    setTimeout(list.load, SETTLING_TIME)
  })

  return { modules, chosen, tabs, list, choose }
}
