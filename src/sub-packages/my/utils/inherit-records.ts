import type { TimelineDay, TimelineEntry } from '@/components/time-line/time-line'
import type { InheritRecord } from '@/store/records/account'
import { formatDate } from '@/utils/dates'

const entry = (record: InheritRecord): TimelineEntry => ({
  id: record.id,
  createTime: record.created_at,
  creator: record.operator_user_name,
  tag_name: record.type_name.replace('#', ''),
  content: record.description + record.assignee_user_name,
})

/** The hand-overs by month and, within it, by day; months and days stand in the order in which they first occur. */
export function formatList(records: InheritRecord[]): TimelineDay[] {
  const months = new Map<string, Map<string, TimelineEntry[]>>()
  for (const record of records) {
    const [month, day] = formatDate(record.created_at, 'MM dd').split(' ') as [string, string]
    const days = months.get(month) ?? new Map<string, TimelineEntry[]>()
    months.set(month, days.set(day, [...(days.get(day) ?? []), entry(record)]))
  }
  return [...months].flatMap(([createdMonth, days]) =>
    [...days].map(([createdDay, list]) => ({ createdMonth, createdDay, list })),
  )
}
