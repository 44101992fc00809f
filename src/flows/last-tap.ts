import { onScopeDispose } from 'vue'
import { usePage } from '@/platform/pages'
import { debounce } from '@/utils/timing'

/** Of a quick series of taps only the last one acts, some ms later, and only if the user is still on the page. */
export function useLastTap<Given extends unknown[]>(act: (...given: Given) => unknown, wait = 1000) {
  const page = usePage()
  let isGone = false
  onScopeDispose(() => (isGone = true))
  return debounce((...given: Given) => !isGone && (page?.onTop.value ?? true) && act(...given), wait)
}
