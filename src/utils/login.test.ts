/*
 * Checks which proof of an outside account reaches the callback, with a fake phone shell in place
 * of the real one. The shell offers WeChat and Apple but not QQ, and each test changes only how
 * its signIn answers. Toasts are caught by a mock, so that a told failure can be told from a
 * silent one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { OutsideSignIn } from '@/platform/bridge'
import { setStorageSync } from '@/platform/storage'
import { appleLogin } from './appleLogin'
import { getUserInfoData } from './login'

const toast = vi.hoisted(() => vi.fn())
vi.mock('@/platform/feedback', () => ({ showToast: toast }))

/**
 * `openId` and `openid` differ, so that a proof built from the wrong one fails the test.
 */
const person = { openId: 'o', openid: 'old', unionId: 'u', nickName: '张三', avatarUrl: 'a', gender: 1 }
const phone = {
  providers: vi.fn(async () => ['weixin', 'apple']),
  signIn: vi.fn<OutsideSignIn['signIn']>(),
  userInfo: vi.fn(async () => person),
  services: vi.fn(async () => [{ id: 'apple', signIn: async () => ({ userInfo: person }) }]),
} satisfies OutsideSignIn

beforeEach(() => {
  // The row without an iOS version relies on no osName being left from the row before.
  localStorage.clear()
  window.phoneShell = { outside: phone }
  // mockReset also drops a rejection set by an earlier test; mockClear below forgets only the
  // calls.
  phone.signIn.mockReset().mockResolvedValue({ code: 'proof' })
  phone.userInfo.mockClear()
  toast.mockClear()
})

test('the code of a WeChat account is proof enough', async () => {
  const told = vi.fn()
  await getUserInfoData('weixin', told)
  expect(told.mock.calls).toEqual([['proof']])
  expect(phone.userInfo).not.toHaveBeenCalled()
})

test('without a code the account tells who it is', async () => {
  phone.signIn.mockResolvedValue({})
  const told = vi.fn()
  await getUserInfoData('weixin', told)
  const proof = { unionId: 'u', openId: 'o', name: '张三', photoUrl: 'a', sex: 1 }
  expect(told.mock.calls).toEqual([[proof]])
})

test('a refused sign-in is told, a missing service is not', async () => {
  phone.signIn.mockRejectedValue(new Error('refused'))
  const told = vi.fn()
  await getUserInfoData('qq', told)
  expect(toast).not.toHaveBeenCalled()
  await getUserInfoData('weixin', told)
  await appleLogin(told)
  expect(toast.mock.calls).toEqual([['登录失败'], ['登录失败']])
  expect(told).not.toHaveBeenCalled()
})

test.each([
  [12, 0],
  [14, 1],
  [undefined, 1],
])('iOS %s signs in through the provider %i times', async (lev, times) => {
  if (lev) setStorageSync('osName', { system: 'iOS', lev })
  const told = vi.fn()
  await appleLogin(told)
  expect(told.mock.calls).toEqual([[{ userInfo: person }]])
  expect(phone.signIn).toHaveBeenCalledTimes(times)
})
