/*
 * Runs useClockPlace against a mocked phone position, map and address lookup. Each test sets where
 * the phone stands with standAt and what the map returns with pickAt, then calls locate before
 * fineTune, since a pick is measured from the last found position. The results are read through
 * fieldsOf, inCircle and the toasts.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { choosePlace } from '@/flows/place'
import { showToast } from '@/platform/feedback'
import { getLocation, isLocationAllowed } from '@/platform/location'
import type { CommuteRule } from '@/store/records/attendance'
import { useClockPlace } from './clock-place'

vi.mock('@/flows/place')
vi.mock('@/platform/feedback')
vi.mock('@/platform/location')
// The rest of the store stays real. The lookup has one fixed answer, so 展厅 in a result means that
// the name was looked up and not picked.
vi.mock('@/store', async original => ({
  ...(await original<object>()),
  dispatch: async () => ({ code: 0, msg: '', data: { formatted_addresses: '展厅', address: '黄陂北路' } }),
}))

/**
 * Moves along the meridian only, where a degree is about 111319.5 m; a negative number goes south.
 */
const north = (metres: number) => ({ latitude: 31.23 + metres / 111319.5, longitude: 121.47 })
const rule = { clock_type: 1, distance: 1, ...north(0) } as CommuteRule

const newPlace = () => effectScope().run(useClockPlace)!
const standAt = (metres: number) =>
  vi.mocked(getLocation).mockResolvedValue({ ...north(metres), accuracy: 5 })
const pickAt = (metres: number, name = '') =>
  vi.mocked(choosePlace).mockResolvedValue({ ...north(metres), name, address: '' })

// Call counts and positions would otherwise carry over into the next test. The dispatch above is a
// plain function and keeps its answer.
beforeEach(() => void vi.resetAllMocks())

// distance is a code, not metres: under 1 the edge lies between 54 and 56 m, 2 still takes 104 m,
// and 3 refuses 56 m. With clock_type 2 the distance isn't measured.
test.each([
  [54, {}, true],
  [56, {}, false],
  [56, { distance: 3 }, false],
  [104, { distance: 2 }, true],
  [5000, { clock_type: 2 }, true],
])('%i m from the workplace under %j is in range: %s', async (metres, changes, isInRange) => {
  const place = newPlace()
  standAt(metres)
  await place.locate({ ...rule, ...changes })
  expect(place.inCircle).toBe(isInRange)
  expect(place.fieldsOf('commute')).toEqual({ ...north(metres), placeName: '展厅', address: '黄陂北路' })
})

test('a time-out is repeated three times in the life of the page, and leaves the range as it was', async () => {
  const place = newPlace()
  standAt(0)
  await place.locate(rule)
  vi.mocked(getLocation).mockRejectedValue({ code: 3 })
  vi.mocked(isLocationAllowed).mockResolvedValue(true)
  await place.locate(rule)
  // One call for the first search and three for the second. The third search below adds just one,
  // as the repeats are used up.
  expect(getLocation).toHaveBeenCalledTimes(4)
  expect(showToast).toHaveBeenCalledExactlyOnceWith('当前GPS信号弱,请稍后重试', 3000)
  vi.mocked(isLocationAllowed).mockResolvedValue(false)
  await place.locate(rule)
  expect(getLocation).toHaveBeenCalledTimes(5)
  expect(place).toMatchObject({ inCircle: true, hasFailed: true, isForbidden: true, located: north(0) })
})

test('picks on the map do not add up, and bring nobody into range', async () => {
  const place = newPlace()
  standAt(300)
  await place.locate(rule)
  pickAt(0, '大门')
  await place.fineTune('commute', 300)
  expect(showToast).not.toHaveBeenCalled()
  // 10 m from the first pick but 310 m from the phone, so it is refused and the first pick stays.
  pickAt(-10, '对面')
  await place.fineTune('commute', 300)
  expect(showToast).toHaveBeenCalledWith('微调距离不能超过300米')
  expect(place.fieldsOf('commute')).toMatchObject({ ...north(0), placeName: '大门' })
  // The pick lies on the workplace itself, yet fineTune doesn't touch inCircle; the phone is still
  // 300 m away.
  expect(place.inCircle).toBe(false)
})

test('the place of a visit is not that of clocking on', async () => {
  const place = newPlace()
  standAt(0)
  await place.locate(rule)
  pickAt(300)
  await place.fineTune('visit', 500)
  expect(place.fieldsOf('visit')).toEqual({ ...north(300), placeName: '展厅', address: '黄陂北路' })
  expect(place.fieldsOf('commute')).toMatchObject(north(0))
})

test('a picked place stays until the phone has left it, or the visit is clocked', async () => {
  const place = newPlace()
  standAt(0)
  await place.locate(rule)
  pickAt(200, '北门')
  await place.fineTune('visit', 300)
  standAt(20)
  await place.locate(rule)
  expect(place.fieldsOf('visit')).toMatchObject({ ...north(200), placeName: '北门' })
  standAt(400)
  await place.locate(rule)
  expect(place.fieldsOf('visit')).toMatchObject(north(400))
  // Back where the pick was made, the pin would count again, because leaving it only hid it. It is
  // unpin that brings the phone's own position back.
  standAt(0)
  await place.locate(rule)
  place.unpin('visit')
  expect(place.fieldsOf('visit')).toMatchObject(north(0))
})

test('without a position no place can be picked', async () => {
  const place = newPlace()
  pickAt(0, '大门')
  await place.fineTune('visit', 500)
  expect(place.spotOf('visit')).toBeUndefined()
})
