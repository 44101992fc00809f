import type { Addresses } from '../addresses'

export default [
  '/sub-packages/client/pages/client/client-detail?id=101&type=2',
  '/sub-packages/client/pages/client/client-dynamic?customer_id=101',
  '/sub-packages/client/pages/client/operation-log?customer_id=101',
  '/sub-packages/client/pages/client/add-collaborator?id=101',
  '/sub-packages/client/pages/client/client-contract?customer_id=101&type=2',
  '/sub-packages/client/pages/client/client-gather?customer_id=101&name=周甲',
  '/sub-packages/client/pages/client/reimbursement-list?customer_id=101',
  '/sub-packages/client/pages/client/client-follow?customer_id=101',
  '/sub-packages/client/pages/client/add-follow?customer_id=101',
] satisfies Addresses
