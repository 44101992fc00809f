/*
 * Pins the rules for a company's working times: how work days are put in words, what a picker
 * offers, which picks it refuses, when it may open and what stops saving. Most cases start from
 * one complete day, usual, and change a time or two, so that a message can be traced to that
 * change; unset is the day with no times at all.
 */
import { expect, test } from 'vitest'
import { saveRefusal, type RuleTimes, type TimeField } from '@/utils/commute-times'
import {
  openingRefusal,
  pickerBounds,
  pickRefusal,
  timesOf,
  workDaysInWords,
  workDaysOf,
} from './commute-rule'

const usual = timesOf({
  on_work_time: '09:00:00',
  on_work_start_time: '08:00:00',
  on_work_end_time: '10:00:00',
  off_work_time: '18:00:00',
  off_work_start_time: '17:30:00',
  off_work_end_time: '20:00:00',
  break_start_time: '12:30:00',
  break_end_time: '13:00:00',
})
const unset = timesOf({})

// The order given doesn't matter, 0 is Sunday and reads last, and two neighbouring days already
// make a range.
test.each([
  ['5,4,3,2,1', '周一至周五,'],
  ['1,3,5', '周一,周三,周五,'],
  ['1,2,3,4,5,6,0', '周一至周日,'],
  ['0,1', '周一,周日,'],
  ['1,2,4,5,6', '周一至周二,周四至周六,'],
  [[6, 0], '周六至周日,'],
  ['', ''],
])('the work days %j read %j', (week, words) => {
  expect(workDaysInWords(workDaysOf(week))).toBe(words)
})

// Some bounds are exact minutes, others whole hours: with work from 09:30 to 18:01,
// off_work_start_time gets 09:00 to 18:59. So a picker can offer a time that pickRefusal then
// turns down. Where the range would be empty it shrinks to one time, as with a break from 12:30
// and work ending at 11:00: 12:00 to 12:00.
test.each<[TimeField, Partial<RuleTimes>, string]>([
  ['on_work_time', {}, '00:00 23:59'],
  ['on_work_start_time', {}, '00:00 08:59'],
  ['on_work_start_time', { on_work_time: '09:30' }, '00:00 09:29'],
  ['on_work_start_time', { on_work_time: '00:00' }, '00:00 00:00'],
  ['on_work_end_time', {}, '09:00 17:59'],
  ['off_work_start_time', { on_work_time: '09:30', off_work_time: '18:01' }, '09:00 18:59'],
  ['off_work_time', { on_work_time: '09:30' }, '09:31 23:59'],
  ['off_work_time', { on_work_time: '23:59' }, '23:59 23:59'],
  ['off_work_end_time', { off_work_time: '18:30' }, '18:00 23:59'],
  ['break_start_time', {}, '09:00 18:59'],
  ['break_end_time', {}, '12:00 18:59'],
  ['break_end_time', { off_work_time: '11:00' }, '12:00 12:00'],
  ['on_work_start_time', unset, '00:00 23:59'],
  ['on_work_end_time', unset, '00:00 23:59'],
  ['off_work_time', unset, '00:00 23:59'],
])('the picker of %s with %j offers %s', (field, changes, bounds) => {
  expect(pickerBounds(field, { ...usual, ...changes }).join(' ')).toBe(bounds)
})

// Accepted and refused lie one minute apart, so each pair fixes the exact edge. Equal times pass
// for on_work_time against off_work_time, but not for on_work_end_time against on_work_time.
test.each<[TimeField, accepted: string, refused: string, string]>([
  ['on_work_time', '18:00', '18:01', '上班时间不能大于下班时间'],
  ['on_work_start_time', '08:59', '09:00', '最晚在上班时间前一分钟打卡'],
  ['on_work_end_time', '09:01', '09:00', '最晚在上班时间后一分钟打卡'],
  ['off_work_start_time', '17:59', '18:00', '最早在下班时间前一分钟打卡'],
  ['off_work_time', '09:00', '08:59', '下班时间不能小于上班时间'],
  ['off_work_end_time', '18:01', '18:00', '最早在下班时间后一分钟打卡'],
  ['break_start_time', '09:00', '08:59', '最早在上班时间后一分钟休息'],
  ['break_end_time', '12:31', '12:30', '最早在休息开始时间后一分钟结束'],
  ['break_end_time', '17:59', '18:00', '最晚结束时间不能超过下班时间'],
])('%s takes %s but not %s', (field, accepted, refused, message) => {
  expect(pickRefusal(field, accepted, usual)).toBeUndefined()
  expect(pickRefusal(field, refused, usual)).toBe(message)
})

// off_work_time can be set first; the others wait for the times that they are measured against.
test.each<[TimeField, string | undefined]>([
  ['off_work_time', undefined],
  ['off_work_start_time', '请先设置上班时间和下班时间'],
  ['break_start_time', '请先设置上班时间和下班时间'],
  ['break_end_time', '请先设置开始休息时间'],
])('without any time, %s answers %s', (field, message) => {
  expect(openingRefusal(field, unset)).toBe(message)
  expect(openingRefusal(field, usual)).toBeUndefined()
})

// The order of the checks shows: a start at 18:01 is also past the 10:00 end, but the message
// about off_work_time wins. A break of no length, 12:30 to 12:30, may be saved though pickRefusal
// refuses that pick. With break_type 2 the break's times don't count, so work from 18:00 passes
// despite a break at 12:30.
test.each<[Partial<RuleTimes & { break_type: number }>, string | undefined]>([
  [{ on_work_time: '18:01' }, '上班时间不能大于下班时间'],
  [{ on_work_start_time: '18:01' }, '上班可打卡开始时间不能大于下班时间'],
  [{ on_work_start_time: '10:01' }, '上班可打卡开始时间不能大于上班可打卡结束时间'],
  [{ on_work_end_time: '18:01' }, '上班可打卡结束时间不能大于下班时间'],
  [{ break_start_time: '' }, '休息开始时间应在工作时间内'],
  [{ break_end_time: '12:29' }, '休息结束时间应大于休息开始时间'],
  [{ break_end_time: '18:01' }, '休息结束时间应在工作时间内'],
  [{ break_end_time: '12:30' }, undefined],
  [{ on_work_time: '18:00', break_type: 2 }, undefined],
])('saving with %j answers %s', (changes, message) => {
  expect(saveRefusal({ ...usual, break_type: 1, ...changes })).toBe(message)
})
