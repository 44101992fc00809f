import type { IndicatorGroup, TargetIndicator } from '@/store/records/targets'
import type { Ask } from './ask'

/** The fixed indicators, then those of the leads' stages, open or not. */
export const readIndicatorGroups = async (ask: Ask) =>
  ((await ask('getSetList', { status: '' })) ?? []) as IndicatorGroup[]

/** The one to three indicators that targets are set for. */
export const readOpenIndicators = async (ask: Ask) =>
  ((await ask('getSetList', { status: 1 })) ?? []) as TargetIndicator[]
