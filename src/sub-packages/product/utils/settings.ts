import { pickEvent } from '@/flows/pick'
import type { AttributeField, ProductClassSave } from '@/store/records/products'

/** Classes, units and attributes are 1 enabled or 2 disabled; their other flags use the same codes. */
export const flagOf = (isOn: boolean): 1 | 2 => (isOn ? 1 : 2)
export const flipped = (flag: number): 1 | 2 => flagOf(flag !== 1)

/** The entry of a menu that turns a setting to its other status. */
export const switchText = (status: number | undefined): string => (status === 1 ? '关闭' : '开启')

/** The class whose menu is open, as it is handed to its editor. */
export type PickedClass = { id: number; status: number } & (
  { level: 1; size: number } | { level: 2; parent_id: number; goods_count: number }
)

export type AttributeOption = AttributeValue['attribute_options'][number]
/** A field of an attribute group while it is edited; the empty text while it has no type. */
export type AttributeValue = Omit<Required<AttributeField>, 'id' | 'attribute_type'> & {
  id?: number
  attribute_type: number | ''
}

export const attributeOptions = pickEvent<AttributeOption[]>('attributeOptions')

/** A class while it is edited: `sort` is as it was typed. */
export type ClassForm = Omit<ProductClassSave, 'action' | 'sort'> & { sort: string }
