/** What the product list is asked for. A code of 0 means any. */
export interface ProductListQuery {
  name: string
  status: number
  /** 1 sold at retail, 2 to dealers. */
  terminal: number
  source_type: number
  create_type: number
  is_sales: number
  sales_type: number
  sales_status: number
  goods_type_id?: number
  sort_field?: 'created_at' | 'updated_at'
  order_by?: 'desc' | 'asc'
}

export const blankQuery = (): ProductListQuery => ({
  name: '',
  status: 0,
  terminal: 0,
  source_type: 0,
  create_type: 0,
  is_sales: 0,
  sales_type: 0,
  sales_status: 0,
})

const filterFields = [
  'goods_type_id',
  'source_type',
  'create_type',
  'is_sales',
  'sales_type',
  'terminal',
] as const

/** Whether the filter panel has narrowed the query, beyond the shelf state that the tabs set too. */
export const isFiltered = (query: Partial<ProductListQuery>): boolean =>
  filterFields.some(field => query[field])
