import type { DistributorRecord } from '@/store/records/dealers'
import { filterMoneys, fromCents, toCents } from '@/utils/money'
import { DepositChangeType } from '@/utils/wallet-codes'

/** A dealer's money with the brand, in cents. */
export function fundsOf(dealer: Partial<DistributorRecord> = {}) {
  const creditLine = toCents(dealer.credit_line)
  const usedCredit = toCents(dealer.used_credit_line)
  const deposit = toCents(dealer.pre_deposit)
  const freeCredit = creditLine - usedCredit
  return { creditLine, usedCredit, freeCredit, deposit, total: deposit + freeCredit }
}
export type Funds = ReturnType<typeof fundsOf>

export const centsText = (cents: number): string => filterMoneys(fromCents(cents))

/** A change of the credit line or the pre-deposit, with the amount as it was typed. */
export interface FundChange {
  type: typeof DepositChangeType.addition | typeof DepositChangeType.deduction
  amount: string
}

export const isAddition = ({ type }: FundChange): boolean => type === DepositChangeType.addition

const signedCents = (change: FundChange) => (isAddition(change) ? 1 : -1) * toCents(change.amount)

export const creditLineAfter = (funds: Funds, change: FundChange): number =>
  funds.creditLine + signedCents(change)

/** An addition pays back the used credit first; below 0 stands what is still owed then. */
export const depositAfter = (funds: Funds, change: FundChange): number =>
  funds.deposit + signedCents(change) - (isAddition(change) ? Math.max(0, funds.usedCredit) : 0)
