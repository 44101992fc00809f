import SparkMD5 from 'spark-md5'
import type { MemberProduct, ProductSku } from '@/store/records/products'

/** The chosen value of each spec group, by their positions. */
export type ChosenValues = Record<number, number>

export const hasSpecGroups = (product: MemberProduct): boolean =>
  product.specs === 2 && product.is_combination === 1

/** The chosen values in the order of their groups, joined by hyphens; nothing while a group has none. */
export function choiceText(product: MemberProduct, chosen: ChosenValues): string | undefined {
  const values = (product.sku_unit_data ?? []).map((group, place) => group.value[chosen[place] ?? -1])
  return values.some(value => value === undefined) ? undefined : values.join('-')
}

/** The SKU that the chosen values name. Not every combination of values need have one. */
export function matchingSku(product: MemberProduct, chosen: ChosenValues): ProductSku | undefined {
  const text = choiceText(product, chosen)
  if (text === undefined) return undefined
  const key = SparkMD5.hash(text)
  return product.sku_list?.findLast(sku => sku.md5_key === key)
}
