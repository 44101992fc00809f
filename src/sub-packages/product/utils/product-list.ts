/*
 * Keeps a paged product list, its tabs and its filter in step. `asked` is what the list is
 * requested with, while `query` holds the filter; the inner `load` sets `asked` first, because the
 * list reads its query from there. New list data makes the counts load again. A tab's position is
 * its `sales_status` less 1.
 */
import { computed, ref, shallowRef, watch } from 'vue'
import { useLoad } from '@/flows/load'
import { usePagedList } from '@/flows/paged-list'
import { useQuery } from '@/flows/query'
import { dispatch } from '@/store'
import { blankQuery, isFiltered, type ProductListQuery } from './list-query'

/** The company's products under two tabs: 0 on the shelf, 1 off it. */
export function useProductList() {
  const firstTab = useQuery({ defaultCurrentTab: 0 }).defaultCurrentTab === 1 ? 1 : 0
  const tab = ref(firstTab)
  // Reads `tab` when called, so dropping the filter stays on the current tab.
  const tabQuery = (): ProductListQuery => ({ ...blankQuery(), status: 1, sales_status: tab.value + 1 })
  const query = shallowRef(tabQuery())
  /** A tab asks for its shelf state alone. The filter stays in `query`, and counts again after a card's action. */
  const asked = shallowRef<Partial<ProductListQuery>>({ sales_status: firstTab + 1 })

  const list = usePagedList({
    query: () => asked.value,
    ask: fields => dispatch('getProductList', fields),
    rows: ({ data = [] }) => ({ list: data }),
    size: 10,
    growBy: 10,
    tellsEnd: true,
  })

  const counts = useLoad(ask => ask('getProductStatistics'))
  const tabs = computed(() => {
    if (!counts.data) return [{ name: '上架中' }, { name: '已下架' }]
    const { shelf_count, all_count } = counts.data
    // With 12 products in all and 5 on the shelf, the second tab shows 7.
    return [{ name: `上架中(${shelf_count})` }, { name: `已下架(${all_count - shelf_count})` }]
  })

  watch(
    () => list.data,
    () => void counts.load(),
  )

  function load(fields = asked.value, way: 'load' | 'renew' = 'load'): void {
    asked.value = fields
    void list[way]()
  }

  function showTab(index: number): void {
    // Must come before `tab` changes, or the comparison would hold for either tab.
    const way = index === tab.value && !isFiltered(asked.value) ? 'load' : 'renew'
    tab.value = index
    query.value = { ...query.value, sales_status: index + 1 }
    load({ sales_status: index + 1 }, way)
  }

  function chooseTab(index: number): void {
    // Compares with the filter, not with `tab`: after a filter without a shelf state, even the
    // highlighted tab loads.
    if (query.value.sales_status !== index + 1) showTab(index)
  }

  function confirm(chosen: ProductListQuery): void {
    query.value = chosen
    if (chosen.sales_status) tab.value = chosen.sales_status - 1
    load(chosen, 'renew')
  }

  return {
    list,
    tab,
    tabs,
    query,
    hasFilter: computed(() => isFiltered(asked.value)),
    load: () => load(),
    loadWholeQuery: () => load(query.value),
    showTab,
    chooseTab,
    confirm,
    dropFilter: () => confirm(tabQuery()),
  }
}
