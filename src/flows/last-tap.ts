import { ref } from 'vue'
import { useIsOnTop } from '@/platform/pages'
import { debounce } from '@/utils/timing'

interface LastTapOptions {
  /** For a change that counts even when the user has moved on meanwhile, as a grab does. */
  actsAfterLeaving?: boolean
}

interface LastTap<Given extends unknown[]> {
  (...given: Given): void
  /** From a tap until it acts: for the button to show. */
  readonly isWaiting: boolean
}

/** Of a quick series of taps only the last one acts, some ms later, and only if the user is still on the page. */
export function useLastTap<Given extends unknown[]>(
  act: (...given: Given) => unknown,
  wait = 1000,
  { actsAfterLeaving }: LastTapOptions = {},
): LastTap<Given> {
  const isOnTop = useIsOnTop()
  const isWaiting = ref(false)
  const actAfterWait = debounce((...given: Given) => {
    isWaiting.value = false
    if (actsAfterLeaving || isOnTop()) act(...given)
  }, wait)

  function tap(...given: Given): void {
    isWaiting.value = true
    actAfterWait(...given)
  }
  return Object.defineProperty(tap, 'isWaiting', { get: () => isWaiting.value }) as LastTap<Given>
}
