import { beforeEach, expect, test, vi } from 'vitest'
import { removeStorageSync, setStorageSync } from '@/platform/storage'
import type { SignInRecord } from '@/store/records/account'

const told = vi.hoisted(() => vi.fn(async () => true))
const restart = vi.hoisted(() => vi.fn())
vi.mock('@/platform/feedback', () => ({
  showToast() {},
  showLoading() {},
  hideLoading() {},
  showModal: told,
}))
vi.mock('@/platform/pages', async original => ({
  ...(await original<typeof import('@/platform/pages')>()),
  restart,
}))

const sent = vi.fn(async (_url: string, _options: { headers: Record<string, string> }) => {
  const data = { ...record('switched', 20), file_path: 'a.png' }
  return new Response(JSON.stringify({ code: 0, msg: '', data }))
})
vi.stubGlobal('fetch', sent)
const tokens = () => sent.mock.calls.map(([, { headers }]) => headers.Authorization)

const record = (token: string, company_id = 12) =>
  ({ token, user: { id: 5, company_id, company: {} } }) as SignInRecord

/** A window that has just been opened, with all that sends something to the server. */
async function openWindow() {
  vi.resetModules()
  const { commit, dispatch } = await import('@/store')
  const { uploadFileImg } = await import('./form')
  const { keepFile } = await import('@/platform/files')
  const photo = keepFile(new File(['picture'], 'a.png'))
  return { commit, dispatch, upload: () => uploadFileImg(photo.path) }
}

beforeEach(() => {
  localStorage.clear()
  vi.clearAllMocks()
})

test.each([
  ['signed somebody else in', () => setStorageSync('token', 'other')],
  ['signed the user out', () => removeStorageSync('token')],
])('when another window has %s, this one sends nothing, says so once and begins anew', async (_, act) => {
  const { commit, dispatch, upload } = await openWindow()
  commit('setLoginData', record('own'))
  act()
  const kept = { ...localStorage }
  expect(await dispatch('getUserDetail')).toBeNull()
  expect(await dispatch('cancelAuthCompany', { id: 1 })).toBeNull()
  await expect(upload()).rejects.toThrow()
  expect(sent).not.toHaveBeenCalled()
  expect({ ...localStorage }).toEqual(kept)
  expect([told.mock.calls.length, restart.mock.calls.length]).toEqual([1, 1])
})

test('the window that signs in and switches company itself goes on, and so does one without a user', async () => {
  const { commit, dispatch, upload } = await openWindow()
  setStorageSync('token', 'other')
  await dispatch('getImgCode')
  commit('setLoginData', record('own'))
  await dispatch('switchCompany', { companyId: 20 })
  await upload()
  commit('clearLoginData')
  await dispatch('getImgCode')
  expect(tokens()).toEqual(['other', 'own', 'switched', ''])
  expect(told).not.toHaveBeenCalled()
})
