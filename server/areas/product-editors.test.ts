// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { ProductDetail } from '../../src/store/records/products'
import { owner, partTimer, testServer, type Caller, type TestServer } from '../testing'

let api: TestServer
let boss: Caller
beforeAll(async () => {
  api = await testServer()
  boss = await api.as(owner)
})
afterAll(() => api.server.close())

const save = (body: object) => boss<{ id: number }>('/manage/goods/index/addOrUpdate', body)
const detail = async (id: number) => (await boss<ProductDetail>(`/manage/goods/index/detail?id=${id}`)).data
const product = {
  action: 'add',
  name: '样板',
  goods_unit_id: 61,
  goods_type_id: 11,
  is_sales: 2,
  sku_list: [{}],
}

test('the suppliers are the companies that have granted a link', async () => {
  const path = '/manage/supplier/index/getList?type=2'
  expect((await boss(path)).data).toContainEqual({ id: 13, name: expect.any(String) })
  expect((await boss(`${path}&name=nobody`)).data).toEqual([])
  expect((await (await api.as(partTimer))(path)).code).not.toBe(0)
})

test('a product that is not for sale needs no picture, and never stands on the shelf', async () => {
  const { data } = await save({ ...product, sales_status: 1 })
  expect(await detail(data.id)).toMatchObject({ photo_paths: [], sales_status: 2, sales_type: 1 })
  expect((await save({ action: 'update', id: data.id, is_sales: 1 })).msg).toBe('请添加商品图片')
})

test('a zero switches a channel off, and leaves source and sales type as they are', async () => {
  await save({ action: 'update', id: 1015, source_type: 0, sales_type: 0, terminal_b: 0 })
  expect(await detail(1015)).toMatchObject({ source_type: 2, sales_type: 2, terminal_b: 2 })
})

test('values that were cut at their colon are found by the names of their SKUs', async () => {
  const value = ['1:1', '1:2']
  const { data } = await save({
    ...product,
    ...{ specs: 2, is_combination: 1, sku_unit_data: [{ name: '比例', value }] },
    sku_list: value.map(text => ({ sku_name: `比例:${text}`, sku_data: [{ name: '比例', value: '1' }] })),
  })
  expect((await detail(data.id)).sku_list.map(sku => sku.sku_data![0]!.value)).toEqual(value)
})
