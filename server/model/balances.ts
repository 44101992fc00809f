import { CollectionStatus } from '../../src/utils/contract-codes'
import { refuse } from '../frame/api'
import type { Database } from '../frame/database'
import { inYuan, sum } from './amounts'
import { collections, type Payment } from './collections'
import { contracts, isConcluded, isInForce, isTerminated, type Contract } from './contracts'
import { groupedBy } from './lists'

// What has been paid and what is owed is counted here and nowhere else. Amounts are in cents.

/** The amount is what was collected, what was waived and what is owed. */
export interface Balance {
  money: number
  /** Less what was paid back. */
  collected: number
  waived: number
  owed: number
  /** The part of what is owed for which collections wait in approval. */
  pending: number
}

/** A company's contracts and collections, read once for a whole reply. */
export interface Ledger {
  contractsOf: (customer_id: number) => Contract[]
  collectionsOf: (contract: Contract) => Payment[]
  ofContract: (contract: Contract) => Balance
  ofContracts: (some: Contract[]) => Balance
  /** Drafts and contracts that were not approved don't count. */
  ofCustomer: (customer_id: number) => Balance
  /** Whether the customer has a contract in force. */
  hasDeal: (customer_id: number) => boolean
}

function balanceOf(contract: Contract, payments: Payment[]): Balance {
  const inStatus = (wanted: number) => sum(payments.map(one => (one.status === wanted ? one.money : 0)))
  const { money, refund_money, reduction_money } = contract
  const collected = inStatus(CollectionStatus.passed) - refund_money
  // The end of a contract waives the rest.
  const waived = isTerminated(contract) ? money - collected : reduction_money
  return {
    money,
    collected,
    waived,
    owed: money - waived - collected,
    pending: inStatus(CollectionStatus.inApproval),
  }
}

export function ledgerOf(db: Database, company_id: number): Ledger {
  const all = contracts(db).list({ company_id })
  const contractsOf = groupedBy(all, ({ customer_id }) => customer_id)
  const byContract = groupedBy(collections(db).list({ company_id }), ({ contract_id }) => contract_id)

  const collectionsOf = ({ id }: Contract) => byContract(id)
  const ofContract = (contract: Contract) => balanceOf(contract, collectionsOf(contract))
  const ofContracts = (some: Contract[]): Balance => {
    const balances = some.map(ofContract)
    const total = (field: keyof Balance) => sum(balances.map(balance => balance[field]))
    return {
      money: total('money'),
      collected: total('collected'),
      waived: total('waived'),
      owed: total('owed'),
      pending: total('pending'),
    }
  }
  const ofCustomer = (customer_id: number) => ofContracts(contractsOf(customer_id).filter(isConcluded))
  const hasDeal = (customer_id: number) => contractsOf(customer_id).some(isInForce)
  return { contractsOf, collectionsOf, ofContract, ofContracts, ofCustomer, hasDeal }
}

/** The balance of one contract; a collection that is about to be replaced is left out. */
export const contractBalance = (db: Database, contract: Contract, replaced_id = 0): Balance =>
  balanceOf(
    contract,
    collections(db).list(
      { company_id: contract.company_id, contract_id: contract.id },
      ({ id }) => id !== replaced_id,
    ),
  )

/** Refuses to collect or waive more than is owed. What waits in approval is set aside, or it could be paid twice. */
export function checkCovered({ owed, pending }: Balance, cents: number, what: string): void {
  if (cents > owed) throw refuse(`${what}不能超过应收款 ${inYuan(owed)}`)
  if (cents > owed - pending)
    throw refuse(`还有 ${inYuan(pending)}回款在审批中，${what}不能超过 ${inYuan(owed - pending)}`)
}
