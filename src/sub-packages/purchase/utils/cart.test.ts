/*
 * Checks which cart lines can be bought, what they come to, and the least quantity of a line.
 */
import { expect, test } from 'vitest'
import { cartGroups, cartSums, linesOfGroup } from './cart'

const product = (cart_id: number, status: number, purchase_type = 1, is_check_stock = 2) => ({
  goods_name: '底漆',
  status,
  purchase_type,
  sku_list: [
    {
      cart_id,
      status,
      is_check_stock,
      goods_count: 3,
      dealer_price: '19.90',
      purchase_num: 5,
      stock: 9,
      sku_name: '白色',
      sku_photo_url: '',
      photo_urls: [],
    },
  ],
})
const brand = (status: number, ...goods_list: ReturnType<typeof product>[]) => ({
  supplier: { name: '品牌' },
  status,
  goods_list,
})

test('only valid lines on the screen are bought, at their latest quantity', () => {
  const cart = [brand(1, product(1, 2), product(2, 1)), brand(2, product(3, 1), product(4, 2))]
  const lines = cartGroups(cart, id => (id === 2 ? 11 : undefined)).flatMap(linesOfGroup)
  expect(cartSums(lines)).toEqual({
    cartIds: [2],
    cartIdsInvalid: [1, 4],
    pieces: 11,
    piecesWithInvalid: 17,
    total: '218.90',
  })
})

test.each([
  [2, 1, 5],
  [2, 2, 5],
  [1, 1, 1],
  [1, 2, 5],
])('stock check %i and purchase type %i allow no less than %i', (check, type, least) => {
  const [group] = cartGroups([brand(1, product(1, 1, type, check))], () => undefined)
  expect(group!.valid[0]!.least).toBe(least)
})
