/*
 * Checks how a saved menu comes back after a new sign-in and how it is then brought in line with
 * the rights granted by now. Each test starts from a menu that was loaded, rearranged and saved
 * under one token, then signs in with another as the same user of the same company.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { commit, state } from '@/store'
import type { SignInRecord } from '@/store/records/account'
import { loadMenu, saveMenu } from './menu'

/** The modules whose use is granted. */
const server = vi.hoisted(() => ({ granted: [] as string[] }))
const modules = ['clue', 'customer', 'contract'].map((key, id) => ({
  id,
  key,
  name: key,
  children: [{ id: 10 + id, key: 'use', name: '使用' }],
}))
vi.mock('@/platform/http', () => ({
  request: ({ url }: { url: string }) => {
    // A granted clue module becomes the right `clue_use`.
    const menu = Object.fromEntries(server.granted.map(key => [key, ['use']]))
    const data = url.endsWith('getPermissionsList')
      ? [{ id: 100, key: 'sales', name: '销售', children: modules }]
      : { category: ['sales'], menu }
    return { reply: Promise.resolve({ code: 0, msg: '', data }), abort() {} }
  },
}))

const common = () => state.my.userRightListCommon.children?.map(({ key }) => key)
const signIn = (token: string) =>
  commit('setLoginData', { token, user: { id: 5, company_id: 12, company: {} } } as SignInRecord)

beforeEach(async () => {
  vi.useFakeTimers()
  localStorage.clear()
  signIn('first')
  server.granted = ['clue', 'customer']
  await loadMenu()
  const { name = '', children = [] } = state.my.userRightListCommon
  // The reversed order, customer before clue, differs from the server's, so a menu built afresh
  // can't pass for the saved one.
  commit('setUserRightListCommon', { name, children: [...children].reverse() })
  saveMenu()
  signIn('second')
})

test.each([
  ['a new right is there a moment later', ['clue', 'customer', 'contract'], ['customer', 'clue']],
  ['a right that was taken away goes, with its tile', ['clue', 'contract'], ['clue']],
])('a saved menu keeps its arrangement; %s, and at once from then on', async (_, granted, arranged) => {
  server.granted = granted
  const rights = granted.map(key => `${key}_use`)
  expect(await loadMenu()).toBe(true)
  // The renewal is still waiting for its timer, so the store holds what was saved, whatever is
  // granted now.
  expect([common(), state.my.authList]).toEqual([
    ['customer', 'clue'],
    ['clue_use', 'customer_use'],
  ])
  await vi.runAllTimersAsync()
  // The new contract right joins the rights but not the common functions, since these are filtered
  // from what the user had chosen.
  expect([common(), state.my.authList]).toEqual([arranged, rights])
  signIn('third')
  await loadMenu()
  // No timers run here: the renewal has saved its result, so the next load starts with it.
  expect([common(), state.my.authList]).toEqual([arranged, rights])
})

test('what is being arranged when the rights are read is left alone, unless they have changed', async () => {
  await loadMenu()
  const arranging = state.my.userRightListCommon
  await vi.runAllTimersAsync()
  // Compares identity, not content: even a commit of equal functions would replace the object that
  // is being arranged.
  expect(state.my.userRightListCommon).toBe(arranging)
})
