/*
 * Lists the distributor and store pages, with `new-distributor` both empty and for record 5.
 */
import type { Addresses } from '../addresses'

/**
 * Distributor 5 is `id` for `store-list` but `distributorId` for `add-store`, each time with his
 * name.
 */
export default [
  '/sub-packages/supply-chain/pages/new-distributor',
  '/sub-packages/supply-chain/pages/new-distributor?id=5',
  '/sub-packages/supply-chain/pages/store-list?id=5&name=示范经销商',
  '/sub-packages/supply-chain/pages/store-details?id=20',
  '/sub-packages/supply-chain/pages/store-receiving-address?id=20',
  '/sub-packages/supply-chain/pages/add-store?distributorId=5&distributorName=示范经销商',
  '/sub-packages/supply-chain/pages/fund-management?id=6',
] satisfies Addresses
