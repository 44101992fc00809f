import { unlessRefused, useLoad } from '@/flows/load'
import type { OrderLine } from '@/store/records/purchase'

/** Order lines at the prices that hold now: they may have changed since the goods were chosen. */
export function usePresentPrices<Line extends OrderLine>(chosen: () => readonly Line[]) {
  const prices = useLoad(async ask => {
    const products = []
    for (const id of new Set(chosen().map(line => line.goods_id)))
      // A product that is no longer offered keeps its price; the order says which one it is.
      products.push(await unlessRefused(ask('getSupplierProductDetail', { id })))
    const skus = products.flatMap(product => product?.sku_list ?? [])
    return new Map(skus.map(sku => [sku.id, sku.dealer_price]))
  })
  return {
    load: prices.load,
    lines: (): Line[] =>
      chosen().map(line => ({ ...line, dealer_price: prices.data?.get(line.id) ?? line.dealer_price })),
  }
}
