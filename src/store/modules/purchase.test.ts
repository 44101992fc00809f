/*
 * Checks the purchase store through its mutations and computed state, without sending a request.
 * The first group starts each test from a fresh order of two goods with three lines; the table at
 * the end writes the sign-in and rights state directly and reads whether prices show.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { settings } from '@/settings'
import type { SignInRecord } from '../records/account'
import login from './login'
import my from './my'
import purchase from './purchase'

const { state, mutations } = purchase
const goods = (id: number, photo_url = 'goods.png') => ({ goods_id: id, goods_name: `商品${id}`, photo_url })
/**
 * Shaped like a SKU from a product page: its id is already the SKU id, and there is no
 * goods_sku_id.
 */
const sku = (id: number, goods_count: number, more = {}) => ({
  id,
  goods_id: 2,
  goods_count,
  name: `规格${id}`,
  ...more,
})

describe('the order that is bought again', () => {
  // A function, so that each call reads the lines as the latest mutation left them.
  const counts = () => state.buyAgainSkuId.map(line => [line.index, line.index1, line.id, line.goodCount])

  // The ids 901 to 903 belong to the order lines; the mutation replaces them with 11, 21 and 22.
  beforeEach(() =>
    mutations.setBuyAgainOrderDetail({
      supplier_id: 13,
      supplier_name: '示范供货',
      company_id: 13,
      goods_items: [
        { goods: goods(1), sku_list: [{ id: 901, goods_id: 1, goods_sku_id: 11, goods_count: 2 }] },
        {
          goods: goods(2),
          sku_list: [
            { id: 902, goods_id: 2, goods_sku_id: 21, goods_count: 1 },
            { id: 903, goods_id: 2, goods_sku_id: 22, goods_count: 1 },
          ],
        },
      ],
    }),
  )

  test('knows its lines by their SKU', () => {
    expect(counts()).toEqual([
      [0, 0, 11, 2],
      [1, 0, 21, 1],
      [1, 1, 22, 1],
    ])
  })

  test('added goods raise the lines that are there and append the others', () => {
    // Neither the goods nor SKU 23 has a picture, which leaves the one from the settings.
    const row = { goods: goods(2, ''), sku_list: [sku(21, 4), sku(22, 5), sku(23, 6, { photo_url: '' })] }
    mutations.addOrder(row)
    expect(counts()).toEqual([
      [0, 0, 11, 2],
      [1, 0, 21, 5],
      [1, 1, 22, 6],
      [2, 0, 23, 6],
    ])
    expect(state.buyAgainOrderDetail.goods_items![2]!.sku_list[0]).toMatchObject({
      goods_name: '商品2',
      goods_number: '规格23',
      photo_url: settings.productPicture,
    })
    // The product page goes on with its own record.
    row.sku_list[2]!.goods_count = 1
    // The stored line has to be a copy: 6 + 1 gives 7, whereas a shared record would already have
    // dropped to 1 and end at 2.
    mutations.addOrder({ ...row, sku_list: [row.sku_list[2]!] })
    expect(counts()[3]).toEqual([2, 0, 23, 7])
  })

  test('goods leave with their last line', () => {
    // Goods 1 keeps SKU 22 here and moves to position 0 once goods 0 has lost its only line.
    mutations.delAgainOrderPro({ index: 1, indexSub: 0 })
    mutations.delAgainOrderPro({ index: 0, indexSub: 0 })
    expect(counts()).toEqual([[0, 0, 22, 1]])
  })
})

test.each([
  [1, 'supply_order_view_with_price', true],
  [1, 'purchase_view_with_price', false],
  [2, 'purchase_view_with_price', true],
  [2, 'supply_order_view_with_price', false],
  [undefined, 'purchase_view_with_price', false],
])('a company of type %s with the right %s sees prices: %s', (type, right, shown) => {
  login.state.loginData = type ? ({ user: { company: { type } } } as SignInRecord) : ''
  my.state.authList = [right]
  expect(state.showPurchasePrice).toBe(shown)
})
