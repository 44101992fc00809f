import type { Addresses } from '../addresses'

export default [
  '/sub-packages/contract/pages/contract/contract-related?number=1',
  `/sub-packages/contract/pages/contract/person-contract?client=${encodeURIComponent('{"name":"周甲","mobile":"13700000101"}')}`,
] satisfies Addresses
