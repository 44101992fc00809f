import type { PurchaseOrderSku } from '@/store/records/purchase'
import { toCents } from '@/utils/money'

type PricedLine = Pick<
  PurchaseOrderSku,
  'goods_count' | 'exclusive_goods_count' | 'old_dealer_price' | 'dealer_price'
>

/** The pieces of a line at each of its two prices. */
const sharesOf = (line: PricedLine) => [
  { name: '专享价', price: line.old_dealer_price, count: line.exclusive_goods_count },
  { name: '采购价', price: line.dealer_price, count: line.goods_count - line.exclusive_goods_count },
]

export const priceShares = (line: PricedLine) => sharesOf(line).filter(share => share.count)

/** What the lines take from each of the buyer's wallets, in yuan. */
export function walletCharges(lines: PricedLine[]) {
  const shares = lines.flatMap(sharesOf)
  const chargeAt = (priceName: string) =>
    shares
      .filter(share => share.name === priceName)
      .reduce((cents, { price, count }) => cents + toCents(price) * count, 0) / 100
  return { exclusiveWallet: chargeAt('专享价'), purchasePriceWallet: chargeAt('采购价') }
}

/** The purchase price, until a business pass has fixed one. */
export const piecePrice = ({ payment, dealer_price }: Pick<PurchaseOrderSku, 'payment' | 'dealer_price'>) =>
  Number(payment) ? payment : dealer_price

/** The prices that a business pass fixes. */
export const linePayments = (lines: Pick<PurchaseOrderSku, 'id' | 'payment' | 'dealer_price'>[]) =>
  lines.map(line => ({ id: line.id, payment: Number(piecePrice(line)) }))
