import { fromCents, groupDigits } from '../../src/utils/money'

/** Cents as they stand in a sentence: "12,345.00 元". */
export const inYuan = (cents: number): string => `${groupDigits(fromCents(cents))} 元`

export const sum = (amounts: readonly number[]): number =>
  amounts.reduce((total, amount) => total + amount, 0)

/** Both bounds belong to the range; one that isn't given doesn't limit it. */
export const isBetween = (value: number, least = -Infinity, most = Infinity): boolean =>
  value >= least && value <= most
