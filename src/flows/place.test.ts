/*
 * Takes `askForLocation` through the permission before, the user's answer and the permission after
 * the settings, with the platform calls mocked, and checks its result and its last toast.
 */
import { expect, test, vi } from 'vitest'
import { showModal, showToast } from '@/platform/feedback'
import { isLocationAllowed, openLocationSettings } from '@/platform/location'
import { askForLocation } from './place'

vi.mock('@/platform/feedback')
vi.mock('@/platform/location')

test.each([
  { before: true, confirms: true, after: true, opensAgain: false, told: undefined },
  { before: false, confirms: false, after: true, opensAgain: false, told: undefined },
  { before: false, confirms: true, after: true, opensAgain: true, told: '授权成功' },
  { before: false, confirms: true, after: false, opensAgain: false, told: '授权失败' },
  { before: undefined, confirms: true, after: true, opensAgain: false, told: '调用授权窗口失败' },
])(
  'location allowed $before, confirmed $confirms, then allowed $after',
  async ({ before, confirms, after, opensAgain, told }) => {
    // Forgets the calls of the case before, whose toast would otherwise count where none is
    // expected.
    vi.resetAllMocks()
    // An undefined `before` stands for a permission check that itself fails.
    vi.mocked(isLocationAllowed).mockImplementation(async () => before ?? Promise.reject(new Error()))
    vi.mocked(showModal).mockResolvedValue(confirms)
    vi.mocked(openLocationSettings).mockResolvedValue(after)
    expect(await askForLocation()).toBe(opensAgain)
    expect(vi.mocked(showToast).mock.lastCall?.[0]).toBe(told)
  },
)
