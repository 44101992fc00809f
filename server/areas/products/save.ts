/*
 * Creates and changes products together with their SKUs. Both ways first build the whole product
 * in memory, from the sent fields laid over what was there before, then check the choices that are
 * new, and settle the SKU drafts against the finished product. The SKUs are stored under the
 * product's id, so a new product is inserted before them, while an edited one is updated after
 * them. Refusals are thrown as errors with a text for the user.
 */
import { own, refuse, type Call } from '../../frame/api'
import * as read from '../../frame/read'
import { stamp } from '../../frame/time'
import { attributeGroups, AttributeType, valueIn } from '../../model/product-attributes'
import { categories } from '../../model/product-classes'
import { units } from '../../model/product-units'
import {
  blankProduct,
  checkShelf,
  clearShelf,
  CreateType,
  hasSpecGroups,
  NO,
  ownProduct,
  products,
  YES,
  type Product,
  type ProductContent,
} from '../../model/products'
import { checkSupplier } from '../../model/trade'
import { sentProduct, type AttributeInput, type SaveInput } from './fields'
import { containsProduct, membersFrom } from './members'
import { editedSkus, newSkus, settledSkus, storeSkus, type SkuDraft } from './skus'
import { takenProduct } from './taking'

type Attributes = Pick<Product, 'attribute_id' | 'attribute_values'>

/** A product has the values of one group. They stand in the order of its fields, the empty ones left out. */
function attributesFrom({ db, company }: Call, [sent]: AttributeInput[], before: Attributes): Attributes {
  // Only the first sent group is read. Without one, the product loses its group and its values.
  if (!sent?.attribute_id) return { attribute_id: 0, attribute_values: [] }
  const group = attributeGroups(db).find({ id: sent.attribute_id, company_id: company.id })
  // The group is gone, but the product had it already: its old values stay untouched, so that the
  // product can still be saved. What was sent for them is not looked at.
  if (!group && sent.attribute_id === before.attribute_id) return before
  if (!group) throw refuse('自定义属性不存在或已删除')
  const attribute_values = group.fields.flatMap(field => {
    // When a field was sent twice, the last entry counts.
    const entry = sent.attribute_options.findLast(option => option.attribute_option_id === field.id)
    const text = read.text(200).called(field.name)
    const reader = field.attribute_type === AttributeType.severalChoices ? read.list(text) : text
    const value = reader.read(entry?.value, 'attribute')
    // Works for both readers: an empty text and an empty list have length 0, and flatMap drops the
    // field.
    return value.length ? [valueIn(field, value)] : []
  })
  return { attribute_id: group.id, attribute_values }
}

/** The product as it was sent; what a save doesn't name stays. */
function edited(call: Call, before: ProductContent, input: SaveInput): ProductContent {
  const { attribute_id, attribute_values } = before
  // Later spreads win: first the old content, then the sent fields, then the attributes. The
  // checks below therefore see the product as it would be stored, not just what was sent.
  const product = {
    ...before,
    ...sentProduct(input),
    ...attributesFrom(call, input.attribute, { attribute_id, attribute_values }),
  }
  if (!product.name) throw refuse('请填写商品名称')
  if (!product.goods_unit_id) throw refuse('请选择单位')
  if (!product.goods_type_id && product.create_type !== CreateType.taken) throw refuse('请选择分类')
  if (product.is_sales === YES && !product.photo_paths.length) throw refuse('请添加商品图片')
  // Nothing could take it off the shelf later.
  if (product.is_sales === NO) product.sales_status = NO
  // Spec groups left over from an earlier state must not outlive the switch to a product without
  // them.
  if (!hasSpecGroups(product)) product.sku_unit_data = []
  if (product.create_type === CreateType.combination) {
    // The old members go along because one that has since been disabled may stay, while a newly
    // added one may not.
    product.members = membersFrom(call, input.goods_combination, before.members)
    if (!product.members.length) throw refuse('请添加产品')
  }
  return product
}

/** What a product named before may stay, such as its supplier's class; what is newly chosen must be the company's. */
function checkChoices({ db, company }: Call, product: ProductContent, before: ProductContent): void {
  // An empty id (0) is not a new choice and passes; whether the field may be empty was settled
  // before.
  const isNew = (field: 'goods_unit_id' | 'goods_type_id' | 'supplier_id') =>
    product[field] && product[field] !== before[field]
  if (isNew('goods_unit_id')) own(units(db), product.goods_unit_id, company, '单位不存在或已删除')
  if (isNew('goods_type_id')) own(categories(db), product.goods_type_id, company, '分类不存在或已删除')
  if (isNew('supplier_id')) checkSupplier(db, product.supplier_id, company)
}

/**
 * The shelf check gets the settled SKUs, not the drafts, and runs only for a product that is both
 * for sale and on the shelf. One that is off the shelf can thus be saved in a state that the shelf
 * would refuse.
 */
function checkedSkus({ db }: Call, product: ProductContent, drafts: SkuDraft[]): SkuDraft[] {
  const settled = settledSkus(product, drafts)
  if (product.sales_status === YES && product.is_sales === YES) checkShelf(db, product, settled)
  return settled
}

/**
 * A taken product is compared with its copy of the offer, so only what the buyer chose differently
 * is checked. Any other starts from the blank product, which makes each choice a new one.
 */
function newProduct(call: Call, input: SaveInput): { product: ProductContent; drafts: SkuDraft[] } {
  if (input.create_type === CreateType.taken) {
    const { product, drafts, copy } = takenProduct(call, input)
    checkChoices(call, product, copy)
    return { product, drafts }
  }
  const product = edited(call, { ...blankProduct, create_type: input.create_type }, input)
  checkChoices(call, product, blankProduct)
  return { product, drafts: newSkus(input.sku_list) }
}

/** Every id that was sent for the product or its SKUs is ignored: a taken product arrives with those of the offer. */
export function addProduct(call: Call, input: SaveInput): void {
  // Needs no check whether a combination contains itself: before the insert the product has no id
  // that a member could name.
  const { product, drafts } = newProduct(call, input)
  const saved = products(call.db).insert({
    ...product,
    id: undefined,
    company_id: call.company.id,
    created_at: stamp(call.now),
    updated_at: stamp(call.now),
  })
  storeSkus(call, saved, checkedSkus(call, product, drafts))
}

export function updateProduct(call: Call, input: SaveInput): void {
  const { db, now, company } = call
  if (!input.id) throw refuse('缺少要编辑的产品，请重新打开后再试')
  // The stored row is the base of the edit and also the measure of what is new, so it is kept
  // apart from the changed product.
  const before = ownProduct(db, input.id, company)
  const product = { ...before, ...edited(call, before, input), updated_at: stamp(now) }
  checkChoices(call, product, before)
  // Looks through nested combinations as well: if A holds B, and B is now saved with A as a
  // member, B is reached through A and the save is refused.
  if (containsProduct(db, product.members, product.id)) throw refuse('组合产品不能包含它自己')
  const drafts = editedSkus(call, before, input.sku_list)
  storeSkus(call, product, checkedSkus(call, product, drafts))
  products(db).update(product.id, product)
  clearShelf(call)
}
