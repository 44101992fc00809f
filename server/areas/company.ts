/*
 * Registers companies, shows and edits their profile, and manages who administers, owns or closes
 * them. Ownership is held twice, as the company's `user_id` and as role 1 of the member, with 2
 * for other administrators and 0 for the rest, so a transfer has to write both. Registering,
 * transferring and closing need a proof tied to a phone, which is checked before anything is
 * written. Registration ends by signing the user in to the new company, whereas transfer and
 * closing end with a sign-out.
 */
import type { AdminRecord, SignInRecord } from '../../src/store/records/account'
import { refuse, type Api } from '../frame/api'
import { proofFields } from '../frame/proofs'
import * as read from '../frame/read'
import { signIn, signOut } from '../frame/sign-in'
import { stamp } from '../frame/time'
import { keepClockers } from '../model/clockers'
import { keeperOf } from '../model/dealers'
import { industryName } from '../model/industries'
import { apply } from '../model/links'
import {
  colleague,
  companies,
  companyRecord,
  departments,
  foundCompany,
  memberOf,
  members,
  people,
  rootOf,
  staffOf,
} from '../model/organisation'
import { regionId, regionLevels } from '../model/region-choice'

const name = read.text(64).called('企业名称').required('请输入企业名称')

const registrationFields = {
  mobile: read.mobile().required('请输入手机号'),
  name,
  type: read.oneOf([1, 2]).or(2),
  // The registration form sends 10, which is none of the five sizes.
  staff_size: read
    .whole(1, 10)
    .or(1)
    .map(size => (size <= 5 ? size : 1)),
  industry_id: read.id().required('请选择行业'),
  province_id: regionId.required('请选择企业所在城市'),
  city_id: regionId.required('请选择企业所在城市'),
  area_id: regionId.or(0),
  invite_code: read.id().called('邀请码').optional(),
  ...proofFields,
}

/**
 * Only the fields that were sent end up in the changes, so a form that saves the logo alone leaves
 * the address as it is. The update below relies on this when it tests `field in changes`.
 */
const profileFields = read.ifSent({
  name,
  logo_path: read.storedPath(),
  staff_size: read.whole(1, 5).called('人员规模'),
  address: read.text(200).called('地址'),
  ...regionLevels,
  shop_name: read.text(64).called('门店名称'),
  shop_province_id: regionId.or(0),
  shop_city_id: regionId.or(0),
  shop_area_id: regionId.or(0),
  shop_address_remarks: read.text(200).called('地址备注'),
  service_phone: read.text(64).called('门店电话'),
  latitude: read.decimal(-90, 90).or(0),
  longitude: read.decimal(-180, 180).or(0),
  shop_facade_path: read.storedPath(),
})

export default (api: Api): void => {
  api.open.post('/account/company/index/register', registrationFields, (input, call): SignInRecord => {
    const { db, now, proofs, link } = call
    const { mobile: phone, name, type, staff_size, province_id, city_id, area_id, industry_id } = input
    if (!industryName(industry_id)) throw refuse('请选择行业')
    proofs.check(input, phone, 'code_register')
    // A phone that is already known keeps its person, so one person can found several companies.
    const user = people(db).find({ phone }) ?? people(db).insert({ phone, password: '', company_id: 0 })
    const profile = { name, type, staff_size, province_id, city_id, area_id, industry_id }
    // The founder is named after the last four digits of the phone: one that ends in 0032 gives
    // 用户0032.
    const company = foundCompany(
      db,
      { ...profile, user_id: user.id, created_at: stamp(now) },
      { name: `用户${phone.slice(-4)}` },
    )
    call.setUpCompany(company)
    // Applied only after the company has been set up, with the new company and its founder as the
    // applicants.
    if (input.invite_code) apply(db, now, { company, user_id: user.id }, input.invite_code, type)
    return signIn(db, user, link, company.id)
  })

  const detailsFields = { id: read.id().called('邀请码').optional() }
  api.get('/account/company/index/details', 'any member', detailsFields, ({ id }, { db, company, link }) => {
    // The invitation code is simply the id of a company. Without one the caller's own company is
    // shown.
    const found = id ? companies(db).get(id) : company
    if (!found || found.closed) throw refuse('企业不存在，请核对邀请码')
    const record = companyRecord(db, found, link)
    if (found.id === company.id) return record
    // Others learn what they need to apply for a link.
    return { id: record.id, name: record.name, mobile: record.mobile, user: { name: record.user.name } }
  })

  api.post('/account/company/index/update', 'admin', profileFields, (changes, { db, company }) => {
    // A dealer's place is agreed with its brand.
    const agreed = ['address', 'province_id', 'city_id', 'area_id', 'shop_name'] as const
    // Only a real difference counts as a move, so a dealer's form that sends the old address back
    // along with a new phone still goes through.
    const moved = agreed.some(field => field in changes && changes[field] !== company[field])
    if (keeperOf(db, company) && moved) throw refuse('门店名称、区域和地址由品牌方维护，不能修改')
    companies(db).update(company.id, changes)
    // The root department bears the company's name and has to be renamed with it.
    if (changes.name) departments(db).update(rootOf(db, company.id).id, { name: changes.name })
  })

  // `type` is told from the company's `user_id`, not from the role: 1 for the owner and 2 for the
  // other administrators.
  api.get('/account/company/auth/getAdminList', 'admin', {}, (_, { db, company, link }): AdminRecord[] =>
    staffOf(db, company.id)
      .filter(({ role }) => role > 0)
      .map(({ user_id, name, picture }) => ({
        id: user_id,
        name,
        picture_url: link(picture),
        type: user_id === company.user_id ? 1 : 2,
      })),
  )

  api.post('/account/company/auth/addAdmin', 'admin', { user_ids: read.ids() }, ({ user_ids }, call) => {
    const { db, company } = call
    // Runs before any role is written, here as in removal and transfer, so whatever it reads is
    // the state before the change.
    keepClockers(call)
    for (const user_id of user_ids) {
      const member = colleague(db, company.id, user_id)
      // Whoever has a role keeps it. Without this test, naming the owner in the list would turn
      // role 1 into 2.
      if (!member.role) members(db).update(member.id, { role: 2 })
    }
  })

  api.post('/account/company/auth/deleteAdmin', 'admin', { user_id: read.id() }, ({ user_id }, call) => {
    const { db, company } = call
    const member = memberOf(db, company.id, user_id)
    if (!member?.role) throw refuse('该员工不是管理员')
    if (member.user_id === company.user_id) throw refuse('不能删除企业所有人')
    keepClockers(call)
    members(db).update(member.id, { role: 0 })
  })

  api.post(
    '/account/company/auth/transfer',
    'owner',
    { user_id: read.id(), ...proofFields },
    (input, call) => {
      const { db, user, company, member, token, proofs } = call
      const heir = colleague(db, company.id, input.user_id)
      if (heir.user_id === user.id) throw refuse('您已是企业所有人，请选择其他员工')
      // The proof is checked against the phone of the present owner, not of the heir.
      proofs.check(input, user.phone, 'code_change')
      keepClockers(call)
      // These three writes belong together: the company points to the heir, the heir gets role 1,
      // and the former owner stays on as an administrator with role 2.
      companies(db).update(company.id, { user_id: heir.user_id })
      members(db).update(heir.id, { role: 1 })
      members(db).update(member.id, { role: 2 })
      signOut(db, { token })
    },
  )

  api.post('/account/company/index/cancel', 'owner', proofFields, (input, { db, user, company, proofs }) => {
    proofs.check(input, user.phone, 'code_change')
    // The company is only marked as closed and its row stays; the sign-out goes by company here,
    // not by the caller's token.
    companies(db).update(company.id, { closed: true })
    signOut(db, { company_id: company.id })
  })
}
