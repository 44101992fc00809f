// @vitest-environment node
import { createServer, type IncomingMessage, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { settings } from '@/settings'

const route = vi.hoisted(() => ({ id: 1, top: 'pages/index/workbench', relaunched: [] as string[] }))
const shown = vi.hoisted(() => ({ toast: '', question: '', isConfirmed: false, isLoading: false }))
vi.mock('@/platform/feedback', () => ({
  showToast: (text: string) => (shown.toast = text),
  showLoading: () => (shown.isLoading = true),
  hideLoading: () => (shown.isLoading = false),
  showModal: async ({ content }: { content: string }) => ((shown.question = content), shown.isConfirmed),
}))
const api = vi.hoisted(() => ({ isProduction: false }))
vi.mock('@/settings', async original => ({
  ...(await original<typeof import('@/settings')>()),
  get isProductionApi() {
    return api.isProduction
  },
}))
const stored = vi.hoisted(() => ({ token: 'secret' }))
vi.mock('@/platform/storage', () => ({ getStorageSync: () => stored.token }))
vi.stubGlobal('window', globalThis)
vi.stubGlobal('navigator', { onLine: true })
vi.stubGlobal('location', { href: 'http://127.0.0.1/' })
vi.mock('@/platform/pages', () => ({
  getCurrentPages: () => [{ id: route.id, route: route.top, query: {} }],
  reLaunch: (url: string) => route.relaunched.push(url),
}))

const { cancel, get, post, traceCalls, whenFree } = await import('./request')
const { newEntry } = await import('./entry')

interface Seen {
  path: string
  method: string
  query: Record<string, string>
  body: string
  token: string | undefined
  writeKey: string | undefined
}

/** Answers what the test says, after as many ms as it says. */
let server: Server
let seen: Seen[] = []
let open = 0
let mostOpen = 0
let answer: (request: Seen) => { wait?: number; body?: unknown; isLost?: boolean } = () => ({})

const read = async (request: IncomingMessage) => {
  let body = ''
  for await (const part of request) body += part
  return body
}

beforeAll(async () => {
  server = createServer(async (request, response) => {
    response.setHeader('access-control-allow-origin', '*')
    response.setHeader('access-control-allow-headers', '*')
    if (request.method === 'OPTIONS') return response.end()
    const url = new URL(request.url!, 'http://x')
    const call: Seen = {
      path: url.pathname,
      method: request.method!,
      query: Object.fromEntries(url.searchParams),
      body: await read(request),
      token: request.headers.authorization,
      writeKey: request.headers['write-key'] as string | undefined,
    }
    seen.push(call)
    mostOpen = Math.max(mostOpen, ++open)
    const { wait = 5, body = { code: 0, msg: '成功', data: call.path }, isLost } = answer(call)
    setTimeout(() => {
      open--
      if (isLost) response.destroy()
      else response.end(typeof body === 'string' ? body : JSON.stringify(body))
    }, wait)
  }).listen(0, '127.0.0.1')
  await new Promise(resolve => server.once('listening', resolve))
  settings.apiBaseUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => server.close())
beforeEach(() => {
  seen = []
  open = mostOpen = 0
  answer = () => ({})
  route.id++
  route.top = 'pages/index/workbench'
  route.relaunched = []
  shown.toast = ''
})

const sleep = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

test('a second call to a busy path is dropped, whatever it asks for, and told as such', async () => {
  const first = get({ url: '/list', data: { page: 1 } })
  const { answer: second, calls } = traceCalls(() => get({ url: '/list', data: { page: 2 } }))
  expect(await second).toBeUndefined()
  expect(calls).toEqual([{ path: '/list', outcome: 'dropped' }])
  let free = false
  void whenFree('/list').then(() => (free = true))
  await sleep(0)
  expect(free).toBe(false)
  expect((await first)?.data).toBe('/list')
  await sleep(0)
  expect(free).toBe(true)
  expect(seen).toHaveLength(1)
})

test('what another form saves waits for its path; a second tap is dropped', async () => {
  answer = () => ({ wait: 30 })
  const save = (name: string) => post({ url: '/save', data: { name } })
  const replies = await Promise.all(['one', 'one', 'other', 'other'].map(save))
  expect(replies.map(reply => reply?.code)).toEqual([0, undefined, 0, undefined])
  expect(seen.map(({ body }) => JSON.parse(body))).toEqual([{ name: 'one' }, { name: 'other' }])
})

test('whoever waits for a path is told, though the first no longer wants it', async () => {
  const first = get({ url: '/list' })
  const told: string[] = []
  for (const name of ['gave up', 'wants it']) void whenFree('/list').then(() => told.push(name))
  await first
  await sleep(0)
  expect(told).toEqual(['gave up', 'wants it'])
})

test('ten paths at once, the eleventh when one of them has ended', async () => {
  answer = () => ({ wait: 200 })
  const replies = await Promise.all(Array.from({ length: 13 }, (_, index) => get({ url: `/p${index}` })))
  expect(replies.every(reply => reply?.code === 0)).toBe(true)
  expect(mostOpen).toBe(10)
})

test('signing in runs alone: after what is under way, before all that comes', async () => {
  answer = ({ path }) => ({ wait: path === '/login' ? 30 : 15 })
  const before = [get({ url: '/a' }), get({ url: '/b' })]
  const login = post({ url: '/login', isQueue: true })
  const after = [get({ url: '/c' }), get({ url: '/d' })]
  await Promise.all([...before, login, ...after])
  expect(seen.map(({ path }) => path)).toEqual(['/a', '/b', '/login', '/c', '/d'])
})

test('signing in with a dead network lets others go on', async () => {
  answer = () => ({ body: 'no json' })
  await expect(post({ url: '/login', isQueue: true })).rejects.toThrow('网络错误，请稍后再试')
  answer = () => ({ wait: 20 })
  await Promise.all([get({ url: '/a' }), get({ url: '/b' })])
  expect(mostOpen).toBe(2)
})

test.each([
  ['a business error', 5, 'pages/index/workbench', '手机号已存在', []],
  ['an invalid token', 100, 'pages/index/workbench', '', ['/sub-packages/login/pages/login']],
  ['an invalid token while signing in', 100, 'sub-packages/login/pages/login', '手机号已存在', []],
])('%s reaches the caller', async (_, code, top, text, relaunched) => {
  route.top = top
  answer = () => ({ body: { code, msg: '手机号已存在', data: null } })
  expect((await post({ url: '/save' }))?.code).toBe(code)
  expect(shown.toast).toBe(text)
  expect(route.relaunched).toEqual(relaunched)
})

test('who has entered another company stays there when the former token is refused', async () => {
  answer = () => ({ wait: 30, body: { code: 100, msg: '请重新登录', data: null } })
  const late = get({ url: '/list' })
  stored.token = 'new'
  expect((await late)?.code).toBe(100)
  stored.token = 'secret'
  expect([shown.toast, route.relaunched]).toEqual(['', []])
})

test('a read without an answer is sent three times, anything that acts only once', async () => {
  answer = () => ({ wait: 400 })
  await expect(get({ url: '/list', timeout: 30 })).rejects.toThrow('网络错误，请稍后再试')
  expect(seen).toHaveLength(3)
  expect(shown.toast).toBe('网络错误，请稍后再试')
  seen = []
  await expect(post({ url: '/order', timeout: 30 })).rejects.toThrow()
  await expect(get({ url: '/call', timeout: 30, acts: true })).rejects.toThrow()
  expect(seen.map(({ path }) => path)).toEqual(['/order', '/call'])
})

test('the tries of an entry carry one key until the server has taken it', async () => {
  const entry = newEntry()
  const save = (sum: number) => post({ url: '/save', data: { sum }, entry })
  answer = () => ({ isLost: seen.length === 1 })
  await expect(save(1)).rejects.toThrow()
  expect(entry.mayBeSaved).toBe(true)
  await save(1)
  await save(1)
  const [first, again, next] = seen.map(({ writeKey }) => writeKey)
  expect(again).toBe(first)
  expect(next).not.toBe(first)
  expect(entry.mayBeSaved).toBe(false)
})

test('an entry that was begun anew while its call was under way is still the same when the reply is lost', async () => {
  const entry = newEntry()
  answer = () => ({ isLost: seen.length === 1 })
  const saving = post({ url: '/save', entry })
  Object.assign(entry, newEntry())
  await expect(saving).rejects.toThrow()
  await post({ url: '/save', entry })
  expect(seen[1]!.writeKey).toBe(seen[0]!.writeKey)
})

test('the production API is sent no key: the user is told where to look before an entry is repeated', async () => {
  api.isProduction = true
  const entry = newEntry()
  const save = () => post({ url: '/save', data: { sum: 5 }, entry, lookAt: '合同列表' })
  answer = () => ({ isLost: true })
  await expect(save()).rejects.toThrow()
  expect(shown.question).toBe('')
  expect(await save()).toBeNull()
  expect(shown.question).toContain('请先查看合同列表')
  expect(seen.map(({ writeKey }) => writeKey)).toEqual([undefined])
  api.isProduction = false
})

test('who begins the same booking anew while it has no reply is asked, but not after a success or much later', async () => {
  const book = (sum: number) => {
    shown.question = ''
    // Each time the form is filled in, it has another picture and another time.
    const data = { sum, file_path: [`${seen.length}.png`], return_time: `08:${seen.length}` }
    return post({ url: '/book', data, entry: newEntry(), books: true })
  }
  const lose = async (sum: number) => {
    answer = () => ({ isLost: true })
    await expect(book(sum)).rejects.toThrow()
    answer = () => ({})
  }
  answer = () => ({ wait: 50 })
  const slow = book(4)
  expect(await book(4)).toBeNull()
  expect(shown).toMatchObject({ question: expect.stringContaining('可能已经保存'), isLoading: false })
  await slow
  expect([(await book(4))?.code, shown.question]).toEqual([0, ''])

  await lose(5)
  expect([(await book(6))?.code, shown.question]).toEqual([0, ''])
  expect(await book(5)).toBeNull()
  expect(shown.question).toContain('可能已经保存')

  shown.isConfirmed = true
  expect((await book(5))?.code).toBe(0)
  shown.isConfirmed = false
  expect([(await book(5))?.code, shown.question]).toEqual([0, ''])

  await lose(7)
  vi.spyOn(Date, 'now').mockReturnValueOnce(Date.now() + 11 * 60_000)
  expect([(await book(7))?.code, shown.question]).toEqual([0, ''])
})

test('nobody is asked about an entry that never left the phone', async () => {
  vi.stubGlobal('navigator', { onLine: false })
  const entry = newEntry()
  answer = () => ({ isLost: true })
  await expect(post({ url: '/save', entry })).rejects.toThrow()
  expect(entry.mayBeSaved).toBe(false)
  vi.stubGlobal('navigator', { onLine: true })
})

test('codes that come as text are numbers, what is null is missing, and the rest stays as it is', async () => {
  const data = {
    id: '7',
    phone: '138',
    name: '12',
    status: '1',
    is_open: '2',
    remark: null,
    sku_list: null,
    goods_count: null,
    list: [{ account_type: '2', type: '0' }, null],
  }
  answer = () => ({ body: { code: 0, msg: '成功', data } })
  expect((await get({ url: '/detail' }))?.data).toEqual({
    id: '7',
    phone: '138',
    name: '12',
    status: 1,
    is_open: 2,
    sku_list: [],
    goods_count: 0,
    list: [{ account_type: 2, type: 0 }, null],
  })
})

test.each([
  [0, '成功'],
  [5, ''],
])('a reply with code %i may come without its message', async (code, msg) => {
  answer = () => ({ body: { code, msg: null, data: null } })
  expect(await get({ url: '/list' })).toEqual({ code, msg })
})

test('a slow write is waited for as long as a read with all its attempts', async () => {
  answer = () => ({ wait: 300 })
  expect((await post({ url: '/order', timeout: 250 }))?.code).toBe(0)
  expect(seen).toHaveLength(1)
})

test('a read that is answered at the second attempt succeeds, and its loading indicator goes', async () => {
  answer = () => ({ wait: seen.length === 1 ? 600 : 0 })
  expect((await post({ url: '/list', timeout: 300, acts: false }))?.code).toBe(0)
  expect([seen.length, shown.isLoading]).toEqual([2, false])
})

test('missing values stay away; empty texts only travel in a body', async () => {
  const data = { a: '', b: null, c: undefined, d: 0, e: '&%#' }
  await get({ url: '/get', data })
  await post({ url: '/post', data })
  expect(seen[0]!.query).toEqual({ d: '0', e: '&%#' })
  expect(JSON.parse(seen[1]!.body)).toEqual({ a: '', d: 0, e: '&%#' })
})

test('only the own server is given the token', async () => {
  const port = new URL(settings.apiBaseUrl).port
  await get({ url: '/own' })
  await get({ url: `${settings.apiBaseUrl}/full` })
  await get({ url: `http://localhost:${port}/foreign` })
  expect(seen.map(({ token }) => token)).toEqual(['secret', 'secret', undefined])
})

test('a cancelled call ends with null and without a message', async () => {
  answer = () => ({ wait: 200 })
  const call = get({ url: '/list', data: { page: 1 } })
  await sleep(20)
  cancel('/list', { page: 1 })
  expect(await call).toBeNull()
  expect(shown.toast).toBe('')
})
