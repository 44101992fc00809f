import type { FormField } from '@/store/records/fields'
import { FieldType } from '@/utils/clue-codes'
import { picturesOf } from '../general-form/field'

export interface InformationRow {
  title: string
  value?: string | number | null
  /** Shown in place of a value. */
  pictures?: string[]
}

/** Typed fields show their value, picked ones the name of what was picked. */
export function fieldRow(field: FormField): InformationRow {
  const { name: title, field_type, value, ext_val } = field
  if (field_type === FieldType.pictures) return { title, pictures: picturesOf(field) }
  const shown = field_type <= FieldType.longText || field_type === FieldType.community ? value : ext_val
  if (Array.isArray(shown)) return { title, value: shown.join('，') }
  return { title, value: shown && typeof shown === 'object' ? shown.value : shown }
}
