/*
 * Checks the choice of an order's default address and the rules for the consignee, phone and
 * regions of the address form. The region cases use a small tree of their own, passed in place of
 * the app's regions.
 */
import { expect, test } from 'vitest'
import type { PurchaseAddress } from '@/store/records/purchase'
import { defaultChoice } from './address'
import { consigneeFault, isRegionUnfinished, phoneFault } from './address-rules'

const ordinary = { is_default: 2, is_promise: 2 }
const marked = { ...ordinary, is_default: 1 }
const agreed = { ...ordinary, is_promise: 1 }

test.each([
  ['the agreed one before a default one', [marked, ordinary, agreed], 2],
  ['the first of two default ones', [ordinary, marked, marked], 1],
  ['the first where none stands out', [ordinary, ordinary], 0],
  ['none of an empty book', [], undefined],
])('an order goes to %s', (_, book, position) => {
  // The ids are the positions in the book, so the result tells which of two equal entries was
  // taken.
  expect(defaultChoice(book.map((entry, id) => ({ ...entry, id }) as PurchaseAddress))?.id).toBe(position)
})

// 𠮷 takes two UTF-16 units, so the third name has a `length` of 6. It passes because the rule
// counts code points, here 5.
test.each([
  ['  ', '请输入收货人姓名', '请输入收货人姓名'],
  ['孙', undefined, '收货人至少为两个字'],
  ['𠮷田小五郎', undefined, undefined],
  ['欧阳建国先生', undefined, '字数不超过5个字'],
])('the consignee "%s" while typing and afterwards', (name, whileTyping, afterwards) => {
  expect([consigneeFault(name, true), consigneeFault(name, false)]).toEqual([whileTyping, afterwards])
})

test.each([
  ['', '请输入手机号'],
  ['1380000003', '手机号码不小于11位'],
  ['23800000030', '手机号码不正确'],
  ['13800000030', undefined],
])('the phone "%s"', (phone, fault) => expect(phoneFault(phone, false)).toBe(fault))

const region = (id: number, ...children: object[]) => ({
  id,
  name: '',
  children: [{ id: 0, name: '请选择' }, ...(children as { id: number; name: string }[])],
})
/**
 * City 11 has district 111, while city 12 has just the entry with id 0. That is why [1, 11, 0] is
 * unfinished and [1, 12, 0] is not.
 */
const provinces = [region(1, region(11, region(111)), region(12))]

test.each([
  [[], false],
  [[0, 0, 0], true],
  [[1, 0, 0], true],
  [[1, 11, 0], true],
  [[1, 11, 111], false],
  [[1, 12, 0], false],
])('the region %j is unfinished: %s', (ids, isUnfinished) => {
  expect(isRegionUnfinished(ids, provinces)).toBe(isUnfinished)
})
