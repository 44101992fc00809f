import type { DistributorRecord } from '@/store/records/dealers'
import { isDecimal, sumMoney, toCents, type Amount } from '@/utils/money'
import { walletNames, WalletType } from '@/utils/wallet-codes'

/** What the wallet pages know of a dealer. It travels in their query. */
export type WalletHolder = Pick<DistributorRecord, 'id' | 'name' | 'pre_deposit' | 'activity_pre_deposit'>

/** In the order in which cards, filters and forms list them. */
export const wallets = [WalletType.exclusive, WalletType.purchase].map(id => ({ id, name: walletNames[id] }))

const balanceOf = (dealer: Partial<WalletHolder>, wallet: WalletType) =>
  wallet === WalletType.exclusive ? dealer.activity_pre_deposit : dealer.pre_deposit

const isKnown = (amount: Amount) => Number.isFinite(parseFloat(String(amount)))

/** Both balances and their sum; a missing balance is not taken for 0. */
export function walletList(dealer: Partial<WalletHolder>): { title: string; total?: string }[] {
  const balances = wallets.map(({ id }) => balanceOf(dealer, id))
  const sum = (amounts: Amount[]) => (amounts.every(isKnown) ? sumMoney(amounts) : undefined)
  return [
    ...wallets.map(({ name }, index) => ({ title: name, total: sum([balances[index]]) })),
    { title: '合计', total: sum(balances) },
  ]
}

/** How many steps smaller than usual an amount is written, so that three fit side by side. */
export const sizeStep = (total: Amount): number =>
  [1e6, 1e7, 1e8].filter(from => Number(total) >= from).length

export const isCoinAmount = (typed: string): boolean => isDecimal(typed) && Number(typed) > 0

export const exceedsBalance = (typed: string, dealer: WalletHolder, wallet: WalletType): boolean =>
  toCents(typed) > toCents(balanceOf(dealer, wallet))
