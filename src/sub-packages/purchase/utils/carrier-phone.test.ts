/*
 * Checks the fault text for mobile numbers, landlines and an empty phone.
 */
import { expect, test } from 'vitest'
import { carrierPhoneFault } from './carrier-phone'

// 21-648800a breaks three rules; the wrong sign is told first.
test.each([
  ['', undefined],
  ['13800000007', undefined],
  ['021-64880018', undefined],
  ['021-64880018-6', undefined],
  ['1380000000', '请正确输入手机号码'],
  ['21-648800a', '号码为数字类型'],
  ['21-648800', '请正确填写区号(3至5位)'],
  ['021-648800', '请正确填写座机号(7至9位)'],
  ['021-', '请正确填写座机号(7至9位)'],
])('the phone "%s" is answered with %s', (phone, fault) => {
  expect(carrierPhoneFault(phone)).toBe(fault)
})
