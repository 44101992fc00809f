/*
 * Supplies the collection pages with their records, 302 for the update and 301 for the detail.
 */
import type { Addresses } from '../addresses'

export default [
  '/sub-packages/collection/pages/collection/collection-related-contract?number=1',
  '/sub-packages/collection/pages/collection/collection-update?id=302',
  '/sub-packages/collection/pages/collection/collection-detail?id=301',
] satisfies Addresses
