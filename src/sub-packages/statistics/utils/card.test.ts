/*
 * Checks that `keptRecord` hands out one shared record for a key until the token changes.
 */
import { expect, test } from 'vitest'
import { commit, signedIn } from '@/store'
import { keptRecord } from './card'

test("a card's choices last from visit to visit, but not into another sign-in", () => {
  const visit = () => keptRecord('trend', { title: '趋势' })
  visit().dateCurrent = 2
  expect(visit().dateCurrent).toBe(2)
  // The watcher flushes synchronously, so no tick has to be awaited here.
  commit('setLoginData', { ...signedIn.value, token: 'another' })
  expect(visit().dateCurrent).toBe(0)
})
