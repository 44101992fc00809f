import type { Addresses } from '../addresses'

export default [
  '/sub-packages/approve/pages/approve-contract?id=402&type=1',
  { address: '/sub-packages/approve/pages/submit-contract?id=405', as: '13800000005' },
  { address: '/sub-packages/approve/pages/reimbursement/new-reimbursement?id=71', as: '13800000005' },
  '/sub-packages/approve/pages/reimbursement/reimbursement-detail?id=72&approveId=401',
] satisfies Addresses
