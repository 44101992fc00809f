import { newSkuRow, nextKey, type SkuRow } from './sku-rows'

export interface SpecGroup {
  name: string
  value: string[]
}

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

/** One row for each combination of values, the last group varying fastest. */
export function generatedRows(groups: SpecGroup[]): SkuRow[] {
  const combinations = groups.reduce<{ name: string; value: string }[][]>(
    (begun, { name, value: values }) =>
      begun.flatMap(pairs => values.map(value => [...pairs, { name, value }])),
    [[]],
  )
  return combinations.map(sku_data =>
    newSkuRow({ sku_data, sku_name: sku_data.map(({ name, value }) => `${name}:${value}`).join(';') }),
  )
}
