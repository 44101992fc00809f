/*
 * Turns the filters of a run list into the query for the server and into short labels for the
 * page. The filters stay whole objects with id and name, so that the query can take the ids and
 * the labels the names. A submission date is either a named choice or a range, and `isRange`
 * decides between them for query and label alike.
 */
import type { DateParts } from '@/components/date-picker/date-parts'
import type { Contact } from '@/store/modules/my'
import type { Named } from '@/store/records/common'

export interface DateRange {
  start: DateParts
  end: DateParts
}

/** What a list of runs is narrowed by. A filter that is off is missing. */
export interface RunFilters {
  name?: string
  template?: Named
  applicants?: Contact[]
  /** The last days, or a range of the user's own. */
  submitted?: Named | DateRange
  status?: Named
  readStatus?: Named
}

const isRange = (submitted: RunFilters['submitted']): submitted is DateRange =>
  !!submitted && 'start' in submitted
/**
 * The parts are joined as they come, without padding, so a month must already read 01 rather than
 * 1.
 */
const written = ({ year, month, day }: DateParts) => `${year}-${month}-${day}`

/**
 * A range sends `createAt` and no `days`; otherwise `days` carries the id of the choice, such as 1
 * for 近7日.
 */
export const filterQuery = ({
  name,
  template,
  applicants = [],
  submitted,
  status,
  readStatus,
}: RunFilters) => ({
  name,
  flowId: template?.id,
  userId: applicants.map(({ id }) => id),
  status: status?.id,
  readStatus: readStatus?.id,
  ...(isRange(submitted)
    ? { createAt: `${written(submitted.start)}~${written(submitted.end)}` }
    : { days: submitted?.id }),
})

export function submittedLabel({ submitted }: RunFilters): string | undefined {
  if (!isRange(submitted)) return submitted?.name
  const { start, end } = submitted
  return `${start.month}/${start.day}-${end.month}/${end.day}`
}

export function applicantsLabel({ applicants = [] }: RunFilters): string | undefined {
  const name = applicants[0]?.name
  return applicants.length > 1 ? `${name}等${applicants.length}人` : name
}
