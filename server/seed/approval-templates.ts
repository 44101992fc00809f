/*
 * Gives the brand its approval templates for contracts, collections and claims, and lays down the
 * steps of each. The company is looked up and not created, so the organisation has to be seeded
 * before.
 */
import { ApprovalKind, NodeType } from '../../src/utils/approval-codes'
import type { Seeding } from '../frame/api'
import { addTemplate, approvedBy, setProcess } from '../model/approval-processes'
import { AskAgain, templates } from '../model/approvals'
import { companies } from '../model/organisation'
import { brand } from './organisation'

export const after = ['organisation']

export default ({ db }: Seeding): void => {
  const company = companies(db).get(brand)!
  const contract = addTemplate(db, company, ApprovalKind.contract, 3)
  const collection = addTemplate(db, company, ApprovalKind.collection, 4)
  const claim = addTemplate(db, company, ApprovalKind.claim, 5)
  templates(db).update(claim.id, { ask_again: AskAgain.always })

  setProcess(db, contract, [
    { id: 32, ...approvedBy(7) },
    { id: 33, type: NodeType.copy, user_ids: [16], applicant_may_add: true },
  ])
  setProcess(db, collection, [approvedBy(18)])
  // Two signatures are needed, so a claim can have one and still be in progress.
  setProcess(db, claim, [approvedBy(7), approvedBy(7), { type: NodeType.copy, user_ids: [16] }])
}
