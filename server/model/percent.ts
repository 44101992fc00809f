/** A share in per cent with two decimals; 0 of nothing. */
export const percent = (part: number, whole: number): number =>
  whole ? Math.round((part / whole) * 10_000) / 100 : 0
