/*
 * Lists the contract pages, with `contract-update` once for customer 101 and once to edit contract
 * 202.
 */
import type { Addresses } from '../addresses'

/**
 * `person-contract` takes a whole object as JSON, encoded so that it arrives as one query value.
 */
export default [
  '/sub-packages/contract/pages/contract/contract-related?number=1',
  `/sub-packages/contract/pages/contract/person-contract?client=${encodeURIComponent('{"name":"周甲","mobile":"13700000101"}')}`,
  '/sub-packages/contract/pages/contract/contract-update?customer_id=101&is_customer=1',
  '/sub-packages/contract/pages/contract/contract-update?id=202&type=edit',
  '/sub-packages/contract/pages/contract/contract-detail?id=206',
  '/sub-packages/contract/pages/contract/submit-audit?flowId=3&approveId=201&type=contract',
] satisfies Addresses
