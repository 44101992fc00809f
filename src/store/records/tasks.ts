import type { Named, Person } from './common'

/** What the creator, the follower and the collaborators of a record earn. */
interface RolePoints {
  founder_integral: number
  follower_integral: number
  collaborator_integral: number
}

interface TaskHead extends RolePoints {
  name: string
  icon_url: string
  description: string
}

/** A task that earns points, as the settings show it. */
export interface PointTask extends TaskHead {
  integral_setting_id: number
  /** 1 on leads, 2 on customers, else a service. */
  type: number
  /** 1 open, 2 closed. */
  is_open: number
  /** The day from which its points hold. */
  effective_time: string
  /** Who earns, as digits: 1 the creator, 2 the follower, 3 collaborators. */
  role_type: number | string
}

/** A task that staff can receive today; `receive_status` is 1 when the user has. */
export interface OfferedTask extends TaskHead {
  id: number
  integral_setting_id: number
  type: number
  receive_status: number
  /** Who earned most with it this month. */
  champion_name: string
}

/** A task that a person has received: how often he means to do it, and has done it. */
export interface ReceivedTask {
  integral_setting_id: number
  custom_num: number
  completed_num: number
  status: number
  setting: TaskHead
}

/** What a person received on a day. */
export interface DayTasks {
  task_num: number
  completed_task_num: number
  estimate_integral: number
  integral: number
  data?: ReceivedTask[]
}

/** A task that was done once, and what it earned. */
export interface TaskCompletion {
  id: number
  integral_setting_id: number
  integral: number
  description: string
  remark?: string
  updated_at: string
  setting: { name: string; icon_url: string }
}

/** What was done on a day (`time`). */
export interface DayCompletions {
  time: string
  task_num: number
  integral: number
  list?: TaskCompletion[]
}

export interface PointsAccount {
  sum_month: number
  sum_year: number
  /** The user's place this month; 0 while he has no points. */
  month_ranking: number
  user: { name: string; picture_url: string }
}

/** A person's row of the points ranking. */
export interface RankingRow {
  integral: number
  user: Person
}

/** The user's own place in it, for his poster. */
export interface OwnRanking extends Named {
  img: string
  ranking: number
  points: number
}

/** A row of the rankings by task and by person; `ranking` is how his place has changed between two months, or a text. */
export interface TaskRankingRow {
  setting?: Named
  user?: Named
  integral: number
  /** How often it was done, and which part of what was received. */
  num: number
  complete_ratio: number | string
  ranking?: number | string
}

/** A task, who has earned most with it, and how much. */
export interface ChampionRow {
  setting: Named
  user: Person
  integral: number
}

/** Tasks received and done. */
interface TaskCounts {
  task_num: number
  completed_task_num: number
}

/** What a person did on a day; `status` is 0 when he received no task. */
export interface PersonTaskRow extends TaskCounts {
  user: Person
  integral: number
  status: number
}

export interface TaskCompletionRow extends TaskCounts {
  setting: Named
  complete_ratio: number | string
}

/** Which staff receive which tasks. */
export interface StaffGrouping {
  name: string
  integral_setting_ids?: number[]
  department_ids?: number[] | ''
  user_ids?: number[] | ''
  departments?: Named[]
  users?: Person[]
}

/** A change of a task's points. */
export interface PointSettingLog extends RolePoints {
  integral_setting_id: number
  user_name: string
  created_at: string
  effective_time: string
}

/** What is earned between two bounds: days from one task to the other, or yuan of a contract. */
export interface ConditionRange extends RolePoints {
  id: number
  min: number
  max: number
}

/** Points for getting a lead from one task to another in few days, or for the amount of a contract. */
export interface ConditionTask extends Named {
  effective_time: string
  info?: ConditionRange[]
  // Only of leads.
  start_integral_setting_id?: number
  end_integral_setting_id?: number
  start_setting?: { name: string }
  end_setting?: { name: string }
}

export interface ConditionLog {
  user_name: string
  created_at: string
  effective_time: string
  logs?: ConditionRange[]
}

/** Instructions of the system or of the company; the `type` of one is the id of its group. */
export interface InstructionGroup extends Named {
  instruction_list?: (Named & { type: number })[]
}
