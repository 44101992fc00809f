import { ClueStatus, CONVERSION_STAGE } from '../../src/utils/clue-codes'
import { CollectionStatus, ContractStatus } from '../../src/utils/contract-codes'
import type { Call } from '../frame/api'
import type { Database } from '../frame/database'
import { ledgerOf } from './balances'
import { clueFollowUps, clues, type Clue } from './clues'
import { collections } from './collections'
import { contracts, isConcluded, isTerminated } from './contracts'
import { customerEvents, EventKind } from './customer-events'
import { customers } from './customers'
import type { Entry } from './entries'
import type { SystemTag } from './system-tags'

// What a company's records count as: for whom and on which day. Every statistic and every target is made of these.

/** Stands for the company where a lead was handed to it and waits in its pool. */
const NOBODY = 0

export const holderFields = ['follower_id', 'creator_id', 'origin_company_id'] as const

/** A lead counts for its follower; in the pool, for the colleague who entered it. */
export const clueHolder = (clue: Pick<Clue, (typeof holderFields)[number]>, company_id: number): number =>
  clue.follower_id || (clue.origin_company_id === company_id ? clue.creator_id : NOBODY)

/** Who sees the whole company's leads also sees those that are nobody's yet. */
export const withUnheldClues = ({ may }: Call, team: ReadonlySet<number>): ReadonlySet<number> =>
  may('clue_data') ? new Set([...team, NOBODY]) : team

const entryFields = [...holderFields, 'created_at'] as const

/** The leads, each on the day on which it was entered, with the fields that are asked for. */
export const enteredClues = <K extends keyof Clue = never>(
  db: Database,
  company_id: number,
  ...fields: K[]
) =>
  clues(db)
    .pick<K | (typeof entryFields)[number]>({ company_id }, ...entryFields, ...fields)
    .map(clue => ({ user_id: clueHolder(clue, company_id), at: clue.created_at, amount: 1, clue }))

export const stageFields = ['name', 'follower_id', 'status', 'status_at', 'stages'] as const
type StagedClue = Pick<Clue, (typeof stageFields)[number]>

/** A stage counts for who completed it. The last one is completed by converting the lead. */
export function reachedStage(leads: readonly StagedClue[], stage: Pick<SystemTag, 'id' | 'name'>) {
  const entries: (Entry & { name: string })[] = []
  for (const { name, follower_id, status, status_at, stages } of leads) {
    const reached =
      stage.name === CONVERSION_STAGE
        ? status === ClueStatus.converted && { user_id: follower_id, created_at: status_at }
        : stages.find(({ tag_id }) => tag_id === stage.id)
    if (reached) entries.push({ user_id: reached.user_id, at: reached.created_at, amount: 1, name })
  }
  return entries
}

export const clueContacts = (db: Database, company_id: number): Entry[] =>
  clueFollowUps(db)
    .pick({ company_id }, 'user_id', 'created_at')
    .map(({ user_id, created_at }) => ({ user_id, at: created_at, amount: 1 }))

/** A customer counts for his follower. */
export const wonCustomers = (db: Database, company_id: number) =>
  customers(db)
    .pick({ company_id }, 'follow_id', 'created_at', 'clue_id')
    .map(({ follow_id, created_at, clue_id }) => ({ user_id: follow_id, at: created_at, amount: 1, clue_id }))

export const customerContacts = (db: Database, company_id: number): Entry[] =>
  customerEvents(db)
    .pick({ company_id }, 'kind', 'user_id', 'created_at')
    .filter(({ kind }) => kind === EventKind.followUp || kind === EventKind.call)
    .map(({ user_id, created_at }) => ({ user_id, at: created_at, amount: 1 }))

export interface Deal extends Entry {
  customer_id: number
}

/** The contracts that were put in force, with their amounts. Each counts for its signer on the day of signing. */
export const signedContracts = (db: Database, company_id: number) =>
  contracts(db)
    .pick({ company_id }, 'id', 'status', 'type', 'customer_id', 'sign_id', 'sign_at', 'money')
    .filter(isConcluded)
    .map(contract => ({
      ...contract,
      user_id: contract.sign_id,
      at: contract.sign_at,
      amount: contract.money,
    }))

export const oneEach = <T extends Entry>(entries: readonly T[]): T[] =>
  entries.map(entry => ({ ...entry, amount: 1 }))

/** A collection counts for the signer of its contract, whoever recorded it, on the day of the payment. */
function paid(db: Database, company_id: number): Deal[] {
  const signers = new Map(
    contracts(db)
      .pick({ company_id }, 'id', 'sign_id')
      .map(({ id, sign_id }) => [id, sign_id]),
  )
  return collections(db)
    .pick(
      { company_id, status: CollectionStatus.passed },
      'contract_id',
      'customer_id',
      'return_time',
      'money',
    )
    .map(({ contract_id, customer_id, return_time, money }) => ({
      user_id: signers.get(contract_id)!,
      at: return_time,
      amount: money,
      customer_id,
    }))
}

/** What was paid back, as negative amounts. Nothing changes a terminated contract, so it was last updated then. */
const refunded = (db: Database, company_id: number): Deal[] =>
  contracts(db)
    .list({ company_id, status: ContractStatus.terminated }, ({ refund_money }) => refund_money > 0)
    .map(({ sign_id, updated_at, refund_money, customer_id }) => ({
      user_id: sign_id,
      at: updated_at,
      amount: -refund_money,
      customer_id,
    }))

/** What was collected, less refunds. */
export const collected = (db: Database, company_id: number): Deal[] => [
  ...paid(db, company_id),
  ...refunded(db, company_id),
]

/** What nobody has to pay any more. A waiver has no day of its own: it lowers what was owed from the start. */
export function waived(db: Database, company_id: number): Entry[] {
  const { ofContract } = ledgerOf(db, company_id)
  return contracts(db)
    .list({ company_id }, isConcluded)
    .map(contract => ({
      user_id: contract.sign_id,
      at: isTerminated(contract) ? contract.updated_at : contract.sign_at,
      amount: ofContract(contract).waived,
    }))
}
