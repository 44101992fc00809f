/*
 * Checks that mockInit answers the paths of its table, query or not, and passes other calls to the
 * fetch it found.
 */
import { expect, test, vi } from 'vitest'
import { mockInit } from './mock'

test('known paths are answered by the app, each time anew, and others by the server', async () => {
  const server = vi.fn(async () => new Response('server'))
  // Must come before mockInit, which keeps the fetch of that moment for unknown paths.
  vi.stubGlobal('fetch', server)
  mockInit()
  const read = async (path: string) => (await fetch(`https://api.example${path}`)).text()
  const staff = JSON.parse(await read('/account/user/index/list?page=1'))
  expect(staff).toMatchObject({ code: 0, msg: '成功', data: { size: 20 } })
  expect(JSON.parse(await read('/manage/clue/pConfig/addOrUpdate')).data).toBeNull()
  expect(server).not.toHaveBeenCalled()
  expect(await read('/manage/goods/index/getList')).toBe('server')
})
