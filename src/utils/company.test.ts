/*
 * Runs the company switch, the menu and the rights checks against the real store, page stack and
 * storage; only the HTTP layer is replaced. Before each test the user is signed in to company 1
 * with that company's rights and stored data, and has the workbench, a list and a linked detail
 * page open. A test then changes the replies, or hooks into a running call, and looks at what is
 * left in the store, the storage and the stack.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import { openPage, startPages } from '@/platform/pages'
import { shellPages } from '@/platform/pages/shell'
import { getStorageSync, setStorageSync } from '@/platform/storage'
import { entryPagePath } from '@/page-config'
import { commit, dispatch, signedIn, state } from '@/store'
import type { SignInRecord } from '@/store/records/account'
import { appValues } from './app'
import { privilegeMenu, todoAuth } from './rights'
import { checkCompanyDiff } from './company'
import { buildMenu } from './menu'

/**
 * Hoisted because `vi.mock` is moved above the imports, and its factory needs this object.
 */
const server = vi.hoisted(() => ({
  sent: [] as string[],
  replies: {} as Record<string, unknown>,
  /** Runs while a call is under way. */
  during: {} as Record<string, () => void>,
}))
vi.mock('@/platform/http', () => ({
  writesEnded: { value: 0 },
  request: ({ url }: { url: string }) => {
    // Replies and hooks are found by the last segment of the URL, so these names must match the
    // ends of the real paths.
    const name = url.split('/').at(-1)!
    server.sent.push(name)
    // The hook runs after the call has been recorded but before its reply is looked up, so it can
    // change the state that the caller finds when the answer arrives.
    server.during[name]?.()
    const data = server.replies[name]
    // A name without a reply is answered with code 403. An empty object is still a success, which
    // the test of a user without a role relies on.
    return {
      reply: Promise.resolve({ code: data ? 0 : 403, msg: data ? '成功' : '不可以', data }),
      abort() {},
    }
  },
}))

const record = (companyId: number) =>
  ({
    token: `token of ${companyId}`,
    role: 0,
    is_manage: 2,
    user: { id: 1, company_id: companyId, company: { id: companyId } },
  }) as SignInRecord

const action = (key: string) => ({ id: 3, key, name: key })
/**
 * A right is named by the keys of module and action: `use` under `clue` becomes `clue_use`.
 */
const module = (key: string) => ({ id: 2, key, name: key, children: [action('use'), action('data')] })
const tree = [{ id: 1, key: 'sales', name: '销售', children: [module('clue'), module('customer')] }]

const page = { default: defineComponent({ render: () => null }) }
const paths = [entryPagePath, '/list', '/detail']
const routes = new Map(
  paths.map(path => [
    path,
    { path, meta: {}, window: { navigationBarTitleText: '', enablePullDownRefresh: false } },
  ]),
)

beforeEach(async () => {
  localStorage.clear()
  history.replaceState(null, '', '#')
  // Emptied in place, since other modules hold the same array; otherwise the pages of one test
  // would stay open in the next.
  shellPages.stack.splice(0)
  Object.assign(server, {
    sent: [],
    during: {},
    replies: {
      switch: record(2),
      getPermissionsList: tree,
      getUserMenuList: { category: ['sales'], menu: { clue: ['use'] } },
    },
  })
  commit('setLoginData', record(1))
  // These are the rights of the former company. `purchase` isn't in the tree that the server
  // sends, so it shows whether the old rights are still in force.
  commit('setUserRightList', [
    { ...tree[0], children: [module('purchase')] },
  ] as typeof state.my.userRightList)
  // One entry that has to survive the switch and one that has to go.
  setStorageSync('regionAddress', '[1]')
  setStorageSync('uni_tagList', ['old'])
  appValues.targetChartUpdate = false
  const loaders = new Map(paths.map(path => [path, async () => page]))
  await startPages({ routes, loaders, entry: entryPagePath }, asked => asked)
  await openPage('/list')
  await openPage('/detail?company_id=2')
})

const openPaths = () => shellPages.stack.map(({ path }) => path)

// The id is compared as a number, so "1" equals 1. An empty or absent id becomes NaN, which also
// counts as nothing to switch.
test.each([[{ company_id: 1 }], [{ company_id: '1' }], [{ company_id: '' }], [{}]])(
  '%o needs no switch',
  async asked => {
    expect(await checkCompanyDiff(asked)).toBe(true)
    expect(server.sent).toEqual([])
  },
)

test('another company comes with its rights, and without what the former one left', async () => {
  expect(await checkCompanyDiff({ company_id: '2' })).toMatchObject({ code: 0 })
  expect(Object.keys(localStorage).sort()).toEqual(['loginData', 'regionAddress', 'token'])
  expect(getStorageSync('token')).toBe('token of 2')
  expect(signedIn.value.user.company_id).toBe(2)
  expect(state.my.authList).toEqual(['clue_use'])
  expect(appValues.targetChartUpdate).toBe(true)
  // The list held records of company 1 and is gone. The linked page stays on top because it was
  // also on top when the switch was asked for.
  expect(openPaths()).toEqual([entryPagePath, '/detail'])
})

test('who has left the linked page meanwhile gets a fresh workbench', async () => {
  // With the asking page popped during the call, the top page is no longer the same, so the whole
  // stack is relaunched.
  server.during.switch = () => void shellPages.stack.pop()
  await checkCompanyDiff({ company_id: 2 })
  // The relaunch isn't awaited by `checkCompanyDiff`, so the stack may settle later.
  await vi.waitFor(() => expect(openPaths()).toEqual([entryPagePath]))
})

test('a refused switch changes nothing', async () => {
  const kept = { ...localStorage }
  // The mock now answers 403, and the function returns before it clears or renews anything.
  server.replies.switch = undefined
  expect(await checkCompanyDiff({ company_id: 2 })).toBeUndefined()
  expect({ ...localStorage }).toEqual(kept)
  expect(todoAuth('purchase_use')).toBe(true)
  expect(openPaths()).toEqual([entryPagePath, '/list', '/detail'])
})

test('the menu comes although somebody else is just reading the rights', async () => {
  // Deliberately not awaited: `buildMenu` has to start while this read is still under way.
  void dispatch('getPermissionsList')
  expect(await buildMenu()).toBe(true)
  expect(state.my.authList).toEqual(['clue_use'])
})

test('nothing is kept from a user whose rights are unknown, and nothing offered to one without a role', async () => {
  // Signing in to company 3 leaves the rights unknown, which allows everything. The empty menu
  // that follows makes them known and empty, which allows nothing.
  commit('setLoginData', record(3))
  expect(todoAuth('clue_use')).toBe(true)
  server.replies.getUserMenuList = {}
  expect(await buildMenu()).toBe(true)
  expect(todoAuth('clue_use')).toBe(false)
})

test('a late menu of the former company is ignored', async () => {
  // The user changes company while the menu is being fetched, so the answer belongs to company 1
  // and must not fill `authList` for company 2.
  server.during.getUserMenuList = () => commit('setLoginData', record(2))
  expect(await buildMenu()).toBe(false)
  expect(state.my.authList).toBeNull()
})

test.each([
  { who: 'nobody special', role: 0, isManage: 2, rights: false, views: ['person'] },
  { who: 'a holder of the data right', role: 0, isManage: 2, rights: true, views: ['team', 'person'] },
  { who: 'an administrator', role: 2, isManage: 2, rights: false, views: ['region', 'team', 'person'] },
  { who: 'a manager', role: 0, isManage: 1, rights: false, views: ['region', 'team', 'person'] },
])('$who sees $views', ({ role, isManage, rights, views }) => {
  commit('setLoginData', { ...record(1), role, is_manage: isManage })
  state.my.authList = rights ? ['clue_use', 'clue_data'] : ['clue_use']
  // Listed in the reverse of the wanted order, so the expected views show that the second argument
  // of `privilegeMenu` decides the order.
  const items = [{ auth: 'person' }, { auth: 'team' }, { auth: 'region' }]
  const seen = privilegeMenu(items, ['region', 'team', 'person'], 'clue_data')
  expect(seen.map(({ auth }) => auth)).toEqual(views)
})
