// @vitest-environment node
import { afterAll, expect, test, vi } from 'vitest'
import { perform } from './frame/calls'
import { Table } from './frame/database'
import { Refusal } from './frame/refusal'
import { owner, testServer } from './testing'

const { server, as } = await testServer()
afterAll(() => server.close())
const { token } = await as(owner)

/** What a company gathers day by day. */
const growing =
  /FROM "(clue|customer|contract|collection|order|waybill|wallet_flow|approval_run|message|task|commute|visit)/

/** From here on, the same question is taken to be asked for each row of a list, and not for those of a page. */
const MANY = 11

interface Queries {
  run: (sql: string) => { all: () => { detail: string }[] }
}
const queries = vi.spyOn(Table.prototype as unknown as Queries, 'run')

test('what lists and figures ask for each of many rows is found by an index', () => {
  const slow = new Set<string>()
  for (const call of server.api.calls.filter(({ method }) => method === 'GET')) {
    queries.mockClear()
    try {
      perform(server, call, {}, { token, origin: '' })
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
    const asked = queries.mock.calls.map(([sql]) => sql).filter(sql => growing.test(sql))
    const [table] = queries.mock.contexts as Queries[]
    for (const sql of new Set(asked)) {
      if (asked.filter(other => other === sql).length < MANY) continue
      const [{ detail }] = table!.run(`EXPLAIN QUERY PLAN ${sql}`).all() as [{ detail: string }]
      // The index that every table has leads to all rows of a company.
      if (!detail.startsWith('SEARCH') || detail.includes('_company (')) slow.add(`${call.path}: ${sql}`)
    }
  }
  expect([...slow]).toEqual([])
})
