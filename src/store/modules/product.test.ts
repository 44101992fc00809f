/*
 * Checks the cart of the product module through its mutations: how members are split, priced,
 * joined and replaced. The tests work on the one shared state, so it is reset before each of them,
 * and their steps build on each other in order.
 */
import { beforeEach, expect, test } from 'vitest'
import type { ProductSku } from '../records/products'
import product from './product'

const { state, mutations } = product
const member = (id: number, selectSkuId: number, number: number) => ({
  addProducts: { id, dealer_price: '10' },
  number,
  selectSkuId,
  selectSkuValue: '',
  imgUrl: '',
})
/**
 * Reduces each member to product id, SKU id and number, in cart order, so that an expectation
 * covers places as well as counts.
 */
const cart = () => state.cartList.map(entry => [entry.addProducts.id, entry.selectSkuId, entry.number])

beforeEach(mutations.inidata)

test('several of a product come in singly, share its price, and join again by SKU', () => {
  mutations.newCartList(member(1, 8, 3))
  mutations.newCartList(member(2, 8, 1))
  // Three of product 1 become three members of one each, followed by the single product 2.
  expect(cart()).toEqual([1, 1, 1, 2].map(id => [id, 8, 1]))
  mutations.changePrice({ index: 1, price: '12' })
  // The price was changed at index 1 only, yet all members of product 1 take it, and product 2
  // keeps its 10.
  expect(state.cartList.map(entry => entry.addProducts.dealer_price)).toEqual(['12', '12', '12', '10'])
  const choice = { imgUrl: 'a', index: 1, skuId: 9, selectVal: '白' }
  mutations.modifyProduct({ selectIndex: 1, skuParams: choice })
  mutations.duplicateRemoval()
  // Index 1 now has SKU 9 and stays apart, while the members at 0 and 2 still share SKU 8 and join
  // to a count of 2.
  expect(cart()).toEqual([
    [1, 8, 2],
    [1, 9, 1],
    [2, 8, 1],
  ])
  expect(state.cartList[1]).toMatchObject({ imgUrl: 'a', selectIndex: 1, selectSkuValue: '白' })
})

test('a member has the price of its SKU, also of one chosen later, and a count of its own', () => {
  const sku_list = [
    { id: 8, dealer_price: '30' },
    { id: 9, dealer_price: '10' },
  ] as ProductSku[]
  mutations.newCartList({ ...member(1, 8, 3), addProducts: { id: 1, dealer_price: '10', sku_list } })
  const choice = { imgUrl: '', index: 1, skuId: 9, selectVal: '' }
  mutations.modifyProduct({ selectIndex: 1, skuParams: choice })
  mutations.changeMemberNumber({ index: 2, number: 5 })
  expect(cart().map(([, sku, number]) => [sku, number])).toEqual([
    [8, 1],
    [9, 1],
    [8, 5],
  ])
  // The product's own price is 10, but SKU 8 costs 30, so only the member moved to SKU 9 shows 10.
  expect(state.cartList.map(entry => entry.addProducts.dealer_price)).toEqual(['30', '10', '30'])
})

test('more of a product that came in singly are added once', () => {
  mutations.newCartList(member(1, 8, 3))
  mutations.addNumber({ id: 1, params: { selectSkuId: 8, number: 2 } })
  // The 2 go to the first member alone, 1 + 2 = 3, which makes 5 in all; adding them to each
  // member would make 9.
  expect(cart()).toEqual([
    [1, 8, 3],
    [1, 8, 1],
    [1, 8, 1],
  ])
})

test('a saved combination takes the first places', () => {
  for (const id of [1, 2, 3]) mutations.newCartList(member(id, 8, 1))
  const row = {
    goods_name: '砖',
    sku_name: '白',
    goods_unit: '块',
    weight: '2',
    goods_sku_id: 7,
    goods_count: 4,
  }
  mutations.addProductsList([
    { ...row, goods_quote_id: 11, photo_url: ['a', 'b'], payment: 0 },
    { ...row, goods_quote_id: 12, photo_url: 'c', payment: '9.50', status: 1 },
  ])
  // Two saved rows take over places 0 and 1, and product 3 keeps the third. The ids come from
  // `goods_quote_id`, the counts from `goods_count`.
  expect(cart()).toEqual([
    [11, 7, 4],
    [12, 7, 4],
    [3, 8, 1],
  ])
  expect(state.cartList[0]).toMatchObject({ imgUrl: 'a', checked: true })
  // A payment of 0 leaves the price out altogether instead of showing 0.
  expect(state.cartList[0]!.addProducts).not.toHaveProperty('dealer_price')
  expect(state.cartList[1]!.addProducts).toMatchObject({ dealer_price: '9.50', status: 1 })
})
