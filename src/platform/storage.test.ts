/*
 * Puts the same writes, reads and removals to a storage that throws when mentioned and to one that
 * throws only on writing; values must come and go as usual in both.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { clearStorageSync, getStorageSync, removeStorageSync, setStorageSync } from './storage'

const refuse = () => {
  throw new DOMException('denied')
}
/**
 * Taken before the getter is replaced, so that `full` reaches the real storage and not itself.
 */
const { localStorage: usual } = globalThis
const full = {
  getItem: key => usual.getItem(key),
  setItem: refuse,
  removeItem: key => usual.removeItem(key),
  clear: () => usual.clear(),
} as Partial<Storage> as Storage
afterEach(() => void vi.restoreAllMocks())

test.each([
  ['blocks its storage', refuse],
  ['has no room left', () => full],
])('a browser that %s still keeps values while the app runs', (_, storage) => {
  setStorageSync('name', 'before')
  vi.spyOn(globalThis, 'localStorage', 'get').mockImplementation(storage)
  setStorageSync('name', { first: '王' })
  setStorageSync('other', 1)
  // The full storage still holds 'before': the value kept in memory must win over it.
  expect(getStorageSync('name')).toEqual({ first: '王' })
  removeStorageSync('other')
  expect(getStorageSync('other')).toBe('')
  clearStorageSync()
  expect(getStorageSync('name')).toBe('')
})
