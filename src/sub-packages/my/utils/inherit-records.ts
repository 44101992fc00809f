import type { InheritRecord } from '@/store/records/account'
import { formatDate } from '@/utils/dates'

/** The hand-overs as a timeline shows them: by month and day, in the order in which they come. */
export function formatList(records: InheritRecord[]) {
  const days = new Map<string, { createdMonth: string; createdDay: string; list: object[] }>()
  const months = [...new Set(records.map(record => formatDate(record.created_at, 'MM')))]
  for (const month of months)
    for (const record of records.filter(({ created_at }) => formatDate(created_at, 'MM') === month)) {
      const day = formatDate(record.created_at, 'dd')
      const key = `${month}-${day}`
      if (!days.has(key)) days.set(key, { createdMonth: month, createdDay: day, list: [] })
      days.get(key)!.list.push({
        ...record,
        createTime: record.created_at,
        creator: record.operator_user_name,
        tag_name: record.type_name.replace('#', ''),
        content: record.description + record.assignee_user_name,
      })
    }
  return [...days.values()]
}
