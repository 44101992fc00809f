// @vitest-environment node
import { afterAll, expect, test, vi } from 'vitest'
import { codeFilesIn, findIn } from '../tests/sources'
import { testServer } from './testing'

// Whatever a page can ask for, this server answers.

const { declared, made } = vi.hoisted(() => ({ declared: [] as string[], made: [] as string[] }))

vi.mock('../src/store/call', () => {
  const declare = (method: string) => (path: string) => {
    declared.push(`${method} ${path}`)
    const send = () => async () => void made.push(`${method} ${path}`)
    return { send, sendAs: send }
  }
  return { get: declare('GET'), post: declare('POST'), entry: declare('POST'), formEncoded: {} }
})

type Actions = Record<string, (payload: object) => unknown>
const modules = import.meta.glob<{ actions: Actions }>(['../src/store/modules/*.ts', '!**/*.test.ts'], {
  eager: true,
  import: 'default',
})

const { server } = await testServer()
afterAll(() => server.close())

const callers = codeFilesIn('src').filter(file => !/^src\/(store\/|utils\/mock)/.test(file))

test('the calls of all actions that have a caller are answered', async () => {
  const named = new Set(findIn(callers, /['"](\w+)['"]/g).map(({ text }) => text))
  const actions = Object.values(modules).flatMap(module => Object.entries(module.actions))
  // Those without a caller are run to learn which calls are theirs; one that asks the phone fails here.
  await Promise.allSettled(actions.filter(([name]) => !named.has(name)).map(async ([, run]) => run({})))

  // Two actions may declare the same call: one without a caller excuses only its own declaration.
  const needed = [...declared]
  for (const call of new Set(made)) needed.splice(needed.indexOf(call), 1)
  const answered = server.api.calls.map(({ method, path }) => `${method} ${path}`)
  expect(needed).toContain('POST /account/user/auth/login')
  expect(needed.filter(call => !answered.includes(call))).toEqual([])
})

test('export links, uploads and the reads of the start page are answered', () => {
  const links = findIn(callers, /['"`](\/(?:account|manage|framework)\/[\w/-]+)/g)
  const answered = server.api.calls.map(({ path }) => path)
  expect(links.map(({ text }) => text)).toContain('/manage/clue/export/list')
  expect(links.filter(({ text }) => !answered.includes(text))).toEqual([])
})
