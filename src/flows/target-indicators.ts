import type { IndicatorGroup, TargetIndicator } from '@/store/records/targets'
import type { Ask } from './ask'

/** The fixed indicators, then those of the leads' stages, open or not. */
export const readIndicatorGroups = (ask: Ask) =>
  ask('getSetList', { status: '' }) as Promise<IndicatorGroup[]>

/** The one to three indicators that targets are set for. */
export const readOpenIndicators = (ask: Ask) => ask('getSetList', { status: 1 }) as Promise<TargetIndicator[]>
