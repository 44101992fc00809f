/*
 * Links feature keys to the first pages of their areas, lists the released keys, and trims the
 * permission tree to what a company can use. Each key in `online` has a path in `routeMap`;
 * `common` has a path but isn't in `online`. The trimming goes by category name and module id, not
 * by these keys.
 */
import type { CompanyRecord, PermissionNode } from '@/store/records/account'

/** Feature key → first page of its area. */
export const routeMap: Record<string, string> = {
  cleanbuild: '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-list',
  clue: '/sub-packages/clues/pages/clues/clues',
  customer: '/sub-packages/client/pages/client/client-list',
  contract: '/sub-packages/contract/pages/contract/my-contract',
  money_back: '/sub-packages/collection/pages/collection/collection-list',
  examine: '/sub-packages/approve/pages/new-approve',
  target_manage: '/sub-packages/target/pages/target/my-target',
  workon: '/sub-packages/sign/pages/clock-in',
  product: '/sub-packages/product/pages/product/my-product',
  purchase: '/sub-packages/purchase/pages/my-purchase/my-purchase',
  task_integral: '/sub-packages/get-task/pages/all-functions',
  referral_officer: '/sub-packages/referrer/pages/referrer/referrer-list',
  cooperative_partner: '/sub-packages/partner/pages/partner/partner-list',
  dealer: '/sub-packages/supply-chain/pages/index',
  common: '/sub-packages/workbench/pages/workbench/workbench-all',
  supply_order: '/sub-packages/purchase/pages/purchase-order-center/supply-order',
  recharge: '/sub-packages/recharge-gold-coin/pages/gold-coin',
  deposit_manage: '/sub-packages/gold-coin-manage/pages/gold-coin-manage',
}

/** The features that are released for production. */
export const online = [
  'cleanbuild',
  'clue',
  'customer',
  'contract',
  'money_back',
  'examine',
  'target_manage',
  'task_integral',
  'workon',
  'referral_officer',
  'cooperative_partner',
  'dealer',
  'product',
  'purchase',
  'supply_order',
  'recharge',
  'deposit_manage',
]

/** The tree without what a company has no use for: module 49 under "更多" is for dealers bound to a brand. */
export function featuresOf(company: Partial<CompanyRecord>, tree: PermissionNode[]): PermissionNode[] {
  // All three are needed: an owner, type 2 and a brand. An empty record fails here, so a company
  // that hasn't been loaded yet gets the trimmed tree.
  if (company.user_id && Number(company.type) === 2 && company.dealer_brand_rel_id) return tree
  // Builds a new category instead of changing the given one, since the caller keeps using the
  // tree. With modules 49 and 50 under "更多", only 50 remains.
  return tree.map(category =>
    category.name === '更多'
      ? { ...category, children: category.children?.filter(module => module.id !== 49) }
      : category,
  )
}
