/*
 * Manages a company's roles: their permissions, the people who hold them, and the system's
 * templates they can start from. Roles and templates share one table, where a template has
 * company_id 0. Who holds a role is not stored with the role but in the role_ids of each member,
 * so reading the holders goes through the staff, and changing them rewrites members. Listing,
 * saving and deleting run through simpleRecords, with hooks for what is special about roles.
 */
import type { PermissionNode, RoleDetails, RoleRecord } from '../../src/store/records/account'
import { own, refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { keepClockers } from '../model/clockers'
import { rulesOf } from '../model/clue-rules'
import { isBrand, members, menuFor, permissionsOf, roles, staffOf, type Role } from '../model/organisation'
import { everyPermission, permissionTree } from '../model/permissions'

/**
 * The ids given here are those of users, not of members; setHolders expects the same kind.
 */
const holders = ({ db, company, link }: Call, role: Role) =>
  staffOf(db, company.id)
    .filter(({ role_ids }) => role_ids.includes(role.id))
    .map(({ user_id, name, picture }) => ({ id: user_id, name, picture_url: link(picture) }))

/** Gives the role to exactly these people of the company. */
function setHolders({ db, company }: Call, role: Role, user_ids: number[]): void {
  // Only a member who gains or loses the role is written. With role 5 and role_ids [3, 5],
  // somebody who keeps it gets [3, 5] again, of equal length, and is skipped; somebody who loses
  // it gets [3] and is updated.
  for (const { id, user_id, role_ids } of staffOf(db, company.id)) {
    const others = role_ids.filter(other => other !== role.id)
    const wanted = user_ids.includes(user_id) ? [...others, role.id] : others
    if (wanted.length !== role_ids.length) members(db).update(id, { role_ids: wanted })
  }
}

export default (api: Api): void => {
  api.get(
    '/account/user/role/getPermissionsList',
    'any member',
    {},
    (_, { company, link }): PermissionNode[] => permissionTree(permissionsOf(company), link),
  )
  api.get('/account/user/role/getUserMenuList', 'any member', {}, (_, { db, member }) => menuFor(db, member))

  const templates = ({ db }: Pick<Call, 'db'>) => roles(db).list({ company_id: 0 })
  // The app lets only brands make roles: a store begins with the system's.
  api.onNewCompany(({ db, company }) => {
    // A company that already has a role is left alone, so running this again adds no second set.
    if (isBrand(company) || roles(db).find({ company_id: company.id })) return
    // system_role_id remembers the template, by which the system list later tells that it is in
    // use.
    for (const { id, name, permission_ids } of templates({ db }))
      roles(db).insert({ company_id: company.id, name, permission_ids, system_role_id: id })
  })
  api.get('/account/user/role/getSystemList', 'any member', {}, (_, call) =>
    templates(call).map(({ id, name }) => {
      const used = roles(call.db).find({ company_id: call.company.id, system_role_id: id })
      return { id, name, status: used ? 1 : 0 }
    }),
  )

  api.get('/account/user/role/details', 'any member', { id: read.id() }, ({ id }, call): RoleDetails => {
    const role = roles(call.db).get(id)
    // Templates may be viewed by any company, so own, which asks for the company's own row, would
    // not do here.
    if (!role || (role.company_id && role.company_id !== call.company.id)) throw refuse('角色不存在或已删除')
    // The top level of the tree is dropped: the details show the modules beneath it, and of those
    // just the ones whose id the role holds.
    const modules = permissionTree(permissionsOf(call.company), call.link).flatMap(
      ({ children = [] }) => children,
    )
    return {
      id: role.id,
      name: role.name,
      permission: modules.filter(({ id }) => role.permission_ids.includes(id)),
      permission_ids: role.permission_ids,
      user: holders(call, role),
    }
  })

  simpleRecords(api, {
    rows: roles,
    title: '角色',
    needs: { view: 'any member', change: 'admin' },
    calls: {
      list: '/account/user/role/list',
      save: '/account/user/role/addOrUpdate',
      remove: '/account/user/role/delete',
    },
    unpaged: true,
    show(role, call): RoleRecord {
      const user = holders(call, role)
      // Number turns the boolean into the 1 or 0 of the record.
      const is_pool = Number(rulesOf(call.db, call.company.id).pool_role_ids.includes(role.id))
      return { id: role.id, name: role.name, num: user.length, user, is_pool }
    },
    blank: () => ({ permission_ids: [], system_role_id: 0 }),
    fields: {
      permission_ids: read.ids().map(ids => ids.filter(id => everyPermission.has(id))),
      // Only sent when a template was taken over.
      system_role_id: read.id().ifSent(),
    },
    extras: { user_ids: read.ids() },
    // A role may only refer to an existing template; 0 or nothing sent means that it has none.
    check({ system_role_id }, call) {
      if (system_role_id && !templates(call).some(({ id }) => id === system_role_id))
        throw refuse('系统角色不存在')
      keepClockers(call)
    },
    // The holders are not part of the role's row. They are set once it is saved, because a new
    // role has no id before that. The list is complete: whoever is missing from it loses the role.
    afterSave(role, { user_ids }, call) {
      setHolders(call, role, user_ids)
    },
    beforeRemove(role, call) {
      // Deleting a role that is still held would leave its id behind in the members' role_ids.
      if (holders(call, role).length) throw refuse('该角色下还有成员，请先移除成员')
    },
  })

  api.post(
    '/account/user/role/unbind',
    'admin',
    { id: read.id(), user_ids: read.ids() },
    ({ id, user_ids }, call) => {
      const role = own(roles(call.db), id, call.company, '角色不存在或已删除')
      keepClockers(call)
      // setHolders wants everyone who is to have the role, so the sent people are taken out of the
      // present holders. Somebody who was sent but doesn't hold the role changes nothing.
      const staying = holders(call, role).filter(({ id }) => !user_ids.includes(id))
      setHolders(
        call,
        role,
        staying.map(({ id }) => id),
      )
    },
  )
}
