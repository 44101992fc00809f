/** What a target can be set for; `field`, `obj_id` and `type` name it together, and are only passed on. */
export interface IndicatorHead {
  id: number
  field: string
  obj_id?: number | ''
  type: number
  obj_name: string
  unit?: string
  /** Set when it counts whole things. */
  number_type?: number
}

/** `status` is 1 open, 2 closed. */
export interface TargetIndicator extends IndicatorHead {
  status: number
}

export interface IndicatorGroup {
  name?: string
  list?: TargetIndicator[]
}

/** What an indicator is to reach in a month. */
export interface TargetRow extends IndicatorHead {
  target_total: number | string
}

/** A month's targets of a person or a team, without `id` while there are none; `status` 1 is confirmed and locked. */
export interface MonthTarget {
  id?: number
  status: number
  list?: TargetRow[]
  /** 0 when the user can't confirm the team's; a server may leave it out. */
  can_edit?: number
}

/** A member (`type` 1) or sub-department (2) of a department, with his target of the month if there is one. */
export interface TargetMember {
  id: number
  name: string
  type: number
  photo?: string
  data?: { id?: number; list?: TargetRow[] }
  /** 0 when the user can't change a member's; a server may leave it out. */
  can_edit?: number
}

/** A person's month as it is saved: `id` is empty for a first target, and every open indicator has its row. */
export interface TargetToSave {
  userId: number
  id: number | ''
  targetTime: string
  list: (Required<Pick<TargetRow, 'id' | 'field' | 'obj_id' | 'type'>> & { target_total: string | 0 })[]
}

/** How far an indicator has come. */
export interface TargetSpeedItem {
  obj_name: string
  total: number
  target_total: number
  percent?: number
  unit?: string
  rank?: number
}

interface IndicatorTotal {
  obj_name: string
  total: number
}

/** What a month's targets are made of, day by day. */
export interface TargetDetail {
  total_list?: IndicatorTotal[]
  list: {
    stat_time: string
    total_day_list?: IndicatorTotal[]
    data?: { type: number; title: string; created_at: string; total?: number; user_name?: string }[]
  }[]
}

/** A person's place for an indicator. */
export interface TargetRankingRow {
  user_id: number
  user_name?: string
  picture_url?: string
  value: number | string
  percent: number
  unit?: string
}
