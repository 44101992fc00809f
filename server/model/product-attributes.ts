import type { AttributeField, ProductAttributeValues } from '../../src/store/records/products'
import type { Collection, Database, Row } from '../frame/database'

export const AttributeType = { text: 1, oneChoice: 2, severalChoices: 3, number: 4, date: 5 } as const

/** Fields that products can have beside the common ones; the id of a field holds within its group. */
export interface AttributeGroup extends Row {
  company_id: number
  name: string
  status: number
  fields: AttributeField[]
}

/** What a product has in one field. */
export type AttributeValue = ProductAttributeValues['attribute_options'][number]

export const attributeGroups = (db: Database): Collection<AttributeGroup> =>
  db.collection('product_attribute')

export const valueIn = (
  { id, name, attribute_type }: AttributeField,
  value: AttributeValue['value'],
): AttributeValue => ({ attribute_option_id: id, name, attribute_type, value })
