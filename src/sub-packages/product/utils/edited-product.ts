import type { ProductAttributeValues, ProductDetail, ProductSku } from '@/store/records/products'
import { twoDecimals } from '@/utils/money'
import { newSkuRow, skuRowOf, type SkuRow } from './sku-rows'
import type { SpecGroup } from './spec-groups'

// The model of the field-by-field editors. They show only some fields of a product and its SKUs, and send only those:
// the server keeps the others, such as a stock that orders have changed meanwhile.

/** The upload folder of the single-product editor's pictures. */
export const EDITOR_PICTURES = 6

const editorPrices = ['cost_price', 'dealer_price', 'sales_price', 'market_price'] as const
export type EditorPrice = (typeof editorPrices)[number]

export type EditedSku = SkuRow & { sales_price: string }

/** What the second step edits. The description is its stored JSON; nothing while it is unknown. */
export interface ProductMedia {
  attribute: ProductAttributeValues[]
  video_path: string
  video_url: string
  content?: string
}

type Codes = 'create_type' | 'source_type' | 'is_sales' | 'terminal_b' | 'terminal_c' | 'sales_status'

export interface EditedProduct extends ProductMedia, Pick<ProductDetail, Codes | 'specs' | 'is_combination'> {
  id?: number
  name: string
  number: string
  goods_unit: string
  goods_unit_id?: number
  goods_type: string
  goods_type_id?: number
  supplier_id?: number
  supplierName: string
  sales_type?: number
  /** As it was typed. */
  delivery_time: string
  /** With a single spec there is always a first one, which the form shows; the others are left as they are. */
  sku_list: EditedSku[]
  sku_unit_data: SpecGroup[]
  photo_urls: string[]
}

export const newSku = (fields?: Partial<SkuRow>): EditedSku => ({ sales_price: '', ...newSkuRow(fields) })

const editedSku = (sku: ProductSku): EditedSku => ({
  ...skuRowOf(sku),
  sales_price: String(sku.sales_price ?? ''),
})

export const blankProduct = (): EditedProduct => ({
  create_type: 1,
  name: '',
  number: '',
  goods_unit: '',
  goods_type: '',
  source_type: 1,
  supplierName: '',
  is_sales: 2,
  delivery_time: '',
  terminal_b: 0,
  terminal_c: 0,
  sales_status: 1,
  specs: 1,
  is_combination: 2,
  sku_list: [newSku()],
  sku_unit_data: [],
  attribute: [],
  photo_urls: [],
  video_path: '',
  video_url: '',
})

/** `channelOff` is the editor's code for a channel that is off. */
export const editedProduct = (product: ProductDetail, channelOff: 0 | 2): EditedProduct => ({
  ...product,
  goods_type: product.goods_type_name,
  supplierName: '',
  delivery_time: String(product.delivery_time ?? ''),
  terminal_b: product.terminal_b === 1 ? 1 : channelOff,
  terminal_c: product.terminal_c === 1 ? 1 : channelOff,
  sku_list: product.sku_list.length || product.specs === 2 ? product.sku_list.map(editedSku) : [newSku()],
  sku_unit_data: product.sku_unit_data ?? [],
})

/** Whether the product needs the price of this channel. */
export const isSoldTo = (product: EditedProduct, channel: 'terminal_b' | 'terminal_c'): boolean =>
  product.is_sales === 1 && product[channel] === 1

function skuFields(sku: EditedSku) {
  const fields = {
    sku_name: sku.sku_name,
    sku_data: sku.sku_data ?? [],
    number: sku.number,
    photo_path: sku.photo_path,
    ...(Object.fromEntries(editorPrices.map(price => [price, twoDecimals(sku[price].trim())])) as Record<
      EditorPrice,
      string
    >),
  }
  if (sku.id) return { id: sku.id, ...fields }
  // One that is entered again is known to the server by its name: what was left open is kept there.
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== '')) as Partial<
    typeof fields
  >
}

/** What the first step adds to a save. */
export const basicFields = (product: EditedProduct) => ({
  is_combination: product.specs === 2 ? product.is_combination : 2,
  create_type: product.create_type,
  name: product.name,
  number: product.number,
  goods_unit_id: product.goods_unit_id,
  goods_unit: product.goods_unit,
  terminal_b: product.terminal_b,
  terminal_c: product.terminal_c,
  goods_type_id: product.goods_type_id,
  source_type: product.source_type,
  supplier_id: (product.source_type === 2 && product.supplier_id) || '',
  is_sales: product.is_sales,
  sales_status: product.sales_status,
  sales_type: product.sales_type,
  specs: product.specs,
  delivery_time: Number(product.delivery_time) || 0,
  sku_unit_data: product.sku_unit_data,
  sku_list: product.sku_list.map(skuFields),
})

/** What the second step adds, besides the pictures. */
export const mediaFields = ({ attribute, video_path, content }: ProductMedia) => ({
  attribute,
  video_path,
  content,
})
