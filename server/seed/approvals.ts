/*
 * Builds the approval history of the demonstration data. Claims are filed on the way, while
 * contracts and collections are read as they already stand, and each of them is turned into a
 * description of a run. The descriptions are gathered in one list and played through their
 * processes one by one. Remarks come last, because they name their runs by fixed ids that must
 * exist by then.
 */
import { ApprovalKind, RunStatus } from '../../src/utils/approval-codes'
import { CollectionStatus, ContractStatus } from '../../src/utils/contract-codes'
import type { Seeding } from '../frame/api'
import { stamp } from '../frame/time'
import { remarks, runs } from '../model/approvals'
import { collections } from '../model/collections'
import { contracts } from '../model/contracts'
import { seedClaims } from './approvals/claims'
import { addPastRun, type PastRun } from './approvals/past-runs'
import { atWork } from './customers'
import { brand } from './organisation'

// Of the demonstration companies only the brand puts contracts and collections through approval.

export const after = ['company-set-up', 'contracts']

/**
 * Keyed by contract id and spread last in contractRuns, so what stands here wins over what is
 * derived. Contract 211 thus gets run 404 and two unread copies.
 */
const knownContractRuns: Record<number, Partial<PastRun>> = {
  202: { id: 402 },
  210: { id: 403 },
  211: { id: 404, opinion: '同意，按约定日期安排送货', unread_ids: [7, 16] },
  203: { opinion: '折扣超出权限，请重新报价' },
}
const knownCollectionRuns: Record<number, Partial<PastRun>> = { 302: { id: 406 } }

/**
 * A status that is missing here counts as passed, so a new contract status that isn't approved has
 * to be added.
 */
const contractRunStatuses: Record<number, RunStatus> = {
  [ContractStatus.inApproval]: RunStatus.waiting,
  [ContractStatus.refused]: RunStatus.refused,
  [ContractStatus.revoked]: RunStatus.revoked,
}
const collectionRunStatuses: Record<number, RunStatus> = {
  [CollectionStatus.inApproval]: RunStatus.waiting,
  [CollectionStatus.refused]: RunStatus.refused,
  [CollectionStatus.revoked]: RunStatus.revoked,
}

const contractRuns = ({ db }: Seeding): PastRun[] =>
  contracts(db)
    .list({ company_id: brand }, ({ status }) => status !== ContractStatus.draft)
    .map(({ id, creator_id, created_at, status }) => ({
      company_id: brand,
      kind: ApprovalKind.contract,
      record_id: id,
      applicant_id: creator_id,
      created_at,
      status: contractRunStatuses[status] ?? RunStatus.passed,
      copied_ids: creator_id === 7 ? [18] : [7],
      ...knownContractRuns[id],
    }))

function collectionRuns({ db }: Seeding): PastRun[] {
  // A first payment is approved with its contract.
  const firstPayments = new Set(
    contracts(db)
      .list({ company_id: brand })
      .map(({ first_id }) => first_id),
  )
  // The reason for refusing a collection becomes the signer's opinion in its run.
  return collections(db)
    .list({ company_id: brand }, ({ id }) => !firstPayments.has(id))
    .map(({ id, creator_id, created_at, status, refuse_reason }) => ({
      company_id: brand,
      kind: ApprovalKind.collection,
      record_id: id,
      applicant_id: creator_id,
      created_at,
      status: collectionRunStatuses[status] ?? RunStatus.passed,
      opinion: refuse_reason,
      ...knownCollectionRuns[id],
    }))
}

function seedRemarks(seeding: Seeding): void {
  const { db } = seeding
  for (const [run_id, user_id, ago, text, mentioned_ids] of [
    [402, 5, 3, '客户想在月底前开工，定金已经付了。@周六 价格是按上次说的折扣算的', [18]],
    [402, 18, 2, '折扣我确认过，没有问题。', []],
    [406, 18, 1, '银行到账是 11,200 元，@李二 请核对后重新提交', [5]],
  ] as [number, number, number, string, number[]][]) {
    const created_at = stamp(atWork(seeding, user_id, ago).now)
    remarks(db).insert({ company_id: brand, run_id, user_id, text, mentioned_ids, created_at })
    // This sets the whole list of the run. The second remark on run 402 mentions nobody and is
    // skipped, which keeps the [18] of the first.
    if (mentioned_ids.length) runs(db).update(run_id, { mentioned_ids })
  }
}

export default (seeding: Seeding): void => {
  const all = [...seedClaims(seeding), ...contractRuns(seeding), ...collectionRuns(seeding)]
  // Those with fixed ids come first, so that no other takes one.
  for (const past of [...all.filter(({ id }) => id), ...all.filter(({ id }) => !id)]) {
    const run = addPastRun(seeding, past)
    // Collections hold the id of their run, which is known only after the run is inserted.
    if (run.kind === ApprovalKind.collection)
      collections(seeding.db).update(run.record_id, { approve_id: run.id })
  }
  seedRemarks(seeding)
}
