import type { DayCompletions } from '@/store/records/tasks'
import { Task } from '@/utils/task-codes'

const list = [1, 2].map(id => ({
  id,
  integral_setting_id: Task.newClue,
  integral: 30,
  description: '线索名称',
  updated_at: '12:23',
  setting: { name: '新增线索', icon_url: '' },
}))

/** The server has no call for the points of a period, so that page shows these days. */
export const sampleDays: DayCompletions[] = [
  { time: '2月23日 昨天', task_num: 3, integral: 120, list },
  { time: '2月22日 前天', task_num: 4, integral: 100, list },
]
