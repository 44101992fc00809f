import type { DepartmentNode } from '../../src/store/records/account'
import { own, refuse, type Api } from '../frame/api'
import { matches } from '../frame/pages'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import {
  colleague,
  companies,
  departments,
  departmentTree,
  moveMember,
  staffOf,
  withSubdepartments,
} from '../model/organisation'

const moveFields = {
  id: read.id(),
  // Who is moved, under the department that he leaves.
  department: read.list(read.record({ id: read.id().optional(), user_ids: read.ids() })),
}

const flat = (nodes: DepartmentNode[]): DepartmentNode[] =>
  nodes.flatMap(node => [node, ...flat(node.children)])

export default (api: Api): void => {
  api.get(
    '/account/user/department/list',
    'any member',
    { search_val: read.text(100) },
    ({ search_val }, { db, company }) => {
      const tree = departmentTree(db, company.id)
      return search_val ? flat(tree).filter(({ name }) => matches(search_val, name)) : tree
    },
  )

  simpleRecords(api, {
    rows: departments,
    title: '部门',
    needs: { view: 'any member', change: 'admin' },
    calls: { save: '/account/user/department/addOrUpdate', remove: '/account/user/department/delete' },
    // As long as the name of a company may be.
    maxNameLength: 64,
    // The app names it neither for a new department nor when it renames one.
    fields: { sort: read.whole(0, 1_000_000).ifSent() },
    // Only a new department takes its place from the call.
    extras: { pid: read.id().or(0) },
    blank: (_, { pid }) => ({ pid, sort: 0, leader_ids: [] }),
    mustDiffer: (department, other) => department.pid === other.pid,
    check({ id, pid }, { db, company }) {
      if (!id) own(departments(db), pid, company, '请选择上级部门')
    },
    // The topmost department is the company itself.
    afterSave({ pid, name }, _, { db, company }) {
      if (!pid) companies(db).update(company.id, { name })
    },
    beforeRemove({ id, pid }, { db, company }) {
      if (!pid) throw refuse('不能删除企业')
      const below = withSubdepartments(departments(db).list({ company_id: company.id }), id)
      const staffed = staffOf(db, company.id).some(member => member.department_ids.some(id => below.has(id)))
      if (staffed) throw refuse('部门中还有员工，请先移走')
      for (const department of below) if (department !== id) departments(db).remove(department)
    },
  })

  api.post(
    '/account/user/department/setSupervisor',
    'admin',
    { id: read.id(), user_ids: read.ids() },
    (input, call) => {
      const { db, company } = call
      const department = own(departments(db), input.id, company, '部门不存在')
      for (const user_id of input.user_ids) colleague(db, company.id, user_id)
      departments(db).update(department.id, { leader_ids: input.user_ids })
    },
  )

  api.post(
    '/account/user/department/batchMove',
    'admin',
    moveFields,
    ({ id, department }, { db, company }) => {
      const target = own(departments(db), id, company, '部门不存在').id
      for (const source of department)
        for (const user_id of source.user_ids) {
          const member = colleague(db, company.id, user_id)
          const others = member.department_ids.filter(old => old !== source.id && old !== target)
          moveMember(db, member, [target, ...others])
        }
    },
  )
}
