/** What the month picker tells: the chosen month, and the year that it shows. */
export interface MonthSelection {
  selYear: number
  selMouth: number
  curYear: number
}
