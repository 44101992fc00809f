import { ref } from 'vue'
import { onUnload, useIsOnTop } from '@/platform/pages'

interface LastTapOptions {
  /** For a change that counts even when the user has moved on meanwhile, as a grab does: then it is made at once. */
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
  let timer: ReturnType<typeof setTimeout> | undefined
  let actNow = () => {}

  function tap(...given: Given): void {
    isWaiting.value = true
    clearTimeout(timer)
    actNow = () => {
      clearTimeout(timer)
      isWaiting.value = false
      if (actsAfterLeaving || isOnTop()) act(...given)
    }
    timer = setTimeout(actNow, wait)
  }
  // What he has left can't change any more, and the next page may rely on it.
  onUnload(() => actsAfterLeaving && isWaiting.value && actNow())
  return Object.defineProperty(tap, 'isWaiting', { get: () => isWaiting.value }) as LastTap<Given>
}
