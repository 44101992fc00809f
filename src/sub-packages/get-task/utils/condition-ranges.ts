import { filterMoney, isDot, typedAmount } from '@/utils/money'
import type { TypedPoints } from './point-settings'

/** A range in the editor: numbers as they were loaded, texts as they were typed. */
export interface TypedRange extends TypedPoints {
  min: number | string
  max: number | string
}

export const blankRange = (): TypedRange => ({
  min: '',
  max: '',
  founder_integral: '',
  follower_integral: '',
  collaborator_integral: '',
})

/** How an amount reads once its field is left; decimals only where a point was typed. */
export const shownAmount = (bound: number | string): string =>
  filterMoney(typedAmount(String(bound)), isDot(bound))

export function rangeToSave(range: TypedRange, isAmount: boolean): TypedRange {
  const bound = (value: number | string) =>
    (isAmount && typeof value === 'string' ? Number(typedAmount(value)) : value) || 0
  return {
    min: bound(range.min),
    max: bound(range.max),
    founder_integral: range.founder_integral || 0,
    follower_integral: range.follower_integral || 0,
    collaborator_integral: range.collaborator_integral || 0,
  }
}
