import { refuse, type Call } from '../../frame/api'
import { stamp } from '../../frame/time'
import { hasRepeats } from '../../model/lists'
import { keyOf } from '../../model/product-replies'
import {
  blankSku,
  CreateType,
  hasSpecGroups,
  NO,
  skus,
  skusOf,
  type Product,
  type ProductContent,
  type SkuContent,
  type SpecGroup,
} from '../../model/products'
import { sentSku, type SkuInput } from './fields'

/** A SKU as it is about to be stored; a new one has no id. */
export type SkuDraft = SkuContent & { id?: number }

export const newSkus = (rows: SkuInput[]): SkuDraft[] => rows.map(row => ({ ...blankSku, ...sentSku(row) }))

/** The rows as the product's SKUs. One without an id is new. */
export const editedSkus = ({ db }: Call, product: Product, rows: SkuInput[]): SkuDraft[] =>
  rows.map(row => {
    const before = skus(db).find({ id: row.id, company_id: product.company_id, goods_id: product.id })
    if (row.id && !before) throw refuse('规格不存在，请重新打开产品后再试')
    // What a taken one costs is its supplier's price, which not everybody is shown who edits it.
    const kept = before && product.create_type === CreateType.taken && { cost_price: before.cost_price }
    return { ...blankSku, ...before, ...sentSku(row), ...kept }
  })

const valueIn = (sku: SkuContent, groupName: string) =>
  sku.sku_data.find(({ name }) => name === groupName)?.value

function checkGroups(groups: SpecGroup[]): void {
  const lists = [groups.map(({ name }) => name), ...groups.map(({ value }) => value)]
  if (lists.some(texts => !texts.length || texts.includes(''))) throw refuse('请正确填写规格信息')
  if (lists.some(hasRepeats)) throw refuse('请正确填写规格组')
}

/** The field-by-field editors cut a value at its colon; the SKU's name still has all of it. */
function wholeValue(sku: SkuContent, { name, value: values }: SpecGroup): string {
  const sent = valueIn(sku, name) ?? ''
  const named = sku.name.split(';')
  return values.find(value => value.startsWith(`${sent}:`) && named.includes(`${name}:${value}`)) ?? sent
}

function valuesInGroupOrder(sku: SkuContent, groups: SpecGroup[]): SkuContent['sku_data'] {
  const values = groups.map(group => ({ name: group.name, value: wholeValue(sku, group) }))
  const fits = groups.every((group, place) => group.value.includes(values[place]!.value))
  if (!fits || sku.sku_data.length !== groups.length) throw refuse('规格组已修改，请点击“创建”重新生成规格')
  return values
}

/** The SKUs in the form in which they are stored; refuses those that don't fit the product. */
export function settledSkus(product: ProductContent, drafts: SkuDraft[]): SkuDraft[] {
  const isGrouped = hasSpecGroups(product)
  // The editor of a taken product has no button that makes SKUs.
  const canGenerate = isGrouped && product.create_type !== CreateType.taken
  if (!drafts.length) throw refuse(canGenerate ? '请正确填写规格信息并且点击创建' : '请至少保留一个规格')
  if (isGrouped) checkGroups(product.sku_unit_data)
  const settled = drafts.map((sku, place) => ({
    ...sku,
    name: sku.name || `规格${place + 1}`,
    sku_data: isGrouped ? valuesInGroupOrder(sku, product.sku_unit_data) : [],
    stock: sku.is_check_stock === NO ? 0 : sku.stock,
  }))
  if (isGrouped && hasRepeats(settled.map(keyOf))) throw refuse('有两个规格无法区分，请去掉规格值中的“-”')
  return settled
}

/** Makes these the product's SKUs, and retires the others. */
export function storeSkus({ db, now }: Call, product: Product, drafts: SkuDraft[]): void {
  const common = { company_id: product.company_id, goods_id: product.id, updated_at: stamp(now) }
  for (const { id } of skusOf(db, product))
    if (!drafts.some(draft => draft.id === id)) skus(db).update(id, { ...common, retired: true })
  for (const [sort, { id, ...content }] of drafts.entries()) {
    const row = { ...content, ...common, sort, retired: false }
    if (id) skus(db).update(id, row)
    else skus(db).insert(row)
  }
}
