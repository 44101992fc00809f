import type { SpecGroup } from '@/store/records/products'
import { newSkuRow, nextKey, type SkuRow } from './sku-rows'

/** A group while it is edited; `testId` is its key on the screen, `former` what the SKUs call its values. */
export type SpecGroupRow = SpecGroup & { testId: number; former: string[] }

export const newGroupRow = ({ name, value }: SpecGroup = { name: '', value: ['', ''] }): SpecGroupRow => ({
  name,
  value: [...value],
  former: value.filter(Boolean),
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

const textOf = (values: { value: string }[] = []) => JSON.stringify(values.map(({ value }) => value))

/**
 * One row for each combination of values, the last group varying fastest. One that is among the `known` stays itself,
 * also when its group or a value was renamed, with all that was entered: carts and combinations know it by its id.
 */
export function generatedRows(
  groups: (SpecGroup & { former?: string[] })[],
  known: readonly SkuRow[],
  newRow: (fields: Partial<SkuRow>) => SkuRow = newSkuRow,
): SkuRow[] {
  const combinations = groups.reduce<{ name: string; value: string }[][]>(
    (begun, { name, value: values }) =>
      begun.flatMap(pairs => values.map(value => [...pairs, { name, value }])),
    [[]],
  )
  const made = combinations.map(textOf)
  const presentText = ({ sku_data = [] }: SkuRow) =>
    textOf(
      sku_data.map(({ value }, place) => {
        const { value: values = [], former = [] } = groups[place] ?? {}
        const successor = values[former.indexOf(value)]
        // A value that only has another place, or whose place another one has taken, isn't renamed.
        const isRenamed = successor && !values.includes(value) && !former.includes(successor)
        return { value: isRenamed ? successor : value }
      }),
    )
  // A SKU may also be known by earlier values: they count once its present ones are gone.
  const hasPlace = (row: SkuRow) => made.includes(presentText(row))
  const rows = known.filter(
    ({ id }, place) => !id || !known.slice(0, place).some(row => row.id === id && hasPlace(row)),
  )
  const texts = rows.map(({ sku_data }) => textOf(sku_data))
  const presentTexts = rows.map((row, place) => (made.includes(texts[place]!) ? undefined : presentText(row)))
  return combinations.map((sku_data, place) => {
    const sku_name = sku_data.map(({ name, value }) => `${name}:${value}`).join(';')
    const same =
      rows.find(row => row.sku_name === sku_name) ??
      rows[texts.indexOf(made[place]!)] ??
      rows[presentTexts.indexOf(made[place]!)]
    return same ? { ...same, sku_name, sku_data, testIndex: nextKey() } : newRow({ sku_name, sku_data })
  })
}
