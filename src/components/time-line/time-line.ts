import type { LogLine } from '@/store/records/common'

/** What was done with a record; only what an entry has is shown. */
export interface TimelineEntry {
  id?: number | string
  createTime?: string
  creator?: string | null
  /** 2 is a call, whose files are recordings. */
  type?: number
  desc?: string | readonly string[] | null
  tag_name?: string | null
  content?: string | null
  file_urls?: readonly string[] | null
  location?: string | null
  longitude?: number | string | null
  latitude?: number | string | null
}

export interface TimelineDay {
  /** Two digits, like the month. */
  createdDay: string
  createdMonth: string
  list: readonly TimelineEntry[]
}

/** Whether a text is folded until the user wants all of it. */
export const isLong = ({ content }: TimelineEntry): boolean => (content?.length ?? 0) >= 42

/** Puts rows under the headings of their days, in the order that they have: one heading for each run of a date. */
export function byDay<Row extends { created_at: string }>(
  rows: readonly Row[],
  entryOf: (row: Row) => TimelineEntry,
): TimelineDay[] {
  const runs: { date: string; list: TimelineEntry[] }[] = []
  for (const row of rows) {
    const date = row.created_at.slice(0, 10)
    if (runs.at(-1)?.date !== date) runs.push({ date, list: [] })
    runs.at(-1)!.list.push({ ...entryOf(row), createTime: row.created_at.slice(11, 16) })
  }
  return runs.map(({ date, list }) => ({ createdDay: date.slice(8), createdMonth: date.slice(5, 7), list }))
}

/** Who did what to a customer or a contract, day by day. */
export const logDays = (lines: readonly LogLine[] = []): TimelineDay[] =>
  byDay(lines, ({ username, desc }) => ({ creator: username, desc }))
