/** A date as the wheels write it: four digits, two, and two. */
export interface DateParts {
  year: string
  month: string
  day: string
}
