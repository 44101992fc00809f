import { computed, ref } from 'vue'
import { useLoad, type Loaded } from '@/flows/load'
import { usePagedList } from '@/flows/paged-list'
import { useQuery } from '@/flows/query'
import { onShow } from '@/platform/pages'
import { dispatch } from '@/store'
import type { OrderCounts } from '@/store/records/purchase'
import { BuyingFilter, SellingFilter } from '@/utils/purchase-codes'
import { useOrderRights, usualSide } from './order'
import type { Side } from './order-state'

interface OrderTab {
  name: string
  filter: number
  count?: keyof OrderCounts
}

/** A link names a tab by its place here. */
const orderTabs: Record<Side, OrderTab[]> = {
  buying: [
    { name: '全部', filter: BuyingFilter.all },
    { name: '待提交', filter: BuyingFilter.toSubmit, count: 'submit_count' },
    { name: '待审核', filter: BuyingFilter.inReview, count: 'review_count' },
    { name: '待发货', filter: BuyingFilter.toShip, count: 'ship_count' },
    { name: '待收货', filter: BuyingFilter.toReceive, count: 'receipting_count' },
  ],
  selling: [
    { name: '全部', filter: SellingFilter.all },
    { name: '待商务审核', filter: SellingFilter.businessReview, count: 'business_count' },
    { name: '待财务审核', filter: SellingFilter.financeReview, count: 'finance_count' },
    { name: '待发货', filter: SellingFilter.toShip, count: 'supplier_count' },
    { name: '待填写物流', filter: SellingFilter.toEnterLogistics, count: 'fill_logistics_count' },
    { name: '24h未提交', filter: SellingFilter.late, count: 'submit_count' },
    { name: '待收货', filter: SellingFilter.toReceive, count: 'ship_count' },
  ],
}

/** How many orders wait for each step. */
export function useOrderCounts(side: Side): Loaded<OrderCounts> {
  const counts = useLoad(async (ask): Promise<OrderCounts> => {
    const read = await ask('getPurchaseIndexGetStat')
    if (side === usualSide()) return read
    // Both sides read these two, which count for the usual one: a brand's sales are not what it has to submit.
    const { other_submit_count = read.submit_count, other_ship_count = read.ship_count } = read
    return { ...read, submit_count: other_submit_count, ship_count: other_ship_count }
  })
  counts.keepFresh()
  return counts
}

/** The orders of one side under their tabs; the query's `defaultTab` names the first one. */
export function useOrderList(side: Side) {
  const currentTab = ref(useQuery({ defaultTab: 0 }).defaultTab)
  const counts = useOrderCounts(side)
  const rights = useOrderRights()
  const list = usePagedList({
    query: () => ({ status: orderTabs[side][currentTab.value]?.filter ?? currentTab.value }),
    ask: query =>
      dispatch(side === 'buying' ? 'getPurchaseIndexGetList' : 'getPurchaseIndexGetSupplyList', query),
    rows: ({ data, total }) => ({ list: data, total }),
    size: 10,
    tellsEnd: true,
    refresh: () => Promise.all([counts.load(), rights.load()]),
  })
  // The former rows may have the buttons of a step that is done.
  onShow(() => void list.renew())

  return {
    list,
    rights,
    reads: [list, counts, rights],
    currentTab,
    tabs: computed(() =>
      orderTabs[side].map(({ name, count }) => ({ name, badge: { value: count && counts.data?.[count] } })),
    ),
    chooseTab({ index }: { index: number }): void {
      currentTab.value = index
      void list.renew()
      void counts.load()
    },
  }
}
