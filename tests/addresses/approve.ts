/*
 * Feeds the approval pages to the visits as one list, where plain strings are opened by the
 * brand's owner and two entries name another account in `as`.
 */
import type { Addresses } from '../addresses'

/**
 * Opened by itself and also first for the three visits with it as `over`, since those pages work
 * on what it has loaded; a changed id changes all four.
 */
const editor = '/sub-packages/approve/pages/approve-process?id=5'

export default [
  '/sub-packages/approve/pages/approve-contract?id=402&type=1',
  { address: '/sub-packages/approve/pages/submit-contract?id=405', as: '13800000005' },
  { address: '/sub-packages/approve/pages/reimbursement/new-reimbursement?id=71', as: '13800000005' },
  '/sub-packages/approve/pages/reimbursement/reimbursement-detail?id=72&approveId=401',
  '/sub-packages/approve/pages/template-details?id=3',
  editor,
  { address: '/sub-packages/approve/pages/approve-order', over: editor },
  { address: '/sub-packages/approve/pages/approver-set?index=1', over: editor },
  { address: '/sub-packages/approve/pages/cc-person-set?index=3', over: editor },
  '/sub-packages/approve/pages/conditional-flow?type=normal',
] satisfies Addresses
