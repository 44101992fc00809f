import { refuse, type Call } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { sorted } from '../frame/pages'
import { stamp } from '../frame/time'
import { sum } from './amounts'
import type { AttributeValue } from './product-attributes'

/** The flags of the catalogue: enabled, on the shelf, shown, for sale. */
export const YES = 1
export const NO = 2

/** How a product came to be; it never changes. */
export const CreateType = { single: 1, combination: 2, taken: 3 } as const

/** The JSON of an empty text, which stands for no rich description. */
export const NO_CONTENT = '""'

export interface SpecGroup {
  name: string
  value: string[]
}

/** A SKU of another product of the company, as part of a combination. */
export interface CombinationMember {
  goods_id: number
  goods_sku_id: number
  goods_count: number
  /** Its price within the combination, in cents. */
  payment: number
}

/** The codes are those of `ProductDetail`. */
export interface Product extends Row {
  company_id: number
  name: string
  number: string
  create_type: number
  specs: number
  is_combination: number
  /** Empty unless the SKUs are made of groups. */
  sku_unit_data: SpecGroup[]
  members: CombinationMember[]
  goods_unit_id: number
  /** 0 once the class is deleted. A taken product may still stand in its supplier's class. */
  goods_type_id: number
  photo_paths: string[]
  video_path: string
  description: string
  content: string
  delivery_time: number
  /** 0 for none. A taken product keeps its supplier's group, with the values as they were. */
  attribute_id: number
  attribute_values: AttributeValue[]
  tag_id: number
  purchase_type: number
  purchase_num: number
  status: number
  sales_status: number
  is_sales: number
  sales_type: number
  terminal_b: number
  terminal_c: number
  terminal_in: number
  source_type: number
  /** The company that it is bought from, and for a taken product the product there; else 0. */
  supplier_id: number
  supplier_goods_id: number
  /** The row stays for the combinations and orders that name it. */
  deleted: boolean
  created_at: string
  updated_at: string
}

/** A variant of a product. Prices are in cents. */
export interface Sku extends Row {
  company_id: number
  goods_id: number
  name: string
  /** Its value in each of the product's groups, in their order. */
  sku_data: { name: string; value: string }[]
  number: string
  cost_price: number
  dealer_price: number
  /** The exclusive price; 0 stands for `dealer_price`. */
  old_dealer_price: number
  sales_price: number
  market_price: number
  /** In kilograms. */
  weight: number
  is_check_stock: number
  stock: number
  purchase_num: number
  photo_path: string
  export_type: number
  /** The SKU that it was taken from, or 0. */
  supplier_sku_id: number
  /** Its place in the product. */
  sort: number
  /** No longer part of its product; the row stays for the combinations and orders that name it. */
  retired: boolean
  updated_at: string
}

export const products = (db: Database): Table<Product> => db.table('product')
export const skus = (db: Database): Table<Sku> => db.table('sku')

export type ProductContent = Omit<Product, 'id' | 'company_id' | 'created_at' | 'updated_at'>
export type SkuContent = Omit<Sku, 'id' | 'company_id' | 'goods_id' | 'sort' | 'retired' | 'updated_at'>

export const blankProduct: ProductContent = {
  name: '',
  number: '',
  create_type: CreateType.single,
  specs: 1,
  is_combination: NO,
  sku_unit_data: [],
  members: [],
  goods_unit_id: 0,
  goods_type_id: 0,
  photo_paths: [],
  video_path: '',
  description: '',
  content: NO_CONTENT,
  delivery_time: 0,
  attribute_id: 0,
  attribute_values: [],
  tag_id: 0,
  purchase_type: 1,
  purchase_num: 1,
  status: YES,
  sales_status: NO,
  is_sales: YES,
  sales_type: 1,
  terminal_b: YES,
  terminal_c: NO,
  terminal_in: NO,
  source_type: 1,
  supplier_id: 0,
  supplier_goods_id: 0,
  deleted: false,
}

export const blankSku: SkuContent = {
  name: '',
  sku_data: [],
  number: '',
  cost_price: 0,
  dealer_price: 0,
  old_dealer_price: 0,
  sales_price: 0,
  market_price: 0,
  weight: 0,
  is_check_stock: NO,
  stock: 0,
  purchase_num: 1,
  photo_path: '',
  export_type: 1,
  supplier_sku_id: 0,
}

export const productsOf = (db: Database, company_id: number): Product[] =>
  products(db).list({ company_id, deleted: false })

export function ownProduct(db: Database, id: number, company: Row): Product {
  const product = products(db).find({ id, company_id: company.id, deleted: false })
  if (!product) throw refuse('产品不存在或已删除')
  return product
}

/** The SKUs that a product has now, in their order. */
export const skusOf = (db: Database, { id, company_id }: Pick<Product, 'id' | 'company_id'>): Sku[] =>
  sorted(skus(db).list({ company_id, goods_id: id, retired: false }), sku => sku.sort, 'asc')

export const hasSpecGroups = (product: ProductContent): boolean =>
  product.specs === 2 && product.is_combination === YES

/** Whether a SKU can still be used anywhere; the shelf has no say in that. */
export const isAvailable = (product: Product, sku: Sku): boolean =>
  product.status === YES && !product.deleted && !sku.retired

export const stockOf = (variants: readonly Sku[]): number => sum(variants.map(({ stock }) => stock))

/** Whether a combination names a product or a variant that was deleted. */
const lacksMember = (db: Database, { members }: Pick<Product, 'members'>): boolean =>
  members.some(
    member => products(db).get(member.goods_id)!.deleted || skus(db).get(member.goods_sku_id)!.retired,
  )

/** Refuses to sell a product that has no price, or a combination that lacks a member. */
export function checkShelf(db: Database, product: ProductContent, variants: readonly SkuContent[]): void {
  const unpriced = variants.find(sku => !sku.dealer_price)
  if (unpriced) throw refuse(`上架的产品需要价格，请填写“${unpriced.name}”的采购价`)
  if (lacksMember(db, product)) throw refuse('组合内有产品已删除，请先编辑组合')
}

/** Takes the combinations off the shelf whose members were deleted. */
export function clearShelf({ db, now, company }: Pick<Call, 'db' | 'now' | 'company'>): void {
  const shelved = { company_id: company.id, create_type: CreateType.combination, sales_status: YES }
  for (const { id } of products(db).list(shelved, product => lacksMember(db, product)))
    products(db).update(id, { sales_status: NO, updated_at: stamp(now) })
}
