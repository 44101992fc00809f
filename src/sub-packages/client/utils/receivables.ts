import type { ContractRecord } from '@/store/records/contracts'
import { toCents } from '@/utils/money'
import { navigate } from '@/utils/navigation'

type Balance = Pick<ContractRecord, 'status' | 'unreceivables'>

export const isPaidUp = ({ unreceivables }: Balance): boolean => toCents(unreceivables) === 0

/** The first contract that is in force and not paid up. A terminated one takes no more money, whatever is left. */
export const firstToCollect = <C extends Balance>(contracts: readonly C[]): C | undefined =>
  contracts.find(contract => contract.status >= 5 && contract.status <= 7 && !isPaidUp(contract))

/** How much of a contract has been collected, in per cent with two decimals. */
export function collectedShare({
  money,
  receivables,
}: Pick<ContractRecord, 'money' | 'receivables'>): number {
  const whole = toCents(money)
  return whole ? Math.round((toCents(receivables) * 10_000) / whole) / 100 : 0
}

export const openCollectionForm = ({ id, title, money, unreceivables, number }: ContractRecord): void =>
  navigate({
    url: '/sub-packages/collection/pages/collection/collection-update',
    data: {
      contract_id: id,
      contract_title: title,
      contract_money: money,
      contract_unreceivables: unreceivables,
      contract_number: number,
    },
  })
