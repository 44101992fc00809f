/*
 * Checks what happens at the start of the app: the stored sign-in is restored, push messages wait
 * for consent, and template globals follow the store. The store and the storage are shared by all
 * tests, so both are emptied before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { getStorageSync, setStorageSync } from '@/platform/storage'
import { commit, signedIn } from '@/store'
import type { SignInRecord } from '@/store/records/account'
import { followMessages, launch } from './app'
import { registerGlobals } from './globals'

/**
 * Mocks are lifted above the imports, so the function they hand out has to be created there too.
 */
const startPush = vi.hoisted(() => vi.fn())
vi.mock('./push', () => ({ upushInit: startPush }))

const record = { token: 'abc', role: 2, is_manage: 1, user: { id: 7, company: {} } } as SignInRecord

beforeEach(() => {
  // A user left in the store would make the restore return early.
  commit('clearLoginData')
  localStorage.clear()
  startPush.mockClear()
})

test('a start brings the stored user back', () => {
  setStorageSync('loginData', JSON.stringify(record))
  launch()
  expect(signedIn.value).toEqual(record)
  // The test stores no token itself; it gets there through the commit of the restored record.
  expect(getStorageSync('token')).toBe('abc')
})

// The broken text throws while it is parsed and is caught; the others carry no token and user.
// Nothing is committed, so the separate token survives.
test.each(['{broken', 'null', '""', '{}'])('a stored record like %s is left aside', text => {
  setStorageSync('token', 'kept')
  setStorageSync('loginData', text)
  launch()
  expect(signedIn.value.user.id).toBeUndefined()
  expect(getStorageSync('token')).toBe('kept')
})

test('push messages wait for the consent', () => {
  followMessages()
  expect(startPush).not.toHaveBeenCalled()
  setStorageSync('agreementFlag', true)
  followMessages()
  expect(startPush).toHaveBeenCalledOnce()
})

test('what every template can ask about the user follows the store', async () => {
  const place = document.createElement('div')
  const app = createApp({
    render() {
      return h('p', `${this.$role} ${this.$isManage} ${this.auth('clue_data')} ${this.$filters.sex(1)}`)
    },
  })
  // The first render already reads these globals, so they are registered before mounting.
  registerGlobals(app)
  app.mount(place)
  expect(place.textContent).toBe('undefined false true 男')
  commit('setLoginData', record)
  // Vue renders again in a later tick, so the text is old until then.
  await nextTick()
  expect(place.textContent).toBe('2 true true 男')
  commit('clearLoginData')
  await nextTick()
  expect(place.textContent).toBe('undefined false true 男')
  app.unmount()
})
