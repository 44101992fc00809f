/*
 * Builds the replies that describe products, from stored rows to the records the client reads.
 * `productDetail` spreads `productRow` and adds the remaining fields, so a field added to the row
 * reaches the detail too. The caller passes the variants in; only the members of a combination are
 * looked up here. Prices are held in cents and leave as text through `fromCents`, and stored
 * picture paths become addresses through the call's `link`.
 */
import { createHash } from 'node:crypto'
import type {
  CombinationRow,
  ProductAttributeValues,
  ProductDetail,
  ProductRecord,
  ProductSku,
} from '../../src/store/records/products'
import { fromCents } from '../../src/utils/money'
import type { OpenCall } from '../frame/api'
import { unitsSold } from './orders'
import { attributeGroups } from './product-attributes'
import { fullClassName } from './product-classes'
import { units } from './product-units'
import {
  CreateType,
  hasSpecGroups,
  isAvailable,
  NO,
  products,
  skus,
  stockOf,
  YES,
  type CombinationMember,
  type Product,
  type Sku,
  type SkuContent,
} from './products'

type Price = 'cost_price' | 'dealer_price' | 'sales_price' | 'market_price'

/** What pickers find a SKU by: the digest of its values, joined by hyphens. */
export const keyOf = ({ sku_data }: SkuContent): string =>
  createHash('md5')
    .update(sku_data.map(({ value }) => value).join('-'))
    .digest('hex')

/** A product shows the lowest price that one of its SKUs has been given. */
export function lowestPrice(variants: readonly Sku[], price: Price): number {
  // An unset price is 0 and is dropped first, or it would win: 0, 1200 and 900 give 900, not 0.
  const prices = variants.map(sku => sku[price]).filter(Boolean)
  // Without a price left, `Math.min()` would return Infinity, so the answer is 0.
  return prices.length ? Math.min(...prices) : 0
}

const unitName = ({ db }: OpenCall, product: Product) => units(db).get(product.goods_unit_id)?.name ?? ''

/**
 * Two parts depend on the product: the values and their digest are sent only when it has spec
 * groups, `export_type` only when its `create_type` is combination. That is a different test from
 * the `is_combination` flag, which `hasSpecGroups` reads.
 */
const skuReply = ({ db, link }: OpenCall, product: Product, sku: Sku): ProductSku => ({
  id: sku.id,
  goods_id: sku.goods_id,
  name: sku.name,
  ...(hasSpecGroups(product) && { sku_data: sku.sku_data, md5_key: keyOf(sku) }),
  number: sku.number,
  cost_price: fromCents(sku.cost_price),
  dealer_price: fromCents(sku.dealer_price),
  old_dealer_price: fromCents(sku.old_dealer_price),
  sales_price: fromCents(sku.sales_price),
  market_price: fromCents(sku.market_price),
  weight: sku.weight.toFixed(2),
  is_check_stock: sku.is_check_stock,
  stock: sku.stock,
  purchase_num: sku.purchase_num,
  photo_path: sku.photo_path,
  photo_url: link(sku.photo_path),
  ...(product.create_type === CreateType.combination && { export_type: sku.export_type }),
  sales_count: unitsSold(db, { goods_sku_id: sku.id }),
  updated_at: sku.updated_at,
})

/**
 * Stock is the sum over the variants, the dealer price their lowest, but the weight is that of the
 * first, so the order of `variants` matters. With no variants these come to 0.
 */
export const productRow = (call: OpenCall, product: Product, variants: Sku[]): ProductRecord => ({
  id: product.id,
  name: product.name,
  create_type: product.create_type,
  specs: product.specs,
  is_combination: product.is_combination,
  ...(hasSpecGroups(product) && { sku_unit_data: product.sku_unit_data }),
  sku_list: variants.map(sku => skuReply(call, product, sku)),
  photo_urls: product.photo_paths.map(call.link),
  goods_unit: unitName(call, product),
  dealer_price: fromCents(lowestPrice(variants, 'dealer_price')),
  weight: (variants[0]?.weight ?? 0).toFixed(2),
  stock: stockOf(variants),
  tag_id: product.tag_id,
  status: product.status,
  sales_status: product.sales_status,
  is_sales: product.is_sales,
})

/**
 * The member is spread first so that `payment` in cents is then replaced by its text. `status` is
 * worked out from the current rows at each call, so a member deleted or retired since the
 * combination was made shows as `NO`.
 */
function memberReply(call: OpenCall, member: CombinationMember): CombinationRow {
  // The assertions hold because deleting a product or retiring a SKU only sets a flag; removing
  // such a row would make this throw.
  const product = products(call.db).get(member.goods_id)!
  const sku = skus(call.db).get(member.goods_sku_id)!
  return {
    ...member,
    goods_quote_id: product.id,
    goods_name: product.name,
    sku_name: sku.name,
    goods_unit: unitName(call, product),
    weight: sku.weight.toFixed(2),
    photo_url: call.link(sku.photo_path || (product.photo_paths[0] ?? '')),
    payment: fromCents(member.payment),
    status: isAvailable(product, sku) ? YES : NO,
  }
}

/**
 * The values come from the product itself and only the name from the group, so a group that is
 * gone leaves an empty name beside intact values.
 */
function attributeReply({ db }: OpenCall, product: Product): ProductAttributeValues[] {
  const { attribute_id, attribute_values } = product
  if (!attribute_id) return []
  const attribute_name = attributeGroups(db).get(attribute_id)?.name ?? ''
  return [{ attribute_id, attribute_name, attribute_options: attribute_values }]
}

/** A description names its pictures by the address at which the server was reached when they were put in. */
const descriptionReply = ({ link }: OpenCall, { content }: Product) =>
  content.replace(/https?:\/\/[^/"\\]+\/stored-files\//g, link('stored-files/'))

/**
 * Each price is the lowest of its own kind, so they may stem from different SKUs: costs of 500 and
 * 600 with sales prices of 900 and 800 show 500 and 800 cents.
 */
export const productDetail = (call: OpenCall, product: Product, variants: Sku[]): ProductDetail => ({
  ...productRow(call, product, variants),
  number: product.number,
  goods_unit_id: product.goods_unit_id,
  goods_type_id: product.goods_type_id,
  goods_type_name: fullClassName(call.db, product.goods_type_id),
  photo_paths: product.photo_paths,
  video_path: product.video_path,
  video_url: call.link(product.video_path),
  description: product.description,
  content: descriptionReply(call, product),
  delivery_time: product.delivery_time,
  attribute: attributeReply(call, product),
  purchase_type: product.purchase_type,
  purchase_num: product.purchase_num,
  terminal_b: product.terminal_b,
  terminal_c: product.terminal_c,
  terminal_in: product.terminal_in,
  source_type: product.source_type,
  supplier_id: product.supplier_id,
  sales_type: product.sales_type,
  supplier_goods_id: product.supplier_goods_id,
  cost_price: fromCents(lowestPrice(variants, 'cost_price')),
  sales_price: fromCents(lowestPrice(variants, 'sales_price')),
  market_price: fromCents(lowestPrice(variants, 'market_price')),
  goods_combination: product.members.map(member => memberReply(call, member)),
})
