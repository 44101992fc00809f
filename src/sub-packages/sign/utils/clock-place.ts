import { shallowReactive } from 'vue'
import { useLastWish } from '@/flows/load'
import { choosePlace } from '@/flows/place'
import { showWeakSignal, usePositioning } from '@/flows/positioning'
import { showToast } from '@/platform/feedback'
import type { Place } from '@/platform/location'
import type { CommuteRule } from '@/store/records/attendance'
import { metresBetween, PlaceBinding, radiusMetres } from '@/utils/attendance-codes'

const TIMED_OUT = 3

export type ClockPlace = ReturnType<typeof useClockPlace>

const coordinates = ({ latitude, longitude }: Place): Place => ({ latitude, longitude })

/** Where the user clocks: the phone's position, or a place near it that he has chosen on the map. */
export function useClockPlace() {
  const lastAddress = useLastWish()
  const findPosition = usePositioning(({ code }) => code === TIMED_OUT)
  let lastLocating = 0
  /** Where the phone was last found. Fine-tuning is measured from here, so that several picks don't add up. */
  let located: Place | undefined

  const place = shallowReactive({
    point: undefined as Place | undefined,
    currentAddress: { name: '', address: '' },
    /** Whether the phone counts as being at the workplace. */
    inCircle: false,
    /** The last search for position and address has come to nothing. */
    hasFailed: false,
    isLocating: false,

    async locate(rule: CommuteRule): Promise<void> {
      const locating = ++lastLocating
      const isBound = rule.clock_type === PlaceBinding.bound
      if (!isBound) place.inCircle = true
      place.isLocating = true
      place.hasFailed = false
      const position = await findPosition()
      if (locating !== lastLocating) return
      place.isLocating = false
      if (!position) {
        place.hasFailed = true
        return showWeakSignal()
      }
      place.point = located = coordinates(position)
      const workplace = { latitude: Number(rule.latitude), longitude: Number(rule.longitude) }
      if (isBound) place.inCircle = metresBetween(located, workplace) <= radiusMetres(rule.distance)
      await describe(located)
    },

    async fineTune(limit: number): Promise<void> {
      const picked = await choosePlace(place.point)
      if (!picked) return
      if (!located || metresBetween(located, picked) > limit) return showToast(`微调距离不能超过${limit}米`)
      place.point = coordinates(picked)
      await describe(place.point, picked.name ? { name: picked.name, address: picked.address } : undefined)
    },

    /** The place as a record takes it. */
    fields: () => ({
      ...place.point,
      address: place.currentAddress.address,
      placeName: place.currentAddress.name,
    }),
  })

  /** A known address goes the same way, so that a lookup which is still under way can't replace it. */
  async function describe(point: Place, known?: { name: string; address: string }): Promise<void> {
    const end = await lastAddress(async ask => {
      if (known) return void (place.currentAddress = known)
      const { formatted_addresses, address } = await ask('getReverseAddress', point)
      place.currentAddress = { name: formatted_addresses, address }
    })
    if (end) place.hasFailed = end !== 'done'
  }

  return place
}
