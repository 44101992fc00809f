import type { ContractField } from '../../src/store/records/contracts'
import { contractStages, ContractStatus, isInForce } from '../../src/utils/contract-codes'
import { Task } from '../../src/utils/task-codes'
import { refuse } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { stamp } from '../frame/time'
import type { Acting } from './acting'
import { inYuan } from './amounts'
import { bookCollection, collections, createCollection } from './collections'
import { EventKind } from './customer-events'
import { tellOfContract } from './customer-messages'
import { addNews, customers } from './customers'
import { namesById } from './lists'
import { insertNumbered } from './numbers'
import { logOperation } from './operation-log'
import { rewardContract, rewardCustomerWork } from './rewards'

export { isInForce }

// draft ──► in approval ──► signed ⇄ in execution ──► finished (from either)
//   │          └─► refused or revoked, which are submitted as a draft is    └─► terminated (from either)
//   └─ where the company asks for no approval ──► signed

const { draft, inApproval, refused, revoked, signed, inExecution, finished, terminated } = ContractStatus

export const stages = contractStages.map(({ id }) => id)

export const contractStatusNames: Record<number, string> = {
  [draft]: '草稿',
  [inApproval]: '审批中',
  [refused]: '审批不通过',
  [revoked]: '已撤销',
  ...namesById(contractStages),
}

export const contractTypeNames: Record<number, string> = {
  1: '服务合同',
  2: '代理合同',
  3: '采购合同',
  4: '产品合同',
  5: '其他',
  6: '代理合同',
  7: '服务合同',
  8: '代理合同',
}

/** What the form sets; amounts are in cents. */
export interface ContractTerms {
  customer_id: number
  title: string
  type: number
  sign_id: number
  sign_at: string
  money: number
  service_money: number
  ensure_money: number
  /** 2 when a first payment comes with the contract. */
  is_first: number
  first_price: number
  pay_type: number
  basics_file_paths: string[]
  pay_file_paths: string[]
  extra_fields: ContractField[]
  remark: string
}

export const blankTerms: ContractTerms = {
  customer_id: 0,
  title: '',
  type: 1,
  sign_id: 0,
  sign_at: '',
  money: 0,
  service_money: 0,
  ensure_money: 0,
  is_first: 1,
  first_price: 0,
  pay_type: 0,
  basics_file_paths: [],
  pay_file_paths: [],
  extra_fields: [],
  remark: '',
}

export const hasFirstPayment = ({ is_first }: ContractTerms): boolean => is_first === 2

export interface Contract extends Row, ContractTerms {
  company_id: number
  number: string
  creator_id: number
  status: number
  /** What was waived, and what was paid back at its termination, in cents. */
  reduction_money: number
  refund_money: number
  /** The collection as which its first payment was booked, 0 for none. */
  first_id: number
  created_at: string
  updated_at: string
}

export const contracts = (db: Database): Table<Contract> => db.table('contract')

/** Whether it was ever put in force; only such contracts count in totals. */
export const isConcluded = ({ status }: Pick<Contract, 'status'>): boolean => status >= signed
export const isTerminated = ({ status }: Contract): boolean => status === terminated
const isUnsubmitted = ({ status }: Contract) => status === draft || status === refused || status === revoked

/** What names a contract in a sentence; most have no title. */
const contractName = ({ title, number }: Contract): string => title || number

export const extraField = ({ extra_fields }: ContractTerms, key: string): ContractField | undefined =>
  extra_fields.find(({ field }) => field === key)

/** The community that a service contract is for, 0 for none. */
export const communityOf = (terms: ContractTerms): number => extraField(terms, 'garden')?.obj_id?.[0] ?? 0

function change(acting: Acting, contract: Contract, changes: Partial<Contract>, desc: string): void {
  contracts(acting.db).update(contract.id, { ...changes, updated_at: stamp(acting.now) })
  logOperation(acting, 'contract', contract, desc)
}

export function createContract(
  acting: Acting,
  fields: ContractTerms & { company_id: number; id?: number },
): Contract {
  const { db, now, user } = acting
  const contract = insertNumbered(contracts(db), 'HT', {
    ...fields,
    creator_id: user.id,
    status: draft,
    reduction_money: 0,
    refund_money: 0,
    first_id: 0,
    created_at: stamp(now),
    updated_at: stamp(now),
  })
  logOperation(acting, 'contract', contract, '创建了合同')
  return contract
}

/** A contract in force stays so; any other becomes a draft again. */
export function editContract(acting: Acting, contract: Contract, terms: ContractTerms): Contract {
  if (!isUnsubmitted(contract) && !isInForce(contract))
    throw refuse(`${contractStatusNames[contract.status]}的合同不能修改`)
  const changes = { ...terms, status: isInForce(contract) ? contract.status : draft }
  const newTotal = `，合同金额由 ${inYuan(contract.money)}改为 ${inYuan(terms.money)}`
  change(acting, contract, changes, `修改了合同${terms.money === contract.money ? '' : newTotal}`)
  if (contract.first_id) collections(acting.db).update(contract.first_id, firstPayment(terms))
  return { ...contract, ...changes }
}

/** How the first payment was made, as its collection has it too. */
const firstPayment = ({ pay_type, sign_at, pay_file_paths }: ContractTerms) => ({
  type: pay_type,
  return_time: sign_at,
  file_paths: pay_file_paths,
})

function bookFirstPayment(acting: Acting, contract: Contract): number {
  const { id } = createCollection(
    { ...acting, user: { id: contract.creator_id } },
    {
      ...firstPayment(contract),
      company_id: contract.company_id,
      contract_id: contract.id,
      customer_id: contract.customer_id,
      money: contract.first_price,
      remark: '定金/首笔收款',
    },
  )
  bookCollection(acting, id)
  return id
}

const customerOf = ({ db }: Acting, { customer_id }: Contract) => customers(db).get(customer_id)!

function enterIntoForce(acting: Acting, contract: Contract, desc: string): void {
  addNews(acting, contract.customer_id, {
    kind: EventKind.contract,
    user_id: contract.sign_id,
    title: '合同',
    content: `签订合同“${contractName(contract)}”，金额 ${inYuan(contract.money)}`,
  })
  const first_id = hasFirstPayment(contract) ? bookFirstPayment(acting, contract) : 0
  change(acting, contract, { status: signed, first_id }, desc)
  rewardContract(acting, contract, customerOf(acting, contract))
  tellOfContract(acting, contract, '已生效', contract.creator_id)
}

/** For companies that put contracts through no approval. */
export function signWithoutApproval(acting: Acting, contract: Contract): void {
  if (!isUnsubmitted(contract)) throw refuse('该合同已提交，请勿重复提交')
  enterIntoForce(acting, contract, '提交了合同，合同生效')
}

const stored = ({ db }: Acting, id: number) => contracts(db).get(id)!

/** What happens to a contract when its approval run starts and ends. */
export const contractRun = {
  started(acting: Acting, id: number): void {
    const contract = stored(acting, id)
    if (!isUnsubmitted(contract)) throw refuse('该合同已提交，请勿重复提交')
    change(acting, contract, { status: inApproval }, '提交了审批')
  },
  passed: (acting: Acting, id: number): void =>
    enterIntoForce(acting, stored(acting, id), '审批通过，合同生效'),
  refused: (acting: Acting, id: number, reason: string): void =>
    change(acting, stored(acting, id), { status: refused }, reason ? `拒绝了审批：${reason}` : '拒绝了审批'),
  revoked: (acting: Acting, id: number): void =>
    change(acting, stored(acting, id), { status: revoked }, '撤销了审批'),
}

/** Moves a running contract to a stage; a refund goes only with its termination. */
export function setStage(acting: Acting, contract: Contract, stage: number, refund_money = 0): void {
  if (stage === contract.status) return
  if (contract.status !== signed && contract.status !== inExecution)
    throw refuse('只有已签约或执行中的合同可以切换阶段')
  const refund = refund_money ? `，退款 ${inYuan(refund_money)}` : ''
  const name = contractStatusNames[stage]
  change(acting, contract, { status: stage, refund_money }, `将合同阶段改为“${name}”${refund}`)
  if (stage === finished || stage === terminated) {
    addNews(acting, contract.customer_id, {
      kind: EventKind.contract,
      title: '合同',
      content: `合同“${contractName(contract)}”${name}${refund}`,
    })
    tellOfContract(acting, contract, name!)
  }
  if (stage === finished) rewardCustomerWork(acting, Task.finishContract, customerOf(acting, contract))
}

export const waive = (acting: Acting, contract: Contract, cents: number): void =>
  change(acting, contract, { reduction_money: contract.reduction_money + cents }, `减免了 ${inYuan(cents)}`)
