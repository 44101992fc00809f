import type { RoleDetails, SignInRecord, StaffDetail } from '../src/store/records/account'
import { startServer, type Options, type Server } from './app'

export interface Reply<T = unknown> {
  code: number
  msg: string
  data: T
}

export const owner = '13800000007'
export const leader = '13800000018'
export const salesman = '13800000005'
export const partTimer = '13800000015'
export const storeOwner = '13800000030'

/** The data of a call that must succeed. */
export async function accepted<T>(reply: Promise<Reply<T>>): Promise<T> {
  const { code, msg, data } = await reply
  if (code !== 0 || msg !== '成功') throw new Error(`refused: ${msg}`)
  return data
}

/** A server with fresh data, and calls to it over HTTP as the app makes them. */
export async function testServer(options: Partial<Options> = {}) {
  const server: Server = await startServer({ port: 0, data: ':memory:', ...options })

  async function call<T>(path: string, body?: object, token = ''): Promise<Reply<T>> {
    const answer = await fetch(server.url + path, {
      method: body ? 'POST' : 'GET',
      headers: { Authorization: token, 'Content-Type': 'application/json;charset=utf-8;' },
      body: body && JSON.stringify(body),
    })
    return (await answer.json()) as Reply<T>
  }

  /** A person's own way to call: a GET, or a POST where a body is given. */
  function callerWith(record: SignInRecord) {
    const own = <T = unknown>(path: string, body?: object) => call<T>(path, body, record.token)
    return Object.assign(own, { token: record.token, record })
  }

  /** Signs a demonstration person in. */
  async function as(account: string) {
    const form = { type: 1, account, password: 'demo1234' }
    return callerWith(await accepted(call<SignInRecord>('/account/user/auth/login', form)))
  }

  const lastSent = (kind: 'sms' | 'captcha') => server.outbox.findLast(sent => sent.kind === kind)!

  /** Has a code sent and answers with the proof that goes along with the call that needs it. */
  async function proof(phone: string, scene: string) {
    const { data } = await call<{ captcha_key: string }>('/framework/sms/captchas/captcha', {})
    const captcha = { captcha_key: data.captcha_key, captcha_code: lastSent('captcha').text }
    const sent = await call<{ sms_code_key: string }>('/framework/sms/index/sendCode', {
      phone,
      scene,
      ...captcha,
    })
    if (sent.code) throw new Error(sent.msg)
    return { sms_code_key: sent.data.sms_code_key, verify_code: lastSent('sms').text }
  }

  /** Registers a store, and answers with its founder's way to call. */
  async function register(more: object = {}) {
    const mobile = '13912340000'
    const place = { province_id: 330000, city_id: 330400 }
    const form = { mobile, name: '嘉兴佳美地板', type: 2, staff_size: 1, industry_id: 10, ...place, ...more }
    const proven = { ...form, ...(await proof(mobile, 'code_register')) }
    return callerWith(await accepted(call<SignInRecord>('/account/company/index/register', proven)))
  }

  return { server, call, as, proof, register }
}

export type TestServer = Awaited<ReturnType<typeof testServer>>

export type Caller = Awaited<ReturnType<TestServer['as']>>

const idsOf = (rows: { id: number }[] = []) => rows.map(({ id }) => id)

/** Saves a person as his form does: the whole record, with these changes. */
export async function changePerson(by: Caller, id: number, changes: object): Promise<Reply<{ id: number }>> {
  const person = await accepted(by<StaffDetail>(`/account/user/index/details?id=${id}`))
  const form = { ...person, user_role_ids: idsOf(person.role), ...changes }
  return by('/account/user/index/addOrUpdate', form)
}

/** Saves a role as its form does: the whole record, with these changes. */
export async function changeRole(by: Caller, id: number, changes: object): Promise<Reply> {
  const role = await accepted(by<RoleDetails>(`/account/user/role/details?id=${id}`))
  return by('/account/user/role/addOrUpdate', { ...role, user_ids: idsOf(role.user), ...changes })
}
