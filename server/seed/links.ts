/*
 * Lays out the links between brand, store and supplier, in waiting, passed and refused states. One
 * helper derives the decision, the people and the times from the audit status, so a row needs
 * little more than its companies, status and age.
 */
import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { LinkAudit, links, LinkType } from '../model/links'
import { brand, store, supplier } from './organisation'

export const after = ['organisation']

const { dealer } = LinkType
const { waiting, passed, refused } = LinkAudit
/**
 * The applicant's owner signs the request, and the owner of the company applied to decides it.
 */
const owners: Record<number, number> = { [brand]: 7, [store]: 30, [supplier]: 40 }

export default ({ db, now }: Seeding): void => {
  const link = (
    id: number,
    company_id: number,
    authorize_company_id: number,
    type: number,
    audit_status: number,
    days: number,
    more: { reason?: string; in_force?: boolean } = {},
  ) => {
    // Decisions fall a day after the request. The empty text for waiting links also leaves the
    // approver at 0 and updated_at at the creation time.
    const decided = audit_status === waiting ? '' : stamp(daysFrom(now, 1 - days, '09:45'))
    const created_at = stamp(daysFrom(now, -days, '14:10'))
    links(db).insert({
      id,
      company_id,
      authorize_company_id,
      type,
      audit_status,
      in_force: audit_status === passed,
      user_id: owners[authorize_company_id]!,
      approver_user_id: decided ? owners[company_id]! : 0,
      reason: '',
      created_at,
      updated_at: decided || created_at,
      authorize_time: audit_status === passed ? decided : '',
      ...more,
    })
  }
  // The store is the brand's dealer; both buy from the supplier.
  link(5, brand, store, dealer, passed, 400)
  link(90, supplier, brand, dealer, passed, 380)
  link(91, supplier, store, dealer, passed, 370)
  // Requests to the brand, and its own.
  link(8, brand, store, LinkType.brand, refused, 402, {
    reason: '贵店是我们的经销商，请选择“经销商”重新申请',
  })
  link(9, brand, supplier, LinkType.brand, waiting, 2)
  // Passed but no longer in force: the last argument overrides the derived value.
  link(10, brand, supplier, dealer, passed, 200, { in_force: false })
  link(11, store, brand, LinkType.brand, waiting, 1)
  link(12, supplier, brand, LinkType.brand, refused, 390)
}
