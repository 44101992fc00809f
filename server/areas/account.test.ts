// @vitest-environment node
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { RoleRecord, SignInRecord, UserMenu } from '../../src/store/records/account'
import { leader, owner, salesman, storeOwner, testServer, type TestServer } from '../testing'

/**
 * Each test gets a server of its own, since they change passwords, sessions, the clock and even
 * who owns a company. A call through api.call carries only the token it is handed, while api.as
 * signs a person in and returns a caller that keeps the token. What api.proof returns is spread
 * into a body as the evidence that somebody holds a phone.
 */
let api: TestServer
beforeEach(async () => void (api = await testServer()))
afterEach(() => api.server.close())

const login = '/account/user/auth/login'
const details = '/account/user/index/details'

test('people sign in with password or text message, and see their company', async () => {
  const { record } = await api.as(leader)
  expect(record).toMatchObject({
    id: 18,
    role: 0,
    is_manage: 1,
    first_login: 2,
    user: { company: { id: 12 } },
  })
  // The type is 1 here as well; the empty password and the two fields of the proof make it a
  // sign-in by code.
  const byCode = { type: 1, account: salesman, password: '', ...(await api.proof(salesman, 'code_login')) }
  expect((await api.call<SignInRecord>(login, byCode)).data).toMatchObject({ id: 5, is_manage: 2 })
  // A wrong password is refused for somebody known, for a number without an account and for
  // somebody who has left.
  for (const account of [owner, '13900000000', '13800000021'])
    expect((await api.call(login, { type: 1, account, password: 'wrong1234' })).code).not.toBe(0)
  // With the right password, the person who has left is told the reason.
  const left = { type: 1, account: '13800000021', password: 'demo1234' }
  expect((await api.call(login, left)).msg).toBe('您已不在任何企业中，请联系管理员')
})

test('a code proves one phone, in one scene, once, for ten minutes', async () => {
  const wanted = { type: 1, account: salesman }
  const used = await api.proof(salesman, 'code_login')
  expect((await api.call(login, { ...wanted, ...used })).code).toBe(0)
  // The same key and code worked a line earlier, so only their having been used can be the reason
  // for this refusal.
  expect((await api.call(login, { ...wanted, ...used })).code).not.toBe(0)

  // This code is unused and for the right scene, but went to another phone.
  const elsewhere = await api.proof(owner, 'code_login')
  expect((await api.call(login, { ...wanted, ...elsewhere })).code).not.toBe(0)
  // Now the phone is right and the scene is not.
  const otherwise = await api.proof(salesman, 'code_change')
  expect((await api.call(login, { ...wanted, ...otherwise })).code).not.toBe(0)

  const old = await api.proof(salesman, 'code_login')
  // The clock moves only after the code was sent: eleven minutes are just past the ten that it
  // lasts. Set earlier, the code would count from the later time and still be good.
  api.server.clock.set(new Date(Date.now() + 11 * 60_000))
  expect((await api.call(login, { ...wanted, ...old })).code).not.toBe(0)
})

test('a code can be guessed only a few times', async () => {
  const { sms_code_key, verify_code } = await api.proof(salesman, 'code_login')
  const guess = (code: string) =>
    api.call(login, { type: 1, account: salesman, sms_code_key, verify_code: code })
  // Five wrong guesses use up the code, so that the sixth try fails although it is the right one.
  for (let tries = 0; tries < 5; tries++) await guess('none')
  expect((await guess(verify_code)).code).not.toBe(0)
})

test('codes for signing in are sent only to those who read the picture', async () => {
  const { data } = await api.call<{ captcha_key: string; captcha_image_content: string }>(
    '/framework/sms/captchas/captcha',
    {},
  )
  // What follows the marker in the data address is the picture itself. If the marker is missing,
  // the empty default makes the check for a path fail instead of throwing here.
  const [, picture = ''] = data.captcha_image_content.split('base64,')
  const markup = Buffer.from(picture, 'base64').toString()
  expect(markup).toContain('<path')
  // As text, the characters could be copied from the markup without looking at the picture.
  expect(markup).not.toContain('<text')
  const send = (captcha_code: string) =>
    api.call('/framework/sms/index/sendCode', {
      phone: salesman,
      scene: 'code_login',
      captcha_key: data.captcha_key,
      captcha_code,
    })
  // Neither wrong answer uses up the captcha, as the right one is accepted below under the same
  // key.
  expect((await send('')).code).not.toBe(0)
  expect((await send('12')).code).not.toBe(0)
  // The latest entry of the outbox is still the captcha at this point, because the refused tries
  // sent nothing.
  const sent = await send(api.server.outbox.at(-1)!.text)
  expect(sent.code).toBe(0)
  // By now the latest entry is the text message. Its code must not come back in the reply, or
  // nobody would need the phone.
  expect(JSON.stringify(sent)).not.toContain(api.server.outbox.at(-1)!.text)
})

test('switching the company gives a new token with the rights there, and ends the old one', async () => {
  const mine = await api.as(owner)
  const { data } = await mine<SignInRecord>('/account/company/index/switch', { company_id: '20' })
  expect(data).toMatchObject({ role: 2, user: { company: { id: 20, type: 2 } } })
  // The old token ends with the switch, so a client has to go on with the one from the reply.
  expect((await mine(details)).code).toBe(100)
  expect((await api.call(details, undefined, data.token)).data).toMatchObject({ company_id: 20 })
  // Being signed in doesn't open every company: 13 is refused with a token that is valid.
  const strange = { company_id: 13 }
  expect((await api.call('/account/company/index/switch', strange, data.token)).code).not.toBe(0)
})

test('a new company has an owner who may do everything and sets his password first', async () => {
  const mobile = '13912345678'
  // Numbers come partly as strings, as in type '2', which is read back as the number 2. An empty
  // area is accepted.
  const form = {
    ...{ mobile, name: '嘉兴佳美地板', type: '2', staff_size: 10, industry_id: 10, invite_code: '12' },
    ...{ province_id: 330000, city_id: 330400, area_id: '' },
  }
  const register = '/account/company/index/register'
  // The same form goes through below once the proof is added, so the missing code is what stops it
  // here.
  expect((await api.call(register, form)).code).not.toBe(0)
  const { data } = await api.call<SignInRecord>(register, {
    ...form,
    ...(await api.proof(mobile, 'code_register')),
  })
  expect(data).toMatchObject({
    role: 1,
    first_login: 1,
    user: { company: { name: '嘉兴佳美地板', type: 2 } },
  })
  const mine = <T>(path: string, body?: object) => api.call<T>(path, body, data.token)
  expect((await mine<UserMenu>('/account/user/role/getUserMenuList')).data.menu).toHaveProperty('clue')

  const setPassword = '/account/user/index/setPassword'
  expect((await mine(setPassword, { password: 'onlyletters' })).code).not.toBe(0)
  expect((await mine(setPassword, { password: 'floor2026' })).code).toBe(0)
  // This call is for the first password only: a second one is refused even though it has letters
  // and digits like the first.
  expect((await mine(setPassword, { password: 'other2026' })).code).not.toBe(0)
  expect((await api.call(login, { type: 1, account: mobile, password: 'floor2026' })).code).toBe(0)

  const brand = await api.as(owner)
  const requests = await brand('/account/company/auth/getApproveList?action=1&status=1')
  // The registration gave the invite code 12 and so appears here as a request. The pattern matches
  // exactly two rows, with the new one in front.
  expect(requests.data).toMatchObject({ list: [{ authorize_company: { name: '嘉兴佳美地板' } }, {}] })
})

test('the staff of a new store get their functions by the system’s roles', async () => {
  const founder = await api.register()
  // The first role in the list is the one given to the newcomer; the founder has created none in
  // this test.
  const [manager] = (await founder<RoleRecord[]>('/account/user/role/list')).data
  const { department_ids } = founder.record.user
  // An empty id stands for somebody new.
  const newcomer = {
    id: '',
    name: '新人',
    phone: '13911112222',
    department_ids,
    user_role_ids: [manager?.id],
  }
  expect((await founder('/account/user/index/addOrUpdate', newcomer)).code).toBe(0)
  // The newcomer was added without a password, so the first sign-in goes by code.
  const proven = { type: 1, account: newcomer.phone, ...(await api.proof(newcomer.phone, 'code_login')) }
  const { token } = (await api.call<SignInRecord>(login, proven)).data
  const { menu } = (await api.call<UserMenu>('/account/user/role/getUserMenuList', undefined, token)).data
  expect(menu).toHaveProperty('clue')
})

test('a forgotten password is replaced by whoever holds the phone, and signs others out', async () => {
  const mine = await api.as(salesman)
  // No token is sent with this change: the code for the phone is the only evidence.
  const change = { phone: salesman, password: 'floor2026', ...(await api.proof(salesman, 'code_change')) }
  expect((await api.call('/account/user/index/forgotPassword', change)).code).toBe(0)
  // This session began before the change and has to end with it, or whoever knew the old password
  // would stay signed in.
  expect((await mine(details)).code).toBe(100)
  expect((await api.call(login, { type: 1, account: salesman, password: 'floor2026' })).code).toBe(0)
})

test('an outside account signs in once it is bound, and belongs to one person', async () => {
  const outside = { type: 12, code: 'wx-one' }
  // The same body is sent before binding, while bound and after unbinding, so only the binding can
  // make the difference.
  expect((await api.call(login, outside)).code).not.toBe(0)
  const mine = await api.as(salesman)
  const bound = await mine<{ open_id: string }>('/account/user/index/authBinding', outside)
  // The id 5 is that of the salesman, who bound the account.
  expect((await api.call<SignInRecord>(login, outside)).data.id).toBe(5)
  // Somebody else can't take over an account while it is bound.
  expect((await (await api.as(storeOwner))('/account/user/index/authBinding', outside)).code).not.toBe(0)
  // Unbinding goes by the open_id that binding returned, not by the code that was sent.
  await mine('/account/user/index/unbindAuth', { open_id: bound.data.open_id })
  expect((await api.call(login, outside)).code).not.toBe(0)
})

test('a company is handed over and closed only by its owner with a code', async () => {
  const transfer = '/account/company/auth/transfer'
  const cancel = '/account/company/index/cancel'
  const mine = await api.as(owner)
  // Even the owner is refused without a code.
  expect((await mine(transfer, { user_id: 18 })).code).not.toBe(0)
  expect((await mine(transfer, { user_id: 18, ...(await api.proof(owner, 'code_change')) })).code).toBe(0)

  const before = await api.as(owner)
  expect(before.record.role).toBe(2)
  // The code is valid and the phone is his, but his role has gone from owner to 2 with the
  // transfer, and that decides.
  expect((await before(cancel, await api.proof(owner, 'code_change'))).code).not.toBe(0)
  const heir = await api.as(leader)
  // The colleague signs in before the company is closed, so that there is a session whose end can
  // be seen: closing ends those of the staff too, not just the owner's.
  const colleague = await api.as(salesman)
  expect((await heir(cancel, await api.proof(leader, 'code_change'))).code).toBe(0)
  expect((await colleague(details)).code).toBe(100)
})
