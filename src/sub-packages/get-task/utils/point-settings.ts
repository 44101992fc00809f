import { addDays } from '@/components/month-calendar/weeks'
import { askToTheEnd } from '@/flows/ask'
import { dispatch } from '@/store'
import type { ConditionLog, PointSettingLog, PointTask } from '@/store/records/tasks'
import { dayText } from '@/utils/dates'
import { layOver } from '@/utils/merge'
import { EarnerRole } from '@/utils/task-codes'

export const earners = [
  { role: EarnerRole.creator, label: '创建人', field: 'founder_integral' },
  { role: EarnerRole.follower, label: '跟进人', field: 'follower_integral' },
  { role: EarnerRole.collaborator, label: '协作人', field: 'collaborator_integral' },
] as const

export type Earner = (typeof earners)[number]

/** Points as they were loaded, or the text that was typed over them. */
export type TypedPoints = Record<Earner['field'], number | string>

export const earnersOf = ({ role_type }: Pick<PointTask, 'role_type'>): Earner[] =>
  earners.filter(({ role }) => String(role_type).includes(String(role)))

/** The first day from which a change can hold. */
export const tomorrow = (): string => addDays(dayText(), 1)

/** A task's points with what was typed over them, and the day from which they hold. */
export type AdjustedTask = TypedPoints & Pick<PointTask, 'integral_setting_id' | 'effective_time'>

/** Saves a task's points whole: what the user has changed in `task`, over what the server holds by now. */
export async function savePoints(type: number, task: PointTask, adjusted: AdjustedTask) {
  const tasks = await askToTheEnd('getPointSettindDetail', { type })
  const now = tasks.find(({ integral_setting_id }) => integral_setting_id === task.integral_setting_id)
  const points = layOver(adjusted, { ...task }, now ?? task)
  return dispatch('updatePoint', {
    integralSettingId: points.integral_setting_id,
    founderIntegral: points.founder_integral,
    followerIntegral: points.follower_integral,
    collaboratorIntegral: points.collaborator_integral,
    effectiveTime: points.effective_time,
  })
}

/** Who changed something and when, and what has held since. */
export interface LogEntry {
  user_name: string
  created_at: string
  blocks: { heading?: string; facts: string[] }[]
}

const factsOf = (points: TypedPoints, day: string, colon: string, unit: string) => [
  ...earners.map(({ label, field }) => `${label}${colon}${points[field]}${unit}`),
  `生效时间${colon}${day}`,
]

export const settingLogEntries = (logs: PointSettingLog[], { colon = '：', unit = '' } = {}): LogEntry[] =>
  logs.map(log => ({ ...log, blocks: [{ facts: factsOf(log, log.effective_time, colon, unit) }] }))

export const conditionLogEntries = (logs: ConditionLog[], rangeUnit: string): LogEntry[] =>
  logs.map(log => ({
    ...log,
    blocks: (log.logs ?? []).map(range => ({
      heading: `${range.min}-${range.max}${rangeUnit}`,
      facts: factsOf(range, log.effective_time, '：', '积分'),
    })),
  }))
