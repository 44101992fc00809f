/*
 * Opens a form on a test page, saves a claim and leaves in different orders, with fake timers
 * deciding what comes first. Exactly one run must start by itself, unless the page that starts
 * runs has taken the form's place.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { shellPages } from '@/platform/pages/shell'
import { closeTestPage, openTestPage } from './test-page'

const dispatch = vi.hoisted(() => vi.fn(async () => ({ code: 0, msg: '', data: null })))
vi.mock('@/store', async load => ({ ...(await load<object>()), dispatch }))

const { useSubmission } = await import('./approval')
const { useSubmit } = await import('./submit')

const claim = { approveId: 7, number: 'BX7', flowId: 5 }

beforeEach(() => {
  vi.useFakeTimers()
  dispatch.mockClear()
  // A page below the form, so that closing the form leaves one open.
  openTestPage(() => {})
})
afterEach(() => vi.useRealTimers())

function openForm() {
  const [enterApproval] = openTestPage(() => {
    const submit = useSubmit()
    const enter = useSubmission()
    return () => enter(submit, claim, 500)
  })
  return enterApproval
}

/** What the shell does when the submission takes the place of the form. */
function openSubmissionInPlace() {
  // Both steps happen before any timer fires, so the check that the form set off on closing
  // already finds this page. Its `approveId` is text, as in a real query.
  closeTestPage()
  const [, page] = openTestPage(() => {}, { approveId: '7' })
  Object.assign(page, { path: '/sub-packages/contract/pages/contract/submit-audit' })
}

// In the first row the timers run before `save`, so the save itself finds the form left and starts
// the run. In the next two the closing's timer does it.
test.each<[string, (save: () => void) => void, number]>([
  ['before its save was answered', save => (closeTestPage(), vi.runAllTimers(), save()), 1],
  ['right after its save', save => (save(), closeTestPage()), 1],
  [
    'for another page, and never came back',
    save => (openTestPage(() => {}), save(), closeTestPage(), closeTestPage()),
    1,
  ],
  ['for the page that starts the run', save => (save(), openSubmissionInPlace()), 0],
])('when the user left the form %s, the run starts by itself: %#', async (_, leave, runs) => {
  leave(openForm())
  await vi.runAllTimersAsync()
  expect(dispatch.mock.calls).toEqual(
    Array(runs).fill([
      'submitApproval',
      { ...claim, data: [] },
      expect.objectContaining({ mayBeSaved: false }),
    ]),
  )
  // The page stack outlives a test, so it is emptied for the next row.
  shellPages.stack.splice(0)
})
