// @vitest-environment node
import { afterAll, describe, expect, test } from 'vitest'
import { FOREIGN_ID, FOREIGN_TEXT, prober } from './prober'
import { owner, testServer } from './testing'

/**
 * Awaited at the top and not in a `beforeAll`, because `describe.each` needs the list of calls
 * while the tests are still being collected, before any hook runs.
 */
const api = await testServer()
afterAll(() => api.server.close())
const { token } = await api.as(owner)
const { attempt, workingInputs } = prober(api.server, token)

/** Calls that are meant to reach another company. */
const acrossCompanies = ['/account/company/index/details', '/account/company/auth/add']
/** Ids that belong to no company. */
const commonIds = /(province|city|area|region|industry)_ids?\b/

/**
 * The record with its own `toString` is here because `String()` throws on it: 1 can't be called.
 */
const junk = [true, -1, 1.5, 1e99, 'abc', '[', '\0', [[]], [null], [{}], { toString: 1 }, null, '', 0]
const endlessText = 'x'.repeat(200_000)
const holdsForeignId = new RegExp(`\\b${FOREIGN_ID}\\b`)

// `attempt` throws whatever a handler throws besides a refusal, so each of these also proves that nothing crashes.
describe.each(api.server.api.calls.map(call => [call.path, call] as const))('%s', (path, call) => {
  test('survives missing and spoilt input', { timeout: 30_000 }, () => {
    // One field is spoilt at a time in an input that otherwise works, so that an early refusal of
    // another field can't hide what this one does.
    const [{ input }] = workingInputs(call)
    attempt(call, {})
    for (const [field, { rules }] of Object.entries(call.fields)) {
      for (const value of [undefined, ...junk]) attempt(call, { ...input, [field]: value })
      const { isRefused } = attempt(call, { ...input, [field]: endlessText })
      expect(isRefused || rules.takesAnything, `${field} takes a text of any length`).toBe(true)
    }
  })

  // Returning here leaves the tests below undeclared for this call, since they are about a token
  // that it doesn't ask for.
  if (call.needs === 'no sign-in') return

  test('asks for the token before it looks at the body', async () => {
    // The body is cut-off JSON, so a server that parsed it first would answer with something other
    // than code 100. A GET sends none, because `fetch` throws on a GET with a body.
    const answer = await fetch(api.server.url + path, {
      method: call.method,
      body: call.method === 'POST' ? '{broken' : undefined,
    })
    expect(await answer.json()).toMatchObject({ code: 100 })
  })

  if (acrossCompanies.includes(path)) return

  test('shows, changes and refers to nothing of another company', { timeout: 30_000 }, () => {
    // The untouched input goes first, which shows whether a call leaks without being given a
    // foreign id.
    for (const { input, withForeignIds } of workingInputs(call))
      for (const [field, tried] of [['no field', input] as const, ...withForeignIds]) {
        if (commonIds.test(field)) continue
        const { reply, writes } = attempt(call, tried)
        const situation = `with another company's id in ${field} of ${JSON.stringify(tried)}`
        expect(reply, `shown ${situation}`).not.toContain(FOREIGN_TEXT)
        expect(writes, `written ${situation}`).not.toMatch(holdsForeignId)
      }
  })
})
