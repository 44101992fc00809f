import type { DepositFlow } from '@/store/records/dealers'
import { filterMoneys, groupDigits } from '@/utils/money'
import { DepositAccountType, DepositChangeType, walletNames, type WalletType } from '@/utils/wallet-codes'

/** Flows of this kind carry no time. */
const UNTIMED_TYPE = 5

export const isIncoming = (flow: Partial<DepositFlow>): boolean => flow.account_type === DepositAccountType.in

export const signOf = (flow: Partial<DepositFlow>): string => (isIncoming(flow) ? '+' : '-')

/** "+1,000.00"; empty for a flow without an amount. */
export const signedAmount = (flow: Partial<DepositFlow>): string =>
  (flow.amount ?? '') === '' ? '' : signOf(flow) + filterMoneys(flow.amount)

/** When a flow took effect, as the brand reads it. */
export function bookingTime({ type, audit_time, account_changes_time }: Partial<DepositFlow>): string {
  if (type === UNTIMED_TYPE) return '---'
  return (type === DepositChangeType.addition ? audit_time : account_changes_time) ?? ''
}

/** What the wallet held afterwards; empty for a recharge that has reached no wallet. */
export function walletBalance({ wallet_type, balance }: Partial<DepositFlow>): string {
  const wallet = walletNames[wallet_type as WalletType]
  return wallet ? `${wallet}余额:${groupDigits(balance ?? '')}` : ''
}
