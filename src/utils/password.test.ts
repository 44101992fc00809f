/*
 * Runs `passwordFault` on a password and its repetition, and compares the exact message, or
 * `undefined` where the pair can be sent.
 */
import { expect, test } from 'vitest'
import { passwordFault } from './password'

const rule = '密码为8～16个字符，且包括字母和数字'

// Both limits count as valid: 8 and 16 characters pass, 7 and 17 fail.
test.each([
  ['floor2026', 'floor2026', undefined],
  ['A1234567', 'A1234567', undefined],
  ['abcdefgh12345678', 'abcdefgh12345678', undefined],
  ['floor26', 'floor26', rule],
  ['abcdefgh123456789', 'abcdefgh123456789', rule],
  ['floorboard', 'floorboard', rule],
  ['20262026', '20262026', rule],
  ['floor_2026', 'floor_2026', rule],
  ['floor 2026', 'floor 2026', rule],
  ['地板floor2026', '地板floor2026', rule],
  ['floor2026', 'Floor2026', '两次输入密码应该保持一致'],
])('password %s, typed again as %s', (password, again, fault) => {
  expect(passwordFault(password, again)).toBe(fault)
})
