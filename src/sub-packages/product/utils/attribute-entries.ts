import type { Named } from '@/store/records/common'
import type { AttributeField, ProductAttributeValues } from '@/store/records/products'

// Only filled fields are stored, in the order of filling: a value is found by its field's id, never by its place.

export const attributeValue = (entries: ProductAttributeValues[], field: AttributeField): string | string[] =>
  entries[0]?.attribute_options?.find(option => option.attribute_option_id === field.id)?.value ?? ''

export function withAttributeValue(
  entries: ProductAttributeValues[],
  group: Named,
  field: AttributeField,
  value: string | string[],
): ProductAttributeValues[] {
  const options = [...(entries.find(entry => entry.attribute_id === group.id)?.attribute_options ?? [])]
  const place = options.findIndex(option => option.attribute_option_id === field.id)
  options[place < 0 ? options.length : place] = {
    name: field.name,
    value,
    attribute_type: field.attribute_type,
    attribute_option_id: field.id,
  }
  return [{ attribute_id: group.id, attribute_name: group.name, attribute_options: options }]
}

/** The values as they are read; several choices stand in one line. */
export const attributeLines = (entries: ProductAttributeValues[] = []) =>
  (entries[0]?.attribute_options ?? []).map(({ attribute_option_id, name, value }) => ({
    id: attribute_option_id,
    name,
    text: [value].flat().join('、'),
  }))
