import { hideLoading, showLoading } from '@/platform/feedback'
import { countPopups, onHide, onUnload, useIsOnTop, usePage } from '@/platform/pages'

/**
 * For a sheet that can't open before its choices are there. Shows the wait, and answers whether the sheet is still
 * wanted: not when the user has asked for another one or left the page meanwhile.
 */
export function useChoicesWait() {
  const page = usePage()
  const isOnTop = useIsOnTop()
  let isWaiting = false
  let lastTap = 0
  function endWait(): void {
    if (isWaiting) hideLoading()
    isWaiting = false
  }
  onHide(endWait)
  onUnload(endWait)

  return async (loading: Promise<unknown>): Promise<boolean> => {
    const popups = countPopups(page)
    const tap = ++lastTap
    isWaiting = true
    showLoading()
    await loading.finally(endWait)
    return tap === lastTap && isOnTop() && countPopups(page) <= popups
  }
}
