import type { Money, Named } from './common'

/** A variant of a product. */
export interface ProductSku extends Named {
  goods_id: number
  /** Its value in each group of values. */
  sku_data?: { name: string; value: string }[]
  /** By which pickers find the SKU from the chosen values. */
  md5_key?: string
  /** Its code in another system. */
  number: string
  cost_price: Money
  /** What a dealer pays, and his exclusive price, 0 for the same. */
  dealer_price: Money
  old_dealer_price?: Money
  /** What a consumer pays, and the price that is shown struck through. */
  sales_price: Money
  market_price: Money
  /** In kilograms. */
  weight: string
  /** 1 when the stock limits what can be ordered, else 2. */
  is_check_stock: number
  stock: number
  /** The least that can be ordered, where the product leaves it to its SKUs. */
  purchase_num: number
  photo_path: string
  photo_url?: string
  /** A combination goes to the books 1 as one line, 2 as its members. */
  export_type?: number
  sales_count: number
  updated_at: string
}

/** A group of values that tell SKUs apart, such as colours or sizes. */
export interface SpecGroup {
  name: string
  value: string[]
}

/** A product in the company's own list. Flags are 1 for yes and 2 for no. */
export interface ProductRecord extends Named {
  /** 1 a single product, 2 a combination of others, 3 taken over from another company. */
  create_type: number
  /** 1 with one SKU, 2 with several. */
  specs: number
  /** 1 when the SKUs are made of these groups of values, 2 when each has a name of its own. */
  is_combination: number
  sku_unit_data?: SpecGroup[]
  sku_list: ProductSku[]
  photo_urls?: string[]
  goods_unit: string
  dealer_price: Money
  weight: string
  stock: number
  /** 1 new, 2 recommended, 3 a bestseller, 0 for no tag. */
  tag_id: number
  /** Enabled, on the shelf, and meant for sale at all. */
  status: number
  sales_status: number
  is_sales?: number
}

/** A product as its own page and its forms show it. */
export interface ProductDetail extends ProductRecord {
  /** The model. */
  number: string
  goods_unit_id: number
  goods_type_id: number
  goods_type_name: string
  photo_paths?: string[]
  video_path?: string
  video_url?: string
  description?: string
  /** JSON of the rich description. */
  content?: string
  /** Days until it is sent. */
  delivery_time?: number
  attribute?: ProductAttributeValues[]
  /** The least that can be ordered is given 1 here, by `purchase_num`, 2 by each SKU. */
  purchase_type: number
  purchase_num: number
  /** Sold to dealers, to consumers, and to the company's own staff. */
  terminal_b: number
  terminal_c: number
  terminal_in: number
  /** 1 the company's own, 2 bought from `supplier_id`. */
  source_type: number
  supplier_id?: number
  /** 1 sent, 2 sold on the spot, 3 nothing to send. */
  sales_type?: number
  /** The product of the other company that this one was taken from. */
  supplier_goods_id?: number
  cost_price: Money
  sales_price: Money
  market_price: Money
  goods_combination?: CombinationRow[]
}

/** A SKU as a save sends it; a new one has no id. */
export interface SkuSave extends Partial<Pick<ProductSku, 'id' | 'sku_data' | 'export_type'>> {
  name: string
  sku_name: string
  number: string
  cost_price: Money
  dealer_price: Money
  old_dealer_price: Money
  sales_price: Money
  market_price: Money
  weight: string
  is_check_stock: number
  stock: string
  purchase_num: string
  photo_path: string
}

/** A member of a combination as a save sends it. */
export interface MemberSave {
  payment: Money
  goods_count: number
  goods_id: number
  goods_sku_id: number
}

/** What every save sends: the whole product, since it takes the place of the stored one. */
export interface ProductSave {
  action: 'add' | 'update'
  id: number | undefined
  create_type: number
  name: string
  number: string
  specs: number
  is_combination: number
  sku_unit_data: SpecGroup[]
  sku_list: SkuSave[]
  goods_combination: MemberSave[] | undefined
  goods_unit: string
  goods_unit_id: number | undefined
  goods_type: string
  goods_type_id: number | undefined
  photo_paths: string[]
  video_path: string
  description: string
  content: string
  delivery_time: number
  attribute: ProductAttributeValues[]
  tag_id: number | ''
  purchase_type: number
  purchase_num: number
  source_type: number
  supplier_id: number | ''
  supplier_goods_id: number | undefined
  sales_status: number
  terminal_b: number
  terminal_c: number
  terminal_in: number
  /** The server's own for a new product whose form doesn't ask. */
  is_sales: number | undefined
  sales_type: number | undefined
}

/** A product that was taken from another company goes back as it came, with the buyer's settings in it. */
export type TakenProductSave = ProductDetail & { action: 'add' | 'update'; create_type: number }

/** Puts a product on the shelf (1) or takes it off (2), with both prices of every SKU. */
export interface ProductShelf {
  id: number
  status: 1 | 2
  goods_item: { goods_sku_id: number; dealer_price: number; old_dealer_price: number }[]
}

/** What the text editor makes, empty for no description. */
export type RichContent = { html?: string; text?: string } | ''

/** A product that the company may take over from another. */
export type OfferedProduct = Pick<ProductDetail, 'id' | 'name' | 'photo_urls' | 'cost_price'> & {
  sales_count: number
}

/** A company whose products can be taken over; `type` is 1 for a brand. */
export interface ProductSupplier extends Named {
  logo_url: string
  type: number
  goods_sta?: { shelf_b_count: number }
}

/** A class of products with those below it, as another company shows it. */
export interface GoodsClass extends Named {
  children?: GoodsClass[]
}

/** A class of products, on one of two levels. Flags are 1 for yes and 2 for no. */
export interface ProductClass extends Named {
  parent_id: number
  level: number
  /** Shown to consumers, and to dealers. */
  is_show: number
  is_show_b: number
  status: number
  photo_path: string
  photo_url: string
  sort: number
  goods_count?: number
  children?: ProductClass[]
}

/** A class as its form sends it. */
export type ProductClassSave = Pick<
  ProductClass,
  'level' | 'name' | 'is_show' | 'is_show_b' | 'status' | 'sort' | 'photo_path'
> & { action: 'add' | 'update'; id: number | undefined; parent_id: number | undefined; photo_url?: string }

export interface ProductUnit extends Named {
  status: number
  sort: number
}

export type ProductUnitSave = Pick<ProductUnit, 'name' | 'status'> & {
  action: 'add' | 'update'
  id: number | undefined
}

/** A group of fields that products can have beside the common ones; `status` is 1 enabled, 2 disabled. */
export interface ProductAttribute extends Named {
  status: number
  attribute_count: number
  goods_count: number
}

/** One of its fields: `attribute_type` is 1 a text, 2 one choice, 3 several, 4 a number, 5 a date. */
export interface AttributeField extends Named {
  attribute_type: number
  status: number
  /** For the types with choices. */
  attribute_options?: { name: string; sort: number }[]
}

export interface ProductAttributeDetail extends Named {
  status: number
  attribute_value_json?: AttributeField[]
}

/** The fields go out without their ids. */
export interface ProductAttributeSave {
  action: 'add' | 'update'
  id: number | undefined
  name: string
  status: number
  attribute_values: (Omit<Required<AttributeField>, 'id' | 'attribute_type'> & {
    attribute_type: number | ''
  })[]
}

/** What a product has in the fields of a group. */
export interface ProductAttributeValues {
  attribute_id: number
  attribute_name: string
  attribute_options?: {
    attribute_option_id: number
    name: string
    attribute_type: number
    value: string | string[]
  }[]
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
  /** Its price within the combination. */
  payment?: Money
  /** 2 when it can't be had any more. */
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
