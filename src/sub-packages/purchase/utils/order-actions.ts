/*
 * Leads from an order's buttons to the pages where its steps are done, and opens the order itself.
 * `openStep` looks the action up in a table of pages and hands on the order's id.
 */
import { showToast } from '@/platform/feedback'
import { navigate, type NavigateMode } from '@/utils/navigation'
import type { OrderAction } from './order-state'

const reviewPage = '/sub-packages/purchase/pages/purchase-order-center/order-operation/review-order'

/**
 * With `isToldAction` the page also gets the action as `txt`. The two reviews share one page,
 * which can tell them apart by it.
 */
const stepPages: Partial<Record<OrderAction, { url: string; isToldAction?: boolean }>> = {
  商务审核: { url: reviewPage, isToldAction: true },
  财务审核: { url: reviewPage, isToldAction: true },
  发货: { url: '/sub-packages/purchase/pages/purchase-order-center/logistics/deliver-goods' },
  填写物流: {
    url: '/sub-packages/purchase/pages/purchase-order-center/logistics/fill-in-logistics',
    isToldAction: true,
  },
  查看物流: { url: '/sub-packages/purchase/pages/purchase-order-center/logistics/logistics-info' },
  确认收货: { url: '/sub-packages/purchase/pages/purchase-order-center/order-operation/confirm-receipt' },
}

/** What an order's button does wherever it stands. Submitting and cancelling differ from page to page. */
export function openStep(action: OrderAction, id: number, mode?: NavigateMode): void {
  // Actions without a page do nothing here, except 待物流更新, which shows a toast.
  const page = stepPages[action]
  if (page) navigate({ url: page.url, data: page.isToldAction ? { id, txt: action } : { id } }, mode)
  else if (action === '待物流更新') showToast('请等待物流更新')
}

export function openOrder(
  id: number,
  { toSubmit, mode }: { toSubmit?: boolean; mode?: NavigateMode } = {},
): void {
  const url = '/sub-packages/purchase/pages/purchase-order-center/order-detail'
  // `toSubmit` adds the fixed text `placeOrder`; otherwise the page gets the id alone.
  navigate({ url, data: toSubmit ? { id, txt: 'placeOrder' } : { id } }, mode)
}
