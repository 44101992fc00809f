import { useLoad } from '@/flows/load'
import { onShow } from '@/platform/pages'

/** How many lines the cart has, counted whenever the page shows. */
export function useCartCount() {
  const count = useLoad(async ask => (await ask('getStatCartTotal')).cart_count)
  onShow(() => void count.load())
  return count
}
