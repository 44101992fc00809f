/** What a target can be set for; `field`, `obj_id` and `type` name it together. */
export interface TargetIndicator {
  id: number
  field: string
  obj_id: number
  type: number
}

/** What an indicator is to reach in a month. */
export interface TargetRow extends TargetIndicator {
  target_total: number | string
}

/** A month's targets of a person or a team; `status` 1 is confirmed and locked. */
export interface MonthTarget {
  id: number
  status: number
  list: TargetRow[]
}

/** How far an indicator has come. */
export interface TargetSpeedItem {
  obj_name: string
  total: number
  target_total: number
  percent: number
  unit: string
  rank: number
}
