import type { PageData } from '../../src/store/records/common'
import type { StaffDetail, StaffRecord } from '../../src/store/records/account'
import { refuse, type Api, type Call } from '../frame/api'
import { mapPage, matches, paged } from '../frame/pages'
import { given, ids, isMobile, num, sent, text, type Params } from '../frame/params'
import { signOut } from '../frame/sign-in'
import { day, stamp } from '../frame/time'
import { reassignAccount } from '../model/accounts'
import {
  blankMember,
  colleague,
  departments,
  departmentsLedBy,
  ledBy,
  memberOf,
  members,
  moveMember,
  named,
  namesOf,
  people,
  personRecord,
  roles,
  staffOf,
  stopLeading,
  type Member,
} from '../model/organisation'

export default (api: Api): void => {
  api.get('/account/user/index/list', (params, { db, company, link }): PageData<StaffRecord> => {
    const all = departments(db).list({ company_id: company.id })
    const department = num(params.department_id)
    const found = members(db).list(
      { company_id: company.id, status: num(params.status) || 1 },
      ({ name, department_ids }) =>
        matches(params.search_val, name) && (!department || department_ids.includes(department)),
    )
    return mapPage(paged(found, params), member => ({
      ...personRecord(db, member, link),
      competent_department_ids: ledBy(all, member.user_id),
      department_rel: named(all, member.department_ids),
    }))
  })

  api.get('/account/user/index/details', ({ id }, { db, company, member: own, link }): StaffDetail => {
    const member = id ? memberOf(db, company.id, num(id)) : own
    if (!member) throw refuse('该员工不存在')
    const nameOf = namesOf(db, company.id)
    return {
      ...personRecord(db, member, link),
      role: named(roles(db).list({ company_id: company.id }), member.role_ids),
      superior_name: member.superior_user_ids.map(nameOf),
      competent_department_ids: departmentsLedBy(db, member),
      status: member.status,
      resigned_time: member.resigned_time,
    }
  })

  api.post('/account/user/index/addOrUpdate', (params, call) => {
    const { db, user, member: own } = call
    if (own.role > 0) return params.id ? change(params, call) : add(params, call)
    // The personal page sends the whole record, of which everybody may change his own picture.
    if (num(params.id) !== user.id) throw refuse('只有管理员可以修改其他员工的信息')
    members(db).update(own.id, { picture: sent(params.picture, text) })
  })

  api.post('/account/user/index/updateStatus', { admin: true }, ({ id }, { db, user, company, now }) => {
    const member = colleague(db, company.id, num(id))
    if (member.user_id === company.user_id) throw refuse('企业所有人不能离职，请先移交企业')
    if (member.user_id === user.id) throw refuse('不能删除自己')
    members(db).update(member.id, { status: 2, role: 0, role_ids: [], resigned_time: stamp(now) })
    stopLeading(db, member, departmentsLedBy(db, member))
    signOut(db, { user_id: member.user_id, company_id: company.id })
  })
}

/** What the staff form sets, checked against the company. */
function fieldsOf(params: Params, { db, company }: Call) {
  const known = departments(db).list({ company_id: company.id })
  const staff = new Set(staffOf(db, company.id).map(({ user_id }) => user_id))
  const ownRoles = new Set(
    roles(db)
      .list({ company_id: company.id })
      .map(({ id }) => id),
  )
  const department_ids = sent(params.department_ids, value =>
    ids(value).filter(id => known.some(department => department.id === id)),
  )
  if (department_ids?.length === 0) throw refuse('请选择部门')
  if (params.name !== undefined && !text(params.name)) throw refuse('请填写姓名')
  return {
    name: sent(params.name, text),
    nickname: sent(params.nickname, text),
    picture: sent(params.picture, text),
    position: sent(params.position, text),
    job_at: sent(params.job_at, text),
    sex: sent(params.sex, num),
    department_ids,
    superior_user_ids: sent(params.superior_user_ids, value =>
      ids(value).filter(id => staff.has(id) && id !== num(params.id)),
    ),
    role_ids: sent(params.user_role_ids, value => ids(value).filter(id => ownRoles.has(id))),
  }
}

function add(params: Params, call: Call): { id: number } {
  const { db, company, now } = call
  const phone = text(params.phone)
  const { name, department_ids, ...more } = fieldsOf(params, call)
  if (!name) throw refuse('请填写姓名')
  if (!isMobile(phone)) throw refuse('请输入正确的手机号')
  if (!department_ids) throw refuse('请选择部门')
  // Who has an account already, from another company or from earlier, keeps it.
  const person =
    people(db).find({ phone }) ?? people(db).insert({ phone, password: '', company_id: company.id })
  const earlier = memberOf(db, company.id, person.id)
  if (earlier?.status === 1) throw refuse('该手机号的员工已存在')
  const member: Omit<Member, 'id'> = {
    ...blankMember,
    nickname: name,
    job_at: day(now),
    ...given(more),
    company_id: company.id,
    user_id: person.id,
    name,
    department_ids,
  }
  if (earlier) members(db).update(earlier.id, member)
  else members(db).insert(member)
  return { id: person.id }
}

function change(params: Params, call: Call): { id: number } {
  const { db, company, user } = call
  const member = colleague(db, company.id, num(params.id))
  const person = people(db).get(member.user_id)!
  const phone = sent(params.phone, text) ?? person.phone
  if (phone !== person.phone) {
    // The phone is the way into an account: whoever changes it could sign in as that person.
    if (person.id === user.id) throw refuse('请通过“修改”更换自己的手机号')
    const isKnownElsewhere = members(db).list({ user_id: person.id }).length > 1
    if (member.role > 0 || isKnownElsewhere) throw refuse('该员工的手机号只能由本人修改')
    reassignAccount(db, person.id, phone)
  }
  const { department_ids, ...fields } = fieldsOf(params, call)
  if (department_ids) moveMember(db, member, department_ids)
  members(db).update(member.id, fields)
  return { id: person.id }
}
