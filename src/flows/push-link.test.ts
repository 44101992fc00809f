import { expect, test, vi } from 'vitest'
import { checkCompanyDiff } from '@/utils/company'
import { NetworkFailure } from '@/utils/request'
import { useLoad } from './load'
import { enterLinkedCompany } from './push-link'
import { openTestPage, settled } from './test-page'

vi.mock('@/utils/company')

test.each([true, false])('a load waits for the switch, and then goes out; switched: %s', async isSwitched => {
  let end = () => {}
  vi.mocked(checkCompanyDiff).mockReturnValue(
    new Promise(
      (resolve, reject) => (end = () => (isSwitched ? resolve(true) : reject(new NetworkFailure()))),
    ),
  )
  const read = vi.fn(async () => 'record')
  const [{ entered, record }] = openTestPage(
    () => ({ entered: enterLinkedCompany(), record: useLoad(read) }),
    { from: '1', company_id: '20' },
  )
  void record.load()
  void record.load()
  await settled()
  expect(read).not.toHaveBeenCalled()
  end()
  await settled()
  expect(read).toHaveBeenCalledOnce()
  expect([await entered, record.state]).toEqual([isSwitched, 'ready'])
})
