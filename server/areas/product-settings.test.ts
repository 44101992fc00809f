// @vitest-environment node
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import type {
  ProductAttribute,
  ProductAttributeDetail,
  ProductClass,
  ProductDetail,
  ProductUnit,
} from '../../src/store/records/products'
import { industries } from '../model/industries'
import { industryClasses } from '../model/product-class-templates'
import { owner, salesman, storeOwner, testServer, type TestServer } from '../testing'

const path = '/manage/goods'

/**
 * One server serves the whole run, so later tests see the classes, units and groups as earlier
 * ones left them.
 */
let api: TestServer
let boss: Awaited<ReturnType<TestServer['as']>>
beforeAll(async () => {
  api = await testServer()
  boss = await api.as(owner)
})
afterAll(() => api.server.close())

const product = async (id: number) => (await boss<ProductDetail>(`${path}/index/detail?id=${id}`)).data

/**
 * Writes each first-level class as one line, its name followed by those of its children, so that a
 * tree can be compared as a list of strings.
 */
const outline = (tree: ProductClass[]) =>
  tree.map(({ name, children = [] }) => [name, ...children.map(child => child.name)].join(' '))

describe('classes', () => {
  // A filter of 0 counts as not set. A parent is kept for the sake of a matching child, as 地板 is
  // for 强化地板, and a matching parent keeps its children, as 铺装配件 does.
  test.each([
    ['name=强化&status=0&is_show=0&is_show_b=0', ['地板 强化地板']],
    ['name=地板&status=1', ['地板 木地板 强化地板 石塑地板']],
    ['status=2', ['地板 竹地板', '往年停产系列']],
    ['name=铺装&is_show=1', ['铺装配件 踢脚线与扣条']],
    ['name=上门&is_show_b=1', []],
  ])('are filtered by %s', async (query, expected) => {
    // encodeURI escapes the Chinese names but leaves "&" and "=" as they are, so the query keeps
    // its parts.
    expect(outline((await boss<ProductClass[]>(encodeURI(`${path}/type/getList?${query}`))).data)).toEqual(
      expected,
    )
  })

  test('have two levels, and keep theirs', async () => {
    const save = (more: object) =>
      boss<ProductClass>(`${path}/type/addOrUpdate`, { name: '新分类', sort: 0, ...more })
    expect((await save({ level: 2 })).msg).toBe('请选择一级分类')
    // Class 11 isn't of the first level, so it can't be a parent.
    expect((await save({ level: 2, parent_id: 11 })).msg).toBe('请选择一级分类')
    // The parent sent along with level 1 is dropped. The next save may then use the same name
    // under class 10, but the one after it meets that name among its siblings.
    expect((await save({ level: 1, parent_id: 10 })).data).toMatchObject({ level: 1, parent_id: 0, sort: 0 })
    expect((await save({ level: 2, parent_id: 10 })).data).toMatchObject({ level: 2, parent_id: 10 })
    expect((await save({ level: 2, parent_id: 10 })).msg).toBe('分类名称已存在')
    // A stored class of the first level stays there, whatever level and parent are sent.
    expect((await save({ id: 20, name: '五金', level: 2, parent_id: 10 })).data.level).toBe(1)
  })

  test('take their children along, and their products lose the class', async () => {
    // Class 31 is a child of 30 and goes with it; product 82 is left with class 0 and an empty
    // class name.
    await boss(`${path}/type/delete`, { ids: [30] })
    expect((await boss(`${path}/type/detail?id=31`)).code).toBe(1)
    expect(await product(82)).toMatchObject({ goods_type_id: 0, goods_type_name: '' })
  })

  test("of a brand are found by the link's id, and copied once", async () => {
    const shop = await api.as(storeOwner)
    const templates = (link: number) =>
      shop<ProductClass[]>(`${path}/type/getSelectionList?company_id=${link}`)
    // The number is a link's id, not a company's: 90 is refused for this shop, 91 is accepted.
    expect((await templates(90)).code).toBe(1)
    const ids = [(await templates(91)).data[0]!.id]
    await shop(`${path}/type/addQuote`, { ids })
    // The second quote finds the copies of the first by name, so the list below still has one
    // tree.
    await shop(`${path}/type/addQuote`, { ids })
    expect(outline((await shop<ProductClass[]>(`${path}/type/getList`)).data)).toEqual([
      '地板 多层实木 工程地板',
    ])
  })

  test('are there for every industry', () => {
    // Collects the industries without templates instead of counting them, so a failure names them.
    const lacking = industries
      .flatMap(({ children }) => children)
      .filter(({ id }) => !industryClasses(id).length)
    expect(lacking).toEqual([])
  })
})

describe('units', () => {
  test("take the target's place, downwards and upwards", async () => {
    async function move(id: number, target_sort: number) {
      await boss(`${path}/unit/updateSort`, { id, target_sort, action: 'moveAfter' })
      const { data } = await boss<ProductUnit[]>(`${path}/unit/getList?status=0`)
      // Adding a number to a string joins them, so "1箱" shows place and name at once.
      return data.slice(0, 3).map(({ name, sort }) => sort + name)
    }
    // Each move starts from the result of the one before. Unit 61 is 箱: moved to 3 it lets 片 and 套
    // slide up, moved back to 2 it pushes 套 down again.
    expect(await move(62, 2)).toEqual(['1箱', '2片', '3套'])
    expect(await move(61, 3)).toEqual(['1片', '2套', '3箱'])
    expect(await move(61, 2)).toEqual(['1片', '2箱', '3套'])
    expect(await move(63, 1)).toEqual(['1套', '2片', '3箱'])
  })

  test('are deleted only when no product uses them', async () => {
    const { id } = (await boss<ProductUnit>(`${path}/unit/addOrUpdate`, { name: '捆', status: 1 })).data
    // One unit in use is enough to refuse the batch, even with an unused one beside it.
    expect((await boss(`${path}/unit/delete`, { ids: [id, 61] })).msg).toContain('正在使用“箱”')
    expect((await boss(`${path}/unit/delete`, { ids: [id] })).code).toBe(0)
  })
})

describe('attribute groups', () => {
  // Fields are sent without an id, so the server has to find out by name and place which stored
  // field is meant.
  const text = (name: string) => ({ name, attribute_type: 1, status: 1, attribute_options: [] })

  // Ties a group to a product that has values in it, so that a test can save fields and then see
  // what became of the values.
  async function groupNamed(name: string, productId: number) {
    const { id } = (await boss<ProductAttribute[]>(encodeURI(`${path}/attribute/getList?name=${name}`)))
      .data[0]!
    // Read afresh on each call, since a save may change the names and ids of the fields.
    const readFields = async () =>
      (await boss<ProductAttributeDetail>(`${path}/attribute/detail?id=${id}`)).data.attribute_value_json!
    return {
      id,
      readFields,
      save: (attribute_values: object[]) =>
        boss(`${path}/attribute/addOrUpdate`, { id, action: 'update', name, status: 1, attribute_values }),
      /** What the product has in each field of the group. */
      async values() {
        const values = (await product(productId)).attribute![0]!.attribute_options!
        const valueOf = (id: number) => values.find(value => value.attribute_option_id === id)?.value
        // Values are matched by field id but reported by field name; a field in which the product
        // has nothing shows as undefined.
        return Object.fromEntries((await readFields()).map(({ id, name }) => [name, valueOf(id)]))
      },
    }
  }

  test("keep their products' values, without ids, through moves and renames of the fields", async () => {
    const group = await groupNamed('板材', 81)
    await group.save([text('厚度'), text('产地')])
    expect(await group.values()).toEqual({ 厚度: undefined, 产地: '佛山' })
    // Both fields change places but keep their names, so the value moves with 产地.
    await group.save([text('产地'), text('厚度')])
    // 原产地 now stands where 产地 was and inherits its id, and with it 佛山; 色差 is new and empty.
    await group.save([text('原产地'), text('厚度'), text('色差')])
    expect(await group.values()).toEqual({ 原产地: '佛山', 厚度: undefined, 色差: undefined })
    // The first field is removed and the others move up. Both are still found by name, so neither
    // takes over the value of the field whose place it now has.
    await group.save([text('厚度'), text('色差')])
    expect(await group.values()).toEqual({ 厚度: undefined, 色差: undefined })
    expect((await boss(`${path}/attribute/delete`, { ids: [group.id] })).msg).toContain('正在使用')
  })

  test('change the type of a field only with the values that products have in it', async () => {
    const group = await groupNamed('涂料参数', 82)
    const before = await group.values()
    const retyped = async (name: string, attribute_type: number) =>
      group.save(
        (await group.readFields()).map(field => (field.name === name ? { ...field, attribute_type } : field)),
      )
    // The single value turns into a list of one when the field becomes type 3.
    await retyped('光泽', 3)
    await retyped('涂刷面积（㎡/L）', 1)
    expect(await group.values()).toEqual({ ...before, 光泽: ['哑光'] })
    // Several values don't fit into type 2, so the save is refused; the message joins them with
    // commas.
    expect((await retyped('适用空间', 2)).msg).toMatch(
      /“适用空间”不能改为这个类型：产品“.+”的值“客厅,卧室,儿童房”/,
    )
    // The refused save has changed nothing.
    expect(await group.values()).toEqual({ ...before, 光泽: ['哑光'] })
  })

  // In the first case both name and type are lacking, and the name is what gets reported. In the
  // third, type 2 is a choice and can't go without options.
  test.each<[string, object[]]>([
    ['请输入属性值名称', [{ ...text(''), attribute_type: '' }]],
    ['请选择属性类型', [{ ...text('颜色'), attribute_type: '' }]],
    ['请设置“颜色”的选项', [{ ...text('颜色'), attribute_type: 2 }]],
    ['属性值名称不能重复', [text('颜色'), text('颜色')]],
  ])('are refused: %s', async (message, attribute_values) => {
    expect((await boss(`${path}/attribute/addOrUpdate`, { name: '新属性', attribute_values })).msg).toBe(
      message,
    )
  })
})

test('who keeps products reads the settings, but needs a right of its own to change them', async () => {
  const mine = await api.as(salesman)
  // The bodies are empty, yet the answer is about the right and not about lacking fields, so the
  // right is checked first.
  for (const family of ['type', 'unit', 'attribute']) {
    expect((await mine(`${path}/${family}/getList`)).code).toBe(0)
    for (const change of ['addOrUpdate', 'switch', 'delete'])
      expect((await mine(`${path}/${family}/${change}`, {})).msg).toMatch(/权限/)
  }
})

test('a company that has just registered gets from a template to its first product', async () => {
  const founder = await api.register({ industry_id: 11 })
  const mine = <T>(call: string, body?: object) => founder<T>(path + call, body)
  expect((await mine('/type/getList')).data).toEqual([])
  expect((await mine('/index/getSupplierList')).data).toEqual([])

  // An empty company_id counts as none, so the templates of the industry are returned and no link
  // is looked for.
  const templates = await mine<ProductClass[]>('/type/getSelectionList?industry_id=11&company_id=')
  await mine('/type/addQuote', { ids: [templates.data[0]!.id] })
  // Quoting the first-level template alone has copied its children too, and one of them serves as
  // the product's class.
  const [tiles] = (await mine<ProductClass[]>('/type/getList')).data
  // No unit was added before this, so a new company must already have an enabled one.
  const [unit] = (await mine<ProductUnit[]>('/unit/getList?status=1')).data
  await mine('/index/addOrUpdate', {
    action: 'add',
    name: '云灰石',
    goods_type_id: tiles!.children![0]!.id,
    goods_unit_id: unit!.id,
    photo_paths: ['stored-files/a.png'],
    sku_list: [{ sku_name: '' }],
  })
  // The product counts among all products but isn't on the shelf, as the save didn't ask for that.
  expect((await mine('/index/getGoodsSta')).data).toEqual({ shelf_count: 0, all_count: 1 })
})
