import type { Named } from './common'

/** A task that earns points. */
export type PointTask = Named

export interface PointsAccount {
  sum_month: number
  sum_year: number
  month_ranking: number
  user: { name: string; picture_url: string }
}

/** A person's row of the points ranking. */
export interface RankingRow {
  integral: number
  user: { id: number; name: string; picture_url: string }
}

/** Which staff receive which tasks. */
export interface StaffGrouping {
  name: string
  integral_setting_ids: number[]
  department_ids: number[]
  user_ids: number[]
  departments: Named[]
  users: Named[]
}

/** What a person received on a day. */
export interface DayTasks {
  task_num: number
  completed_task_num: number
  estimate_integral: number
  integral: number
  data: unknown[]
}

export interface InstructionGroup extends Named {
  instruction_list: (Named & { type: number })[]
}
