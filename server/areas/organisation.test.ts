// @vitest-environment node
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { PageData } from '../../src/store/records/common'
import type {
  AuthLink,
  AuthRequest,
  DepartmentNode,
  InheritRecord,
  ResignedMember,
  RoleRecord,
  StaffDetail,
  StaffRecord,
} from '../../src/store/records/account'
import {
  changePerson,
  leader,
  owner,
  salesman,
  storeOwner,
  testServer,
  type Reply,
  type TestServer,
} from '../testing'

let api: TestServer
let boss: Awaited<ReturnType<TestServer['as']>>
// Each test gets a server and a sign-in of its own, so the changes of one test don't reach the
// next and the counts can be exact.
beforeEach(async () => {
  api = await testServer()
  boss = await api.as(owner)
})
afterEach(() => api.server.close())

const staffForm = {
  name: '冯九',
  phone: '13911112222',
  department_ids: [9],
  job_at: '2026-05-06',
  user_role_ids: [2],
}

// The phone number identifies the person: it can't be added twice while he works here, and after
// he has left it leads back to his old id.
test('a new colleague signs in by text message, leaves, and comes back with the same account', async () => {
  const save = '/account/user/index/addOrUpdate'
  const { id } = (await boss<{ id: number }>(save, { ...staffForm, id: '' })).data
  expect((await boss(save, { ...staffForm, id: '' })).msg).toBe('该手机号的员工已存在')
  // A function, so that each attempt asks for a new proof instead of sending a used one.
  const signIn = async () =>
    api.call('/account/user/auth/login', {
      ...{ type: 1, account: staffForm.phone },
      ...(await api.proof(staffForm.phone, 'code_login')),
    })
  expect((await signIn()).data).toMatchObject({ id, first_login: 1, user: { department_name: ['售后部'] } })

  // This makes the colleague leave. His sign-in then fails until the same form is saved again.
  await boss('/account/user/index/updateStatus', { id })
  expect((await signIn()).code).not.toBe(0)
  expect((await boss<{ id: number }>(save, { ...staffForm, id: '' })).data.id).toBe(id)
  expect((await signIn()).code).toBe(0)
})

test('a save takes the place of the record, but for the sex, which the form leaves out', async () => {
  const read = async () => (await boss<StaffDetail>('/account/user/index/details?id=16')).data
  await changePerson(boss, 16, { sex: 1 })
  expect(await read()).toMatchObject({ department_ids: [5, 9], superior_name: ['王一'] })
  const { name, phone, department_ids } = await read()
  // The form leaves out the start date, the superiors and the roles, and these come back empty;
  // sex is missing as well but must keep its 1.
  await boss('/account/user/index/addOrUpdate', { id: '16', name, phone, department_ids, position: '店长' })
  expect(await read()).toMatchObject({ sex: 1, position: '店长', job_at: '', superior_name: [], role: [] })
})

test('departments count the people below them, and go only when they are empty', async () => {
  const path = '/account/user/department'
  const tree = async () => (await boss<DepartmentNode[]>(`${path}/list`)).data[0]!
  // The root counts everybody below it: 24 and 2 make 26.
  expect(await tree()).toMatchObject({
    p_ids: 0,
    count: 26,
    children: [
      { id: 5, count: 24 },
      { id: 9, count: 2 },
    ],
  })
  // Department 5 still has people and 1 is the root, so neither can go.
  expect((await boss(`${path}/delete`, { id: 5 })).code).not.toBe(0)
  expect((await boss(`${path}/delete`, { id: 1 })).code).not.toBe(0)
  expect((await boss(`${path}/addOrUpdate`, { name: '售后部', pid: 1 })).msg).toBe('部门名称已存在')
  // The outer id is where people go, and the entries say which departments they leave. Moving
  // these two empties department 9, so it can be deleted next.
  await boss(`${path}/batchMove`, { id: 5, department: [{ id: 9, user_ids: [16, 32] }] })
  expect((await boss(`${path}/delete`, { id: 9 })).code).toBe(0)
  expect((await tree()).children.map(({ id }) => id)).toEqual([5])
  // The root department stands for the company, so renaming it must change the company's name too.
  await boss(`${path}/addOrUpdate`, { id: 1, name: '示范集团' })
  expect((await boss('/account/company/index/details')).data).toMatchObject({ name: '示范集团' })
})

test('only who leads a department is a manager', async () => {
  // The list takes the place of the earlier one: the salesman becomes a manager, and the former
  // leader stops being one.
  await boss('/account/user/department/setSupervisor', { id: 5, user_ids: [5] })
  expect((await api.as(salesman)).record.is_manage).toBe(1)
  expect((await api.as(leader)).record.is_manage).toBe(2)
})

/**
 * The ids are text here on purpose of coverage: the route has to take them like numbers. Person 18
 * goes from department 5 to 9.
 */
const move = { id: 9, department: [{ id: '5', user_ids: ['18'] }] }

// The calls are wrapped in functions because this table is built before beforeEach has set boss.
// In the third row he keeps department 5 next to 9, so he still leads it.
test.each<[how: string, act: () => Promise<Reply>, leads: number[]]>([
  ['moved', () => boss('/account/user/department/batchMove', move), []],
  ['moved by his form', () => changePerson(boss, 18, { department_ids: [9] }), []],
  ['given a second department', () => changePerson(boss, 18, { department_ids: [9, 5] }), [5]],
])('a leader who is %s leads only where he stays', async (_, act, leads) => {
  expect((await act()).code).toBe(0)
  const { data } = await boss<PageData<StaffRecord>>('/account/user/index/list?size=99')
  expect(data.list.find(({ id }) => id === 18)?.competent_department_ids).toEqual(leads)
})

test('a role is deleted once nobody has it', async () => {
  const path = '/account/user/role'
  await boss(`${path}/addOrUpdate`, {
    id: '',
    name: '督导',
    system_role_id: 101,
    user_ids: [5, 16],
    permission_ids: [1, 11],
  })
  // Looks the role up by name, as the save above sends no id and its reply isn't kept.
  const find = async () => (await boss<RoleRecord[]>(`${path}/list`)).data.find(({ name }) => name === '督导')
  const role = (await find())!
  expect(role).toMatchObject({ num: 2, user: [{ id: 5, name: '李二' }, { id: 16 }] })
  // A system role has status 1 once a role is built on it, as with 101 here; 102 is still unused.
  expect((await boss(`${path}/getSystemList`)).data).toMatchObject([
    { id: 101, status: 1 },
    { id: 102, status: 0 },
  ])
  // Two people hold the role, so it can't be deleted until both have been unbound.
  expect((await boss(`${path}/delete`, { id: role.id })).code).not.toBe(0)
  await boss(`${path}/unbind`, { id: role.id, user_ids: [5, 16] })
  expect((await boss(`${path}/delete`, { id: role.id })).code).toBe(0)
  expect(await find()).toBeUndefined()
})

// Person 21 has left with 26 clues and 25 clients. First three clues are handed over, then all the
// rest.
test('what people who left still hold goes to others, in part or whole, and is recorded', async () => {
  const give = '/account/user/index/addInheritedData'
  const left = async () =>
    (await boss<PageData<ResignedMember>>('/account/user/index/resignedList')).data.list.find(
      ({ id }) => id === 21,
    )
  const held = (uid: number) =>
    boss<PageData<{ id: number }>>(`/manage/clue/index/getPageList?list_type=2&resign_uid=${uid}`)
  expect(await left()).toMatchObject({ clue_num: 26, client_num: 25 })

  const chosen = (await held(21)).data.list.slice(0, 3).map(({ id }) => id)
  // This clue belongs to person 5, who isn't among the resign_uids. It is sent along to prove that
  // it is passed over: 26 becomes 23, not 22, and the clue stays where it was.
  const foreign = (await held(5)).data.list[0]!.id
  const part = { resign_uids: [21], inherit_uid: 16, obj_type: 1, obj_ids: [...chosen, foreign] }
  expect((await boss(give, part)).code).toBe(0)
  expect(await left()).toMatchObject({ clue_num: 23, client_num: 25 })
  expect((await held(5)).data.list[0]!.id).toBe(foreign)

  // Person 22 can't inherit, being one of those whose own holdings are given away in the next
  // call.
  expect((await boss(give, { resign_uids: [21], inherit_uid: 22, obj_type: '', obj_ids: '' })).code).not.toBe(
    0,
  )
  // An empty obj_type with empty obj_ids hands over everything, clues and clients alike.
  await boss(give, { resign_uids: [21, 22], inherit_uid: 5, obj_type: '', obj_ids: '' })
  expect(await left()).toMatchObject({ clue_num: 0, client_num: 0 })
  const records = await boss<PageData<InheritRecord>>('/account/user/index/inheritanceRecordList?user_id=21')
  // Joins what was given and who got it into one text, so a single comparison covers both. The 3
  // clues, the 23 clues and the 25 clients each have a record; their order doesn't matter.
  expect(
    records.data.list.map(({ description, assignee_user_name }) => description + assignee_user_name),
  ).toEqual(expect.arrayContaining(['将3条线索分配给钱四', '将23条线索分配给李二', '将25位客户分配给李二']))
})

test('a company applies for a link, the other passes it, and either side ends it', async () => {
  const path = '/account/company/auth'
  const store = await api.as(storeOwner)
  const supplier = await api.as('13800000040')
  // The type gives the direction of the link. One direction exists already and is refused, the
  // other can be applied for, but just once while the request is open.
  expect((await store(`${path}/add`, { id: '13', type: 2, action: 2 })).msg).toBe(
    '对方已授权给您，无需重复申请',
  )
  expect((await store(`${path}/add`, { id: '13', type: 1, action: 2 })).code).toBe(0)
  expect((await store(`${path}/add`, { id: '13', type: 1, action: 2 })).msg).toBe(
    '已提交过申请，请等待对方审批',
  )

  const requests = await supplier<PageData<AuthRequest>>(`${path}/getApproveList?action=1&status=1`)
  const { id, user } = requests.data.list[0]!
  expect(user.name).toBe('孙五')
  // The applicant can't approve its own request; the other company has to.
  expect((await store(`${path}/approve`, { id, audit_status: 2 })).code).not.toBe(0)
  expect((await supplier(`${path}/approve`, { id, audit_status: '2' })).code).toBe(0)
  // A decided request is closed, so a later rejection can't overturn it.
  expect((await supplier(`${path}/approve`, { id, audit_status: '3' })).msg).toBe('该申请已处理')

  const received = async () =>
    (await store<PageData<AuthLink>>(`${path}/list?action=1&status=1`)).data.list.map(({ id }) => id)
  expect(await received()).toContain(id)
  await store(`${path}/cancel`, { id })
  expect(await received()).not.toContain(id)
  // After the store has ended the link, it is gone from the store's list of active ones, but the
  // supplier still finds the same row with status 0.
  const granted = await supplier<PageData<AuthLink>>(`${path}/list?action=2&type=1`)
  expect(granted.data.list).toMatchObject([{ id, status: 0, authorize_company: { name: '示范门店' } }])
})
