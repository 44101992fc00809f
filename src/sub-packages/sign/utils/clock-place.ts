import { reactive } from 'vue'
import { useLastWish } from '@/flows/load'
import { choosePlace } from '@/flows/place'
import { showWeakSignal, usePositioning } from '@/flows/positioning'
import { showToast } from '@/platform/feedback'
import { isLocationAllowed, type Place } from '@/platform/location'
import type { CommuteRule } from '@/store/records/attendance'
import { metresBetween, PlaceBinding, radiusMetres } from '@/utils/attendance-codes'

const TIMED_OUT = 3

export type ClockPlace = ReturnType<typeof useClockPlace>
export type ClockTab = 'commute' | 'visit'

interface Spot extends Place {
  name: string
  address: string
}

interface Pin extends Spot {
  /** Where the phone was, and how far it may move until the pin is left behind, in m. */
  from: Place
  limit: number
}

const coordinates = ({ latitude, longitude }: Place): Place => ({ latitude, longitude })

/** Where the user clocks: the phone's position, or a place near it that he has chosen on the map for this tab. */
export function useClockPlace() {
  const phoneAddress = useLastWish()
  const pinAddress = useLastWish()
  const findPosition = usePositioning(({ code }) => code === TIMED_OUT)
  let lastLocating = 0

  const place = reactive({
    /** Where the phone was last found. Fine-tuning is measured from here, so that several picks don't add up. */
    located: undefined as Spot | undefined,
    pins: {} as Partial<Record<ClockTab, Pin>>,
    /** Whether the phone counts as being at the workplace. */
    inCircle: false,
    /** The last search for position and address has come to nothing. */
    hasFailed: false,
    /** It has, for want of the user's permission. */
    isForbidden: false,
    isLocating: false,

    async locate(rule: Partial<CommuteRule>): Promise<void> {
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
        showWeakSignal()
        place.isForbidden = !(await isLocationAllowed().catch(() => true))
        return
      }
      place.located = { name: '', address: '', ...place.located, ...coordinates(position) }
      place.isForbidden = false
      const workplace = { latitude: Number(rule.latitude), longitude: Number(rule.longitude) }
      if (isBound) place.inCircle = metresBetween(position, workplace) <= radiusMetres(rule.distance)
      await describe(place.located, phoneAddress)
    },

    /** Forgets where the phone was: only a new search counts. */
    forget: () => Object.assign(place, { located: undefined, pins: {}, inCircle: false }),

    async fineTune(tab: ClockTab, limit: number): Promise<void> {
      const picked = await choosePlace(place.spotOf(tab))
      if (!picked) return
      if (!place.located || metresBetween(place.located, picked) > limit)
        return showToast(`微调距离不能超过${limit}米`)
      const { name, address } = picked
      place.pins[tab] = { ...coordinates(picked), name, address, from: place.located, limit }
      if (!name) await describe(place.pins[tab], pinAddress)
    },

    /** After clocking: the next time he may be somewhere else. */
    unpin: (tab: ClockTab) => delete place.pins[tab],

    spotOf(tab: ClockTab): Spot | undefined {
      const { located, pins } = place
      const pin = pins[tab]
      return located && pin && metresBetween(located, pin.from) <= pin.limit ? pin : located
    },

    /** The place as a record takes it. */
    fieldsOf(tab: ClockTab) {
      const spot = place.spotOf(tab)
      return { ...(spot && coordinates(spot)), address: spot?.address ?? '', placeName: spot?.name ?? '' }
    },
  })

  async function describe(spot: Spot, lastWish: typeof phoneAddress): Promise<void> {
    const end = await lastWish(async ask => {
      const found = await ask('getReverseAddress', coordinates(spot))
      Object.assign(spot, { name: found.formatted_addresses, address: found.address })
    })
    if (end) place.hasFailed = end !== 'done'
  }

  return place
}
