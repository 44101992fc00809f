export interface HalfYear {
  year: number
  /** 1 or 7. */
  firstMonth: number
}

/** The half-year in which a month lies, or one that is some steps from it. */
export function halfYearOf(year: number, month: number, steps = 0): HalfYear {
  const halves = year * 2 + (month > 6 ? 1 : 0) + steps
  return { year: Math.floor(halves / 2), firstMonth: halves % 2 ? 7 : 1 }
}
