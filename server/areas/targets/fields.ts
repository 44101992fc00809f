import { refuse } from '../../frame/api'
import * as read from '../../frame/read'
import type { Indicator } from '../../model/target-indicators'

export const monthField = read.month().required('请选择月份')

/** What names an indicator. The app sends its `type` too, which follows from `field`. */
export const indicatorFields = { field: read.text(30), obj_id: read.id().optional() }
type Naming = read.Input<typeof indicatorFields>

export function namedIndicator(among: readonly Indicator[], { field, obj_id }: Naming): Indicator {
  const found = among.find(({ head }) => head.field === field && head.obj_id === (obj_id ?? ''))
  if (!found) throw refuse('该指标已关闭或不存在，请重新进入页面')
  return found
}

/** The indicator that is named; without a name all of them. */
export const namedOrAll = (among: Indicator[], naming: Naming): Indicator[] =>
  naming.field ? [namedIndicator(among, naming)] : among
