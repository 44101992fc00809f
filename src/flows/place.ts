import { showModal, showToast } from '@/platform/feedback'
import {
  chooseLocation,
  isLocationAllowed,
  openLocationSettings,
  type NamedPlace,
  type Place,
} from '@/platform/location'
import { dispatch } from '@/store'
import { retryWhenFree } from '@/utils/retry-when-free'

/**
 * Lets the user choose a place on the map, which opens `at` a place or where the phone is. Name and address are
 * empty where they could not be found; nothing comes when he goes back.
 */
export function choosePlace(at?: Place): Promise<NamedPlace | undefined> {
  let pinned: Place
  async function describe(place: Place) {
    pinned = place
    // A lookup that had to wait for the one before is left out when the pin has moved on.
    const reply = await retryWhenFree(async () =>
      place === pinned ? dispatch('getReverseAddress', place) : undefined,
    )
    return reply?.code === 0
      ? { name: reply.data.formatted_addresses, address: reply.data.address }
      : undefined
  }
  return chooseLocation({ at, describe })
}

/**
 * For a user who has left the map without a place: if he hasn't allowed the location, asks him to. Answers true
 * when he has allowed it now, so that the map is worth opening again.
 *
 *   let place = await choosePlace()
 *   if (!place && (await askForLocation())) place = await choosePlace()
 */
export async function askForLocation(): Promise<boolean> {
  const wasAllowed = await isLocationAllowed().catch(() => undefined)
  if (wasAllowed === undefined) showToast('调用授权窗口失败', { icon: 'error', duration: 1000 })
  if (wasAllowed !== false) return false
  const content = '需要获取您的地理位置，请确认授权，否则地图功能将无法使用'
  if (!(await showModal({ title: '是否授权当前位置', content }))) return false
  const isAllowed = await openLocationSettings()
  showToast(isAllowed ? '授权成功' : '授权失败', { icon: isAllowed ? 'success' : 'error', duration: 1000 })
  return isAllowed
}
