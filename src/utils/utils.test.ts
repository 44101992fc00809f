/*
 * Checks page jumps against a mocked stack of three pages, then distances, circles and the removal
 * of repeated ids.
 */
import { expect, test, vi } from 'vitest'
import { distance, filterArrObj, jumpPage, pointInsideCircle } from './utils'

/**
 * The mock's factory is hoisted above ordinary constants, so the spies it uses must be hoisted
 * too.
 */
const pages = vi.hoisted(() => ({ back: vi.fn(), redirect: vi.fn() }))
vi.mock('@/platform/pages', async original => ({
  ...(await original<object>()),
  getCurrentPages: () => ['list', 'detail', 'form'].map(route => ({ route, query: {} })),
  navigateBack: pages.back,
  redirectTo: pages.redirect,
}))

test('an open page is gone back to, another one takes the place of the present one', async () => {
  jumpPage('/form')
  expect(pages.back).not.toHaveBeenCalled()
  jumpPage('/list')
  // "/list" is at index 0 of 3 pages: 3 - 0 - 1 = 2 steps back.
  expect(pages.back).toHaveBeenCalledExactlyOnceWith(2)
  jumpPage('/other')
  await vi.waitFor(() => expect(pages.redirect).toHaveBeenCalledExactlyOnceWith('/other'))
})

test('places', () => {
  expect(distance(31.2304, 121.4737, 31.2304, 121.4737)).toBe('0.00')
  expect(distance(31.2304, 121.4737, 39.9042, 116.4074)).toBe('1068.51')
  // The edge belongs to the circle, as 3, 4, 5 shows, yet a circle of radius 0 holds not even its
  // centre.
  expect(pointInsideCircle([3, 4], [0, 0], 5)).toBe(true)
  expect(pointInsideCircle([3, 4.1], [0, 0], 5)).toBe(false)
  expect(pointInsideCircle([0, 0], [0, 0], 0)).toBe(false)
})

test('of records with the same id the first one stays', () =>
  expect(filterArrObj([{ id: 1, n: 'a' }, { id: 2 }, { id: 1, n: 'b' }])).toEqual([
    { id: 1, n: 'a' },
    { id: 2 },
  ]))
