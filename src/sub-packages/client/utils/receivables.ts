import type { ContractRecord } from '@/store/records/contracts'
import { isInForce } from '@/utils/contract-codes'
import { toCents } from '@/utils/money'

type Balance = Pick<ContractRecord, 'status' | 'unreceivables'>

export const isPaidUp = ({ unreceivables }: Balance): boolean => toCents(unreceivables) === 0

/** The first contract that is in force and not paid up. A terminated one takes no more money, whatever is left. */
export const firstToCollect = <C extends Balance>(contracts: readonly C[]): C | undefined =>
  contracts.find(contract => isInForce(contract) && !isPaidUp(contract))

/** How much of a contract has been collected, in per cent rounded to two decimals. */
export function roundedShare({ money, receivables }: Pick<ContractRecord, 'money' | 'receivables'>): number {
  const whole = toCents(money)
  return whole ? Math.round((toCents(receivables) * 10_000) / whole) / 100 : 0
}
