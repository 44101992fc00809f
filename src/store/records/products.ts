import type { Named } from './common'

export interface ProductSku extends Named {
  dealer_price: number | string
  stock: number
  photo_url?: string
}

/** A product; `specs` is 1 with one SKU, 2 with several. */
export interface ProductRecord extends Named {
  specs: number
  is_combination: number
  sku_list: ProductSku[]
  /** The spec groups, each with its values. */
  sku_unit_data: { name: string; value: unknown[] }[]
  photo_urls: string[]
  goods_unit: string
  dealer_price: number | string
  weight: string
  status: number
}

/** A class of products; `status` is 1 on, 2 off. */
export interface ProductClass extends Named {
  parent_id: number
  level: number
  is_show: number
  is_show_b: number
  status: number
  photo_path: string
  sort: number
  children?: ProductClass[]
}

export interface ProductUnit extends Named {
  status: number
  sort: number
}

/** The member product of a combination; one read from a saved combination carries the last fields only. */
export type MemberProduct = Partial<ProductRecord> & { id: number; photo_url?: string | string[] }

/** A member of the combination product that is being made. */
export interface ProductCartEntry {
  addProducts: MemberProduct
  number: number
  /** 0 before a choice. */
  selectSkuId: number
  selectSkuValue: string
  /** The chosen value of each spec group, by their positions. */
  selectSkuCObj?: Record<number, number> | ''
  selectIndex?: number | ''
  imgUrl: string
  /** Read from a saved combination. */
  checked?: boolean
}

/** A member of a saved combination. */
export interface CombinationRow {
  goods_quote_id: number
  goods_name: string
  goods_sku_id: number
  sku_name: string
  goods_count: number
  goods_unit: string
  weight: string
  photo_url: string | string[]
  payment?: number | string
  status?: number
}

/** A new count for a member of the combination, or for a line (`index`, `indexSub`) of the order bought again. */
export interface NewCount {
  number: number
  id: number
  selectSkuId?: number
  index?: number
  indexSub?: number
}
