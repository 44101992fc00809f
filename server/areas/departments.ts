import type { DepartmentNode } from '../../src/store/records/account'
import { own, refuse, type Api } from '../frame/api'
import { matches } from '../frame/pages'
import { ids, list, num, sent, type Params } from '../frame/params'
import { records } from '../frame/simple-records'
import {
  companies,
  departments,
  departmentTree,
  memberOf,
  moveMember,
  staffOf,
  withSubdepartments,
  type Department,
} from '../model/organisation'

const path = '/account/user/department'
const needs = { admin: true } as const

const flat = (nodes: DepartmentNode[]): DepartmentNode[] =>
  nodes.flatMap(node => [node, ...flat(node.children)])

export default (api: Api): void => {
  api.get(`${path}/list`, ({ search_val }, { db, company }) => {
    const tree = departmentTree(db, company.id)
    return search_val ? flat(tree).filter(({ name }) => matches(search_val, name)) : tree
  })

  records<Department>(api, path, {
    rows: departments,
    title: '部门',
    needs,
    calls: { save: 'addOrUpdate', remove: 'delete' },
    blank: () => ({ pid: 0, sort: 0, leader_ids: [] }),
    read: ({ id, pid, sort }) => ({ pid: id ? undefined : num(pid), sort: sent(sort, num) }),
    rivals: (department, other) => department.pid === other.pid,
    check({ id, pid }, { db, company }) {
      if (!id) own(departments(db), pid, company, '请选择上级部门')
    },
    // The topmost department is the company itself.
    saved({ pid, name }, _, { db, company }) {
      if (!pid) companies(db).update(company.id, { name })
    },
    removing({ id, pid }, { db, company }) {
      if (!pid) throw refuse('不能删除企业')
      const below = withSubdepartments(departments(db).list({ company_id: company.id }), id)
      const staffed = staffOf(db, company.id).some(member => member.department_ids.some(id => below.has(id)))
      if (staffed) throw refuse('部门中还有员工，请先移走')
      for (const department of below) if (department !== id) departments(db).remove(department)
    },
  })

  api.post(`${path}/setSupervisor`, needs, ({ id, user_ids }, { db, company }) => {
    const department = own(departments(db), num(id), company, '部门不存在')
    const leader_ids = ids(user_ids).filter(user => memberOf(db, company.id, user)?.status === 1)
    departments(db).update(department.id, { leader_ids })
  })

  api.post(`${path}/batchMove`, needs, ({ id, department }, { db, company }) => {
    const target = own(departments(db), num(id), company, '部门不存在').id
    for (const source of list(department) as Params[])
      for (const user of ids(source.user_ids)) {
        const member = memberOf(db, company.id, user)
        if (!member) throw refuse('该员工不存在')
        const others = member.department_ids.filter(old => old !== num(source.id) && old !== target)
        moveMember(db, member, [target, ...others])
      }
  })
}
