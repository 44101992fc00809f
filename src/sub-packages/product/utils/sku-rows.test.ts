/*
 * Tests what happens to SKU rows while they are edited: leaving a price, the checks before saving,
 * and batch entry. Rows start from `newSkuRow` or `blankBatch`, so the cases list only the fields
 * that matter.
 */
import { expect, test } from 'vitest'
import {
  afterPriceLeft,
  batchChanges,
  blankBatch,
  changesOf,
  firstFault,
  newSkuRow,
  rebuiltRows,
  type SkuRow,
} from './sku-rows'

// Only the changed fields are returned. An exclusive price of '0.00' counts as empty and is
// filled, '9' is kept, and '1.2.3' is no decimal, so it stays as typed and fills nothing.
test.each([
  ['dealer_price', { dealer_price: '12' }, { dealer_price: '12.00', old_dealer_price: '12.00' }],
  [
    'dealer_price',
    { dealer_price: '.5', old_dealer_price: '0.00' },
    { dealer_price: '0.50', old_dealer_price: '0.50' },
  ],
  ['dealer_price', { dealer_price: '12', old_dealer_price: '9' }, { dealer_price: '12.00' }],
  ['dealer_price', { dealer_price: '1.2.3' }, { dealer_price: '1.2.3' }],
  ['cost_price', { cost_price: '1.236' }, { cost_price: '1.24' }],
  ['cost_price', {}, { cost_price: '' }],
] as const)('leaving %s of %o writes %o', (field, typed, written) =>
  expect(afterPriceLeft(newSkuRow(typed), field)).toEqual(written),
)

const single = { isCombination: false, isOnShelf: false }
const onShelf = { ...single, isOnShelf: true }
const combination = { ...single, isCombination: true }

// The order of the checks shows here: a combination without a name is refused for that before its
// weight is looked at, and on the shelf the exclusive price is checked before the dealer price.
test.each<[Partial<SkuRow>, typeof single, string | undefined]>([
  [{}, single, undefined],
  [{ sku_name: '长'.repeat(50) }, combination, undefined],
  [{ sku_name: '长'.repeat(51) }, single, '规格名称不能超过50个字符'],
  [{ sku_name: '长'.repeat(51) }, combination, '请正确输入规格名称'],
  [{ weight: '重' }, combination, '请正确输入规格名称'],
  [{ weight: '1.2.3' }, single, '请正确输入重量(数字类型)'],
  [{ old_dealer_price: '0.00', dealer_price: '5' }, onShelf, '请正确输入专享价格'],
  [{ old_dealer_price: '5' }, onShelf, '请正确输入采购价格'],
  [{ market_price: '面议' }, single, '请正确填写市场价'],
  [{ photo_url: 'blob:1' }, single, '规格图还没有上传成功，请重试或删除'],
])('%o under %o is refused with %s', (fields, rules, message) =>
  expect(firstFault([newSkuRow(fields)], rules)?.message).toBe(message),
)

// Entered zeros are non-empty texts and so count as changes. State 2 sets the stock to '0'
// whatever was typed, and state 0 leaves both state and stock alone.
test.each([
  [{}, {}],
  [
    { old_dealer_price: '3.00', cost_price: '0.00' },
    { old_dealer_price: '3.00', cost_price: '0.00' },
  ],
  [{ is_check_stock: 1 }, { is_check_stock: 1 }],
  [
    { is_check_stock: 1, stock: '0' },
    { is_check_stock: 1, stock: '0' },
  ],
  [
    { is_check_stock: 2, stock: '8' },
    { is_check_stock: 2, stock: '0' },
  ],
  [{ is_check_stock: 0, stock: '8' }, {}],
])('batch entry of %o changes %o', (entered, changes) =>
  expect(batchChanges({ ...blankBatch(), ...entered })).toEqual(changes),
)

test.each([
  ['9.00', '7.00'],
  ['8.00', '8.00'],
])(
  'beside a dealer price of 9.00, batch entry of 7.00 makes an exclusive price of %s %s',
  (before, after) => {
    // The exclusive price follows only when its text equals the old dealer price: 9.00 becomes
    // 7.00, 8.00 stays.
    const row = newSkuRow({ dealer_price: '9.00', old_dealer_price: before })
    const changed = { ...row, ...changesOf(row, { dealer_price: '7.00' }) }
    expect(changed).toEqual({ ...row, dealer_price: '7.00', old_dealer_price: after })
  },
)

// A count of 1 drops 乙; a count of 3 adds a blank row that has nothing but the new cost price.
test.each([
  [1, ['甲 a.png 7.00 9.00']],
  [3, ['甲 a.png 7.00 9.00', '乙 a.png 7.00 9.00', '  7.00 ']],
])('batch entry for %i named SKUs keeps what it does not change', (count, expected) => {
  const rows = ['甲', '乙'].map(sku_name =>
    newSkuRow({ sku_name, photo_path: 'a.png', dealer_price: '9.00' }),
  )
  const rebuilt = rebuiltRows(rows, count, { cost_price: '7.00' })
  // Compares chosen fields, as each rebuilt row gets a new `testIndex`.
  expect(
    rebuilt.map(row => [row.sku_name, row.photo_path, row.cost_price, row.dealer_price].join(' ')),
  ).toEqual(expected)
})
