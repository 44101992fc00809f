import type { RegionIds } from '../../src/store/records/common'
import type { Database } from '../frame/database'
import { sorted } from '../frame/pages'
import { stamp } from '../frame/time'
import type { Acting } from './acting'
import { keeperOf, storesOf, type Dealer } from './dealers'
import { agreedAddressOf, deliveryAddresses } from './delivery-addresses'
import { dissolve, LinkAudit, links, linksOf, LinkType, type Link } from './links'
import { companies, foundCompany, memberOf, people, type Company } from './organisation'
import { NO } from './products'
import { supplies } from './trade'

/** The name by which a dealer's other stores know their owner. */
function ownerName(db: Database, user_id: number, dealer: Dealer): string {
  const known = storesOf(db, dealer)
    .map(({ id }) => memberOf(db, id, user_id))
    .find(Boolean)
  return known?.name ?? `用户${dealer.phone.slice(-4)}`
}

/** A brand keeps one region for a store: that of the company is that of its shop. */
export const shopRegion = ({ province_id, city_id, area_id }: RegionIds) => ({
  shop_province_id: province_id,
  shop_city_id: city_id,
  shop_area_id: area_id,
})

/** Founds a store as a company of its own. Whoever holds the dealer's phone owns it, and signs in by text message. */
export function openStore(
  { db, now }: Acting,
  dealer: Dealer,
  profile: Pick<Company, 'name'> & RegionIds & Partial<Company>,
): Company {
  const { phone } = dealer
  const { id: user_id } =
    people(db).find({ phone }) ?? people(db).insert({ phone, password: '', company_id: 0 })
  const store = {
    ...profile,
    ...shopRegion(profile),
    dealer_brand_rel_id: dealer.id,
    user_id,
    created_at: stamp(now),
  }
  return foundCompany(db, store, { name: ownerName(db, user_id, dealer) })
}

/** A store that dissolves its last link to its brand keeps its place and its addresses itself from then on. */
export function leaveBrand(db: Database, store: Company, { company_id, authorize_company_id }: Link): void {
  const brand_id = keeperOf(db, store)?.company_id ?? 0
  if (![company_id, authorize_company_id].includes(brand_id) || supplies(db, brand_id, store)) return
  companies(db).update(store.id, { has_left_brand: true })
  const agreed = agreedAddressOf(db, store.id)
  if (agreed) deliveryAddresses(db).update(agreed.id, { is_promise: NO })
}

/** A store is enabled while it is linked to its brand: only then it sees the brand's goods and gets its leads. */
export function setStoreEnabled(acting: Acting, dealer: Dealer, store: Company, enabled: boolean): void {
  const { db, now, user } = acting
  const shared = linksOf(db, dealer.company_id, store.id)
  const inForce = shared.filter(link => link.in_force)
  if (!enabled) for (const link of inForce) dissolve(acting, link)
  if (!enabled || inForce.length) return

  const [former] = sorted(shared, link => link.updated_at)
  const time = stamp(now)
  const renewed = { in_force: true, approver_user_id: user.id, updated_at: time, authorize_time: time }
  if (former) links(db).update(former.id, renewed)
  else
    links(db).insert({
      ...renewed,
      company_id: dealer.company_id,
      authorize_company_id: store.id,
      type: LinkType.dealer,
      audit_status: LinkAudit.passed,
      user_id: store.user_id,
      reason: '',
      created_at: time,
    })
}
