import type { SpecGroup } from '@/store/records/products'
import { newSkuRow, nextKey, type SkuRow } from './sku-rows'

/** A group while it is edited; `testId` is its key on the screen. */
export type SpecGroupRow = SpecGroup & { testId: number }

export const newGroupRow = ({ name, value }: SpecGroup = { name: '', value: ['', ''] }): SpecGroupRow => ({
  name,
  value: [...value],
  testId: nextKey(),
})

const textLists = (groups: SpecGroup[]) => [
  groups.map(({ name }) => name),
  ...groups.map(({ value }) => value),
]

export const repeatFault = (groups: SpecGroup[]): string | false =>
  textLists(groups).some(texts => new Set(texts).size < texts.length) && '请正确填写规格组'

/** Why no SKUs can be made of these groups. */
export const groupFault = (groups: SpecGroup[]): string | false =>
  textLists(groups).flat().includes('') ? '请正确填写规格信息' : repeatFault(groups)

type Values = SkuRow['sku_data']
const textOf = (values: Values = []) => JSON.stringify(values.map(({ value }) => value))

/**
 * One row for each combination of values, the last group varying fastest. One that is among the `known` stays itself,
 * also in a renamed group, with all that was entered: carts and combinations know it by its id.
 */
export function generatedRows(
  groups: SpecGroup[],
  known: readonly SkuRow[],
  newRow: (fields: Partial<SkuRow>) => SkuRow = newSkuRow,
): SkuRow[] {
  const combinations = groups.reduce<{ name: string; value: string }[][]>(
    (begun, { name, value: values }) =>
      begun.flatMap(pairs => values.map(value => [...pairs, { name, value }])),
    [[]],
  )
  return combinations.map(sku_data => {
    const sku_name = sku_data.map(({ name, value }) => `${name}:${value}`).join(';')
    const same =
      known.find(row => row.sku_name === sku_name) ??
      known.find(row => textOf(row.sku_data) === textOf(sku_data))
    return same ? { ...same, sku_name, sku_data, testIndex: nextKey() } : newRow({ sku_name, sku_data })
  })
}
