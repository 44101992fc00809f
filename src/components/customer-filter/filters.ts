/** The parts of the panel that have 重置 and 确定. */
export type FilterSection = '筛选' | '标签'
export type Section = FilterSection | '排序'

export interface CustomerSort {
  title: string
  order: { order_field: string; order_type: 'desc' | 'asc' }
}

const bothWays = (name: string, order_field: string): CustomerSort[] => [
  { title: `${name}降序`, order: { order_field, order_type: 'desc' } },
  { title: `${name}升序`, order: { order_field, order_type: 'asc' } },
]

export const timeSorts = bothWays('更新时间', 'updated_at')
export const allSorts = [
  ...timeSorts,
  ...bothWays('合同总金额', 'contract_money'),
  ...bothWays('未收款', 'unreceivables'),
]
export const latestFirst = timeSorts[0]!.order

/** Each holds ids, joined with commas. */
export const noTags = { source_ids: '', condition_tag_ids: '', tag_ids: '' }
export type TagFilter = typeof noTags

/** What the user is to a customer, by the query's `self`. */
export const relations = [
  { id: 1, name: '由我跟进' },
  { id: 2, name: '由我协作' },
]
