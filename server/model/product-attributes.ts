import type * as replies from '../../src/store/records/products'
import type { Database, Row, Table } from '../frame/database'

export const AttributeType = { text: 1, oneChoice: 2, severalChoices: 3, number: 4, date: 5 } as const

/** A field of a group. */
export type AttributeField = Required<replies.AttributeField>

/** Fields that products can have beside the common ones; the id of a field holds within its group. */
export interface AttributeGroup extends Row {
  company_id: number
  name: string
  status: number
  fields: AttributeField[]
}

/** What a product has in one field. */
export type AttributeValue = NonNullable<replies.ProductAttributeValues['attribute_options']>[number]

export const attributeGroups = (db: Database): Table<AttributeGroup> => db.table('product_attribute')

export const valueIn = (
  { id, name, attribute_type }: AttributeField,
  value: AttributeValue['value'],
): AttributeValue => ({ attribute_option_id: id, name, attribute_type, value })

/** What a value becomes when its field gets another type; nothing when it doesn't fit there. */
export function valueAsType(
  { attribute_type, attribute_options }: AttributeField,
  value: AttributeValue['value'],
): AttributeValue['value'] | undefined {
  const texts = [value].flat()
  const text = texts.join()
  const areOptions = texts.every(text => attribute_options.some(({ name }) => name === text))
  switch (attribute_type) {
    case AttributeType.severalChoices:
      return areOptions ? texts : undefined
    case AttributeType.oneChoice:
      return areOptions && texts.length === 1 ? text : undefined
    case AttributeType.number:
      return /^\d+(\.\d+)?$/.test(text) ? text : undefined
    case AttributeType.date:
      return /^\d{4}-\d\d-\d\d$/.test(text) ? text : undefined
    default:
      return text
  }
}
