/*
 * Checks how a record's place is chosen, with the map, the toasts and the positioning mocked. Each
 * test sets what the mocks answer, calls `choose`, and then looks at the name or the calls.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { choosePlace } from '@/flows/place'
import { showToast } from '@/platform/feedback'
import { getLocation } from '@/platform/location'
import { useRecordPlace } from './record-place'

vi.mock('@/flows/place')
vi.mock('@/platform/feedback')
vi.mock('@/platform/location')

/**
 * A point so many metres north of the base; the divisor turns metres into degrees of latitude.
 */
const north = (metres: number) => ({ latitude: 31.23 + metres / 111319.5, longitude: 121.47 })

// The reset also removes the mocks' answers, so a working position has to be set again before each
// test.
beforeEach(() => {
  vi.resetAllMocks()
  vi.mocked(getLocation).mockResolvedValue({ ...north(0), accuracy: 5 })
})

// Exactly 300 metres still counts as near. A pick without a name keeps the old one and shows no
// toast.
test.each([
  [300, '大门', '大门', []],
  [310, '大门', '展厅', [['微调距离不能超过300米']]],
  [10, '', '展厅', []],
])('a pick %i m away named "%s" leaves the place %s', async (metres, name, shown, toasts) => {
  const place = useRecordPlace(() => true)
  place.name = '展厅'
  vi.mocked(choosePlace).mockResolvedValue({ ...north(metres), name, address: '' })
  await place.choose()
  expect(place.name).toBe(shown)
  expect(vi.mocked(showToast).mock.calls).toEqual(toasts)
})

test('a failed positioning is repeated three times in the life of the page', async () => {
  const place = useRecordPlace(() => true)
  vi.mocked(getLocation).mockRejectedValue({ code: 2 })
  await place.choose()
  // One try and three repeats make 4; the second choice has no repeats left and adds a single try,
  // making 5.
  expect(getLocation).toHaveBeenCalledTimes(4)
  await place.choose()
  expect(getLocation).toHaveBeenCalledTimes(5)
  expect(showToast).toHaveBeenLastCalledWith('当前GPS信号弱,请稍后重试', 3000)
  expect(choosePlace).not.toHaveBeenCalled()
})

test('no map opens over another page', async () => {
  // The callback's false stops the map although the position was found.
  await useRecordPlace(() => false).choose()
  expect(choosePlace).not.toHaveBeenCalled()
})
