/*
 * Lists the partner pages, with `partner-update` both without an id and for record 1.
 */
import type { Addresses } from '../addresses'

export default [
  '/sub-packages/partner/pages/partner/partner-detail?id=1',
  '/sub-packages/partner/pages/partner/partner-update',
  '/sub-packages/partner/pages/partner/partner-update?id=1',
  '/sub-packages/partner/pages/partner/partner-tag-detail?id=1',
] satisfies Addresses
