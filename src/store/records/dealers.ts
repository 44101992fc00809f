import type { Money, Named, RegionIds } from './common'

/** A dealer of the brand; `status` is 2 while enabled. */
export interface DistributorRecord extends Named, RegionIds {
  /** His id in another system. */
  third_id: string
  phone: string
  address: string
  contract_start_time: string
  contract_end_time: string
  /** The salesperson who looks after him. */
  sale?: Named & { picture: string; picture_url: string }
  /** Who created him. */
  user_name: string
  created_at: string
  status: number
  status_name: string
  stores: { name: string }[]
  /** What he has in the wallets for the purchase price and for the exclusive price. */
  pre_deposit: Money
  activity_pre_deposit: Money
  credit_line: Money
  used_credit_line: Money
}

/** A store of a dealer; `status` is 1 enabled, 2 disabled. */
export interface DealerStoreRecord extends Named, RegionIds {
  store_name: string
  region_name: string
  address: string
  industry: Named
  status: number
  /** Its administrator. */
  user?: { name: string; phone: string }
  /** The dealer's name and id. */
  dealer: string
  dealer_brand_rel_id: number
  service_phone: string
  /** 0 while it isn't placed on the map. */
  latitude: number
  longitude: number
  shop_facade_path: string
  shop_facade_url: string
}

/** A change of a wallet. */
export interface DepositFlow {
  id: number
  flow_sn: string
  /** Always positive: `account_type` 1 goes into the wallet, 2 out of it. */
  amount: Money
  account_type: number
  /** 1 an addition, 2 a deduction; others are purchases and the like. */
  type: number
  type_name: string
  /** 1 for the purchase price, 2 for the exclusive price. */
  wallet_type: number
  /** What the wallet held afterwards. */
  balance: Money
  /** 1 waits for the brand's finance staff, 2 passed, 3 refused. */
  audit_status: number
  reason: string
  created_at: string
  audit_time: string
  account_changes_time: string
  /** The account that a dealer paid into, and the vouchers of his transfer. */
  account: string
  certificate_paths_url: string[]
  dealer: { name: string }
}

/** An account of the brand that takes transfers. It goes back whole with a recharge. */
export type ReceivingAccount = Named

/** What is added (`type` 1) to a wallet or deducted from it (2). */
export interface WalletChange {
  id?: number
  type: number
  /** As it was typed. */
  amount: string
  walletType?: number
  flowType?: number
}

/** A change of a dealer's credit line, with its vouchers. */
export interface CreditLineChange {
  id: number
  type: number
  num: string
  voucherPicture: string[]
}

/** What is decided about a dealer's transfer. */
export interface DepositDecision {
  id: number
  status: number
  walletType: number
  reason?: string
}

/** A province with the brand's staff who follow its dealers. */
export interface DealerRegionPolicy extends Named {
  users: Named[]
}

/** The address that the brand agreed with a dealer; empty when there is none. */
export type PromiseAddress = Partial<RegionIds & { address: string }>
