// @vitest-environment node
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import type { ProductDetail, ProductRecord, ProductSupplier } from '../../src/store/records/products'
import type { SupplierCart } from '../../src/store/records/purchase'
import { products } from '../model/products'
import {
  accepted,
  owner,
  partTimer,
  salesman,
  storeOwner,
  testServer,
  type Caller,
  type TestServer,
} from '../testing'

const path = '/manage/goods/index'
const supplierOwner = '13800000040'

let api: TestServer
let boss: Caller
let shop: Caller
// One server with one database serves all the tests, and what a test saves stays there for the
// next ones. So the counts of the list come before any save, and the test that dissolves the link
// to a supplier comes after those that take his products.
beforeAll(async () => {
  api = await testServer()
  boss = await api.as(owner)
  shop = await api.as(storeOwner)
})
afterAll(() => api.server.close())

/**
 * Gives the data of the reply without looking at its code, so a test of a refusal calls the path
 * itself.
 */
const detail = async (id: number, mine = boss) => (await mine<ProductDetail>(`${path}/detail?id=${id}`)).data
const list = async (query: string) =>
  (await boss<{ data: ProductRecord[]; to: number }>(`${path}/getList?${query}`)).data
const save = (body: object, mine = boss) => mine(`${path}/addOrUpdate`, body)

async function saved(
  body: { action: string; id?: number; [field: string]: unknown },
  mine = boss,
): Promise<ProductDetail> {
  // A refused save fails here, with the server's message in the report, and not later at a missing
  // field.
  expect((await save(body, mine)).msg).toBe('成功')
  // The new id is read from the database as that of the last row. This holds as long as nothing
  // else adds a product between the save and this line.
  const id = body.action === 'add' ? products(api.server.db).list().at(-1)!.id : body.id!
  return detail(id, mine)
}

/** The whole product with some changes, as a save sends it. */
const edited = async (id: number, changes: object) => ({
  ...(await detail(id)),
  action: 'update',
  ...changes,
})

/**
 * The smallest product that a save accepts here. Its empty strings stand for inputs left blank,
 * which must be read as defaults and not refused.
 */
const single = {
  action: 'add',
  name: '测试地板',
  goods_unit_id: 61,
  goods_type_id: 11,
  photo_paths: ['stored-files/a.png'],
  tag_id: '',
  delivery_time: '',
  sku_list: [{ sku_name: '标准', dealer_price: 19.9, weight: '', is_check_stock: 2, stock: '0' }],
}

const groups = [
  { name: '颜色', value: ['红', '蓝'] },
  { name: '尺寸', value: ['大', '小'] },
]
/**
 * The name has to be made of the same pairs as `sku_data`, in the order of `groups`.
 */
const variant = (colour: string, size: string) => ({
  sku_name: `颜色:${colour};尺寸:${size}`,
  sku_data: [
    { name: '颜色', value: colour },
    { name: '尺寸', value: size },
  ],
})
const grouped = { ...single, specs: 2, is_combination: 1, sku_unit_data: groups }
/**
 * Takes ids of SKUs, not of products, since a member of a combination is one SKU. Without ids the
 * list is empty, which is one of the refused cases.
 */
const combinationOf = (...skuIds: number[]) => ({
  ...single,
  create_type: 2,
  goods_combination: skuIds.map(goods_sku_id => ({ goods_sku_id, goods_count: 1, payment: '9.50' })),
})

describe('the list', () => {
  test('counts the shelf, and tells the position of its last row', async () => {
    expect((await boss(`${path}/getGoodsSta`)).data).toEqual({ shelf_count: 32, all_count: 44 })
    // Page 3 of 12 starts after 24 rows and holds the remaining 8, so `to` is 32.
    expect((await list('sales_status=1&page=3&size=12')).to).toBe(32)
    // The 32 rows fill four pages of 10, so page 5 is empty, and `to` is then 0 and not 40.
    expect(await list('sales_status=1&page=5&size=10')).toEqual({ data: [], to: 0 })
  })

  // A code sent as 0 means no filter: the first query still finds product 83, though four of its
  // codes are 0. The ids are compared in their order, so the sorting is checked as well.
  test.each([
    ['name=ms-58&status=0&terminal=0&create_type=0&sales_status=0', [83]],
    ['status=2', [14, 1027]],
    ['create_type=3&sort_field=created_at&order_by=asc', [1201, 1202]],
    ['goods_type_id=30&terminal=1', [82, 1004, 1011, 1020]],
    ['sales_type=3&terminal=2', []],
  ])('%s', async (query, ids) => {
    expect((await list(encodeURI(query))).data.map(({ id }) => id)).toEqual(ids)
  })
})

describe('saving', () => {
  test.each([81, 82, 1026, 1027, 1104, 1201])('product %i stays the same when it is sent back', async id => {
    const before = await detail(id)
    // Only the time of change of each SKU may differ. All else has to survive the way out and back
    // in, whatever kind of product it is.
    const sku_list = before.sku_list.map(sku => ({ ...sku, updated_at: expect.any(String) }))
    expect(await saved({ ...before, action: 'update' })).toEqual({ ...before, sku_list })
  })

  test('SKUs are known by their ids, also one that comes back', async () => {
    const made = await saved({ ...grouped, sku_list: [variant('红', '大'), variant('蓝', '大')] })
    const [red, blue] = made.sku_list.map(({ id }) => id)
    expect(made).toMatchObject({
      sales_status: 2,
      is_sales: 1,
      content: '""',
      goods_type_name: '地板-木地板',
    })
    expect(made.sku_list[0]).toMatchObject({
      name: '颜色:红;尺寸:大',
      md5_key: 'd59258515160f7ac3a06d4b0b6573874',
    })
    expect(made.sku_list[0]).not.toHaveProperty('sku_name')

    const idsAfter = async (...sku_list: object[]) =>
      (await saved(await edited(made.id, { sku_list }))).sku_list.map(({ id }) => id)
    // The red variant is sent without its id and so becomes a new SKU, though its name and values
    // are the same. The blue one keeps its id because it is sent.
    const [added, kept] = await idsAfter(variant('红', '大'), { ...variant('蓝', '大'), id: blue })
    expect(kept).toBe(blue)
    expect(added).not.toBe(red)
    // The save before this one left out the first red SKU, yet its old id is accepted again. As
    // the list now names nothing else, the other two SKUs are gone.
    expect(await idsAfter({ ...variant('红', '大'), id: red })).toEqual([red])
  })

  test('takes the place of the stored product: what is not sent is gone', async () => {
    const made = await saved({ ...single, number: 'XH-1', description: '耐磨', is_sales: 2 })
    const [sku] = made.sku_list
    const { name, goods_unit_id, goods_type_id, photo_paths } = single
    const update = { action: 'update', id: made.id, name, goods_unit_id, goods_type_id, photo_paths }
    // A list of SKUs that isn't sent counts as an empty one, and a product can't lose its last
    // SKU.
    expect((await save(update)).msg).toContain('至少保留一个规格')
    // The price of 19.9 becomes 0.00 because only the id and the name of the SKU are sent, and
    // `is_sales` falls back from 2 to 1.
    expect(await saved({ ...update, sku_list: [{ id: sku!.id, name: '加厚' }] })).toMatchObject({
      ...{ number: '', description: '', is_sales: 1 },
      sku_list: [{ id: sku!.id, name: '加厚', dealer_price: '0.00' }],
    })
  })

  test('keeps the pictures of a description when the server takes another port', async () => {
    // The content is JSON in a string, so the address of the picture sits inside HTML inside JSON.
    const contentAt = (url: string) =>
      JSON.stringify({ html: `<img src="${url}/stored-files/a.png">`, text: '\n' })
    // Sent with a port that needn't be this server's, while the reply must carry the address at
    // which it runs now.
    const made = await saved({ ...single, content: contentAt('http://localhost:8124') })
    expect(made.content).toBe(contentAt(api.server.url))
  })

  test('"add" ignores the ids that it is sent', async () => {
    const before = await detail(83)
    // The body still holds id 83 and SKU 831. Were they used, the save would overwrite the
    // original, which the last check rules out.
    const copy = await saved({ ...before, action: 'add', name: '另一把锁' })
    expect(copy.id).not.toBe(83)
    expect(copy.sku_list[0]!.id).not.toBe(831)
    expect(await detail(83)).toEqual(before)
  })

  // Joined by a hyphen, "a-b" with "c" and "a" with "b-c" both read "a-b-c", so a key made that
  // way would be the same for two different variants.
  const hyphens = [
    { name: '颜色', value: ['a-b', 'a'] },
    { name: '尺寸', value: ['c', 'b-c'] },
  ]
  // The number at the end of a case is the id of a stored product, which is then sent whole with
  // the changes. Without it the object is the entire body.
  test.each<[string, object, number?]>([
    ['点击创建', { ...grouped, sku_list: [] }],
    ['至少保留一个规格', { specs: 1, sku_list: [] }, 1201],
    ['重新生成规格', { ...grouped, sku_list: [variant('绿', '大')] }],
    ['重新生成规格', { ...grouped, sku_unit_data: [groups[0]], sku_list: [variant('红', '大')] }],
    [
      '无法区分',
      { ...grouped, sku_unit_data: hyphens, sku_list: [variant('a-b', 'c'), variant('a', 'b-c')] },
    ],
    ['需要价格', { sku_list: [{ id: 831, dealer_price: '' }] }, 83],
    ['采购价不正确', { ...single, sku_list: [{ dealer_price: '1.2.3' }] }],
    ['缺少要编辑的产品', { ...single, action: 'update' }],
    ['规格不存在', { sku_list: [{ id: 811 }] }, 83],
    ['产品不存在', { ...single, action: 'update', id: 901 }],
    ['分类不存在', { ...single, goods_type_id: 111 }],
    ['文件不正确', { ...single, photo_paths: ['https://elsewhere.example/a.png'] }],
    ['请添加产品', combinationOf()],
    ['组合内的产品不存在', combinationOf(9011)],
    ['已停用或删除', combinationOf(10271)],
  ])('is refused: %s (%#)', async (message, changes, id) => {
    const body = id ? await edited(id, changes) : changes
    // Both tables are compared before and after, so a save that is refused halfway can't leave a
    // product without its SKUs or the other way round.
    const rows = () => ['product', 'sku'].map(name => api.server.db.table(name).list())
    const before = rows()
    expect((await save(body)).msg).toContain(message)
    expect(rows()).toEqual(before)
  })
})

describe('combinations', () => {
  test('cannot contain themselves, not even through another one', async () => {
    const inner = await saved(combinationOf(831))
    const outer = await saved(combinationOf(inner.sku_list[0]!.id))
    // Both rounds change the inner combination. The first puts it into itself, the second puts in
    // the outer one, which already contains it.
    for (const { sku_list } of [inner, outer]) {
      const { msg } = await save({ ...combinationOf(sku_list[0]!.id), action: 'update', id: inner.id })
      expect(msg).toBe('组合产品不能包含它自己')
    }
  })

  test('mark a member that was deleted, not one that is off the shelf, and are no longer sold', async () => {
    const member = await saved(single)
    // Goes on the shelf at once, so that the deletion of its member has something to take down.
    const { id } = await saved({ ...combinationOf(811, member.sku_list[0]!.id), sales_status: 1 })
    await boss(`${path}/delete`, { id: member.id })
    expect((await detail(id)).goods_combination).toMatchObject([
      { goods_quote_id: 81, status: 1, payment: '9.50' },
      { goods_name: '测试地板', status: 2 },
    ])
    // Nobody changed the combination itself: deleting the member was enough to take it off the
    // shelf.
    expect((await detail(id)).sales_status).toBe(2)
    // The price is sent properly, which leaves the deleted member as the only reason to refuse.
    const goods_item = [{ goods_sku_id: (await detail(id)).sku_list[0]!.id, dealer_price: 5 }]
    expect((await boss(`${path}/updateStatus`, { id, status: 1, goods_item })).msg).toMatch(
      '组合内有产品已删除',
    )
  })
})

test('the shelf takes a product only with its prices', async () => {
  const shelve = (id: number, ...goods_item: object[]) =>
    boss(`${path}/updateStatus`, { id, status: 1, goods_item })
  // A price that isn't sent is read as 0, and that is too little for the shelf.
  expect((await shelve(1024, { goods_sku_id: 10241 })).msg).toContain('需要价格')
  // SKU 811 belongs to another product, so the SKU of product 1024 is missing from what was sent.
  expect((await shelve(1024, { goods_sku_id: 811, dealer_price: 1 })).msg).toContain('规格已变更')
  // No prices are needed here, because a product that isn't for sale is refused before its SKUs
  // are looked at.
  expect((await shelve(1026)).msg).toBe('非销售产品不可上下架')
  await shelve(1024, { goods_sku_id: 10241, dealer_price: 520.1, old_dealer_price: 500 })
  expect(await detail(1024)).toMatchObject({
    sales_status: 1,
    sku_list: [{ dealer_price: '520.10', old_dealer_price: '500.00' }],
  })
})

test('a product with stock is not deleted', async () => {
  expect((await boss(`${path}/getGoodsList`, { ids: 83 })).data).toEqual([{ id: 83, stock: 5 }])
  expect((await boss(`${path}/delete`, { id: 83 })).msg).toBe('商品库存不为0不能删除')
})

test('products are for those with the right to them', async () => {
  const outsider = await api.as(partTimer)
  expect((await outsider(`${path}/detail?id=81`)).msg).toMatch(/权限/)
  expect((await save(single, outsider)).msg).toMatch(/权限/)
  expect((await save(single, await api.as(salesman))).code).toBe(0)
})

describe("another company's products", () => {
  // Sends the supplier's product back as a new one of the shop, much as a page would.
  // `supplier_goods_id` and `supplier_sku_id` keep the tie to the originals. `prices` go into
  // every SKU and `changes` into the product, both last, so that they win over the offer.
  async function take(id: number, changes: object = {}, prices: object = {}) {
    const offer = await detail(id, shop)
    const sku_list = offer.sku_list.map(sku => ({
      ...sku,
      supplier_sku_id: sku.id,
      sku_name: sku.name,
      ...prices,
    }))
    return saved(
      { ...offer, action: 'add', create_type: 3, supplier_goods_id: id, sku_list, ...changes },
      shop,
    )
  }

  test("show what the buyer pays, and nothing of the supplier's own prices", async () => {
    expect(await detail(901, shop)).toMatchObject({
      cost_price: '228.00',
      sku_list: [{ cost_price: '228.00', dealer_price: '228.00', old_dealer_price: '0.00' }],
    })
    // The members of a supplier's combination are left out of what the buyer sees.
    expect((await detail(1101, shop)).goods_combination).toEqual([])
    expect((await shop(`${path}/detail?id=913`)).msg).toBe('该商品已下架')
    // Product 83 belongs to the company of `boss`, and this caller isn't offered it.
    expect((await (await api.as(supplierOwner))(`${path}/detail?id=83`)).code).not.toBe(0)
  })

  test("are taken at the supplier's price, without his stock, and can be renamed", async () => {
    // The cost of 1 is sent on purpose: the supplier's 228.00 must be stored instead, while the
    // shop's own selling price of 260 is kept.
    const taken = await take(901, {}, { cost_price: 1, dealer_price: '260' })
    expect(taken).toMatchObject({ create_type: 3, source_type: 2, supplier_goods_id: 901, goods_unit: '箱' })
    expect(taken).toMatchObject({
      goods_type_name: '地板-多层实木',
      stock: 0,
      attribute: [{ attribute_name: '板材' }],
    })
    expect(taken.sku_list).toMatchObject([{ cost_price: '228.00', dealer_price: '260.00' }])

    const sku_list = [{ ...taken.sku_list[0]!, name: '新名字' }]
    // A channel sent as 0 is stored as 2, and the SKU keeps its id under the new name.
    expect(await saved({ ...taken, action: 'update', terminal_b: 0, sku_list }, shop)).toMatchObject({
      terminal_b: 2,
      attribute: taken.attribute,
      sku_list: [{ id: sku_list[0]!.id, name: '新名字' }],
    })
  })

  test('take the typed cost when they are not for sale', async () => {
    // The cost is typed once for the product and goes to each of its two SKUs. Without it they
    // keep the supplier's 38.50 and 45.00.
    const costs = async (changes: object) =>
      (await take(904, { is_sales: 2, sales_status: 2, ...changes })).sku_list.map(sku => sku.cost_price)
    expect(await costs({})).toEqual(['38.50', '45.00'])
    expect(await costs({ cost_price: '40' })).toEqual(['40.00', '40.00'])
  })

  test('are closed once the link is dissolved, while what was taken stays', async () => {
    const suppliers = async () =>
      (await shop<ProductSupplier[]>(`${path}/getSupplierList`)).data.map(({ id }) => id)
    expect(await suppliers()).toEqual([12, 13])
    // From here on the link is gone for the whole file, so a test that needs supplier 13 has to
    // run earlier.
    await shop('/account/company/auth/cancel', { id: 91 })
    expect(await suppliers()).toEqual([12])
    for (const closed of [
      'index/detail?id=901',
      'index/getSelectionList?company_id=13',
      'type/getBrandList?company_id=13',
      'type/getSelectionList?company_id=91',
    ])
      expect((await shop(`/manage/goods/${closed}`)).code, closed).toBe(1)
    const carts = await accepted(shop<SupplierCart[]>('/manage/purchase/cart/getList'))
    const former = carts.find(({ supplier }) => supplier.name === '示范供货')!
    // The line stays in the cart, but without a price and with no stock, so it no longer tells
    // anything of the former supplier's current offer.
    expect(former.goods_list[0]!.sku_list[0]).toMatchObject({ dealer_price: '', stock: 0 })

    // A product of the shop must still open and save after the link is gone, and so must its class
    // and its unit, which the form needs.
    const taken = await saved({ ...(await detail(1305, shop)), action: 'update' }, shop)
    expect((await shop(`/manage/goods/type/detail?id=${taken.goods_type_id}`)).code).toBe(0)
    expect((await shop(`/manage/goods/unit/detail?id=${taken.goods_unit_id}`)).code).toBe(0)
  })
})
