import { hideLoading, showLoading } from '@/platform/feedback'
import { countPopups, onHide, onUnload, usePage } from '@/platform/pages'

/**
 * For a sheet that can't open before its choices are there. Shows the wait, and answers whether the sheet is still
 * wanted: not when the user has opened another one or left the page meanwhile.
 */
export function useChoicesWait() {
  const page = usePage()
  let isWaiting = false
  const endWait = () => isWaiting && hideLoading()
  onHide(endWait)
  onUnload(endWait)

  return async (loading: Promise<unknown>): Promise<boolean> => {
    const popups = countPopups(page)
    isWaiting = true
    showLoading()
    await loading.finally(hideLoading)
    isWaiting = false
    return (page?.onTop.value ?? true) && countPopups(page) <= popups
  }
}
