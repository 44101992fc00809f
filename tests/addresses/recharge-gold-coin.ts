/*
 * Supplies the recharge pages, both opened by the store's owner instead of the default account.
 */
import { storeOwner } from '../../server/testing'
import type { Addresses } from '../addresses'

export default [
  { address: '/sub-packages/recharge-gold-coin/pages/recharge', as: storeOwner },
  { address: '/sub-packages/recharge-gold-coin/pages/recharge-details?id=501', as: storeOwner },
] satisfies Addresses
