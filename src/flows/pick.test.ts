/*
 * Plays a stack of pages on which one asks another for a choice, either by an event addressed to
 * the asker or through a place in the store. Navigation is stubbed, so `openTestPage` opens the
 * picker and `closeTestPage` goes back; the asker takes its answer when it is entered again.
 */
import { expect, test, vi } from 'vitest'
import { hasListener, on } from '@/platform/events'
import { tell } from '@/platform/pages/page'
import { commit, state } from '@/store'
import { communityPlace, pickEvent, rolePlace, useAnswer, usePick } from './pick'
import { closeTestPage, openTestPage, settled } from './test-page'

vi.mock('@/utils/navigation', () => ({ navigate() {}, navigateBack() {} }))

const colour = pickEvent<string>('colour')
const picker = { url: '/picker' }
const openPicker = () => openTestPage(() => useAnswer(colour))[0]

test('of two pages that wait for the same kind of answer each gets its own, once', async () => {
  const lower = openTestPage(usePick)[0](colour, picker)
  const lowerPicker = openPicker()
  const upper = openTestPage(usePick)[0](colour, picker)
  const upperPicker = openPicker()
  upperPicker.give('red')
  // The asker listens once, so the second choice is lost.
  upperPicker.give('green')
  closeTestPage()
  expect(await upper).toBe('red')
  closeTestPage()
  lowerPicker.give('blue')
  closeTestPage()
  expect(await lower).toBe('blue')
})

test('going back brings nothing, and a page that is opened later is not asked', async () => {
  const picked = openTestPage(usePick)[0](colour, picker)
  expect(openPicker().isAsked).toBe(true)
  closeTestPage()
  expect(await picked).toBeUndefined()
  // The pick ended on the way back and took its listener with it.
  expect(openPicker().isAsked).toBe(false)
})

test('a community goes to the asker alone, also after the app was in the background', async () => {
  commit('setCommunity', { id: 1, name: '遗留' })
  const [pick, page] = openTestPage(usePick)
  const picked = pick(communityPlace, {}, picker)
  // Starting the pick hands over `{}`, which replaces the community left from before.
  expect(state.clues.community).toEqual({})
  // A show that comes from the background must not end the pick, or it would resolve before
  // anything was chosen.
  tell(page, 'show', true)
  await settled()
  openTestPage(() => commit('setCommunity', { id: 2, name: '翠湖' }))
  closeTestPage()
  expect(await picked).toEqual({ id: 2, name: '翠湖' })
  expect(state.clues.community).toEqual({})
})

test('a pick that ended on a page above is no answer to the page below', async () => {
  const lower = openTestPage(usePick)[0](rolePlace, [], picker)
  openTestPage(() => {})
  const upper = openTestPage(usePick)[0](rolePlace, [], picker)
  openTestPage(() => commit('setSelectedRole', [{ id: 3, name: '导购', num: 0, user: [] }]))
  closeTestPage()
  expect(await upper).toMatchObject([{ id: 3 }])
  closeTestPage()
  closeTestPage()
  // The place no longer holds the array that `lower` handed over, but what the upper pick left on
  // clearing it; that is remembered and not taken for a choice.
  expect(await lower).toBeUndefined()
})

test('what a page listens for, from its setup or from a tap, ends with it', () => {
  openTestPage(() => on('fromSetup', () => {}))
  on('fromTap', () => {})
  openTestPage(() => {})
  closeTestPage()
  expect(['fromSetup', 'fromTap'].map(hasListener)).toEqual([true, true])
  closeTestPage()
  expect(['fromSetup', 'fromTap'].map(hasListener)).toEqual([false, false])
})
