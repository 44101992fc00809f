import { expect, test } from 'vitest'
import { commit } from '@/store'
import type { SignInRecord } from '@/store/records/account'
import { ownData } from './own-data'

const signIn = (id: number, company_id: number) =>
  commit('setLoginData', { token: 't', user: { id, company_id, company: {} } } as SignInRecord)

test('what a user keeps is his own, in his company', () => {
  const history = ownData<string[]>('tagList')
  signIn(7, 12)
  history.write(['岩板'])
  signIn(7, 20)
  expect(history.read()).toBeUndefined()
  signIn(18, 12)
  expect(history.read()).toBeUndefined()
  signIn(7, 12)
  expect(history.read()).toEqual(['岩板'])
  commit('clearLoginData')
  expect(history.read()).toBeUndefined()
})
