import type { RegionIds } from '../../src/store/records/common'
import { own, refuse, type Call } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { stamp } from '../frame/time'
import type { Acting } from './acting'
import type { Link } from './links'
import { companies, isBrand, people, staffOf, type Company, type Member } from './organisation'
import { regionField } from './region-choice'
import { tradeOf } from './trade'

/**
 * Somebody who buys from a brand and has wallets there: whom the brand added, or a company that it is linked to. His
 * stores are the companies whose `dealer_brand_rel_id` names him, those of the brand that made them or else of the first
 * that they were linked to. Whether a company may buy at present is told by its links: see `trade.ts`.
 */
export interface Dealer extends Row, RegionIds {
  /** The brand. */
  company_id: number
  /** The company that is linked to the brand; 0 for a dealer whom the brand added. */
  linked_company_id: number
  name: string
  third_id: string
  /** Whoever holds this number owns the stores that are opened for the dealer. */
  phone: string
  address: string
  contract_start_time: string
  contract_end_time: string
  /** The brand's salesperson, or 0. */
  sale_id: number
  /** Who added him, or passed his application. */
  user_id: number
  created_at: string
}

/** The brand's staff who look after the dealers of a province. */
interface ProvinceRule extends Row {
  company_id: number
  province_id: number
  user_ids: number[]
}

export const dealers = (db: Database): Table<Dealer> => db.table('dealer')
export const provinceRules = (db: Database): Table<ProvinceRule> => db.table('dealer_province_rule')

export const ownDealer = ({ db, company }: Call, id: number | undefined): Dealer =>
  own(dealers(db), id, company, '经销商不存在')

/** Where a dealer or a store is: the province must be known. */
export const dealerRegion = regionField.map(region => {
  if (!region.province_id) throw refuse('请选择所在区域')
  return region
})

/** The dealers from whose wallets a company pays, one for each brand that supplies it or once did. */
export function dealersFor(db: Database, buyer_id: number): Dealer[] {
  const parent = dealers(db).get(companies(db).get(buyer_id)?.dealer_brand_rel_id)
  const linked = dealers(db).list({ linked_company_id: buyer_id }, ({ id }) => id !== parent?.id)
  return [...(parent ? [parent] : []), ...linked]
}

/**
 * The dealer whose store a company is, until it dissolves the link itself. His brand keeps its place, and the address that
 * the two have agreed.
 */
export const keeperOf = (db: Database, store: Company | undefined): Dealer | undefined =>
  store?.has_left_brand ? undefined : dealers(db).get(store?.dealer_brand_rel_id)

const findDealer = (db: Database, brand_id: number, buyer_id: number): Dealer | undefined =>
  dealersFor(db, buyer_id).find(({ company_id }) => company_id === brand_id)

/** The dealer from whose wallets a company pays this brand; else the call is refused. */
export function dealerAt(db: Database, brand_id: number, buyer_id: number): Dealer {
  const dealer = findDealer(db, brand_id, buyer_id)
  if (!dealer) throw refuse('对方企业未授权，或授权已解除')
  return dealer
}

export const storesOf = (db: Database, dealer: Row): Company[] =>
  companies(db).list({ dealer_brand_rel_id: dealer.id, closed: false }, store => !store.has_left_brand)

export const storeName = ({ shop_name, name }: Company): string => shop_name || name

/**
 * Makes who buys by a passed link a dealer of the brand; one that was linked before finds its wallets again. The store of
 * a dealer whom the brand has added becomes his.
 */
export function admitDealer({ db, now, user }: Acting, link: Link): void {
  const trade = tradeOf(db, link)
  if (!trade) return
  const { seller, buyer } = trade
  const { name, user_id, province_id, city_id, area_id, address } = buyer
  const { phone } = people(db).get(user_id)!
  const isFree = !isBrand(buyer) && !buyer.dealer_brand_rel_id
  const dealer =
    findDealer(db, seller.id, buyer.id) ??
    (isFree ? dealers(db).find({ company_id: seller.id, linked_company_id: 0, phone }) : undefined) ??
    dealers(db).insert({
      company_id: seller.id,
      linked_company_id: buyer.id,
      name,
      third_id: '',
      phone,
      province_id,
      city_id,
      area_id,
      address,
      contract_start_time: '',
      contract_end_time: '',
      sale_id: 0,
      user_id: user.id,
      created_at: stamp(now),
    })
  if (!isBrand(buyer) && [0, dealer.id].includes(buyer.dealer_brand_rel_id))
    companies(db).update(buyer.id, { dealer_brand_rel_id: dealer.id, has_left_brand: false })
}

/** Those who look after a province's dealers and still work for the brand. */
export function provinceStaff(db: Database, company_id: number, province_id: number): Member[] {
  const user_ids = provinceRules(db).find({ company_id, province_id })?.user_ids ?? []
  const staff = user_ids.length ? staffOf(db, company_id) : []
  return user_ids.flatMap(id => staff.filter(({ user_id }) => user_id === id))
}
