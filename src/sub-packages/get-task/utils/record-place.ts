import { shallowReactive } from 'vue'
import { choosePlace } from '@/flows/place'
import { showToast } from '@/platform/feedback'
import { getLocation, type Place } from '@/platform/location'
import { metresBetween } from '@/utils/attendance-codes'

const FARTHEST_METRES = 300
/** A failed positioning is repeated while the page has made no more requests than this. */
const REPEATS = 3

/** Where an instruction was carried out: a place on the map, near the phone. */
export function useRecordPlace(isOnTop: () => boolean) {
  let attempts = 0

  function findPosition(): Promise<Place | undefined> {
    attempts++
    return getLocation().catch(() => (attempts <= REPEATS ? findPosition() : undefined))
  }

  const place = shallowReactive({
    name: '',
    isLocating: false,
    async choose(): Promise<void> {
      if (place.isLocating) return
      place.isLocating = true
      const located = await findPosition()
      place.isLocating = false
      if (!isOnTop()) return
      if (!located) return showToast('当前GPS信号弱,请稍后重试', 3000)
      const picked = await choosePlace(located)
      if (!picked) return
      if (metresBetween(located, picked) > FARTHEST_METRES) showToast(`微调距离不能超过${FARTHEST_METRES}米`)
      else place.name = picked.name || place.name
    },
  })
  return place
}
