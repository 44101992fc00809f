import { fromCents, groupDigits } from '../../src/utils/money'

/** Cents as they stand in a sentence: "12,345.00 元". */
export const inYuan = (cents: number): string => `${groupDigits(fromCents(cents))} 元`

export const sum = (amounts: readonly number[]): number => amounts.reduce((total, cents) => total + cents, 0)
