import { getCurrentPages } from '@/platform/pages'
import { navigateBack } from '@/utils/navigation'

/** The way out of a step that the seller has done: back to his list, past the order's own page. */
export function leaveStep(): void {
  const isOverDetail = getCurrentPages().at(-2)?.route.endsWith('/purchase-order-center/order-detail')
  navigateBack({ delta: isOverDetail ? 2 : 1 })
}
