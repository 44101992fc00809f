export const searchKinds = [
  { title: '经销商名称搜索', field: 'dealer_name' },
  { title: '订单号搜索', field: 'order_sn' },
  { title: '下单人搜索', field: 'username' },
] as const

export interface OrderSearch {
  name: string
  /** The place of its kind in `searchKinds`. */
  index: number
}

const HISTORY_LENGTH = 8

/** A known text keeps its place and its kind; in a full history a new one takes the first place. */
export function withSearch(history: OrderSearch[], search: OrderSearch): OrderSearch[] {
  if (history.some(entry => entry.name === search.name)) return history
  return history.length < HISTORY_LENGTH ? [...history, search] : [search, ...history.slice(1)]
}
