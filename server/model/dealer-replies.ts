/*
 * Builds the replies for a brand's dealers, their stores and the flows of their wallets. Amounts
 * are held in cents and pass through fromCents on their way out. Two things are worked out at
 * reply time instead of being read from a field: whether a dealer or store is enabled, which
 * follows from supplies, and the balance after a flow, which is summed from the booked flows of
 * its wallet.
 */
import type { DealerStoreRecord, DepositFlow, DistributorRecord } from '../../src/store/records/dealers'
import { DealerStatus, StoreStatus } from '../../src/utils/dealer-codes'
import { fromCents } from '../../src/utils/money'
import { DepositAccountType, DepositAuditStatus } from '../../src/utils/wallet-codes'
import type { Call } from '../frame/api'
import { sorted } from '../frame/pages'
import { sum } from './amounts'
import { dealers, storeName, storesOf, type Dealer } from './dealers'
import { industryName } from './industries'
import { linkedCompany, memberOf, personName, type Company } from './organisation'
import { supplies } from './trade'
import { bookedFlows, flowName, fundsOf, isIncoming, signedCents, type Flow } from './wallet-flows'

export function dealerRecord({ db, link, may }: Call, dealer: Dealer): DistributorRecord {
  // The four fields named here are kept out of the spread; the rest of the dealer goes to the app
  // as it is. A field added to Dealer is therefore sent too, unless it is taken out here.
  const { company_id, linked_company_id, sale_id, user_id, ...shown } = dealer
  const sale = memberOf(db, company_id, sale_id)
  const funds = fundsOf(db, dealer)
  // Without the right to deposits the amounts are empty strings rather than zeros, so a withheld
  // balance can't be mistaken for an empty wallet.
  const balance = (cents: number) => (may('deposit_manage_use') ? fromCents(cents) : '')
  // A dealer whom the brand added has linked_company_id 0 and so counts as enabled without a look
  // at links. A linked one is enabled only while the brand supplies his company.
  const isEnabled = !linked_company_id || supplies(db, company_id, { id: linked_company_id })
  return {
    ...shown,
    sale: sale && { id: sale_id, name: sale.name, picture: sale.picture, picture_url: link(sale.picture) },
    user_name: personName(db, company_id, user_id),
    status: isEnabled ? DealerStatus.enabled : DealerStatus.disabled,
    status_name: isEnabled ? '已启用' : '已停用',
    stores: storesOf(db, dealer).map(store => ({ name: storeName(store) })),
    pre_deposit: balance(funds.purchase),
    activity_pre_deposit: balance(funds.exclusive),
    credit_line: balance(funds.creditLine),
    used_credit_line: balance(funds.usedCredit),
  }
}

/**
 * The dealer is taken as given, and the store's status is judged against his brand, so the caller
 * must pass the one to whom the store belongs.
 */
export function storeRecord({ db, link }: Call, dealer: Dealer, store: Company): DealerStoreRecord {
  const { id, name, province_id, city_id, area_id, address, industry_id } = store
  const { service_phone, latitude, longitude, shop_facade_path } = store
  const { region_name, user } = linkedCompany(db, id, link)
  return {
    ...{ id, name, province_id, city_id, area_id, region_name, address, user },
    ...{ service_phone, latitude, longitude, shop_facade_path },
    shop_facade_url: link(shop_facade_path),
    store_name: storeName(store),
    industry: { id: industry_id, name: industryName(industry_id) ?? '' },
    status: supplies(db, dealer.company_id, store) ? StoreStatus.enabled : StoreStatus.disabled,
    dealer: dealer.name,
    dealer_brand_rel_id: dealer.id,
  }
}

/** When a flow took its place in the statement: a transfer is booked later than it was filed. */
export const statementTime = (flow: Flow): string => flow.audit_time || flow.created_at

/**
 * Sums the wallet's booked flows from the oldest up to and including this one. With signed amounts
 * of 10000, -3000 and 500, the second flow has index 1, slice(0, 2) keeps two, and the balance is
 * 7000 cents. A flow that isn't booked gives index -1 and an empty slice, so the caller checks
 * first. Each call reads and sorts the flows anew, which adds up over a long page.
 */
function balanceAfter({ db }: Call, dealer: Dealer, { id, wallet_type }: Flow): number {
  const ofWallet = bookedFlows(db, dealer).filter(flow => flow.wallet_type === wallet_type)
  const statement = sorted(ofWallet, statementTime, 'asc')
  return sum(statement.slice(0, statement.findIndex(flow => flow.id === id) + 1).map(signedCents))
}

export function flowRecord(call: Call, flow: Flow): DepositFlow {
  const { id, type, wallet_type, audit_status, reason, account, created_at, audit_time } = flow
  const dealer = dealers(call.db).get(flow.dealer_id)!
  // Until a flow has passed, it has no place in the statement, so its balance and booking time
  // stay empty.
  const isBooked = audit_status === DepositAuditStatus.passed
  return {
    ...{ id, type, wallet_type, audit_status, reason, account, created_at, audit_time },
    flow_sn: flow.number,
    amount: fromCents(flow.cents),
    account_type: isIncoming(flow) ? DepositAccountType.in : DepositAccountType.out,
    type_name: flowName(flow),
    balance: isBooked ? fromCents(balanceAfter(call, dealer, flow)) : '',
    account_changes_time: isBooked ? audit_time : '',
    certificate_paths_url: flow.certificate_paths.map(call.link),
    dealer: { name: dealer.name },
  }
}
