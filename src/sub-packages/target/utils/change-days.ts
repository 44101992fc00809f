import type { TimelineDay } from '@/components/time-line/time-line'
import type { LogLine } from '@/store/records/common'

const dayOfYear = ({ created_at }: LogLine) => created_at.slice(5, 10)

/** The changes of targets under their days; the headings name no year, so each stands only once. */
export const changeDays = (lines: readonly LogLine[]): TimelineDay[] =>
  [...new Set(lines.map(dayOfYear))].map(day => ({
    createdMonth: day.slice(0, 2),
    createdDay: day.slice(3),
    list: lines
      .filter(line => dayOfYear(line) === day)
      .map(({ created_at, username, desc = '' }) => ({
        createTime: created_at.slice(11, 16),
        creator: username,
        desc: desc.split(','),
      })),
  }))
