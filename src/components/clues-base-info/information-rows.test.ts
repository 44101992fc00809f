/*
 * Checks which part of a form field becomes its row: the value itself, the name in ext_val, the
 * value inside an object, or a list of pictures.
 */
import { expect, test } from 'vitest'
import type { FormField } from '@/store/records/fields'
import { fieldRow } from './information-rows'

// The key and name are the same for every case and are added in the test. The missing community
// matters because typeof null is "object", so reading .value without a check would throw.
test.each<[string, Omit<FormField, 'key' | 'name'>, object]>([
  ['a line', { field_type: 1, value: '3栋', ext_val: '' }, { value: '3栋' }],
  ['a long text', { field_type: 4, value: '周末量房', ext_val: '' }, { value: '周末量房' }],
  ['a choice', { field_type: 5, value: 12, ext_val: '别墅' }, { value: '别墅' }],
  ['a choice of a later kind', { field_type: 9, value: 3, ext_val: '现代' }, { value: '现代' }],
  ['a community', { field_type: 7, value: { code: 81, value: '花园小区' } }, { value: '花园小区' }],
  ['a missing community', { field_type: 7, value: null }, { value: null }],
  [
    'pictures',
    { field_type: 3, value: ['a.png'], ext_val: ['/files/a.png'] },
    { pictures: ['/files/a.png'] },
  ],
  ['missing pictures', { field_type: 3, value: '' }, { pictures: [] }],
])('the row of %s', (_, field, shown) => {
  expect(fieldRow({ key: 'field', name: '名称', ...field })).toEqual({ title: '名称', ...shown })
})
