import {
  DepositAuditStatus,
  DepositChangeType,
  RECHARGE_SUBJECT,
  walletNames,
  WalletType,
} from '../../src/utils/wallet-codes'
import { refuse } from '../frame/api'
import type { Database } from '../frame/database'
import { stamp } from '../frame/time'
import type { Acting } from './acting'
import { sum } from './amounts'
import { insertNumbered } from './numbers'
import {
  bookedFlows,
  creditChanges,
  flows,
  fundsOf,
  signedCents,
  type Flow,
  type Holder,
} from './wallet-flows'

// Everything that moves a dealer's money. Credit passes through the purchase-price wallet, as a flow in when it is
// drawn and a flow out when it is paid back, so the dealer's statement adds up line by line.
//
//   a bank transfer:  waiting ─ pass ──► passed, booked into the wallet that the brand chose
//                             └ refuse ► refused
//   all other flows are booked at once

const { addition, orderPayment, orderRefund, creditDrawn, creditRepaid } = DepositChangeType

type Entry = Pick<Flow, 'type' | 'cents'> & Partial<Flow>
type Booking = Entry & { wallet_type: WalletType }

const insertFlow = ({ db, now, user }: Acting, dealer: Holder, entry: Entry): Flow =>
  insertNumbered(flows(db), 'LS', {
    company_id: dealer.company_id,
    dealer_id: dealer.id,
    wallet_type: 0,
    flow_type: 0,
    order_id: 0,
    audit_status: DepositAuditStatus.waiting,
    reason: '',
    remarks: '',
    account: '',
    certificate_paths: [],
    user_id: user.id,
    applicant_company_id: 0,
    auditor_id: 0,
    created_at: stamp(now),
    audit_time: '',
    ...entry,
  })

const decided = ({ now, user }: Acting, audit_status: number) => ({
  audit_status,
  auditor_id: user.id,
  audit_time: stamp(now),
})

/** Writes one flow, which never overdraws its wallet. An amount of 0 leaves no flow. */
export function book(acting: Acting, dealer: Holder, booking: Booking): void {
  if (!booking.cents) return
  const { purchase, exclusive } = fundsOf(acting.db, dealer)
  const balance = booking.wallet_type === WalletType.purchase ? purchase : exclusive
  if (balance + signedCents(booking) < 0) throw refuse(`${walletNames[booking.wallet_type]}余额不足`)
  insertFlow(acting, dealer, { ...booking, ...decided(acting, DepositAuditStatus.passed) })
}

/** When money has come into the purchase-price wallet, all that it holds pays back used credit first. */
function repayCredit(acting: Acting, dealer: Holder, { wallet_type, ...arrived }: Booking): void {
  if (wallet_type !== WalletType.purchase || signedCents(arrived) <= 0) return
  const { purchase, usedCredit } = fundsOf(acting.db, dealer)
  book(acting, dealer, { type: creditRepaid, wallet_type, cents: Math.min(purchase, usedCredit) })
}

/** An addition or a deduction that takes effect at once. */
export function changeWallet(acting: Acting, dealer: Holder, booking: Booking): void {
  book(acting, dealer, booking)
  repayCredit(acting, dealer, booking)
}

export function changeCreditLine(
  { db, now, user }: Acting,
  dealer: Holder,
  cents: number,
  voucher_paths: string[],
): void {
  if (fundsOf(db, dealer).creditLine + cents < 0) throw refuse('须少于或等于信用额度')
  const change = { cents, voucher_paths, user_id: user.id, created_at: stamp(now) }
  creditChanges(db).insert({ company_id: dealer.company_id, dealer_id: dealer.id, ...change })
}

type Transfer = Pick<Flow, 'cents' | 'account' | 'certificate_paths' | 'applicant_company_id'> & {
  id?: number
}

export const fileRecharge = (acting: Acting, dealer: Holder, transfer: Transfer): Flow =>
  insertFlow(acting, dealer, { ...transfer, type: addition, flow_type: RECHARGE_SUBJECT })

function checkWaiting({ audit_status }: Flow): void {
  if (audit_status !== DepositAuditStatus.waiting) throw refuse('该充值申请已审核')
}

export function passRecharge(acting: Acting, flow: Flow, wallet_type: WalletType): void {
  checkWaiting(flow)
  flows(acting.db).update(flow.id, { wallet_type, ...decided(acting, DepositAuditStatus.passed) })
  repayCredit(acting, { id: flow.dealer_id, company_id: flow.company_id }, { ...flow, wallet_type })
}

export function refuseRecharge(acting: Acting, flow: Flow, reason: string): void {
  checkWaiting(flow)
  flows(acting.db).update(flow.id, { reason, ...decided(acting, DepositAuditStatus.refused) })
}

/** What an order takes from each wallet, in cents. */
interface Charge {
  purchase: number
  exclusive: number
}

/** Whether the dealer can pay; the free credit helps out the purchase-price wallet only. */
export function covers(db: Database, dealer: Holder, charge: Charge): boolean {
  const { purchase, exclusive, freeCredit } = fundsOf(db, dealer)
  return charge.exclusive <= exclusive && charge.purchase <= purchase + freeCredit
}

/** Charges both wallets for an order, or refuses the call. */
export function payOrder(acting: Acting, dealer: Holder, order_id: number, charge: Charge): void {
  const funds = fundsOf(acting.db, dealer)
  const lacking = Math.max(0, charge.purchase - funds.purchase)
  if (lacking > funds.freeCredit) throw refuse('采购价钱包余额和信用额度不足')
  const payment = { type: orderPayment, order_id }
  book(acting, dealer, { ...payment, wallet_type: WalletType.exclusive, cents: charge.exclusive })
  book(acting, dealer, { type: creditDrawn, order_id, wallet_type: WalletType.purchase, cents: lacking })
  book(acting, dealer, { ...payment, wallet_type: WalletType.purchase, cents: charge.purchase })
}

/** Gives each wallet back what it paid for an order; nothing for one that is unpaid or was refunded before. */
export function refundOrder(acting: Acting, dealer: Holder, order_id: number): void {
  const ofOrder = bookedFlows(acting.db, dealer).filter(
    flow => flow.order_id === order_id && flow.type !== creditDrawn,
  )
  for (const wallet_type of Object.values(WalletType)) {
    const cents = -sum(ofOrder.filter(flow => flow.wallet_type === wallet_type).map(signedCents))
    changeWallet(acting, dealer, { type: orderRefund, order_id, wallet_type, cents })
  }
}
