import { parseRichContent } from '@/components/rich-text/rich-content'
import { pickEvent } from '@/flows/pick'
import type { Named } from '@/store/records/common'
import type { ProductAttributeValues, ProductDetail, RichContent } from '@/store/records/products'

/** The upload folder of product and SKU pictures. */
export const PRODUCT_PICTURES = 12

/** What only a stored product brings along for the second step. */
type StoredFields = Pick<
  ProductDetail,
  | 'id'
  | 'create_type'
  | 'specs'
  | 'is_combination'
  | 'purchase_type'
  | 'purchase_num'
  | 'sku_list'
  | 'sku_unit_data'
  | 'goods_combination'
  | 'photo_urls'
>

/** A product as the first step of its form holds it. */
export interface ProductDraft extends Partial<StoredFields> {
  action: 'add' | 'update'
  /** The names of what the first step has changed: only that is saved of a stored product. */
  changed: string[]
  name: string
  number: string
  goods_unit: string
  goods_unit_id: number | ''
  tag_id: number | ''
  delivery_time: string
  description: string
  attribute: ProductAttributeValues[]
  content: RichContent
  terminal_b: number
  terminal_c: number
  terminal_in: number
  goods_type: string
  goods_type_id?: number
  photo_paths: string[]
  source_type: number
  sales_status: number
}

export const blankDraft = (): ProductDraft => ({
  action: 'add',
  changed: [],
  name: '',
  number: '',
  goods_unit: '',
  goods_unit_id: '',
  tag_id: '',
  delivery_time: '',
  description: '',
  attribute: [],
  content: '',
  terminal_b: 1,
  terminal_c: 2,
  terminal_in: 2,
  goods_type: '',
  photo_paths: [],
  source_type: 1,
  sales_status: 2,
})

export const draftOf = (product: ProductDetail): ProductDraft => ({
  ...product,
  action: 'update',
  changed: [],
  goods_type: product.goods_type_name,
  delivery_time: String(product.delivery_time ?? ''),
  content: parseRichContent(product.content),
})

export const productUnit = pickEvent<Named>('productUnit')
/** Named "地板-木地板" for a class of the second level. */
export const productClassPath = pickEvent<Named>('productClassPath')
export const productDescription = pickEvent<RichContent>('productDescription')
