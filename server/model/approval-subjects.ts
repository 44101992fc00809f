/*
 * Gives each kind of approvable record one common set of operations, looked up by `ApprovalKind`
 * in `subjects`: who may submit it, who may see it, what a run shows of it, and how it reacts to
 * the run. The checks refuse by throwing, while describing checks no rights, so a check has to
 * come first. Contracts and collections react through handlers from their own modules. A claim has
 * no reaction, and its checks are exported for use outside a run as well.
 */
import { ApprovalKind, RunStatus } from '../../src/utils/approval-codes'
import { checkRight, own, refuse, type Call } from '../frame/api'
import type { Database } from '../frame/database'
import type { Acting } from './acting'
import { lastRunOf, type RunField } from './approvals'
import { claims, usageName, type Claim } from './claims'
import { collectionRun, collections, payTypeNames } from './collections'
import { contractRun, contracts, contractTypeNames, hasFirstPayment } from './contracts'
import {
  changeableCollection,
  changeableContract,
  permittedCollection,
  permittedContract,
  permittedCustomer,
} from './customer-access'
import { customers } from './customers'
import { personName, teamOf } from './organisation'

/** What a run needs of the kind of record that it decides on. */
interface Subject {
  /** Refuses a user who may not submit the record. */
  checkApplicant: (call: Call, id: number) => void
  /** Refuses a user who may not see the record. */
  checkViewer: (call: Call, id: number) => void
  /**
   * The order of the fields matters: `amountOf` takes the first field with cents as the run's
   * amount, so the record's own total has to precede other amounts.
   */
  describe: (db: Database, id: number) => { customer_name: string; fields: RunField[] }
  /** What becomes of the record; `started` refuses one that can't be submitted as it stands. */
  on: {
    started: (acting: Acting, id: number, run_id: number) => void
    passed: (acting: Acting, id: number) => void
    refused: (acting: Acting, id: number, reason: string) => void
    revoked: (acting: Acting, id: number) => void
  }
}

/**
 * Gives '' if there is no such customer, and `isFilled` then drops the name's row.
 */
const customerName = (db: Database, id: number) => customers(db).get(id)?.name ?? ''

/**
 * Drops empty texts and empty file lists, but keeps every amount, even 0. A remark of ''
 * disappears, while 0 cents stays and can still be found by `amountOf`.
 */
const isFilled = (field: RunField) =>
  'text' in field ? !!field.text : 'paths' in field ? field.paths.length > 0 : true

const contract: Subject = {
  checkApplicant(call, id) {
    checkRight(call, 'contract_use')
    changeableContract(call, id)
  },
  checkViewer(call, id) {
    checkRight(call, 'contract_use')
    permittedContract(call, id)
  },
  describe(db, id) {
    // The id must belong to an existing contract, as the `!` checks nothing at run time.
    const record = contracts(db).get(id)!
    const customer_name = customerName(db, record.customer_id)
    // The two fees appear together or not at all: with 300000 and 0 cents both rows are shown, the
    // second as zero.
    const fees: RunField[] = [
      { name: '品牌服务费', cents: record.service_money },
      { name: '市场保证金', cents: record.ensure_money },
    ]
    // Kept apart because `isFilled` would let its amount through even at 0, so `hasFirstPayment`
    // has to decide on the whole group.
    const firstPayment: RunField[] = [
      { name: '定金/首笔回款', cents: record.first_price },
      { name: '付款方式', text: payTypeNames[record.pay_type] ?? '' },
      { name: '附件', paths: record.pay_file_paths },
    ]
    const fields: RunField[] = [
      { name: '合同标题', text: record.title, onCard: true },
      { name: '客户名称', text: customer_name, onCard: true },
      { name: '合同金额', cents: record.money, onCard: true },
      { name: '合同编号', text: record.number, onCard: true },
      { name: '合同类型', text: contractTypeNames[record.type] ?? '' },
      { name: '签约人', text: personName(db, record.company_id, record.sign_id) },
      { name: '签约时间', text: record.sign_at },
      ...record.extra_fields.map(({ name, value }) => ({ name, text: value })),
      ...(record.service_money || record.ensure_money ? fees : []),
      { name: '合同附件', paths: record.basics_file_paths },
      ...(hasFirstPayment(record) ? firstPayment : []),
      { name: '备注', text: record.remark },
    ]
    return { customer_name, fields: fields.filter(isFilled) }
  },
  on: contractRun,
}

const collection: Subject = {
  checkApplicant(call, id) {
    checkRight(call, 'money_back_use')
    changeableCollection(call, id)
  },
  checkViewer(call, id) {
    checkRight(call, 'money_back_use', 'contract_use')
    permittedCollection(call, id)
  },
  describe(db, id) {
    const record = collections(db).get(id)!
    // The contract only adds context. With 20000 cents collected on a contract of 100000,
    // `amountOf` yields 20000, because the collection's amount is listed before the contract's.
    const paidOn = contracts(db).get(record.contract_id)!
    const customer_name = customerName(db, record.customer_id)
    const fields: RunField[] = [
      { name: '客户名称', text: customer_name, onCard: true },
      { name: '回款金额', cents: record.money, onCard: true },
      { name: '付款方式', text: payTypeNames[record.type] ?? '', onCard: true },
      { name: '付款时间', text: record.return_time },
      { name: '回款编号', text: record.number },
      { name: '合同编号', text: paidOn.number },
      { name: '合同金额', cents: paidOn.money },
      { name: '备注', text: record.remark },
      { name: '附件', paths: record.file_paths },
    ]
    return { customer_name, fields: fields.filter(isFilled) }
  },
  on: collectionRun,
}

const claimOfCompany = ({ db, company }: Call, id: number) => own(claims(db), id, company, '报销单不存在')

/** The user's own claim, as long as it is neither in approval nor passed. */
export function editableClaim(call: Call, id: number): Claim {
  const claim = claimOfCompany(call, id)
  // Ownership is settled before the run is looked up, so a colleague's claim is refused without
  // telling how its approval stands.
  if (claim.user_id !== call.user.id) throw refuse('只能修改和提交自己的报销单')
  // Undefined for a claim that was never submitted. That passes both checks below, as do refused
  // and revoked runs, so such claims can be edited and submitted again.
  const status = lastRunOf(call.db, ApprovalKind.claim, id)?.status
  if (status === RunStatus.passed) throw refuse('该报销单已审批通过')
  if (status === RunStatus.waiting || status === RunStatus.inProgress) throw refuse('该报销单正在审批中')
  return claim
}

/** A claim is seen by who filed it, by his leaders, and by those who work on its customer. */
export function permittedClaim(call: Call, id: number): Claim {
  const claim = claimOfCompany(call, id)
  if (teamOf(call.db, call.member, call.may('examine_data')).has(claim.user_id)) return claim
  // Without a customer, nobody outside the team can have access through one, so it ends here.
  if (!claim.customer_id) throw refuse('您没有该报销单的权限')
  // Called only for its refusal: the claim is returned unless this throws.
  permittedCustomer(call, claim.customer_id)
  return claim
}

/**
 * A claim's standing is read from its last run, so there is nothing to update on the claim itself.
 * Starting needs no check either, since `editableClaim` already refuses open and passed ones.
 */
const leaveAsItIs = () => {}

const claim: Subject = {
  checkApplicant: editableClaim,
  checkViewer: permittedClaim,
  describe(db, id) {
    const record = claims(db).get(id)!
    const customer_name = customerName(db, record.customer_id)
    const fields: RunField[] = [
      { name: '费用用途', text: usageName(record.usage_id), onCard: true },
      { name: '费用总金额', cents: record.cents, onCard: true },
      { name: '发生时间', text: record.occur_at, onCard: true },
      { name: '客户名称', text: customer_name },
      { name: '报销编号', text: record.number },
      { name: '费用说明', text: record.remark },
      { name: '附件', paths: record.voucher_paths },
    ]
    return { customer_name, fields: fields.filter(isFilled) }
  },
  on: { started: leaveAsItIs, passed: leaveAsItIs, refused: leaveAsItIs, revoked: leaveAsItIs },
}

/**
 * Typed as a full `Record`, so a new `ApprovalKind` doesn't compile until it has its subject here.
 */
export const subjects: Record<ApprovalKind, Subject> = {
  [ApprovalKind.contract]: contract,
  [ApprovalKind.collection]: collection,
  [ApprovalKind.claim]: claim,
}
