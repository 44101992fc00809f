/*
 * Holds the answer of a mocked `checkCompanyDiff` back to see what a page's loads do meanwhile.
 * `enterLinkedCompany` registers the page's switch, and `useLoad` has to wait for it before it may
 * read. The second test fails every switch and counts the attempts, so that one part's failure
 * cannot set the others going.
 */
import { expect, test, vi } from 'vitest'
import { writesEnded } from '@/platform/http'
import { checkCompanyDiff } from '@/utils/company'
import { NetworkFailure } from '@/utils/request'
import { useLoad } from './load'
import { enterLinkedCompany } from './push-link'
import { openTestPage, settled } from './test-page'

vi.mock('@/utils/company')

test.each([
  ['goes out after a switch', () => Promise.resolve(true as const), true, 'ready'],
  ['fails with a lost switch', () => Promise.reject(new NetworkFailure()), false, 'failed'],
  ['is refused with a refused switch', () => Promise.resolve(undefined), false, 'refused'],
])('a load %s, and the next one makes up for it', async (_, end, isThere, state) => {
  let answer = () => {}
  const answered = new Promise<void>(resolve => (answer = resolve))
  vi.mocked(checkCompanyDiff).mockReset().mockReturnValueOnce(answered.then(end)).mockResolvedValue(true)
  const read = vi.fn(async () => 'record')
  const [{ entered, record }] = openTestPage(
    () => ({ entered: enterLinkedCompany(), record: useLoad(read) }),
    { from: '1', company_id: '20' },
  )
  // Two loads during one switch have to end in a single read once it succeeds, and in none after a
  // failure.
  void record.load()
  void record.load()
  await settled()
  expect(read).not.toHaveBeenCalled()
  answer()
  await settled()
  // In the former company it would find another record, or none.
  expect(read).toHaveBeenCalledTimes(isThere ? 1 : 0)
  expect([await entered, record.state]).toEqual([isThere, state])

  await record.load()
  expect(record.state).toBe('ready')
  // A successful switch stays in `entering`, so the later load reuses it. A failed one is cleared
  // there, which makes that load call `checkCompanyDiff` a second time.
  expect(checkCompanyDiff).toHaveBeenCalledTimes(isThere ? 1 : 2)
})

test('a lost switch, which counts as a write, is not tried again by the other parts of the page', async () => {
  vi.mocked(checkCompanyDiff)
    .mockReset()
    .mockImplementation(async () => {
      writesEnded.value++
      throw new NetworkFailure()
    })
  const [parts] = openTestPage(
    () => {
      void enterLinkedCompany()
      const parts = [useLoad(async () => 1), useLoad(async () => 2)]
      for (const part of parts) part.keepFresh()
      return parts
    },
    { from: '1', company_id: '20' },
  )
  await settled()
  await parts[0]!.load()
  for (let turn = 0; turn < 5; turn++) await settled()
  // One attempt comes from opening the page and one from the explicit load. A third would mean
  // that the raised `writesEnded` had made a part reload.
  expect(checkCompanyDiff).toHaveBeenCalledTimes(2)
})
