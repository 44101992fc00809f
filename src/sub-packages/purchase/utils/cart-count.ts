import { useLoad } from '@/flows/load'

/** How many lines the cart has, counted whenever the page shows. */
export function useCartCount() {
  const count = useLoad(async ask => (await ask('getStatCartTotal')).cart_count)
  count.keepFresh()
  return count
}
