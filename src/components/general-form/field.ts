import type { FormField } from '@/store/records/fields'

export type FieldKind = 'house' | 'style' | 'line' | 'choice' | 'text' | 'pictures'

/** How a field is shown. */
export function fieldKind({ key, field_type }: FormField): FieldKind {
  if (field_type === 3) return 'pictures'
  if (field_type === 4) return 'text'
  if (key === 'house_type') return 'house'
  if (key === 'decor_style') return 'style'
  return field_type > 4 || key === 'expect_price' ? 'choice' : 'line'
}

/** What a row shows of a field: its value, which may carry a code beside it, or the name of what was chosen. */
export function fieldText(field: FormField): string | number {
  const value = ['house', 'style'].includes(fieldKind(field)) ? field.ext_val : field.value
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
