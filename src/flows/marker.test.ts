/*
 * Lays a page over a list three times, leaving its own marker, none and another list's, and checks
 * when the list reloads.
 */
import { expect, test, vi } from 'vitest'
import { commit } from '@/store'
import { onStatusMarker } from './marker'
import { closeTestPage, openTestPage } from './test-page'

test('a list reloads once for its own marker, and leaves that of another list alone', () => {
  const reload = vi.fn()
  openTestPage(() => onStatusMarker('collection', reload))
  for (const saved of ['collection', undefined, 'contract'] as const) {
    openTestPage(() => saved && commit('setListStatContract', saved))
    closeTestPage()
  }
  // The contract marker is still set, so this list finds it on its first show, hence true.
  openTestPage(() => onStatusMarker('contract', reload))
  expect(reload.mock.calls).toEqual([[false], [true]])
})
