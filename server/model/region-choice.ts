import type { RegionIds } from '../../src/store/records/common'
import { refuse } from '../frame/api'
import * as read from '../frame/read'
import { partsOf, regionNames } from './regions'

/** The region of these levels, each of which must lie in the one before; 0 for a level that wasn't chosen. */
export function chosenRegion([province_id = 0, city_id = 0, area_id = 0]: (number | undefined)[]): RegionIds {
  const liesIn = (id: number, parent: number) => !id || partsOf(parent).some(part => part.id === id)
  if (!liesIn(province_id, 0) || !liesIn(city_id, province_id || -1) || !liesIn(area_id, city_id || -1))
    throw refuse('请重新选择区域')
  return { province_id, city_id, area_id }
}

export const regionId = read.whole(1, 999_999).called('地区')

export const regionField = read.list(regionId.or(0), 3).called('区域').map(chosenRegion)

/** Three fields that name a region by its levels. */
export const regionLevels = {
  province_id: regionId.or(0),
  city_id: regionId.or(0),
  area_id: regionId.or(0),
}

/** Whether a place lies in a region, whose levels at 0 stand for any. */
export const liesInRegion = (place: RegionIds, region: RegionIds): boolean =>
  (['province_id', 'city_id', 'area_id'] as const).every(
    level => !region[level] || region[level] === place[level],
  )

export const regionText = ({ province_id, city_id, area_id }: RegionIds, separator = '_'): string =>
  regionNames(province_id, city_id, area_id).join(separator)
