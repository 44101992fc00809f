import { addDays } from '@/components/month-calendar/weeks'
import type { ConditionLog, PointSettingLog, PointTask } from '@/store/records/tasks'
import { dayText } from '@/utils/dates'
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

export interface PointChange {
  integralSettingId: number
  founderIntegral: number | string
  followerIntegral: number | string
  collaboratorIntegral: number | string
  effectiveTime: string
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
    blocks: log.logs.map(range => ({
      heading: `${range.min}-${range.max}${rangeUnit}`,
      facts: factsOf(range, log.effective_time, '：', '积分'),
    })),
  }))
