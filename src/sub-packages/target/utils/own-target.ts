import { useLoad, type Ask } from '@/flows/load'
import { readIndicatorGroups } from '@/flows/target-indicators'
import type { TargetIndicator, TargetRow } from '@/store/records/targets'
import { openIndicators, personalLock, thisMonth } from './month-target'

/** The user's target of a month. It names its month, so that it can't be saved under another. */
export interface OwnTarget {
  month: string
  hasTarget: boolean
  /** Why he can't change it; empty when he can. */
  lock: string
  indicators: TargetIndicator[]
  saved: TargetRow[]
}

/** Nothing while the month has none. */
export async function readOwnTarget(ask: Ask, month: string) {
  const target = await ask('getTargetDetail', { target_time: month })
  return Number(target?.id) > 0 ? target : undefined
}

export const useOwnTarget = (chosenMonth = thisMonth) =>
  useLoad(async (ask): Promise<OwnTarget> => {
    const month = chosenMonth()
    const [groups, target] = await Promise.all([readIndicatorGroups(ask), readOwnTarget(ask, month)])
    const indicators = openIndicators(groups)
    return {
      month,
      hasTarget: !!target,
      lock: personalLock(month, indicators.length > 0, Number(target?.status) === 1),
      indicators,
      saved: target?.list ?? [],
    }
  })
