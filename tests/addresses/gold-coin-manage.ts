/*
 * Lists the wallet pages, two of which get the dealer himself in `item` instead of an id.
 */
import type { Addresses } from '../addresses'

/**
 * Strings keep the two decimals, which JSON would drop from numbers.
 */
const dealer = encodeURIComponent(
  JSON.stringify({ id: 5, name: '示范经销商', pre_deposit: '5000.00', activity_pre_deposit: '1000.00' }),
)

export default [
  '/sub-packages/gold-coin-manage/pages/examine?id=501&title=1',
  `/sub-packages/gold-coin-manage/pages/wallet-todo?item=${dealer}&type=add`,
  `/sub-packages/gold-coin-manage/pages/gold-detailed?item=${dealer}`,
] satisfies Addresses
