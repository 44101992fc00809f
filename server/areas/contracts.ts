/*
 * Registers the calls on contracts: reading one with its log and approval template, saving the
 * form, putting it into force, moving its stage and waiving money. A call that names an existing
 * contract first resolves the id, through `permittedContract` for reading or `changeableContract`
 * for writing. The handlers check the input and leave the change itself to the contracts model.
 * Whether a contract may be signed directly hangs on the company's approval switch, and refunds
 * and waivers are measured against the contract's balance.
 */
import type { LogLine } from '../../src/store/records/common'
import type { ContractDetail } from '../../src/store/records/contracts'
import { CollectionStatus, ContractStatus } from '../../src/utils/contract-codes'
import { ApprovalKind } from '../../src/utils/approval-codes'
import { refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { inYuan } from '../model/amounts'
import { runsOf, templateOf, withdrawOpenRun } from '../model/approvals'
import { checkCovered, contractBalance } from '../model/balances'
import { collectionRun, collections } from '../model/collections'
import { contractRecord } from '../model/contract-replies'
import {
  createContract,
  editContract,
  isInForce,
  isTerminated,
  setStage,
  signWithoutApproval,
  stages,
  waive,
  type Contract,
} from '../model/contracts'
import { changeableContract, permittedContract } from '../model/customer-access'
import { switchesOf } from '../model/customer-settings'
import { logLines, operationsOn } from '../model/operation-log'
import { checkedTerms, formFields } from './contracts/form'

const byId = { id: read.id() }

/**
 * Read anew at each call, so a switch that was turned over counts from the next request on.
 */
const needsApproval = ({ db, company }: Call) => switchesOf(db, company.id).contracts
const collectionsOf = ({ db }: Call, { id, company_id }: Contract) =>
  collections(db).list({ company_id, contract_id: id })

/** Ends a contract for good, and with it the approval of its collections. */
function terminate(call: Call, contract: Contract, refund: number): void {
  // With 500 refunded at termination, a repeat with 500 returns quietly, while one with 300 is
  // refused, because a new amount would not be stored.
  if (isTerminated(contract)) {
    // A second try after a lost reply.
    if (refund === contract.refund_money) return
    throw refuse('合同已终止，这次的退款没有保存')
  }
  // Both refusals come before the first write, so a refused refund leaves the contract as it was.
  // A refund of exactly the collected sum passes.
  const { collected } = contractBalance(call.db, contract)
  if (refund > collected) throw refuse(`退款金额不能超过已收款 ${inYuan(collected)}`)
  setStage(call, contract, ContractStatus.terminated, refund)
  for (const { id, status } of collectionsOf(call, contract)) {
    // Collections in another status stay untouched. For the others the open run is withdrawn
    // first, then the collection is told that its approval was revoked.
    if (status !== CollectionStatus.inApproval) continue
    withdrawOpenRun(call.db, call.now, ApprovalKind.collection, id)
    collectionRun.revoked(call, id)
  }
}

export default (api: Api): void => {
  api.get('/manage/contract/mall/detail', 'contract_use', byId, ({ id }, call): ContractDetail => {
    const contract = permittedContract(call, id)
    return {
      ...contractRecord(call, contract, contractBalance(call.db, contract)),
      returned_money_count: collectionsOf(call, contract).length,
      approve_count: runsOf(call.db, ApprovalKind.contract, id).length,
      operate_count: operationsOn(call.db, 'contract', id).length,
    }
  })

  api.get('/manage/contract/operate/getList', 'contract_use', byId, ({ id }, call): { list: LogLine[] } => ({
    list: logLines(call.db, operationsOn(call.db, 'contract', permittedContract(call, id).id)),
  }))

  // The answer is 0 where the company has no template for contracts.
  api.get('/manage/contract/mall/getApproveInfo', 'contract_use', {}, (_, { db, company }) => ({
    flow_id: templateOf(db, company.id, ApprovalKind.contract)?.id ?? 0,
  }))

  // `no_approve` 1 submits it. Where it needs approval, it stays a draft until its run is started.
  const saveFields = { ...formFields, id: read.id().optional(), no_approve: read.flag() }
  api.post(
    '/manage/contract/mall/addOrUpdate',
    'contract_use',
    saveFields,
    ({ id, no_approve: submitted, ...form }, call) => {
      // Without an id, `before` stays undefined, which makes `checkedTerms` test each term as new
      // and leads to a new contract below.
      const before = id ? changeableContract(call, id) : undefined
      // The terms are checked before anything is stored, so a refused form neither creates nor
      // edits a contract.
      const terms = checkedTerms(call, form, before)
      const contract = before
        ? editContract(call, before, terms)
        : createContract(call, { ...terms, company_id: call.company.id })
      // Saving a contract that is already in force must not sign it again. Where approval is
      // needed, the call still succeeds and returns the id, which the client can use to go on.
      if (submitted && !isInForce(contract) && !needsApproval(call)) signWithoutApproval(call, contract)
      return { id: contract.id, number: contract.number }
    },
  )

  api.post('/manage/contract/mall/addEffect', 'contract_use', byId, ({ id }, call) => {
    const contract = changeableContract(call, id)
    // The save passes over this case in silence, but here signing is the whole request, so it is
    // refused.
    if (needsApproval(call)) throw refuse('合同需要审批，请提交审核')
    signWithoutApproval(call, contract)
  })

  const stageFields = {
    ...byId,
    status: read.oneOf(stages),
    refund_money: read.money().called('退款金额').or(0),
  }
  api.post(
    '/manage/contract/mall/updateStatus',
    'contract_use',
    stageFields,
    ({ id, status, refund_money }, call) => {
      const contract = changeableContract(call, id)
      // The refund counts only for a termination; for another stage the amount sent is ignored.
      // Termination has its own path because it also has to deal with collections in approval.
      if (status === ContractStatus.terminated) terminate(call, contract, refund_money)
      else setStage(call, contract, status)
    },
  )

  // The minimum rules out a waiver of zero, which would change nothing.
  const waiverFields = { ...byId, reduction_money: read.money({ min: 0.01 }).called('减免金额') }
  api.post(
    '/manage/contract/mall/updateMoney',
    'contract_use',
    waiverFields,
    ({ id, reduction_money }, call) => {
      const contract = changeableContract(call, id)
      if (!isInForce(contract)) throw refuse('只有生效中的合同可以减免金额')
      // The balance is worked out before `waive` runs, so the amount is held against what stood
      // open until then.
      checkCovered(contractBalance(call.db, contract), reduction_money, '减免金额')
      waive(call, contract, reduction_money)
    },
  )
}
