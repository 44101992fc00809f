import type { Named } from './common'

/** Where goods are delivered. */
export interface PurchaseAddress {
  id: number
  consignee: string
  phone: string
  province_id: number
  city_id: number
  area_id: number
  address: string
  /** 1 for the default address, else 2. */
  is_default: number
  /** 1 for the address that the brand agreed with the dealer, else 2. */
  is_promise: number
}

/** A SKU of an order, with how many of it. */
export interface OrderLine {
  id: number
  goods_id?: number
  goods_sku_id?: number
  goods_count: number
  /** The SKU's own name. */
  name?: string
  goods_name?: string
  goods_number?: string
  photo_url?: string
  dealer_price?: number | string
}

/** A product of an order with the SKUs ordered of it. */
export interface OrderGoods {
  goods: { goods_id: number; goods_name: string; photo_url: string }
  sku_list: OrderLine[]
}

export interface PurchaseOrder {
  id: number
  supplier_id: number
  supplier_name: string
  company_id: number
  goods_items: OrderGoods[]
}

/** A line of the cart. */
export interface PurchaseCartLine {
  cart_id: number
  goods_name: string
  goods_count: number
  sku_name: string
  sku_photo_url: string
  dealer_price: string
}

export interface SupplierCart {
  supplier: { name: string; company_id: number }
  goods_list: { goods_name: string; status: number; sku_list: PurchaseCartLine[] }[]
}

/** What a user may do with orders. */
export type OrderRight =
  'store_review' | 'business_review' | 'finance_review' | 'supplier_ship' | 'business_logistics'

export interface GoodsClass extends Named {
  children?: GoodsClass[]
}

/** Orders waiting for each step. */
export type OrderCounts = Record<
  | 'submit_count'
  | 'review_count'
  | 'ship_count'
  | 'receipting_count'
  | 'business_count'
  | 'finance_count'
  | 'supplier_count'
  | 'fill_logistics_count',
  number
>
