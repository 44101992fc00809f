/*
 * Pins the rules of the pickers and of the dates that are sent. `today` is shared state of the
 * module, so the last test sets it to make the months predictable.
 */
import { expect, test } from 'vitest'
import { afterTap, datesOf, getApiParams, newPicker, newRecord, today } from './commom'

// A full choice drops its oldest pick for a new one. With a limit of 1 the choice is already full,
// so its last item may go.
test.each([
  { chosen: [1], limit: 2, tapped: 4, next: [1, 4] },
  { chosen: [4, 1], limit: 2, tapped: 5, next: [1, 5] },
  { chosen: [1, 4], limit: 2, tapped: 1, next: [4] },
  { chosen: [1], limit: 2, tapped: 1, next: undefined },
  { chosen: [1], limit: 1, tapped: 1, next: [] },
  { chosen: [1, 2], limit: undefined, tapped: 3, next: [1, 2, 3] },
])('$chosen of at most $limit, after a tap on $tapped: $next', ({ tapped, next, ...picker }) => {
  expect(afterTap(picker, tapped)).toEqual(next)
})

test('picks are sent in the order of the list, and days only for a range of the user', () => {
  const list = [1, 4, 5].map(id => ({ id, name: `指标${id}` }))
  const pickerList = [{ ...newPicker('对比指标', list, { limit: 2 }), chosen: [5, 1] }]
  const record = newRecord({ title: '趋势', pickerList, customDate: ['2024-03-01', '2024-03-31'] })
  expect(getApiParams(record)).toEqual({ pickerChoose: ['1,5'], timeType: 1, time: '' })
  // Index 4 of the standard periods is 自定义, whose id is the empty text; only then are the days
  // sent.
  expect(getApiParams({ ...record, dateCurrent: 4 })).toMatchObject({
    timeType: '',
    time: '2024-03-01,2024-03-31',
  })
})

// January has to reach back into the old year. 31 March has no counterpart in February, so the day
// must be set to 1 along with the month.
test.each([
  ['2027-01-30', ['2026-11', '2026-12']],
  ['2027-03-31', ['2027-01', '2027-02']],
  ['2027-05-15', ['2027-03', '2027-04']],
])('on %s the two months before are compared', (day, months) => {
  today.value = day
  expect(datesOf({}).contrast).toEqual(months)
})
