// @vitest-environment node
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { SignInRecord } from '../../src/store/records/account'
import { devices } from '../model/accounts'
import { changePerson, owner, storeOwner, testServer, type TestServer } from '../testing'
import { memberOf, members } from '../model/organisation'

let api: TestServer
// Each test changes accounts and sessions, so each gets its own server; void keeps the hook from
// returning it.
beforeEach(async () => void (api = await testServer()))
afterEach(() => api.server.close())

const save = '/account/user/index/addOrUpdate'
const login = '/account/user/auth/login'
const freePhone = '13911112222'
const onlyHimself = '该员工的手机号只能由本人修改'

test('a phone changed by an administrator leaves its holder as the only way into the account', async () => {
  // Only the phone of somebody who has never worked elsewhere is his administrator's to change.
  members(api.server.db).remove(memberOf(api.server.db, 12, 32)!.id)
  // Three holds on the account are set up before the phone changes: an open session, an outside
  // sign-in and a device for push messages.
  const accomplice = await api.as('13800000032')
  const outside = { type: 12, code: 'wx-accomplice' }
  expect((await accomplice('/account/user/index/authBinding', outside)).code).toBe(0)
  await accomplice('/framework/push/appPush/bindDevice', { device_token: 'his-phone', app_type: 1, type: 1 })
  expect(devices(api.server.db).list({ user_id: 32 })).toHaveLength(1)
  const store = await api.as(storeOwner)
  expect((await changePerson(store, 32, { phone: freePhone })).code).toBe(0)
  const brand = await api.as(owner)
  // Hiring by the new number finds person 32 again instead of creating an account, so he then
  // belongs to two companies. That is why the store's second change of his phone is refused below.
  expect((await brand(save, { id: '', name: '冯九', phone: freePhone, department_ids: [5] })).code).toBe(0)

  // The session opened before the change must be dead, not merely cut off from one company.
  expect((await accomplice('/account/company/index/switch', { company_id: 12 })).code).toBe(100)
  // The old password must not open the account under its new number either.
  expect((await api.call(login, { type: 1, account: freePhone, password: 'demo1234' })).code).not.toBe(0)
  expect((await api.call(login, outside)).code).not.toBe(0)
  expect(devices(api.server.db).list({ user_id: 32 })).toEqual([])
  expect((await changePerson(store, 32, { phone: '13800000032' })).msg).toBe(onlyHimself)

  // A code sent to the new phone still reaches the same person, id 32, who is treated as signing
  // in for the first time.
  const byCode = { type: 1, account: freePhone, ...(await api.proof(freePhone, 'code_login')) }
  expect((await api.call<SignInRecord>(login, byCode)).data).toMatchObject({ id: 32, first_login: 1 })
})

test('saving a person with the phone that he has leaves him signed in', async () => {
  const employee = await api.as('13800000032')
  const store = await api.as(storeOwner)
  // The form carries his present phone along, and an equal phone skips the whole account change,
  // so no session ends.
  expect((await changePerson(store, 32, { position: '店长助理' })).code).toBe(0)
  expect((await employee('/account/user/index/details')).code).toBe(0)
})

// Hiring adds a second member row next to the one from the other company. A row of somebody who
// has left counts as well, so both cases end with more than one row and the same refusal.
test.each([
  ['works in another company', '13800000005'],
  ['has left another company', '13800000021'],
])('hiring somebody who %s gives no hold on his phone', async (_, phone) => {
  const store = await api.as(storeOwner)
  const { data } = await store<{ id: number }>(save, { id: '', name: '新人', phone, department_ids: [2] })
  expect((await changePerson(store, data.id, { phone: freePhone })).msg).toBe(onlyHimself)
})

test("an administrator's phone is changed only by himself, with a code", async () => {
  const store = await api.as(storeOwner)
  await store('/account/company/auth/addAdmin', { user_ids: [32] })
  // Person 32 could have his phone changed until he became an administrator; his role alone now
  // blocks it.
  expect((await changePerson(store, 32, { phone: freePhone })).msg).toBe(onlyHimself)
  expect((await changePerson(store, 30, { phone: freePhone })).code).not.toBe(0)
})
