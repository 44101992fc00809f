import { getStorageSync, setStorageSync } from '@/platform/storage'
import { dispatch } from '@/store'

/**
 * The regions are asked for once on a phone; every region picker finds them there when it is created. Answers
 * true when they are there.
 */
export async function keepRegions(): Promise<true | undefined> {
  if (getStorageSync('regionAddress')) return true
  const regions = await dispatch('getRegionListQueue', { level: 7 })
  if (regions?.code !== 0) return undefined
  setStorageSync('regionAddress', JSON.stringify(regions.data))
  return true
}
