import { useLoad } from '@/flows/load'
import { readIndicatorGroups } from '@/flows/target-indicators'
import { entriesOf, openIndicators, thisMonth, type TargetEntry } from './month-target'

/** The user's target of a month. It names its month, so that it can't be saved under another. */
export interface OwnTarget {
  month: string
  /** Empty while the month has none. */
  id: number | ''
  isConfirmed: boolean
  entries: TargetEntry[]
}

export const useOwnTarget = (chosenMonth = thisMonth) =>
  useLoad(async (ask): Promise<OwnTarget> => {
    const month = chosenMonth()
    const [groups, saved] = await Promise.all([
      readIndicatorGroups(ask),
      ask('getTargetDetail', { target_time: month }),
    ])
    const indicators = openIndicators(groups)
    const id = Number(saved?.id)
    return id > 0
      ? { month, id, isConfirmed: Number(saved.status) === 1, entries: entriesOf(indicators, saved.list) }
      : { month, id: '', isConfirmed: false, entries: entriesOf(indicators, []) }
  })
