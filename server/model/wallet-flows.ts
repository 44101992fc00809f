import {
  DepositAuditStatus,
  DepositChangeType,
  RECHARGE_SUBJECT,
  WalletType,
} from '../../src/utils/wallet-codes'
import type { Database, Row, Table } from '../frame/database'
import { sum } from './amounts'

// No balance is stored: wallets and credit are counted from these rows. `wallets.ts` writes them.

/** A change of one wallet, or a dealer's application for one. */
export interface Flow extends Row {
  /** The brand. */
  company_id: number
  dealer_id: number
  number: string
  type: DepositChangeType
  /** 0 for an application that wasn't passed. */
  wallet_type: WalletType | 0
  /** Above 0; the direction follows from `type`. */
  cents: number
  /** The bookkeeping subject, or 0. */
  flow_type: number
  /** The purchase order that was paid or refunded, or 0. */
  order_id: number
  audit_status: number
  /** Why the application was refused. */
  reason: string
  remarks: string
  /** The name of the account that the dealer paid into. */
  account: string
  certificate_paths: string[]
  /** Who applied or booked, and the company for which he applied. */
  user_id: number
  applicant_company_id: number
  auditor_id: number
  created_at: string
  /** When it was booked or refused. */
  audit_time: string
}

interface CreditChange extends Row {
  company_id: number
  dealer_id: number
  /** Below 0 where the line was lowered. */
  cents: number
  voucher_paths: string[]
  user_id: number
  created_at: string
}

/** A bank account of a brand that takes its dealers' transfers. */
export interface BankAccount extends Row {
  company_id: number
  name: string
}

export const flows = (db: Database): Table<Flow> =>
  db.table<Flow>('wallet_flow').indexed('company_id', 'dealer_id')
export const creditChanges = (db: Database): Table<CreditChange> => db.table('credit_change')
export const bankAccounts = (db: Database): Table<BankAccount> => db.table('bank_account')

const { addition, deduction, orderRefund, creditDrawn, creditRepaid } = DepositChangeType

/** What a change by hand can be booked under. */
export const subjects = [
  { id: 2, name: '赠送', type: addition },
  { id: 3, name: '扣罚', type: deduction },
  { id: 4, name: '销售返利', type: addition },
  { id: 5, name: '装修补贴', type: addition },
  { id: 6, name: '售后赔付', type: addition },
  { id: 7, name: '物料费用', type: deduction },
  { id: 8, name: '余额退回', type: deduction },
]

const kindNames: Record<DepositChangeType, string> = {
  [addition]: '预存款增加',
  [deduction]: '预存款扣减',
  [DepositChangeType.orderPayment]: '采购付款',
  [orderRefund]: '订单退款',
  [creditDrawn]: '使用信用额度',
  [creditRepaid]: '偿还信用',
}

export const flowName = ({ flow_type, type }: Flow): string =>
  flow_type === RECHARGE_SUBJECT
    ? '金币充值'
    : (subjects.find(({ id }) => id === flow_type)?.name ?? kindNames[type])

export const isIncoming = ({ type }: Pick<Flow, 'type'>): boolean =>
  type === addition || type === orderRefund || type === creditDrawn

export const signedCents = (flow: Pick<Flow, 'type' | 'cents'>): number =>
  isIncoming(flow) ? flow.cents : -flow.cents

/** Enough of a dealer to find his rows. */
export type Holder = Row & { company_id: number }

export const bookedFlows = (db: Database, { id, company_id }: Holder): Flow[] =>
  flows(db).list({ company_id, dealer_id: id, audit_status: DepositAuditStatus.passed })

/** A dealer's money with his brand, in cents. */
interface Funds {
  purchase: number
  exclusive: number
  creditLine: number
  usedCredit: number
  /** 0 also where the line was lowered below what is used. */
  freeCredit: number
}

export function fundsOf(db: Database, dealer: Holder): Funds {
  const booked = bookedFlows(db, dealer)
  const total = (test: (flow: Flow) => boolean) => sum(booked.filter(test).map(signedCents))
  const changes = creditChanges(db).list({ company_id: dealer.company_id, dealer_id: dealer.id })
  const creditLine = sum(changes.map(({ cents }) => cents))
  const usedCredit = total(({ type }) => type === creditDrawn || type === creditRepaid)
  return {
    purchase: total(({ wallet_type }) => wallet_type === WalletType.purchase),
    exclusive: total(({ wallet_type }) => wallet_type === WalletType.exclusive),
    creditLine,
    usedCredit,
    freeCredit: Math.max(0, creditLine - usedCredit),
  }
}
