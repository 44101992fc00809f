import { fieldText, fieldsOf } from '@/components/general-form/field'
import type { FieldGroup } from '@/store/records/fields'

/** The first group of a lead's fields is its place, for which the sweep pages have rows of their own. */
export const withoutPlace = (groups: FieldGroup[] = []): FieldGroup[] => groups.slice(1)

/** The community and the address, which a sweep record has among its fields. */
export function placeOf(groups?: FieldGroup[]): { communityName: string; address: string } {
  const textOf = (key: string) => {
    const field = fieldsOf(groups).find(field => field.key === key)
    return field ? String(fieldText(field)) : ''
  }
  return { communityName: textOf('community_id'), address: textOf('address') }
}
