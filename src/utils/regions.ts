import { getStorageSync, setStorageSync } from '@/platform/storage'
import { dispatch } from '@/store'
import { pause } from './timing'

/**
 * The regions are asked for once on a phone; every region picker finds them there when it is created. Answers
 * true when they are there.
 */
export async function keepRegions(): Promise<true | undefined> {
  if (getStorageSync('regionAddress')) return true
  const regions = await dispatch('getRegionListQueue', { level: 7 })
  if (regions?.code !== 0) return undefined
  // Some thousand records: reading, writing and storing them in one go would stop a phone's screen.
  await pause(0)
  const text = JSON.stringify(regions.data)
  await pause(0)
  setStorageSync('regionAddress', text)
  return true
}
