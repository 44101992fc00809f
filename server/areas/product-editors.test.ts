// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { ProductDetail } from '../../src/store/records/products'
import { products } from '../model/products'
import { owner, partTimer, testServer, type Caller, type TestServer } from '../testing'

let api: TestServer
let boss: Caller
// All tests share one server and its data, so what a test saves is still there for the next.
beforeAll(async () => {
  api = await testServer()
  boss = await api.as(owner)
})
afterAll(() => api.server.close())

const save = (body: object) => boss('/manage/goods/index/addOrUpdate', body)
/**
 * Takes the last product listed as the newest, so it must be called straight after a save.
 */
const latestId = () => products(api.server.db).list().at(-1)!.id
const detail = async (id: number) => (await boss<ProductDetail>(`/manage/goods/index/detail?id=${id}`)).data
/**
 * The least that a save accepts; is_sales 2 marks it as not for sale, which spares it the picture.
 */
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
  // A sales_status of 1 is sent, yet 2 is stored.
  await save({ ...product, sales_status: 1 })
  expect(await detail(latestId())).toMatchObject({ photo_paths: [], sales_status: 2, sales_type: 1 })
  expect((await save({ ...product, is_sales: 1 })).msg).toBe('请添加商品图片')
})

test('values that were cut at their colon are found by the names of their SKUs', async () => {
  // The values contain the colon that also parts name and value in "比例:1:1". The SKU data sends
  // the cut "1" for both, so the full values can come back only by way of the SKU names.
  const value = ['1:1', '1:2']
  await save({
    ...product,
    ...{ specs: 2, is_combination: 1, sku_unit_data: [{ name: '比例', value }] },
    sku_list: value.map(text => ({ sku_name: `比例:${text}`, sku_data: [{ name: '比例', value: '1' }] })),
  })
  expect((await detail(latestId())).sku_list.map(sku => sku.sku_data![0]!.value)).toEqual(value)
})
