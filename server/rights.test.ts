// @vitest-environment node
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import type { PageData } from '../src/store/records/common'
import type { StaffDetail, UserMenu } from '../src/store/records/account'
import { day } from './frame/time'
import {
  changePerson,
  changeRole,
  leader,
  owner,
  partTimer,
  salesman,
  storeOwner,
  testServer,
  type TestServer,
} from './testing'

/**
 * One server carries all the tests here, so a write that succeeds in one test stays for the next.
 * The two that do write, the new picture and the changed role 3, must not alter anything that a
 * later test expects.
 */
let api: TestServer
beforeAll(async () => void (api = await testServer()))
afterAll(() => api.server.close())

/**
 * Taken before and after a call and compared whole, so a refused call that had already written to
 * one of these tables would fail the test. A change to a table outside this list goes unnoticed.
 */
const rows = () =>
  ['member', 'person', 'department', 'role', 'company', 'link', 'clue', 'customer'].map(name =>
    api.server.db.table(name).list(),
  )

/**
 * Each pair becomes a test of its own, with the path and the body as JSON in its title. The first
 * two share a path but differ in id, so that both adding a person and changing one are tried.
 */
const changes: [path: string, body: object][] = [
  ['/account/user/index/addOrUpdate', { id: '', name: '新人', phone: '13911112222', department_ids: [5] }],
  ['/account/user/index/addOrUpdate', { id: 16, name: '改名', phone: '13911112222', department_ids: [5] }],
  ['/account/user/index/updateStatus', { id: 16 }],
  ['/account/user/index/addInheritedData', { resign_uids: [21], inherit_uid: 5, obj_type: '', obj_ids: '' }],
  ['/account/user/department/addOrUpdate', { name: '新部门', pid: 1 }],
  ['/account/user/department/delete', { id: 9 }],
  ['/account/user/department/setSupervisor', { id: 5, user_ids: [5] }],
  ['/account/user/department/batchMove', { id: 9, department: [{ id: 5, user_ids: [5] }] }],
  ['/account/user/role/addOrUpdate', { id: 2, permission_ids: [1, 11, 1103] }],
  ['/account/user/role/unbind', { id: 1, user_ids: [18] }],
  ['/account/user/role/delete', { id: 3 }],
  ['/account/company/index/update', { name: '新名字' }],
  ['/account/company/auth/addAdmin', { user_ids: [5] }],
  ['/account/company/auth/deleteAdmin', { user_id: 7 }],
  ['/account/company/auth/add', { id: 20, type: 2 }],
  ['/account/company/auth/approve', { id: 9, audit_status: 2 }],
  ['/account/company/auth/cancel', { id: 5 }],
  ['/account/company/auth/transfer', { user_id: 5 }],
  ['/account/company/index/cancel', {}],
]

describe('people without an administrator role change nothing but themselves', () => {
  test.each(changes)('%s %j', async (path, body) => {
    const mine = await api.as(salesman)
    const before = rows()
    // The wording is matched and not just the code, because a body turned down for some other
    // reason would otherwise pass for a refusal of rights.
    expect((await mine(path, body)).msg).toMatch(/权限|只有/)
    expect(rows()).toEqual(before)
  })

  test('their own record takes a new picture, and nothing else of what is sent', async () => {
    const mine = await api.as(salesman)
    const picture = 'stored-files/me.png'
    const changes = { name: '李总', picture, department_ids: [1], user_role_ids: [1] }
    // The call succeeds although it also asks for a new name, department and role, so the answer
    // alone proves nothing. The record is read back to see that those three were left as they
    // were.
    expect((await changePerson(mine, 5, changes)).code).toBe(0)
    const { data } = await mine<StaffDetail>('/account/user/index/details')
    expect(data).toMatchObject({
      name: '李二',
      picture,
      department_ids: [5],
      role: [{ id: 2 }],
    })
  })
})

describe('administrators of another company reach nothing here', () => {
  test.each<[path: string, body: object]>([
    ['/account/user/index/updateStatus', { id: 16 }],
    ['/account/user/department/addOrUpdate', { id: 9, name: '改名' }],
    ['/account/user/department/addOrUpdate', { name: '新部门', pid: 1 }],
    ['/account/user/department/delete', { id: 9 }],
    ['/account/user/role/addOrUpdate', { id: 2, name: '改名' }],
    ['/account/user/role/addOrUpdate', { id: 101, name: '改名' }],
    ['/account/user/role/delete', { id: 3 }],
    ['/account/company/auth/approve', { id: 9, audit_status: 2 }],
    ['/account/company/auth/cancel', { id: 90 }],
    [
      '/account/user/index/addInheritedData',
      { resign_uids: [21], inherit_uid: 32, obj_type: '', obj_ids: '' },
    ],
  ])('%s %j', async (path, body) => {
    const mine = await api.as(storeOwner)
    const before = rows()
    // A 404 is ruled out along with success, so a misspelt path in the table can't pass for a
    // refusal.
    expect([0, 404]).not.toContain((await mine(path, body)).code)
    expect(rows()).toEqual(before)
  })

  test('of its profile they read what the invitation shows', async () => {
    const mine = await api.as(storeOwner)
    const { data } = await mine('/account/company/index/details?id=12')
    // The comparison is exact: one more field in the answer fails the test. Company 20, read next
    // by the same account through the same path, does show an address, so the short answer depends
    // on who asks about whom.
    expect(data).toEqual({ id: 12, name: '示范品牌', mobile: owner, user: { name: '王一' } })
    expect((await mine('/account/company/index/details?id=20')).data).toHaveProperty('address')
  })

  test('nor do they see its people', async () => {
    const mine = await api.as(storeOwner)
    expect((await mine('/account/user/index/details?id=5')).code).not.toBe(0)
    expect((await mine('/account/user/role/details?id=2')).code).not.toBe(0)
    const { data } = await mine<PageData<unknown>>('/account/user/index/list?size=100')
    // With room for 100 on the page, the total still stays at 3.
    expect(data.total).toBe(3)
  })
})

test('requests for links are read by administrators only', async () => {
  const mine = await api.as(leader)
  expect((await mine('/account/company/auth/getApproveList?action=1')).msg).toMatch(/权限/)
})

test("the team's targets are for those who are offered the team's view", async () => {
  // The month is cut from the server's clock, not the machine's, so that it is the one the server
  // itself takes for the current month.
  const month = day(api.server.clock.now()).slice(0, 7)
  const views = [
    [owner, true],
    [leader, true],
    [salesman, true],
    [partTimer, false],
  ] as const
  for (const [account, seesTeam] of views) {
    const mine = await api.as(account)
    const offered = await mine<string[]>('/manage/basic/stat/getPrivilegeMenu?module_type=target_manage')
    const rings = (type: number) =>
      mine(`/manage/target/stat/getSpeedList?data_type=${type}&stat_time=${month}`)
    expect(offered.data.includes('team')).toBe(seesTeam)
    // The menu and the data are checked against the same flag, since leaving out a menu entry
    // doesn't by itself stop anybody from calling the path. Type 2 must follow the flag, while
    // type 1 gives three entries to each of the four accounts.
    expect((await rings(2)).code === 0).toBe(seesTeam)
    expect((await rings(1)).data).toHaveLength(3)
  }
})

test('a store is offered nothing that is for sellers, and can do none of it', async () => {
  const [shop, boss] = [await api.as(storeOwner), await api.as(owner)]
  const sellers = ['经销商', '预存款', '供货订单']
  // Turning the answer into text finds a name at whatever depth of the permission list it stands.
  const offered = async (mine: typeof shop) =>
    JSON.stringify((await mine('/account/user/role/getPermissionsList')).data)
  for (const name of sellers) {
    // The owner has to see each name first. Without this, a renamed permission would make the
    // check on the store pass for nothing.
    expect(await offered(boss)).toContain(name)
    expect(await offered(shop)).not.toContain(name)
  }
  // Not being offered a right is one thing; here the paths are called directly, and must refuse.
  for (const path of ['/account/company/dealer/list', '/manage/purchase/index/getSupplyList'])
    expect((await shop(path)).msg).toMatch(/权限/)
})

test('a role gives the rights of its modules, and they are asked at every call', async () => {
  const customers = '/manage/customer/mall/getList'
  const mine = await api.as(partTimer)
  const menu = async () => (await mine<UserMenu>('/account/user/role/getUserMenuList')).data
  expect((await menu()).menu).toMatchObject({ clue: ['use'], customer: ['use'] })
  expect((await menu()).menu).not.toHaveProperty('contract')
  expect((await mine(customers)).code).toBe(0)

  const boss = await api.as(owner)
  // The part-timer's session stays open while the role changes under it. The next two calls go
  // through that same session, so they pass only if rights are looked up per call and not kept
  // from the login.
  await changeRole(boss, 3, { permission_ids: [1, 11, 1101] })
  expect(await menu()).toEqual({ category: ['business'], menu: { clue: ['use'] } })
  expect((await mine(customers)).msg).toBe('您没有权限进行此操作，请联系管理员')
})
