import type { Named } from './common'

/** A dealer of the brand. */
export interface DistributorRecord extends Named {
  third_id: string
  phone: string
  address: string
  contract_start_time: string
  contract_end_time: string
  /** The salesperson who looks after him. */
  sale_id: number
}

/** A store of a dealer; `status` is 1 enabled, 2 disabled. */
export interface DealerStoreRecord extends Named {
  store_name: string
  phone: string
  address: string
  status: number
  contacts: string
  dealer_id: number
  industry_id: number
  service_phone: string
  shop_facade_path: string
  latitude: number | string
  longitude: number | string
}

/** A change of a coin wallet; `audit_status` is 1 waiting, 2 passed, 3 refused. */
export interface DepositFlow {
  id: number
  amount: string
  type: number
  audit_status: number
}

/** The address that the brand agreed with a dealer; empty when there is none. */
export type PromiseAddress = Partial<{
  province_id: number
  city_id: number
  area_id: number
  address: string
}>
