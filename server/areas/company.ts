import type { AdminRecord, SignInRecord } from '../../src/store/records/account'
import { refuse, type Api } from '../frame/api'
import { given, ids, num, sent, text } from '../frame/params'
import { signIn, signOut } from '../frame/sign-in'
import { day, stamp } from '../frame/time'
import { industryName } from '../model/industries'
import { apply } from '../model/links'
import {
  blankCompany,
  blankMember,
  colleague,
  companies,
  companyRecord,
  departments,
  memberOf,
  members,
  people,
  rootOf,
  staffOf,
} from '../model/organisation'

const staffSize = (value: unknown) => (num(value) >= 1 && num(value) <= 5 ? num(value) : 1)

export default (api: Api): void => {
  api.open.post('/account/company/index/register', (params, call): SignInRecord => {
    const { db, now, proofs, link } = call
    const phone = text(params.mobile)
    const name = text(params.name)
    const type = num(params.type) === 1 ? 1 : 2
    if (!name) throw refuse('请输入企业名称')
    if (!industryName(num(params.industry_id))) throw refuse('请选择行业')
    if (!num(params.province_id) || !num(params.city_id)) throw refuse('请选择企业所在城市')
    proofs.check(params, phone, 'code_register')
    const user = people(db).find({ phone }) ?? people(db).insert({ phone, password: '', company_id: 0 })
    const company = companies(db).insert({
      ...blankCompany,
      name,
      type,
      user_id: user.id,
      staff_size: staffSize(params.staff_size),
      province_id: num(params.province_id),
      city_id: num(params.city_id),
      area_id: num(params.area_id),
      industry_id: num(params.industry_id),
      created_at: stamp(now),
    })
    const root = departments(db).insert({ company_id: company.id, pid: 0, name, sort: 0, leader_ids: [] })
    const nickname = `用户${phone.slice(-4)}`
    members(db).insert({
      ...blankMember,
      company_id: company.id,
      user_id: user.id,
      name: nickname,
      nickname,
      role: 1,
      department_ids: [root.id],
      job_at: day(now),
    })
    call.setUpCompany(company)
    const inviter = num(params.invite_code)
    if (inviter) apply(db, now, { company, user_id: user.id }, inviter, type)
    return signIn(db, user, link, company.id)
  })

  api.get('/account/company/index/details', ({ id }, { db, company, link }) => {
    const found = id ? companies(db).get(num(id)) : company
    if (!found || found.closed) throw refuse('企业不存在，请核对邀请码')
    const record = companyRecord(db, found, link)
    if (found.id === company.id) return record
    // Others learn what they need to apply for a link.
    return { id: record.id, name: record.name, mobile: record.mobile, user: { name: record.user.name } }
  })

  api.post('/account/company/index/update', { admin: true }, (params, { db, company }) => {
    const changes = given({
      name: sent(params.name, text),
      logo_path: sent(params.logo_path, text),
      staff_size: sent(params.staff_size, staffSize),
      address: sent(params.address, text),
      province_id: sent(params.province_id, num),
      city_id: sent(params.city_id, num),
      area_id: sent(params.area_id, num),
      shop_name: sent(params.shop_name, text),
      shop_province_id: sent(params.shop_province_id, num),
      shop_city_id: sent(params.shop_city_id, num),
      shop_area_id: sent(params.shop_area_id, num),
      shop_address_remarks: sent(params.shop_address_remarks, text),
      service_phone: sent(params.service_phone, text),
      latitude: sent(params.latitude, num),
      longitude: sent(params.longitude, num),
      shop_facade_path: sent(params.shop_facade_path, text),
    })
    if (changes.name === '') throw refuse('请输入企业名称')
    // A dealer's place is agreed with its brand.
    const agreed = ['address', 'province_id', 'city_id', 'area_id', 'shop_name'] as const
    const moved = agreed.some(field => field in changes && changes[field] !== company[field])
    if (company.dealer_brand_rel_id && moved) throw refuse('门店名称、区域和地址由品牌方维护，不能修改')
    companies(db).update(company.id, changes)
    if (changes.name) departments(db).update(rootOf(db, company.id).id, { name: changes.name })
  })

  api.get('/account/company/auth/getAdminList', (_, { db, company, link }): AdminRecord[] =>
    staffOf(db, company.id)
      .filter(({ role }) => role > 0)
      .map(({ user_id, name, picture }) => ({
        id: user_id,
        name,
        picture_url: link(picture),
        type: user_id === company.user_id ? 1 : 2,
      })),
  )

  api.post('/account/company/auth/addAdmin', { admin: true }, ({ user_ids }, { db, company }) => {
    for (const user_id of ids(user_ids)) {
      const member = colleague(db, company.id, user_id)
      if (!member.role) members(db).update(member.id, { role: 2 })
    }
  })

  api.post('/account/company/auth/deleteAdmin', { admin: true }, ({ user_id }, { db, company }) => {
    const member = memberOf(db, company.id, num(user_id))
    if (!member?.role) throw refuse('该员工不是管理员')
    if (member.user_id === company.user_id) throw refuse('不能删除企业所有人')
    members(db).update(member.id, { role: 0 })
  })

  api.post('/account/company/auth/transfer', { owner: true }, (params, call) => {
    const { db, user, company, member, token, proofs } = call
    const heir = colleague(db, company.id, num(params.user_id))
    if (heir.user_id === user.id) throw refuse('您已是企业所有人，请选择其他员工')
    proofs.check(params, user.phone, 'code_change')
    companies(db).update(company.id, { user_id: heir.user_id })
    members(db).update(heir.id, { role: 1 })
    members(db).update(member.id, { role: 2 })
    signOut(db, { token })
  })

  api.post('/account/company/index/cancel', { owner: true }, (params, { db, user, company, proofs }) => {
    proofs.check(params, user.phone, 'code_change')
    companies(db).update(company.id, { closed: true })
    signOut(db, { company_id: company.id })
  })
}
