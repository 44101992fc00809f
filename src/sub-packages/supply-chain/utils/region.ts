/*
 * Provides the unset region, all zeros, and lists ids from province to area.
 */
import type { RegionIds } from '@/store/records/common'

export const noRegion: RegionIds = { province_id: 0, city_id: 0, area_id: 0 }

export const regionLevels = (region: RegionIds) => [region.province_id, region.city_id, region.area_id]
