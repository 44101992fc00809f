/*
 * Checks how the pieces of a line are shared between the two prices, what each wallet is charged
 * for them, and which price a business pass sends along.
 */
import { expect, test } from 'vitest'
import { linePayments, priceShares, walletCharges } from './order-review'

const line = (goods_count: number, exclusive_goods_count: number, dealer_price = '100.00') => ({
  goods_count,
  exclusive_goods_count,
  old_dealer_price: '80.00',
  dealer_price,
})

// With 5 pieces, 2 of them exclusive, the wallets give 2 × 80 = 160 and 3 × 100 = 300. A share
// without pieces is not named, yet its wallet is still listed with 0.
test.each([
  [line(5, 2), ['专享价 2', '采购价 3'], 160, 300],
  [line(5, 5), ['专享价 5'], 400, 0],
  [line(11, 0, '19.90'), ['采购价 11'], 0, 218.9],
])('a line is split between the wallets: %j', (sku, shares, exclusiveWallet, purchasePriceWallet) => {
  expect(priceShares(sku).map(({ name, count }) => `${name} ${count}`)).toEqual(shares)
  expect(walletCharges([sku])).toEqual({ exclusiveWallet, purchasePriceWallet })
})

// The text '0.00' is truthy, so only its numeric value shows that no price is fixed yet.
test('a business pass keeps a price that was fixed before', () => {
  const lines = [
    { id: 1, payment: '0.00', dealer_price: '12.50' },
    { id: 2, payment: '9.00', dealer_price: '12.50' },
  ]
  expect(linePayments(lines).map(({ payment }) => payment)).toEqual([12.5, 9])
})
