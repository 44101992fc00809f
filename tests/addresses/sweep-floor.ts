/*
 * Lists the floor-sweeping pages, whose folder is `page`, not `pages` as elsewhere.
 */
import type { Addresses } from '../addresses'

export default [
  '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-detail?id=1&type=detail',
  '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-new',
  '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-new?id=1&actionType=edit',
] satisfies Addresses
