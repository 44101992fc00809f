import { unlessRefused, useLoad, type Ask } from '@/flows/load'
import type { OrderLine } from '@/store/records/purchase'
import { totalsOf } from './order-totals'

type Prices = Map<number, OrderLine['dealer_price']>

const withPrices = <Line extends OrderLine>(lines: readonly Line[], prices?: Prices): Line[] =>
  lines.map(line => ({ ...line, dealer_price: prices?.get(line.id) ?? line.dealer_price }))

/** Order lines at the prices that hold now: they may have changed since the goods were chosen. */
export function usePresentPrices<Line extends OrderLine>(chosen: () => readonly Line[]) {
  async function read(ask: Ask, lines = chosen()): Promise<Prices> {
    const products = []
    for (const id of new Set(lines.map(line => line.goods_id)))
      // A product that is no longer offered keeps its price; the order says which one it is.
      products.push(await unlessRefused(ask('getSupplierProductDetail', { id })))
    const skus = products.flatMap(product => product?.sku_list ?? [])
    return new Map(skus.map(sku => [sku.id, sku.dealer_price]))
  }
  const prices = useLoad(ask => read(ask))
  return {
    load: prices.load,
    lines: () => withPrices(chosen(), prices.data),
    async readTotals(ask: Ask) {
      const lines = chosen()
      return totalsOf(withPrices(lines, await read(ask, lines)))
    },
  }
}
