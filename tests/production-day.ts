import type { Page, Request, Route } from '@playwright/test'
import { api } from './calls'

// The production API is known only by what the app was promised of it. On its day, the answers of the local server
// are cut and changed to that: what a page does without them it also does in production.

/**
 * What only the local server tells, by call: a name goes wherever it stands in the reply, "a.b" only where b is a field
 * of a. Under '' are the names that go from every reply. `is_pool` of the roles stays: without it, those that are set
 * begin unticked, since nothing else tells them.
 */
const extras: Record<string, string[]> = {
  '': [
    'coin_recharge',
    'creator_id',
    'has_left_brand',
    'is_replaceable',
    'other_ship_count',
    'other_submit_count',
    'told',
    'top_user_ids',
  ],
  '/account/company/deposit/accountList': ['id'],
  '/account/user/index/list': ['company', 'job_at', 'nickname', 'position', 'sex', 'superior_user_ids'],
  '/account/user/role/list': ['picture_url'],
  '/manage/clue/index/detail': ['can_edit', 'can_grab'],
  '/manage/clue/index/getPageList': ['can_edit', 'can_grab'],
  '/manage/clue/partner/detail': ['can_edit'],
  '/manage/clue/visit/detail': ['can_edit'],
  '/manage/integral/staffSetting/detail': ['p_ids', 'users.department_ids'],
  '/manage/purchase/cart/getList': ['company_id'],
  '/manage/purchase/index/getShipList': ['data.id'],
  '/manage/target/mall/getList': ['can_edit'],
  '/manage/target/mall/teamDetail': ['can_edit'],
}

/** The saves whose replies are read. All others only tell that they have succeeded. */
const answering = [
  '/account/user/auth/login',
  '/account/company/index/register',
  '/account/company/index/switch',
  '/account/user/index/authBinding',
  '/framework/sms/index/sendCode',
  '/framework/sms/captchas/captcha',
  '/framework/attachment/index/upload',
  '/manage/clock/related/addOrUpdateCommuteRecord',
  '/manage/clue/index/addOrUpdate',
  '/manage/clue/index/updateStatus',
  '/manage/clue/partner/addOrUpdate',
  '/manage/contract/mall/addOrUpdate',
  '/manage/customer/cooperation/getList',
  '/manage/customer/mall/checkName',
  '/manage/customer/reimburse/addOrUpdate',
  '/manage/goods/index/getGoodsList',
  '/manage/receivables/mall/addOrUpdate',
]

/** Fields with a code or a switch, which come as text. */
const code =
  /^(is|can|terminal)_|(^|_)(auto|assign|distance|exist|helper|layers|level|login|msg|optional|order|remind|role|sex|size|specs|status|type|unusual|usage)$/

const isEmpty = (value: object) => !Object.keys(value).length

/** What the production API may send in place of a value: nothing for an empty list or record, or for a sum of no rows. */
function produced(value: unknown, cut: string[], name = 'data'): unknown {
  if (value === 0 && /(^|_)(count|num)$/.test(name)) return null
  if (typeof value === 'number') return code.test(name) ? String(value) : value
  if (typeof value !== 'object' || value === null) return value
  if (isEmpty(value)) return null
  if (Array.isArray(value)) return value.map(entry => produced(entry, cut, name))
  return Object.fromEntries(
    Object.entries(value)
      .filter(([inner]) => !cut.includes(inner) && !cut.includes(`${name}.${inner}`))
      .map(([inner, held]) => [inner, produced(held, cut, inner)]),
  )
}

async function answer(route: Route): Promise<void> {
  const response = await route.fetch()
  if (!response.headers()['content-type']?.includes('json')) return route.fulfill({ response })
  const reply = (await response.json()) as { code: number; msg: string; data: unknown }
  const { pathname } = new URL(route.request().url())
  const isSave = route.request().method() === 'POST' && !answering.includes(pathname)
  const data = isSave ? null : produced(reply.data, [...extras['']!, ...(extras[pathname] ?? [])])
  // A success has nothing to say.
  await route.fulfill({ response, json: { ...reply, msg: reply.code ? reply.msg : null, data } })
}

/** From now on, the page gets the answers of a production API; those that come after its end are let go. */
export const productionDay = (page: Page) =>
  page.route(api, route => answer(route).catch(() => route.abort().catch(() => {})))

/** The calls that read what a company or a person saves only once. */
export const settings = /\/(p?config|setting)\/\w*detail$|\/typePolicy\/|\/(conditionList|getSetting)$/i

const folderOf = (request: Request) => new URL('.', request.url()).pathname

/** From now on, nobody has saved any of that yet: the production API may have nothing there until he does. */
export async function firstDay(page: Page): Promise<void> {
  const saved = new Set<string>()
  page.on('request', request => request.method() === 'POST' && saved.add(folderOf(request)))
  await page.route(
    url => settings.test(url.pathname),
    route =>
      saved.has(folderOf(route.request()))
        ? route.continue()
        : route.fulfill({ json: { code: 0, msg: '', data: null } }),
  )
}
