import { parseRichContent } from '@/components/rich-text/rich-content'
import type {
  CombinationRow,
  MemberSave,
  ProductDetail,
  ProductSave,
  RichContent,
} from '@/store/records/products'
import { exclusivePrice } from './prices'
import { newSkuRow, skuPayload, skuRowOf, type SkuRow } from './sku-rows'

/** The upload folders of product and SKU pictures: that of the forms in two steps, and that of the older editors. */
export const PRODUCT_PICTURES = 12
export const EDITOR_PICTURES = 6

/**
 * A product in its form, with figures as they were typed. A stored one brings along also what its form doesn't show,
 * since a save sends all of it.
 */
export interface EditedProduct extends Omit<
  ProductSave,
  'action' | 'delivery_time' | 'purchase_num' | 'sku_list'
> {
  delivery_time: string
  purchase_num: string
  /** With a single spec there is always a first one, which the form shows. */
  sku_list: SkuRow[]
  /** The members of a combination as they are stored. */
  members: CombinationRow[]
  photo_urls: string[]
  video_url: string
  supplierName: string
}

export const contentOf = (description: RichContent): string => JSON.stringify(description)
export const descriptionOf = ({ content }: Pick<EditedProduct, 'content'>): RichContent =>
  parseRichContent(content)

/** A new product whose form doesn't ask whether it is sold: the server settles that. */
export const blankProduct = (): EditedProduct => ({
  id: undefined,
  create_type: 1,
  name: '',
  number: '',
  specs: 1,
  is_combination: 2,
  sku_unit_data: [],
  sku_list: [newSkuRow()],
  goods_combination: undefined,
  members: [],
  goods_unit: '',
  goods_unit_id: undefined,
  goods_type: '',
  goods_type_id: undefined,
  photo_paths: [],
  photo_urls: [],
  video_path: '',
  video_url: '',
  description: '',
  content: contentOf(''),
  delivery_time: '',
  attribute: [],
  tag_id: '',
  purchase_type: 1,
  purchase_num: '1',
  source_type: 1,
  supplier_id: '',
  supplierName: '',
  supplier_goods_id: undefined,
  sales_status: 2,
  terminal_b: 1,
  terminal_c: 2,
  terminal_in: 2,
  is_sales: undefined,
  sales_type: undefined,
})

/** What is missing in the reply stays as in a blank form. */
export const editedProduct = (product: ProductDetail): EditedProduct => ({
  ...blankProduct(),
  ...product,
  goods_type: product.goods_type_name,
  delivery_time: String(product.delivery_time ?? ''),
  purchase_num: String(product.purchase_num || 1),
  sku_list: product.sku_list.length || product.specs === 2 ? product.sku_list.map(skuRowOf) : [newSkuRow()],
  sku_unit_data: product.sku_unit_data ?? [],
  members: product.goods_combination ?? [],
  photo_urls: product.photo_urls ?? product.photo_paths ?? [],
  goods_combination: product.create_type === 2 ? storedMembers(product) : undefined,
})

const storedMembers = ({ goods_combination = [] }: ProductDetail): MemberSave[] =>
  goods_combination
    .filter(({ status }) => status === 1)
    .map(({ payment = 0, goods_count, goods_quote_id, goods_sku_id }) => ({
      payment,
      goods_count,
      goods_id: goods_quote_id,
      goods_sku_id,
    }))

/** For a form that shows exclusive prices: one that is missing or zero stands for the dealer price. */
export const withExclusivePrices = (product: EditedProduct): EditedProduct => ({
  ...product,
  sku_list: product.sku_list.map(sku => ({ ...sku, old_dealer_price: exclusivePrice(sku) })),
})

/** The prices that the older editors ask for. */
export type EditorPrice = 'cost_price' | 'dealer_price' | 'sales_price' | 'market_price'

/** Whether the product needs the price of this channel. */
export const isSoldTo = (product: EditedProduct, channel: 'terminal_b' | 'terminal_c'): boolean =>
  product.is_sales === 1 && product[channel] === 1

export const productSave = (product: EditedProduct): ProductSave => ({
  action: product.id ? 'update' : 'add',
  id: product.id,
  create_type: product.create_type,
  name: product.name,
  number: product.number,
  specs: product.specs,
  is_combination: product.specs === 2 ? product.is_combination : 2,
  sku_unit_data: product.specs === 2 && product.is_combination === 1 ? product.sku_unit_data : [],
  sku_list: product.sku_list.map(skuPayload),
  goods_combination: product.goods_combination,
  goods_unit: product.goods_unit,
  goods_unit_id: product.goods_unit_id,
  goods_type: product.goods_type,
  goods_type_id: product.goods_type_id,
  photo_paths: product.photo_paths,
  video_path: product.video_path,
  description: product.description,
  content: product.content,
  delivery_time: Number(product.delivery_time) || 0,
  attribute: product.attribute,
  tag_id: product.tag_id,
  purchase_type: product.purchase_type,
  purchase_num: Number(product.purchase_num),
  source_type: product.source_type,
  supplier_id: product.source_type === 2 ? product.supplier_id : '',
  supplier_goods_id: product.supplier_goods_id,
  sales_status: product.sales_status,
  terminal_b: product.terminal_b,
  terminal_c: product.terminal_c,
  terminal_in: product.terminal_in,
  is_sales: product.is_sales,
  sales_type: product.sales_type,
})
