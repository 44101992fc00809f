/*
 * Flattens task records into rows for the lists, taking id and name from the nested user or
 * setting, which must therefore be present. The row types are derived from the converters, so a
 * changed field changes its type too.
 */
import type { PersonTaskRow, TaskCompletionRow } from '@/store/records/tasks'

export const RankingKind = { personal: 0, task: 1 } as const

export const toPersonalTaskRankRow = ({
  user,
  task_num,
  completed_task_num,
  integral,
  status,
}: PersonTaskRow) => ({
  id: user.id,
  name: user.name,
  img: user.picture_url,
  taskNum: task_num,
  completedTaskNum: completed_task_num,
  integral,
  status,
})

export const toTaskCompletionRankRow = ({
  setting,
  task_num,
  completed_task_num,
  complete_ratio,
}: TaskCompletionRow) => ({
  id: setting.id,
  name: setting.name,
  taskNum: task_num,
  completedTaskNum: completed_task_num,
  completeRadio: complete_ratio,
})

export type PersonalTaskRankRow = ReturnType<typeof toPersonalTaskRankRow>
export type TaskCompletionRankRow = ReturnType<typeof toTaskCompletionRankRow>
