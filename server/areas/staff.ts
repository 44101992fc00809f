/*
 * Lists, shows, hires, changes and dismisses the people of a company. A person is kept in two
 * places: an account with the phone, shared between companies, and a member row for each company
 * with name, departments, roles and status. Saving goes to hire or change depending on whether an
 * id was sent, and both take the member's fields from memberFields, which checks them against the
 * company. Requests and replies carry the account's id, while member updates go by the row's own
 * id. Leaving only marks the row, so that hire can take it up again.
 */
import type { PageData } from '../../src/store/records/common'
import type { StaffDetail, StaffRecord } from '../../src/store/records/account'
import { own, refuse, type Api, type Call } from '../frame/api'
import { mapPage, matches, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { signOut } from '../frame/sign-in'
import { stamp } from '../frame/time'
import { reassignAccount } from '../model/accounts'
import { passOverSigner } from '../model/approval-runs'
import { keepClockers } from '../model/clockers'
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
  stopLeading,
  type Member,
} from '../model/organisation'

/**
 * Without a status the list holds the present members (1); 2 asks for those who have left.
 */
const listFields = {
  ...paging,
  search_val: read.text(100),
  status: read.oneOf([1, 2]).or(1),
  department_id: read.id().optional(),
}

const formFields = {
  id: read.id().optional(),
  name: read.text(30).called('姓名').required('请填写姓名'),
  nickname: read.text(30).called('昵称'),
  phone: read.mobile().required('请填写手机'),
  picture: read.storedPath(),
  position: read.text(50).called('职位'),
  job_at: read.date().called('入职时间'),
  // Left out while it isn't known.
  sex: read.oneOf([0, 1, 2]).ifSent(),
  department_ids: read.ids(100).required('请选择部门'),
  superior_user_ids: read.ids(100),
  user_role_ids: read.ids(100),
}
type StaffForm = read.Input<typeof formFields>

export default (api: Api): void => {
  api.get(
    '/account/user/index/list',
    'any member',
    listFields,
    (input, { db, company, link }): PageData<StaffRecord> => {
      const all = departments(db).list({ company_id: company.id })
      const { status, search_val, department_id } = input
      // The search looks at the name alone, and a department matches only people placed directly
      // in it, not those in departments below.
      const found = members(db).list(
        { company_id: company.id, status },
        ({ name, department_ids }) =>
          matches(search_val, name) && (!department_id || department_ids.includes(department_id)),
      )
      // Records are built after paging, so the work is done for the rows of one page only.
      return mapPage(paged(found, input), member => ({
        ...personRecord(db, member, link),
        competent_department_ids: ledBy(all, member.user_id),
        department_rel: named(all, member.department_ids),
      }))
    },
  )

  api.get(
    '/account/user/index/details',
    'any member',
    { id: read.id().optional() },
    ({ id }, call): StaffDetail => {
      const { db, company, link } = call
      // Without an id the caller reads himself. An id is looked up within the caller's company, so
      // somebody from elsewhere is reported as missing.
      const member = id ? memberOf(db, company.id, id) : call.member
      if (!member) throw refuse('该员工不存在')
      const nameOf = namesOf(db, company.id)
      return {
        ...personRecord(db, member, link),
        role: named(roles(db).list({ company_id: company.id }), member.role_ids),
        superior_name: member.superior_user_ids.map(nameOf),
        resigned_time: member.resigned_time,
      }
    },
  )

  api.post('/account/user/index/addOrUpdate', 'any member', formFields, (form, call) => {
    const { db, user, company, member } = call
    // A role above 0 may save the full form for anybody in the company. Everyone else falls
    // through to the lines below.
    if (member.role > 0) {
      keepClockers(call)
      return form.id ? change(colleague(db, company.id, form.id), form, call) : hire(form, call)
    }
    // The personal page sends the whole record, of which everybody may change his own picture.
    if (form.id !== user.id) throw refuse('只有管理员可以修改其他员工的信息')
    // The other fields of the form are dropped silently, so a member cannot give himself roles or
    // another department.
    members(db).update(member.id, { picture: form.picture })
  })

  api.post('/account/user/index/updateStatus', 'admin', { id: read.id() }, ({ id }, call) => {
    const { db, user, company, now } = call
    const member = colleague(db, company.id, id)
    // The company's user_id must keep pointing at a present member, so its owner has to hand it
    // over before he can leave.
    if (member.user_id === company.user_id) throw refuse('企业所有人不能离职，请先移交企业')
    if (member.user_id === user.id) throw refuse('不能删除自己')
    keepClockers(call)
    // The row stays with status 2 and a leaving time, which keeps the person readable in details.
    // Clearing role and role_ids takes his rights away with it.
    members(db).update(member.id, { status: 2, role: 0, role_ids: [], resigned_time: stamp(now) })
    stopLeading(db, member, departmentsLedBy(db, member))
    passOverSigner(db, now, member)
    // Only sessions in this company end; the person may still work in another one.
    signOut(db, { user_id: member.user_id, company_id: company.id })
  })
}

/** What the form sets in a person's place in the company. */
function memberFields(form: StaffForm, { db, company }: Call) {
  // The id and the phone are taken out because both belong to the account: spread into a member
  // update, the id would clash with the row's own.
  const { id: user_id, phone: _phone, user_role_ids: role_ids, ...fields } = form
  // Departments and roles of another company stop the save, whereas superiors who don't fit are
  // just left out below.
  for (const id of fields.department_ids) own(departments(db), id, company, '部门不存在')
  for (const id of role_ids) own(roles(db), id, company, '角色不存在或已删除')
  // The form sends back a superior who has left since.
  const superior_user_ids = fields.superior_user_ids.filter(
    id => id !== user_id && memberOf(db, company.id, id)?.status === 1,
  )
  // A sex that wasn't sent is absent here, so a change keeps the stored value and a hire takes the
  // one from blankMember.
  return { ...fields, role_ids, superior_user_ids }
}

function hire(form: StaffForm, call: Call): { id: number } {
  const { db, company } = call
  const { phone } = form
  // Who has an account already, from another company or from earlier, keeps it.
  const person =
    people(db).find({ phone }) ?? people(db).insert({ phone, password: '', company_id: company.id })
  const earlier = memberOf(db, company.id, person.id)
  // Only a present member is a duplicate. With status 2 the old row is reused below, which keeps
  // one row per person and company.
  if (earlier?.status === 1) throw refuse('该手机号的员工已存在')
  // The order of the spreads matters: blank values first, then the form, then the ids, so that
  // somebody who returns does not keep the status of his departure.
  const member: Omit<Member, 'id'> = {
    ...blankMember,
    ...memberFields(form, call),
    company_id: company.id,
    user_id: person.id,
  }
  if (earlier) members(db).update(earlier.id, member)
  else members(db).insert(member)
  return { id: person.id }
}

function change(member: Member, form: StaffForm, call: Call): { id: number } {
  const { db, user } = call
  const person = people(db).get(member.user_id)!
  const { phone } = form
  if (phone !== person.phone) {
    // The phone is the way into an account: whoever changes it could sign in as that person.
    if (person.id === user.id) throw refuse('请通过“修改”更换自己的手机号')
    // Rows of every status are counted, so a person who left another company has two rows here and
    // is protected like one who still works there.
    const isKnownElsewhere = members(db).list({ user_id: person.id }).length > 1
    if (member.role > 0 || isKnownElsewhere) throw refuse('该员工的手机号只能由本人修改')
    reassignAccount(db, person.id, phone)
  }
  const { department_ids, ...fields } = memberFields(form, call)
  // Departments are split from the other fields and changed through moveMember only, so the plain
  // update below must not carry them.
  moveMember(db, member, department_ids)
  members(db).update(member.id, fields)
  return { id: person.id }
}
