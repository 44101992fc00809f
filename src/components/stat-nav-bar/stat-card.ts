export interface StatCard {
  name: string
  num: number | string
  /** By how much it has grown today. */
  day_num?: number | string
}
