import { fieldText, fieldsOf } from '@/components/general-form/field'
import type { FieldGroup } from '@/store/records/fields'

export const SweepStatus = { pending: 1, converted: 2, invalid: 3 } as const

export const sweepStatuses = [
  { id: SweepStatus.pending, name: '待处理' },
  { id: SweepStatus.converted, name: '已转化' },
  { id: SweepStatus.invalid, name: '无效' },
]

/** The first group of a lead's fields is its place, for which the sweep pages have rows of their own. */
export const withoutPlace = (groups: FieldGroup[]): FieldGroup[] => groups.slice(1)

/** The community and the address, which a sweep record has among its fields. */
export function placeOf(groups: FieldGroup[]): { communityName: string; address: string } {
  const textOf = (key: string) => {
    const field = fieldsOf(groups).find(field => field.key === key)
    return field ? String(fieldText(field)) : ''
  }
  return { communityName: textOf('community_id'), address: textOf('address') }
}
