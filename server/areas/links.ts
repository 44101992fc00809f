/*
 * Handles the links by which one company authorises another, from application through decision to
 * cancellation, and lists them for both ends. In a link row `company_id` is the company that
 * grants and decides, while `authorize_company_id` is the one that applied and receives. Nearly
 * every route picks its rows by which of the two columns holds the calling company. `audit_status`
 * records the decision and `in_force` whether the link still holds, so a passed link can be out of
 * force.
 */
import type { PageData, Person } from '../../src/store/records/common'
import type { AuthLink, AuthRequest } from '../../src/store/records/account'
import { own, refuse, type Api, type Call } from '../frame/api'
import { mapPage, matches, paged, paging, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { stamp } from '../frame/time'
import { leaveBrand } from '../model/dealer-stores'
import { admitDealer } from '../model/dealers'
import { apply, dissolve, LinkAudit, links, LinkType, requestPage, tellOwner } from '../model/links'
import { linkedCompany, memberOf, people } from '../model/organisation'
import { regionText } from '../model/region-choice'
import { buyersOf } from '../model/trade'

const linkType = read.oneOf(Object.values(LinkType))
const searchFields = { ...paging, search_val: read.text(100) }

const linkFields = {
  ...searchFields,
  // 1 what others granted to the company, 2 what it granted itself.
  action: read.oneOf([1, 2]).or(1),
  type: linkType.optional(),
  // 1 only those in force.
  status: read.oneOf([1]).optional(),
}

const requestFields = {
  ...paging,
  // 1 requests to the company, 2 its own.
  action: read.oneOf([1, 2]).or(1),
  // 1 the waiting ones, 23 the decided ones.
  status: read.oneOf([1, 23]).optional(),
}

/**
 * The applicant enters this id as an invitation code. It goes to `apply` as it stands, and the id
 * sent back is that of the request.
 */
const applicationFields = { id: read.id().called('邀请码'), type: linkType.required('请选择授权类型') }

const decisionFields = {
  id: read.id(),
  audit_status: read.oneOf([LinkAudit.passed, LinkAudit.refused]).required('请选择通过或拒绝'),
  reason: read.text(200).called('原因'),
}

/**
 * Sort key of both link lists. A decision stamps `updated_at` anew and so changes a request's
 * place in the order.
 */
const lastChange = (link: { updated_at: string }) => link.updated_at

/**
 * The name belongs to the membership, so one person may have different names in two companies,
 * while the phone belongs to the person. Either falls back to an empty text, so a request whose
 * sender is no longer found can still be listed.
 */
const personIn = ({ db }: Call, company_id: number, user_id: number) => ({
  name: memberOf(db, company_id, user_id)?.name ?? '',
  phone: people(db).get(user_id)?.phone ?? '',
})

export default (api: Api): void => {
  api.get('/account/company/auth/getStatList', 'admin', {}, (_, { db, company }) => {
    // The granting end, which serves three of the four counts. Only `apply_num` needs the opposite
    // column, because it counts the company's own applications that wait for others.
    const granted = links(db).list({ company_id: company.id })
    // Passed is not enough to be counted here. Of two passed brand links with one no longer in
    // force, `brand_num` is 1.
    const inForce = (kind: number) => granted.filter(({ type, in_force }) => in_force && type === kind).length
    return {
      approve_num: granted.filter(({ audit_status }) => audit_status === LinkAudit.waiting).length,
      apply_num: links(db).list({ authorize_company_id: company.id, audit_status: LinkAudit.waiting }).length,
      brand_num: inForce(LinkType.brand),
      dealer_num: inForce(LinkType.dealer),
    }
  })

  // Staff choose among the linked companies when they pass on leads or take over products.
  api.get(
    '/account/company/auth/list',
    'any member',
    linkFields,
    (input, { db, company, link }): PageData<AuthLink> => {
      const received = input.action === 1
      const side = received ? { authorize_company_id: company.id } : { company_id: company.id }
      // The other company is looked up before filtering because the search compares its name and
      // region. It is the opposite end of the link: the granter for action 1, the receiver for
      // action 2. Sorting and paging come last, so pages are cut from the matches only.
      const found = links(db)
        .list({ ...side, audit_status: LinkAudit.passed, type: input.type })
        .map(row => ({
          ...row,
          other: linkedCompany(db, received ? row.company_id : row.authorize_company_id, link),
        }))
        .filter(({ in_force }) => !input.status || in_force)
        .filter(({ other }) => matches(input.search_val, other.name, other.region_name))
      return mapPage(
        paged(sorted(found, lastChange), input),
        ({ id, type, in_force, created_at, authorize_time, other }) => ({
          ...{ id, type, status: in_force ? 1 : 0, created_at, authorize_time },
          ...(received ? { company: other } : { authorize_company: other }),
        }),
      )
    },
  )

  api.get(
    '/account/company/auth/getApproveList',
    'admin',
    requestFields,
    (input, call): PageData<AuthRequest> => {
      const { db, company, link } = call
      // The action codes select the opposite column from the list above: there 1 reads
      // `authorize_company_id`, here 1 reads `company_id`. Sharing one lookup between the two
      // routes would swap their results.
      const side = input.action === 2 ? { authorize_company_id: company.id } : { company_id: company.id }
      const waiting = input.status === 1
      // Comparing two booleans covers both codes. With status 23 `waiting` is false, so a passed
      // or a refused request gives false === false and is kept; with status 1 the same request is
      // dropped. Without a status all are kept.
      const found = links(db).list(
        side,
        ({ audit_status }) => !input.status || (audit_status === LinkAudit.waiting) === waiting,
      )
      return mapPage(paged(sorted(found, lastChange), input), row => ({
        id: row.id,
        type: row.type,
        audit_status: row.audit_status,
        status: row.audit_status - 1,
        reason: row.reason,
        created_at: row.created_at,
        updated_at: row.updated_at,
        authorize_time: row.authorize_time,
        company: linkedCompany(db, row.company_id, link),
        authorize_company: linkedCompany(db, row.authorize_company_id, link),
        user: personIn(call, row.authorize_company_id, row.user_id),
        approver_user: row.approver_user_id
          ? personIn(call, row.company_id, row.approver_user_id)
          : undefined,
      }))
    },
  )

  api.post(
    '/account/company/auth/add',
    'admin',
    applicationFields,
    ({ id, type }, { db, now, company, user }) => ({
      id: apply(db, now, { company, user_id: user.id }, id, type).id,
    }),
  )

  api.post('/account/company/auth/approve', 'admin', decisionFields, ({ id, audit_status, reason }, call) => {
    const { db, now, company, user } = call
    const request = own(links(db), id, company, '申请不存在')
    // A request is decided once. Without this check a repeated call could admit the dealer and
    // notify the applicant a second time.
    if (request.audit_status !== LinkAudit.waiting) throw refuse('该申请已处理')
    const passed = audit_status === LinkAudit.passed
    // Passing puts the link in force at once. A refusal also records approver, reason and time of
    // change, but leaves `authorize_time` empty.
    links(db).update(request.id, {
      audit_status,
      in_force: passed,
      approver_user_id: user.id,
      reason,
      updated_at: stamp(now),
      authorize_time: passed ? stamp(now) : '',
    })
    // Runs after the update, so the link is already stored as in force when the dealer is
    // admitted.
    if (passed) admitDealer(call, request)
    const title = passed ? '授权申请已通过' : '授权申请被拒绝'
    const content = `“${company.name}”处理了您的授权申请。`
    tellOwner(db, now, request.authorize_company_id, title, content, requestPage(request.id))
  })

  api.post('/account/company/auth/cancel', 'admin', { id: read.id() }, ({ id }, call) => {
    const { db, company } = call
    const row = links(db).get(id)
    // Either end may cancel, so both columns are compared. Another company's link gets the same
    // answer as a missing one, which does not reveal that it exists.
    if (!row || ![row.company_id, row.authorize_company_id].includes(company.id)) throw refuse('授权不存在')
    // A refused request stops here too, since refusing stores `in_force` as false.
    if (!row.in_force) throw refuse('该授权已解除')
    dissolve(call, row)
    leaveBrand(db, company, row)
  })

  // The companies that buy through this one.
  api.get('/account/company/dealer/downstreamList', 'any member', searchFields, (input, call) => {
    const { db, company, link } = call
    const found = buyersOf(db, company).filter(buyer =>
      matches(input.search_val, buyer.name, regionText(buyer, '')),
    )
    // Any member may read this list, so just the id, name and logo of each buyer are sent.
    return mapPage(paged(found, input), ({ id, name, logo_path }): Person => ({
      id,
      name,
      picture_url: link(logo_path),
    }))
  })
}
