/*
 * Checks which message each faulty name or phone gets, and that good ones get undefined.
 */
import { expect, test } from 'vitest'
import { nameFault, phoneFault } from './rules'

// The names of 64 and 65 characters stand on either side of the limit; spaces, hyphens,
// underscores and emoji are refused.
test.each([
  ['', '请输入名称'],
  ['示范Store1', undefined],
  ['店'.repeat(64), undefined],
  ['店'.repeat(65), '字数不超过64个字'],
  ['示范 门店', '只能输入中英文或数字'],
  ['示范-门店', '只能输入中英文或数字'],
  ['示范_门店', '只能输入中英文或数字'],
  ['门店😀', '只能输入中英文或数字'],
])('the name "%s": %s', (name, fault) => expect(nameFault(name, '请输入名称')).toBe(fault))

test.each([
  ['', '请输入手机号码'],
  ['1380000000', '手机号码不小于11位'],
  ['138000000001', '手机号码不大于11位'],
  ['12800000000', '请输入正确的手机号码'],
  ['1380000000a', '请输入正确的手机号码'],
  ['19900000000', undefined],
])('the phone "%s": %s', (phone, fault) => expect(phoneFault(phone)).toBe(fault))
