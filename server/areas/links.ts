import type { PageData, Person } from '../../src/store/records/common'
import type { AuthLink, AuthRequest } from '../../src/store/records/account'
import { own, refuse, type Api, type Call } from '../frame/api'
import { mapPage, matches, paged } from '../frame/pages'
import { num, text } from '../frame/params'
import { stamp } from '../frame/time'
import { apply, links, tellOwner, type Link } from '../model/links'
import { companies, linkedCompany, memberOf, people } from '../model/organisation'

const path = '/account/company/auth'
const newestFirst = (a: Link, b: Link) => b.updated_at.localeCompare(a.updated_at) || b.id - a.id

const personIn = ({ db }: Call, company_id: number, user_id: number) => ({
  name: memberOf(db, company_id, user_id)?.name ?? '',
  phone: people(db).get(user_id)?.phone ?? '',
})

export default (api: Api): void => {
  api.get(`${path}/getStatList`, { admin: true }, (_, { db, company }) => {
    const granted = links(db).list({ company_id: company.id })
    const inForce = (kind: number) => granted.filter(({ type, in_force }) => in_force && type === kind).length
    return {
      approve_num: granted.filter(({ audit_status }) => audit_status === 1).length,
      apply_num: links(db).list({ authorize_company_id: company.id, audit_status: 1 }).length,
      brand_num: inForce(1),
      dealer_num: inForce(2),
    }
  })

  // `action` 1 lists what others granted to the company, 2 what it granted itself.
  api.get(`${path}/list`, (params, { db, company, link }): PageData<AuthLink> => {
    const received = num(params.action) !== 2
    const side = received ? { authorize_company_id: company.id } : { company_id: company.id }
    const found = links(db)
      .list({ ...side, audit_status: 2, type: num(params.type) || undefined })
      .map(row => ({
        ...row,
        other: linkedCompany(db, received ? row.company_id : row.authorize_company_id, link),
      }))
      .filter(
        ({ in_force, other }) => (!num(params.status) || in_force) && matches(params.search_val, other.name),
      )
      .sort(newestFirst)
    return mapPage(paged(found, params), ({ id, type, in_force, created_at, authorize_time, other }) => ({
      ...{ id, type, status: in_force ? 1 : 0, created_at, authorize_time },
      ...(received ? { company: other } : { authorize_company: other }),
    }))
  })

  // `action` 1 lists requests to the company, 2 its own; `status` 1 the waiting ones, 23 the decided ones.
  api.get(`${path}/getApproveList`, { admin: true }, (params, call): PageData<AuthRequest> => {
    const { db, company, link } = call
    const side = num(params.action) === 2 ? { authorize_company_id: company.id } : { company_id: company.id }
    const waiting = num(params.status) === 1
    const found = links(db)
      .list(side, ({ audit_status }) => !params.status || (audit_status === 1) === waiting)
      .sort(newestFirst)
    return mapPage(paged(found, params), row => ({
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
      approver_user: row.approver_user_id ? personIn(call, row.company_id, row.approver_user_id) : null,
    }))
  })

  api.post(`${path}/add`, { admin: true }, ({ id, type }, { db, now, company, user }) => {
    const kind = num(type)
    if (![1, 2, 3, 4].includes(kind)) throw refuse('请选择授权类型')
    return { id: apply(db, now, { company, user_id: user.id }, num(id), kind).id }
  })

  api.post(`${path}/approve`, { admin: true }, ({ id, audit_status, reason }, { db, now, company, user }) => {
    const request = own(links(db), num(id), company, '申请不存在')
    const decision = num(audit_status)
    if (request.audit_status !== 1) throw refuse('该申请已处理')
    if (decision !== 2 && decision !== 3) throw refuse('请选择通过或拒绝')
    const passed = decision === 2
    links(db).update(request.id, {
      audit_status: decision,
      in_force: passed,
      approver_user_id: user.id,
      reason: text(reason),
      updated_at: stamp(now),
      authorize_time: passed ? stamp(now) : '',
    })
    const title = passed ? '授权申请已通过' : '授权申请被拒绝'
    tellOwner(db, now, request.authorize_company_id, title, `“${company.name}”处理了您的授权申请。`, 2)
  })

  api.post(`${path}/cancel`, { admin: true }, ({ id }, { db, now, company }) => {
    const row = links(db).get(num(id))
    if (!row || ![row.company_id, row.authorize_company_id].includes(company.id)) throw refuse('授权不存在')
    if (!row.in_force) throw refuse('该授权已解除')
    links(db).update(row.id, { in_force: false, updated_at: stamp(now) })
  })

  // The companies that buy through this one.
  api.get('/account/company/dealer/downstreamList', (params, { db, company, link }): PageData<Person> => {
    const found = links(db)
      .list({ company_id: company.id, type: 2, in_force: true })
      .map(({ authorize_company_id }) => companies(db).get(authorize_company_id)!)
      .filter(({ name, closed }) => !closed && matches(params.search_val, name))
    return mapPage(paged(found, params), ({ id, name, logo_path }) => ({
      id,
      name,
      picture_url: link(logo_path),
    }))
  })
}
