import type { Money, Named, RegionIds } from './common'
import type { ProductDetail, ProductSku } from './products'

/** A product that a brand sells to the user's company. */
export type PurchasableProduct = Pick<
  ProductDetail,
  | 'id'
  | 'name'
  | 'number'
  | 'dealer_price'
  | 'photo_urls'
  | 'goods_unit'
  | 'stock'
  | 'delivery_time'
  | 'purchase_type'
  | 'purchase_num'
  | 'sku_list'
> &
  Pick<ProductSku, 'is_check_stock'> & { supplier: Named[] }

/** Where goods are delivered. */
export interface PurchaseAddress extends RegionIds {
  id: number
  consignee: string
  phone: string
  address: string
  /** 1 for the default address, else 2. */
  is_default: number
  /** 1 for the address that the brand agreed with the dealer, else 2. */
  is_promise: number
}

/** A new address has no id. */
export type SavedAddress = Omit<PurchaseAddress, 'id' | 'is_promise'> & { id: number | '' }

/** An address that was picked or saved for an order. Of a new one nobody tells the id. */
export type HandedAddress = Omit<PurchaseAddress, 'id'> & { id: number | '' }

// ------------------------------------------------------------------------------------------------ orders

/** A line of the order that is bought again: one of the earlier order, or a SKU added since. */
export interface OrderLine {
  id: number
  goods_id: number
  goods_sku_id?: number
  goods_count: number
  /** The SKU's own name. */
  name?: string
  goods_name?: string
  goods_number?: string
  photo_url?: string
  dealer_price?: Money
}

/** A product of an order with the SKUs ordered of it. */
export interface OrderGoods<Line = OrderLine> {
  goods: { goods_id: number; goods_name: string; photo_url: string }
  sku_list: Line[]
}

/** A SKU of an order; `id` is the line's own. */
export interface PurchaseOrderSku extends OrderLine {
  goods_sku_id: number
  goods_name: string
  sku_name: string
  photo_url: string
  dealer_price: Money
  /** How many of them are bought at the exclusive price, and that price. */
  exclusive_goods_count: number
  old_dealer_price: Money
  /** The price of one that the review has fixed, 0 before. */
  payment: Money
}

export interface PurchaseOrder {
  id: number
  order_sn: string
  /** 1 awaits the buyer's submission, 2 under review, 3 to be shipped, 4 awaits receipt, 5 done, 6 closed. */
  status: number
  /** Closed by: 1 the store, 2 the brand, 3 who placed it, 4 the system. */
  close_type: number
  close_remark: string
  /** Under review: 1 passed by the business side, 2 awaits it, 3 passed again after the finance side refused. */
  business_status: number
  /** Under review: 2 awaits the finance side, 3 refused by it. */
  finance_status: number
  /** How much is shipped, and of that how much has its logistics entered: 1 nothing, 2 a part, 3 all. */
  ship_status: number
  ship_logistic_status: number
  /** 1 paid, 2 unpaid. */
  payment_status: number
  /** 2 when the buyer's wallets don't cover the order. */
  is_gold_available: number
  created_at: string
  /** When and by whom the buyer's side submitted it. */
  audit_at: string
  store_auditor: string
  complete_at: string
  /** Who placed it. */
  username: string
  /** The buyer's company, as the store and as the brand know it. */
  company_id: number
  store_name: string
  dealer_name: string
  supplier_id: number
  supplier_name: string
  remark: string
  /** How many pieces, of how many SKUs. */
  goods_count: number
  total_kind_count: number
  total_dealer_price: Money
  /** What the buyer pays, as the review has fixed it. */
  payment: Money
  order_address: PurchaseAddress & {
    address_id: number
    full_address: string
    /** 2 when this supplier can't make it the agreed one. */
    is_replaceable?: number
  }
  goods_items: OrderGoods<PurchaseOrderSku>[]
}

/** An earlier order that the user changes and places anew. */
export type BuyAgainOrder = Pick<PurchaseOrder, 'supplier_id' | 'supplier_name' | 'company_id'> & {
  goods_items: OrderGoods[]
}

/** What a user may do with orders. */
export type OrderRight =
  'store_review' | 'business_review' | 'finance_review' | 'supplier_ship' | 'business_logistics'

/** Orders waiting for each step; `other_…` counts for the side on which the company trades less. */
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
> &
  Partial<Record<'other_submit_count' | 'other_ship_count', number>>

/** What the buyer of an order has to pay with; `is_permission` is 1 when the user may review the order. */
export interface OrderDeposit {
  is_permission: number
  /** Only the first counts. */
  dealer_list?: {
    /** The wallets for the purchase price and for the exclusive price. */
    pre_deposit: Money
    activity_pre_deposit: Money
    available_credit_line: Money
    total_deposit: Money
  }[]
}

/** An order's SKUs with what is shipped of them, for who ships or enters the logistics. */
export interface ShipList {
  id: number
  goods_items: {
    id: number
    goods_name: string
    sku_name: string
    dealer_price: Money
    /** 3 when all are shipped. */
    is_ship: number
    /** How many are shipped, still to be shipped, and shipped with logistics. */
    ship_count: number
    send_count: number
    ship_logistic_count: number
  }[]
  /** The same by product. */
  order_items?: {
    id: number
    goods_name: string
    sku_list: { id: number; photo_url: string; sku_name: string; goods_count: number; ship_count: number }[]
  }[]
}

export interface Shipment {
  id: number
  /** The waybill, and the carrier with his phone. */
  number: string
  name: string
  phone: string
  remark: string
  photo_urls?: string[]
  goods_items: { id: number; goods_name: string; photo_url: string; sku_name: string; ship_count: number }[]
}

/** Where an order goes; a company without an address is told so by the server. */
export type Delivery = Partial<Omit<PurchaseAddress, 'id' | 'is_default' | 'is_promise'>> & {
  address_id: number | ''
  is_promise: number
}

/** So many of a SKU, for an order or for the cart. */
export interface OrderedSku {
  goods_id: number
  goods_sku_id: number
  goods_count: number
}

/** What is ordered from the cart of one brand. */
export interface OrderFromCart {
  company_id: number
  cart_ids: number[]
  remark: string
}

/** What is decided about an order: `status` 1 passes it, 2 rejects or cancels it. */
export interface DecidedOrder {
  id: number
  status: number
  reason?: string
}

/** How many pieces of an order's lines are shipped, or get their logistics entered. */
export interface ShippedLines {
  id: number
  order_items: { id: number; ship_count: number }[]
}

// -------------------------------------------------------------------------------------------------- cart

/** A SKU in the cart; `status` is 1 while it can be bought, else 2. */
export interface PurchaseCartLine {
  cart_id: number
  status: number
  goods_count: number
  dealer_price: Money
  sku_name: string
  sku_photo_url: string
  photo_urls?: string[]
  purchase_num: number
  stock: number
  is_check_stock: number
}

/** What is in the cart of one brand; `status` is 2 once the company no longer buys from it. */
export interface SupplierCart {
  supplier: { name: string }
  status: number
  goods_list: {
    goods_name: string
    status: number
    /** The least that can be ordered counts 1 for all SKUs together, 2 for each. */
    purchase_type: number
    sku_list: PurchaseCartLine[]
  }[]
}

/** The chosen lines of one brand, as an order to be placed. */
export interface SupplierCheckout {
  supplier: { name: string; company_id: number }
  goods_list: {
    total_piece_count: number
    total_kind_count: number
    total_price_sum: Money
    sku_list: (Pick<
      PurchaseCartLine,
      'cart_id' | 'goods_count' | 'dealer_price' | 'sku_name' | 'sku_photo_url'
    > & {
      goods_name: string
    })[]
  }[]
}

// ---------------------------------------------------------------------------------------------- settings

/** Who does a step: `review_type` is 1 the named, 2 the roles, 3 nobody (it is skipped), 4 whoever follows the region. */
export interface StepRule {
  review_type: number
  reviewer: number[]
  reviewer_name: string[]
  role: number[]
  role_name: string[]
}

/**
 * How orders run: `type` 1 how a purchase is split, 2 who reviews what the company buys, 3 and 6 who reviews what it
 * sells, first and second, 7 who ships, 8 who enters the logistics, 5 after how many days a receipt counts as confirmed
 * (0 for never).
 */
export type PurchaseSetting = { id: number } & (
  | { type: 1; value: { split_type: number } }
  | { type: 2 | 3 | 6 | 7 | 8; value: StepRule }
  | { type: 5; value: { receipt_time: number } }
)

export interface SavedSetting {
  id: number
  type: number
  value: PurchaseSetting['value']
}
