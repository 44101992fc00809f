/*
 * Lists the customer pages with the query that each address needs to show a record or a choice,
 * all as plain strings and so all opened by the brand's owner.
 */
import type { Addresses } from '../addresses'

/**
 * Customer 101 goes by `id` on some pages and by `customer_id` on others, so a copied query may
 * need the other name. `client-message` stands twice, the second time with customer 102 and
 * `editShow=true`. Chinese text can stay unencoded because it holds no `&`, `=` or `#`.
 */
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
  '/sub-packages/client/pages/client/client-message?customer_id=101',
  '/sub-packages/client/pages/client/client-message?customer_id=102&editShow=true',
  '/sub-packages/client/pages/client/client-bingo?customer_id=101&name=周甲',
  '/sub-packages/client/pages/client/client-more?type=客户来源',
  '/sub-packages/client/pages/client/client-more?type=客户标签',
  '/sub-packages/client/pages/client/client-more?type=条件标签',
  '/sub-packages/client/pages/client/edit-tag?rightText=adds&id=11&name=高意向',
] satisfies Addresses
