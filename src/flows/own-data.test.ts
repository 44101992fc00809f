/*
 * Checks that a value kept under one key comes back only to the user and company that wrote it,
 * and that a window whose token has been replaced neither writes nor removes. `signIn` commits
 * just the two ids that make up the owner.
 */
import { expect, test, vi } from 'vitest'
import { setStorageSync } from '@/platform/storage'
import { commit } from '@/store'
import type { SignInRecord } from '@/store/records/account'
import { ownData } from './own-data'

// The window that asks its user to open it anew waits for him.
vi.mock('@/platform/feedback', () => ({ showModal: () => new Promise(() => {}) }))

const signIn = (id: number, company_id: number) =>
  commit('setLoginData', { token: 't', user: { id, company_id, company: {} } } as SignInRecord)

test('what a user keeps is his own, in his company', () => {
  const history = ownData<string[]>('tagList')
  signIn(7, 12)
  history.write(['岩板'])
  signIn(7, 20)
  // The owner is compared as `7@12` with `7@20`: the same user in another company finds nothing.
  expect(history.read()).toBeUndefined()
  signIn(18, 12)
  expect(history.read()).toBeUndefined()
  signIn(7, 12)
  expect(history.read()).toEqual(['岩板'])
  commit('clearLoginData')
  expect(history.read()).toBeUndefined()
})

test("a window whose user another one has replaced leaves alone what is the other's", () => {
  signIn(7, 12)
  const draft = ownData<string>('draft')
  draft.write('赵三的草稿')
  setStorageSync('token', 'of another window')
  const kept = { ...localStorage }
  draft.write('李二的草稿')
  draft.remove()
  expect({ ...localStorage }).toEqual(kept)
})
