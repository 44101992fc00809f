/*
 * Locates the phone, lets the user adjust the point on a map and keeps the name of the picked
 * place. `choose` runs the whole chain and writes to the one shared reactive object, so a refused
 * or cancelled pick leaves the earlier name standing.
 */
import { shallowReactive } from 'vue'
import { choosePlace } from '@/flows/place'
import { showWeakSignal, usePositioning } from '@/flows/positioning'
import { showToast } from '@/platform/feedback'
import { metresBetween } from '@/utils/attendance-codes'

const FARTHEST_METRES = 300

/** Where an instruction was carried out: a place on the map, near the phone. */
export function useRecordPlace(isOnTop: () => boolean) {
  const findPosition = usePositioning()

  const place = shallowReactive({
    name: '',
    isLocating: false,
    async choose(): Promise<void> {
      if (place.isLocating) return
      place.isLocating = true
      const located = await findPosition()
      place.isLocating = false
      // Locating takes time; a page that was left meanwhile must open neither the map nor a
      // warning.
      if (!isOnTop()) return
      if (!located) return showWeakSignal()
      const picked = await choosePlace(located)
      if (!picked) return
      if (metresBetween(located, picked) > FARTHEST_METRES) showToast(`微调距离不能超过${FARTHEST_METRES}米`)
      else place.name = picked.name || place.name
    },
  })
  return place
}
