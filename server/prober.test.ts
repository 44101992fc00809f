// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import { Api, own } from './frame/api'
import * as read from './frame/read'
import { departments, members } from './model/organisation'
import { FOREIGN_ID, FOREIGN_TEXT, prober } from './prober'
import { owner, testServer } from './testing'

const api = await testServer()
afterAll(() => api.server.close())
const { attempt, workingInputs } = prober(api.server, (await api.as(owner)).token)

const faulty = new Api()
// Takes no id, so the plain input alone must bring the foreign rows into the reply.
faulty.get('/lists every company', 'admin', {}, (_, { db }) => departments(db).list())
faulty.get('/shows any row', 'admin', { id: read.id() }, ({ id }, { db }) => departments(db).get(id))
faulty.post('/deletes any row', 'admin', { id: read.id() }, ({ id }, { db }) => members(db).remove(id))
// A foreign `id` is stopped by `own`; only a foreign entry in `leaders` gets through, and it shows
// in the recorded writes, since the handler returns nothing.
faulty.post(
  '/stores a second id unchecked',
  'admin',
  { id: read.id(), leaders: read.ids() },
  (input, call) => {
    const { id } = own(departments(call.db), input.id, call.company)
    departments(call.db).update(id, { leader_ids: input.leaders })
  },
)

test.each(faulty.calls)('a call that $path is found out, and leaves no trace', call => {
  // The prober's foreign rows are already in both snapshots, so a difference can only come from an
  // attempt that was not rolled back.
  const rows = () => [departments(api.server.db).list(), members(api.server.db).list()]
  const before = rows()
  // Accepted inputs sort first, so this one is refused only if every variant is.
  const [{ input, withForeignIds }] = workingInputs(call)
  const outcomes = [input, ...withForeignIds.map(([, tried]) => tried)].map(tried => attempt(call, tried))
  expect(JSON.stringify(outcomes)).toMatch(new RegExp(`${FOREIGN_TEXT}|${FOREIGN_ID}`))
  expect(rows()).toEqual(before)
})
