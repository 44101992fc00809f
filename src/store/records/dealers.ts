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
  stores?: { name: string }[]
  /** What he has in the wallets for the purchase price and for the exclusive price. */
  pre_deposit: Money
  activity_pre_deposit: Money
  credit_line: Money
  used_credit_line: Money
}

/** What the form of a dealer saves, always as a whole. */
export interface DealerToSave {
  /** Empty for a new one. */
  id: number | ''
  name: string
  thirdId: string
  phone: string
  /** Province, city and district, joined by commas; 0 for a level that wasn't chosen. */
  regionIds: string
  address: string
  contractStartTime: string
  contractEndTime: string
  saleId: number | ''
}

/** A store of a dealer; `status` is 1 enabled, 2 disabled. */
export interface DealerStoreRecord extends Named, RegionIds {
  store_name: string
  region_name: string
  address: string
  industry?: Named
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

/** What the form of a store saves, always as a whole. Whatever is unknown is an empty text. */
export interface StoreToSave {
  id: number | ''
  /** The dealer, the company's name and its industry, which stay as they are once the store exists. */
  dealerId: number
  name: string
  industryId: number | ''
  /** The administrator's number and name. */
  phone: string
  contacts: string
  storeName: string
  regionIds: number[]
  address: string
  status: number
  servicePhone: string
  shopFacadePath: string
  latitude: number | ''
  longitude: number | ''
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
  balance?: Money
  /** 1 waits for the brand's finance staff, 2 passed, 3 refused. */
  audit_status: number
  reason: string
  created_at: string
  audit_time: string
  account_changes_time: string
  /** The account that a dealer paid into, and the vouchers of his transfer. */
  account: string
  certificate_paths_url?: string[]
  dealer?: { name: string }
}

/** An account of the brand that takes transfers. It goes back whole with a recharge, whatever else it holds. */
export interface ReceivingAccount {
  name: string
}

/** What is added (`type` 1) to a wallet or deducted from it (2). */
interface WalletChange {
  type: number
  /** As it was typed. */
  amount: string
}

/** The brand's change of a dealer's pre-deposit, or a transfer with its vouchers. */
export interface Recharge extends WalletChange {
  /** The dealer; of a transfer, the brand that has made it. */
  id?: number
  /** Where a store has paid to. */
  account?: ReceivingAccount
  flowType?: number
  certificatePaths?: string[]
}

/** The brand's change of a dealer's wallet, booked under a subject. */
export interface BookedChange extends WalletChange {
  id: number
  account: ''
  remarks: string
  flowType: number
  walletType: number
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
  users?: Named[]
}

/** All of the provinces get the same staff; a superior is never named. */
export interface RegionStaffToSave {
  regionIds: number[]
  userIds: number[]
  superiorId: ''
  superior: ''
}

/** The address that the brand agreed with a dealer; empty when there is none. */
export type PromiseAddress = Partial<RegionIds & { address: string }>

export interface AgreedAddressToSave {
  /** The store. */
  companyId: number
  provinceId: number
  cityId: number
  areaId: number
  address: string
}
