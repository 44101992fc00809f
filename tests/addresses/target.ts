/*
 * Builds the target pages from short paths, `record` and `detail` in two variants each.
 */
import type { Addresses } from '../addresses'

export default [
  'record?type=1',
  'record?type=2',
  'detail?dataType=1',
  'detail?dataType=2&field=contract_money&objId=',
  'target-export?type=1',
].map(page => `/sub-packages/target/pages/target/${page}`) satisfies Addresses
