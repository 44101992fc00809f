/*
 * Describes what a save of a product may contain, and reads it into typed input. The maps for
 * products and SKUs hold what is stored as sent. The wider maps add what only steers the save,
 * such as ids and the action. sentProduct and sentSku then cut the input back to the stored part,
 * so the place of a field decides whether it reaches the database unchanged.
 */
import * as read from '../../frame/read'
import { NO, NO_CONTENT, YES, type ProductContent } from '../../model/products'

export const yesOrNo = read.oneOf([YES, NO])

/** Some pages switch a channel off with 0. */
const channel = yesOrNo.or(NO)

/**
 * The label names the field in messages. An empty price counts as 0, so whether a price is needed
 * has to be checked elsewhere, as for the shelf.
 */
export const price = (label: string) => read.money().called(label).or(0)

/**
 * Shared by products and SKUs: at least 1, also when nothing is sent.
 */
const minimumOrder = read.whole(1, 9999).called('起购量').or(1)
const specName = read.text(50).called('规格名称')
const specValue = read.text(50).called('规格值')

// A save sends the whole product, with all its SKUs: what isn't sent is empty from then on.

/** What is stored of a SKU as it was sent. */
const skuFields = {
  sku_data: read.list(read.record({ name: specName, value: specValue }), 20),
  number: read.text(32).called('第三方编码'),
  cost_price: price('成本价'),
  dealer_price: price('采购价'),
  old_dealer_price: price('专享价'),
  sales_price: price('零售价'),
  market_price: price('划线价'),
  weight: read.decimal(0, 999_999).called('重量').or(0),
  is_check_stock: yesOrNo.or(NO),
  stock: read.whole(0, 99_999_999).called('库存数量').or(0),
  purchase_num: minimumOrder,
  photo_path: read.storedPath(),
  export_type: read.oneOf([1, 2]).or(1),
}

/**
 * The two ids tell which stored or supplier's SKU a row belongs to. They aren't in `skuFields`, so
 * sentSku leaves them out.
 */
const skuRowFields = {
  ...skuFields,
  id: read.id().optional(),
  // Goes before `name`, which is sent of a stored SKU too.
  sku_name: specName,
  name: specName,
  supplier_sku_id: read.id().optional(),
}

/** What is stored of a product as it was sent. */
const productFields = {
  name: read.text(70).called('产品名称'),
  number: read.text(32).called('产品型号'),
  specs: read.oneOf([1, 2]).or(1),
  is_combination: yesOrNo.or(NO),
  sku_unit_data: read.list(read.record({ name: specName, value: read.list(specValue) }), 20),
  goods_unit_id: read.id().or(0),
  goods_type_id: read.id().or(0),
  photo_paths: read.storedPaths().called('产品图片'),
  video_path: read.storedPath(),
  description: read.text(500).called('产品描述'),
  content: read.text(100_000).called('产品详情').or(NO_CONTENT),
  delivery_time: read.whole(0, 99).called('预计发货天数').or(0),
  tag_id: read.oneOf([1, 2, 3]).or(0),
  purchase_type: read.oneOf([1, 2]).or(1),
  purchase_num: minimumOrder,
  sales_status: yesOrNo.or(NO),
  is_sales: yesOrNo.or(YES),
  sales_type: read.oneOf([1, 2, 3]).or(1),
  terminal_b: channel,
  terminal_c: channel,
  terminal_in: channel,
  source_type: read.oneOf([1, 2]).or(1),
  supplier_id: read.id().or(0),
}

const attributeFields = {
  attribute_id: read.id().or(0),
  attribute_options: read.list(read.record({ attribute_option_id: read.id(), value: read.later() })),
}

const memberFields = {
  goods_sku_id: read.id().required('请选择组合内产品的规格'),
  goods_count: read.whole(1, 9999).called('数量').or(1),
  payment: price('单价'),
}

/**
 * `id` is optional because an "add" has none, so an update must check for it. `create_type` stands
 * here and not among the product fields, which keeps it out of sentProduct.
 */
export const saveFields = {
  ...productFields,
  action: read.oneOf(['add', 'update']),
  id: read.id().optional(),
  create_type: read.oneOf([1, 2, 3]).or(1),
  sku_list: read.list(read.record(skuRowFields), 1000).called('规格'),
  attribute: read.list(read.record(attributeFields)),
  goods_combination: read.list(read.record(memberFields), 1000).called('组合内的产品'),
  // Sent only when a supplier's product is taken into the catalogue.
  supplier_goods_id: read.id().optional(),
  cost_price: read.money().called('成本价').optional(),
}

export type SaveInput = read.Input<typeof saveFields>
export type SkuInput = read.Input<typeof skuRowFields>
export type AttributeInput = read.Input<typeof attributeFields>
export type MemberInput = read.Input<typeof memberFields>

/**
 * Keeps the entries whose names are in the map. A field added to one of the maps of stored fields
 * is therefore passed on without any change here.
 */
const only = <F extends object>(fields: F, input: object) =>
  Object.fromEntries(Object.entries(input).filter(([name]) => name in fields)) as read.Input<F>

export const sentProduct = (input: SaveInput): Partial<ProductContent> => only(productFields, input)

/**
 * A row with `sku_name` "A" and `name` "B" is stored as "A". An empty `sku_name` falls back to
 * "B", so a stored SKU can be sent back as it was received.
 */
export const sentSku = (input: SkuInput) => ({
  ...only(skuFields, input),
  name: input.sku_name || input.name,
})
