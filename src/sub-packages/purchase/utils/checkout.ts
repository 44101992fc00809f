/*
 * Reads the checkout of the cart lines chosen on an earlier page and sums it up for the order.
 */
import { useLoad, type Ask } from '@/flows/load'
import { useQuery } from '@/flows/query'
import type { SupplierCheckout } from '@/store/records/purchase'
import { sumCents } from '@/utils/money'
import type { OrderTotals } from './order-totals'

/** The cart lines that the query names, by brand. */
export function useCheckout() {
  const { cartIds } = useQuery({ cartIds: [] as number[] })
  // Without ids nothing is asked, and an empty reply also gives an empty list, so callers can loop
  // over the result.
  const read = async (ask: Ask): Promise<SupplierCheckout[]> =>
    (cartIds.length && (await ask('getPurchaseCartGetOrderDetail', { ids: cartIds.join(',') }))) || []
  // `readTotals` asks the server again rather than summing what `checkout` has loaded.
  return { checkout: useLoad(read), readTotals: async (ask: Ask) => checkoutTotals(await read(ask)) }
}

export const checkoutLines = (group: SupplierCheckout) =>
  group.goods_list
    .flatMap(goods => goods.sku_list)
    .map(line => ({ ...line, photo_url: line.sku_photo_url, goods_number: line.sku_name }))

export function checkoutTotals(groups: readonly SupplierCheckout[]): OrderTotals {
  const products = groups.flatMap(group => group.goods_list)
  // `Number` keeps counts that arrive as text from being joined instead of added.
  return {
    pieces: products.reduce((sum, product) => sum + Number(product.total_piece_count), 0),
    cents: sumCents(products.map(product => product.total_price_sum)),
  }
}
