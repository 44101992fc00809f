import { refuse, type Call } from '../../frame/api'
import { checkDepartments, memberOf, members, type Member } from '../../model/organisation'
import { narrowed, peopleInView, View, visiblePeople } from '../../model/scopes'

/** One of these lets somebody look at attendance; at whose, his place in the company decides. */
export const lookingRights = ['workon_use', 'workon_data'] as const

/** The user himself, or somebody of his team, even one who has left. */
export function visibleMember(call: Call, user_id = call.user.id): Member {
  if (!visiblePeople(call, 'workon').has(user_id)) throw refuse('您没有权限查看该员工的考勤')
  return memberOf(call.db, call.company.id, user_id)!
}

/** The user's team, or those of it who are in a department or below it. */
export function teamMembers(call: Call, department_id?: number): Member[] {
  const { db, company } = call
  const team = peopleInView(call, 'workon', View.team)
  const dept_ids = department_id ? [department_id] : []
  checkDepartments(call, dept_ids)
  const chosen = narrowed(call, team, { dept_ids })
  return members(db).list({ company_id: company.id }, ({ user_id }) => chosen.has(user_id))
}
