import type { FieldGroup, FormField } from '@/store/records/fields'
import { FieldType } from '@/utils/clue-codes'

type FieldKind = 'house' | 'style' | 'line' | 'choice' | 'text' | 'pictures'

/** How a field is shown. */
export function fieldKind({ key, field_type }: FormField): FieldKind {
  if (field_type === FieldType.pictures) return 'pictures'
  if (field_type === FieldType.longText) return 'text'
  if (key === 'house_type') return 'house'
  if (key === 'decor_style') return 'style'
  return field_type > FieldType.longText || key === 'expect_price' ? 'choice' : 'line'
}

/** What a row shows of a field: its value, which may carry a code beside it, or the name of what was chosen. */
export function fieldText(field: FormField): string | number {
  const { field_type } = field
  const isNamed = field_type > FieldType.longText && field_type < FieldType.community
  const value = isNamed || ['house', 'style'].includes(fieldKind(field)) ? field.ext_val : field.value
  if (value === null || value === undefined || Array.isArray(value)) return ''
  return typeof value === 'object' ? value.value : value
}

/** The pictures of a field: their addresses where the server gives them, else those of its value. */
export function picturesOf({ ext_val, value }: FormField): string[] {
  if (Array.isArray(ext_val)) return ext_val
  if (Array.isArray(value)) return value
  return String(value ?? '')
    .split(',')
    .filter(picture => picture && picture !== '-')
}

export const fieldsOf = (groups: readonly FieldGroup[] = []): FormField[] =>
  groups.flatMap(group => group.group_fields)

/** What a saved record has in its fields, as a save sends it. Pictures that aren't sent stay as they are. */
export const savedValues = (groups?: readonly FieldGroup[]): Record<string, unknown> =>
  Object.fromEntries(
    fieldsOf(groups).flatMap(({ key, field_type, value }) => {
      if (field_type === FieldType.pictures) return []
      if (field_type < FieldType.community) return [[key, value]]
      const isCommunity = key === 'community_id' && typeof value === 'object' && value && 'code' in value
      return isCommunity ? [[key, communityValue(value.code, value.value)]] : []
    }),
  )

/** Groups that a form can write into, while those of the record or type stay as they are. */
export const copyOfGroups = (groups: readonly FieldGroup[]): FieldGroup[] =>
  groups.map(({ name, group_fields }) => ({ name, group_fields: group_fields.map(field => ({ ...field })) }))

/** A community as a save sends it. */
export const communityValue = (code: number | string, value: string): string =>
  JSON.stringify({ code, value })
