/*
 * Checks the texts that the filters show for amounts, codes, phone numbers and names, above all at
 * zero, unknown codes and empty input.
 */
import { expect, test } from 'vitest'
import * as filters from './filters'

test.each<[unknown, string, string]>([
  [0, '0', '0'],
  ['', '0', '0'],
  [1000, '1,000.00', '1,000'],
  ['12.5', '12.50', '12'],
  [1.005, '1.01', '1'],
  [999.999, '1,000.00', '1,000'],
  [-1234567.891, '-1,234,567.89', '-1,234,567'],
  [-0.001, '0.00', '0'],
  [-0.5, '-0.50', '0'],
])('%s is %s in money, %s without cents', (value, full, short) => {
  expect(filters.filterMoney(value as number)).toBe(full)
  expect(filters.filterMoney(value as number, false)).toBe(short)
})

const { tagType, tagTypeAdd, cluesType, authCompanyType, distanceVal, staffSize, sex } = filters
// Unknown codes such as 9 get the filter's fallback text, which is empty for some. A code may also
// come as text.
test.each([
  [tagType, 9, '线索来源'],
  [tagType, 2, '转无效类型'],
  [tagTypeAdd, 9, '二级来源'],
  [tagTypeAdd, 2, '无效类型'],
  [tagTypeAdd, 7, '装修情况'],
  [cluesType, 4, ''],
  [authCompanyType, '2', '经销商'],
  [distanceVal, 3, ''],
  [distanceVal, 4, '300米'],
  [staffSize, 0, ''],
  [sex, 0, '未知'],
])('%o shows %s as "%s"', (filter, code, text) => expect(filter(code)).toBe(text))

test('texts', () => {
  expect(filters.filterMoneys(0)).toBe('0.00')
  expect(filters.codePhone('13800001234')).toBe('138****1234')
  expect(filters.formatPhone('13800001234')).toBe('138-0000-1234')
  // Only eleven digits in a row are grouped.
  expect(filters.formatPhone('021-12345678')).toBe('021-12345678')
  expect(filters.showDepartmentName([{ name: '销售部' }, { name: '设计部' }])).toBe('销售部;设计部;')
  expect(filters.showSectionName(null)).toBe('')
  expect(filters.prefix('2022-06-01', '签约时间：')).toBe('签约时间：2022-06-01')
})
