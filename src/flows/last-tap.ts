import { onScopeDispose, shallowReactive } from 'vue'
import { usePage } from '@/platform/pages'
import { debounce } from '@/utils/timing'

/** Of a quick series of taps only the last one acts, some ms later, and only if the user is still on the page. */
export function useLastTap<Given extends unknown[]>(act: (...given: Given) => unknown, wait = 1000) {
  const page = usePage()
  let isGone = false
  onScopeDispose(() => (isGone = true))
  return debounce((...given: Given) => !isGone && (page?.onTop.value ?? true) && act(...given), wait)
}

/** The same wait before a change that counts even when the user has moved on. Its button shows `isWaiting`. */
export function useSureTap<Given extends unknown[]>(act: (...given: Given) => unknown) {
  const actAfterLastTap = debounce((...given: Given) => {
    button.isWaiting = false
    act(...given)
  }, 1000)
  const button = shallowReactive({
    isWaiting: false,
    tap(...given: Given): void {
      button.isWaiting = true
      actAfterLastTap(...given)
    },
  })
  return button
}
