import { showToast } from '@/platform/feedback'
import { getLocation, type Place } from '@/platform/location'

/** A failed positioning is repeated while the page has made no more requests than this. */
const REPEATS = 3

/** Finds the phone's position, or nothing when the page's repeats are used up. */
export function usePositioning(isWorthRepeating: (error: { code?: number }) => boolean = () => true) {
  let requests = 0
  return function findPosition(): Promise<Place | undefined> {
    requests++
    return getLocation().catch(error =>
      requests <= REPEATS && isWorthRepeating(error) ? findPosition() : undefined,
    )
  }
}

export const showWeakSignal = (): void => showToast('当前GPS信号弱,请稍后重试', 3000)
