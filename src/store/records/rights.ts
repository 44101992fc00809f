/**
 * The actions that a role can grant in each module, in rising order: who may do one may do those before it. The
 * server numbers them by their place, so a new action goes to the end of its list.
 */
export const moduleActions = {
  clue: ['use', 'data', 'setting'],
  customer: ['use', 'data', 'setting'],
  contract: ['use', 'data'],
  money_back: ['use'],
  examine: ['use', 'data', 'setting'],
  target_manage: ['use', 'data', 'setting'],
  workon: ['use', 'data', 'setting'],
  cleanbuild: ['use', 'setting'],
  referral_officer: ['use', 'setting'],
  cooperative_partner: ['use', 'setting'],
  task_integral: ['use', 'data', 'setting'],
  product: ['use', 'data', 'setting'],
  purchase: ['use', 'view_with_price', 'setting'],
  supply_order: ['use', 'view_with_price'],
  dealer: ['use'],
  deposit_manage: ['use'],
  recharge: ['use'],
  coin_recharge: ['use'],
} as const

export type ModuleKey = keyof typeof moduleActions
export type ActionKey = (typeof moduleActions)[ModuleKey][number]

/** A module key, "_" and one of that module's action keys, such as "clue_setting". */
export type Right = { [Key in ModuleKey]: `${Key}_${(typeof moduleActions)[Key][number]}` }[ModuleKey]

/** A right to see the data of colleagues. */
export type DataRight = Extract<Right, `${string}_data`>
