/*
 * Checks how a customer's events become the days of a timeline: their grouping under date
 * headings, the tag of each entry and the translation of the call code. The helpers build an event
 * from the few fields that a case is about and unwrap the single entry it gives.
 */
import { expect, test } from 'vitest'
import type { CustomerEvent } from '@/store/records/customers'
import { eventDays } from './event-days'

const event = (fields: Partial<CustomerEvent>) =>
  ({ created_at: '2022-05-03 09:12:00', title: '', ...fields }) as CustomerEvent
const entryOf = (fields: Partial<CustomerEvent>) => eventDays([event(fields)])[0]!.list[0]!

// The last two events share day 03 and month 04 and differ only in the year, so comparing the
// displayed parts would wrongly merge them. Times lose their seconds: 09:12:59 reads 09:12.
test('a heading stands over each run of one date, also where only the month or the year differs', () => {
  const times = ['2022-05-03 18:30:00', '2022-05-03 09:12:59', '2022-04-03 08:00:00', '2021-04-03 07:00:00']
  const days = eventDays(times.map(created_at => event({ created_at })))
  expect(
    days.map(day => [day.createdDay, day.createdMonth, day.list.map(entry => entry.createTime)]),
  ).toEqual([
    ['03', '05', ['18:30', '09:12']],
    ['03', '04', ['08:00']],
    ['03', '04', ['07:00']],
  ])
})

// A type given as an object puts its name before the title, a plain string comes after it, and
// whichever is empty gives way to the other.
test.each([
  [{ name: '到店' }, '跟进', '到店'],
  [{ name: '' }, '跟进', '跟进'],
  [undefined, '新建合同', '新建合同'],
  ['电话沟通', '跟进', '跟进'],
  ['电话沟通', '', '电话沟通'],
])('an entry of the type %j with the title "%s" is tagged "%s"', (type_name, title, tag) => {
  expect(entryOf({ type_name, title }).tag_name).toBe(tag)
})

test('only the files of type 7 are recordings', () => {
  expect([7, 2].map(type => entryOf({ type }).type === 2)).toEqual([true, false])
})
