/*
 * Checks the field-by-field editors for single products, combinations and goods taken from a
 * supplier, with the stored product as the measure. Most tests read the product through the API,
 * change a little on the page, save, and compare the whole product, so that an unwanted side
 * effect shows up as well. Specs are edited in a side panel with a dialog on top; the dialog has
 * to be closed before the panel, and the panel before the next step. The messages of the two kinds
 * of editor differ, which is why save takes the expected text.
 */
import type { Page } from '@playwright/test'
import type { ProductDetail, ProductRecord } from '../../src/store/records/products'
import {
  button,
  call,
  choosePicture,
  choosePictureWith,
  expect,
  holdBack,
  isAt,
  owner,
  partTimer,
  row,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'
import { changeProduct, fieldIn, productList } from '../products'

const brush = 501
const roller = 502
const doorKit = 503

const pages = '/sub-packages/product/pages'
const singleEditor = (id: number) => `${pages}/product/single-pro-edit?productId=${id}`
const combinationEditor = `${pages}/products-combination/products-information`
const secondStep = `${pages}/product/product-properties-step`
const details = '**/goods/index/detail*'

async function asOwner(url: string) {
  const { token } = await signedIn(url, owner)
  const path = '/manage/goods/index'
  const detail = async (id: number) => {
    const product = await call<ProductDetail>(url, `${path}/detail?id=${id}`, token)
    // The time of the last change is blanked on each SKU, since a save may move it. This allows
    // the strict comparison of a product before and after.
    return { ...product, sku_list: product.sku_list.map(sku => ({ ...sku, updated_at: '' })) }
  }
  return {
    detail,
    update: (id: number, fields: Parameters<typeof changeProduct>[3]) =>
      changeProduct(url, token, id, fields),
    async named(name: string) {
      const { data } = await call<{ data: ProductRecord[] }>(
        url,
        `${path}/getList?name=${encodeURIComponent(name)}`,
        token,
      )
      return Promise.all(data.map(({ id }) => detail(id)))
    },
  }
}

const specs = (page: Page) => top(page).locator('.side-panel', { hasText: '启动组合规格' })
/**
 * Limited to the visible one, because a dialog that was closed can remain in the page and would
 * make the locator ambiguous.
 */
const dialog = (page: Page) => top(page).locator('.c-bare-dialog:visible')
const members = (page: Page) => top(page).locator('.member-row')

async function editCard(page: Page, place: number): Promise<void> {
  await specs(page).getByLabel('更多操作').nth(place).click()
  await button(page, '编辑').click()
}

/**
 * Waits until the dialog is gone, so it fits only a closing that is accepted. Where a refusal is
 * expected, the button has to be tapped directly.
 */
async function closeDialog(page: Page, name: '确定' | '关闭'): Promise<void> {
  await dialog(page).getByRole('button', { name }).click()
  await expect(dialog(page)).toBeHidden()
}

async function closeSpecs(page: Page): Promise<void> {
  await specs(page).getByRole('button', { name: '保存' }).click()
  await expect(specs(page)).toBeHidden()
}

async function save(page: Page, told: string): Promise<void> {
  await button(page, '保存').click()
  await expect(toast(page)).toHaveText(told)
}

/**
 * What must be left after a new product was saved and somebody goes back: a notice and no button
 * that could create it a second time.
 */
async function expectSpentForm(page: Page): Promise<void> {
  await expect(top(page).getByText('产品已添加')).toBeVisible()
  await expect(top(page).getByRole('button', { name: /保存|下一步/ })).toHaveCount(0)
}

async function fillBasics(page: Page, name: string): Promise<void> {
  await fieldIn(top(page), '名称').fill(name)
  await row(page, '单位').click()
  await button(page, '箱').click()
  await row(page, '产品分类').click()
  await button(page, '木地板').click()
  await expect(row(page, '产品分类')).toContainText('地板-木地板')
}

test('a side on which a product is not sold does not narrow its classes', async ({ page, signIn }) => {
  await signIn(owner, singleEditor(brush))
  await expect(button(page, 'B端供应')).toHaveAttribute('aria-pressed', 'true')
  await expect(button(page, 'C端销售')).toHaveAttribute('aria-pressed', 'false')
  await row(page, '产品分类').click()
  await expect(button(page, '五金')).toBeVisible()
  // The brush is sold on the B side only. A class of that side is offered and one that does not
  // belong there is missing, so the side that is off plays no part in the choice.
  await expect(button(page, '上门服务')).toHaveCount(0)
})

// One product for each shape the editors have to load and write back. Without any edit, even a
// default filled in by the form would show as a difference.
for (const [kind, id] of Object.entries({
  'with a single spec': brush,
  'with spec groups': roller,
  'with several named SKUs': 1004,
  'that is not for sale': 1026,
  'taken from a supplier': 1201,
  'made of others': doorKit,
}))
  test(`a product ${kind} that is saved unchanged stays unchanged`, async ({ page, server, signIn }) => {
    const api = await asOwner(server.url)
    const before = await api.detail(id)
    // Create type 2 marks a combination, which has its own address and its own message of success.
    const isCombination = before.create_type === 2
    await signIn(owner, isCombination ? `${combinationEditor}?productId=${id}` : singleEditor(id))
    await button(page, '下一步').click()
    await save(page, isCombination ? '编辑成功' : '成功编辑单品')
    expect(await api.detail(id)).toEqual(before)
  })

// The same conflict is played through in four editors: the form is open and one field is typed
// when the product changes on the server.
for (const [kind, id, address] of [
  ['in two steps', 83, `${pages}/create-product/create-product-base-info?type=odd&productId=83`],
  ['field by field', 1009, singleEditor(1009)],
  ['taken from a supplier', 1202, `${pages}/product/selection-edit?productId=1202`],
  ['made of others', doorKit, `${combinationEditor}?productId=${doorKit}`],
] as const)
  test(`an edit of a product ${kind} leaves alone what has changed since`, async ({
    page,
    server,
    signIn,
  }) => {
    const api = await asOwner(server.url)
    const before = await api.detail(id)
    await signIn(owner, address)
    await fieldIn(top(page), '型号').fill('XH-9')
    const meanwhile = { stock: 3, is_check_stock: 1, dealer_price: '321.00' }
    // Has to happen after the form has loaded and before it is saved, so that the form holds
    // outdated values for the stock, the price and the sales status.
    await api.update(id, { sales_status: 2, skus: [{ id: before.sku_list[0]!.id, ...meanwhile }] })
    await button(page, '下一步').click()
    await button(page, '保存').click()
    await isAt(page, productList)
    const [first, ...others] = before.sku_list
    // The earlier price is set by the server on a change, so it is taken from the result and not
    // compared.
    const { old_dealer_price } = (await api.detail(id)).sku_list[0]!
    // Only the model number may come from the form. The totals of the product follow from its SKUs
    // and are checked by type alone, whereas the SKU itself must hold exactly the values of the
    // meantime.
    expect(await api.detail(id)).toEqual({
      ...before,
      ...{ number: 'XH-9', sales_status: 2, stock: expect.any(Number), dealer_price: expect.any(String) },
      sku_list: [{ ...first, ...meanwhile, old_dealer_price }, ...others],
    })
  })

test('specs survive another spec mode and a product that is not sold; one entered again is new', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  const paint = 1004
  const [small] = (await api.detail(paint)).sku_list
  const before = await api.detail(paint)
  await signIn(owner, singleEditor(paint))
  // Goes through another spec mode and through not sold and back. The two specs must still be
  // counted afterwards, not cleared by the switches.
  await button(page, '多规格').click()
  await button(page, '否').click()
  await button(page, '是').click()
  await expect(row(page, '产品规格')).toContainText('已填写2个规格')
  await row(page, '产品规格').click()
  await specs(page).getByLabel('更多操作').first().click()
  await button(page, '删除').click()
  await page
    .getByRole('dialog')
    .filter({ hasText: '确定要删除当前规格吗' })
    .getByRole('button')
    .last()
    .click()
  await button(page, '添加规格').click()
  await fieldIn(dialog(page), '规格名称').fill(small!.name)
  await fieldIn(dialog(page), 'B端供应价').fill('199')
  await fieldIn(dialog(page), 'C端零售价').fill('299')
  await closeDialog(page, '确定')
  await closeSpecs(page)
  await button(page, '下一步').click()
  await save(page, '成功编辑单品')
  // The spec was deleted and entered again under the same name. It must not take the old one's
  // place: the untouched SKU now comes first and the new one follows with its own values.
  expect((await api.detail(paint)).sku_list).toEqual([
    before.sku_list[1],
    expect.objectContaining({ name: small!.name, dealer_price: '199.00', market_price: '0.00' }),
  ])
})

test('no form before the product is there; then edits land on its own SKU and attribute', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  const [sku] = (await api.detail(brush)).sku_list
  // The detail cannot be loaded at first. A form shown in that state would be empty, and saving it
  // could wipe the product, so only the reload button may be there.
  await page.route(details, route => route.abort())
  await signIn(owner, singleEditor(brush))
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '下一步')).toHaveCount(0)
  await page.unroute(details)
  await button(page, '重新加载').click()

  await fieldIn(top(page), 'B端供应价').fill('16.5')
  await button(page, '删除图片').click()
  await button(page, '下一步').click()
  await row(page, '自定义属性分类').click()
  await button(page, '工具参数').click()
  await expect(fieldIn(top(page), '刷毛')).toHaveValue('进口')
  await fieldIn(top(page), '宽度').fill('10cm')
  await row(page, '产品详情').click()
  await top(page).getByLabel('请输入商品详情').fill('不掉毛')
  const release = await holdBack(page, /attachment\/index\/upload/)
  await choosePictureWith(button(page, '插入图片'))
  await expect(page.locator('.app-loading')).toBeVisible()
  // The tap is started while the upload is still held and is awaited only after the release;
  // awaiting it here could block the test. The description must include the picture that was on
  // its way.
  const finished = button(page, '完成').click()
  release()
  await finished
  await expect(row(page, '产品详情')).toContainText('已添加')

  const chooseVideo = async (size: number) => {
    const chooser = page.waitForEvent('filechooser')
    await button(page, '添加视频').click()
    await (await chooser).setFiles({ name: 'a.mp4', mimeType: 'video/mp4', buffer: Buffer.alloc(size) })
  }
  // This makes 3145723 bytes, five below three times 1024 squared, and the editor already treats
  // it as over its limit of 3MB.
  await chooseVideo(3 * 1024 * 1024 - 5)
  await page
    .getByRole('dialog')
    .filter({ hasText: '第1张视频超出限制3MB,已过滤' })
    .getByRole('button')
    .click()
  // Only one upload fails. The video must vanish from the form after the failure, and choosing it
  // again has to work.
  await page.route('**/attachment/index/upload', route => route.abort(), { times: 1 })
  await chooseVideo(100)
  await expect(toast(page)).toHaveText('上传失败，请稍后再试')
  await expect(top(page).locator('video')).toHaveCount(0)
  await chooseVideo(100)
  await expect(button(page, '删除视频')).toBeVisible()

  await save(page, '成功编辑单品')
  await isAt(page, productList)
  const saved = await api.detail(brush)
  // Only the price and the removed picture may differ; the id stays, so the edit went to the
  // existing SKU and did not create another.
  expect(saved.sku_list).toEqual([{ ...sku, dealer_price: '16.50', photo_path: '', photo_url: '' }])
  expect(saved.attribute![0]!.attribute_options!.map(({ value }) => value)).toEqual(['10cm', '进口'])
  // The inserted picture follows the text within the same paragraph, which shows that it was
  // placed at the end of what had been typed.
  expect(saved.content).toMatch(/<p>不掉毛<img /)
  expect(saved.video_path).toMatch(/\.mp4$/)
})

test('another attribute class replaces the values until it is left, and a double tap on 下一步 saves nothing', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  const name = '刷'.repeat(70)
  const product = 1026
  // Borrows the brush's attributes, so that a product with a very long name starts with stored
  // values in 工具参数.
  await api.update(product, { name, attribute: (await api.detail(brush)).attribute })
  await signIn(owner, singleEditor(product))
  // The second tap may fall on whatever stands in the same place on the next step. If it saved the
  // product, the page would move on and the choices below would fail.
  await button(page, '下一步').dblclick()
  const chooseClass = async (name: string) => {
    await row(page, '自定义属性分类').click()
    await button(page, name).click()
  }
  await chooseClass('五金参数')
  await expect(fieldIn(top(page), '质保年限')).toHaveAttribute('inputmode', 'decimal')
  await fieldIn(top(page), '质保年限').fill('3')
  await chooseClass('工具参数')
  await expect(fieldIn(top(page), '刷毛')).toHaveValue('进口')
  // Back at the first chosen class without typing again: the 3 entered before must still be there,
  // and the stored attribute may hold this class only.
  await chooseClass('五金参数')
  await save(page, '成功编辑单品')
  expect(await api.detail(product)).toMatchObject({
    name,
    attribute: [{ attribute_name: '五金参数', attribute_options: [{ name: '质保年限', value: '3' }] }],
  })
})

test('a taken product shows the attributes of its supplier, which cannot be edited', async ({
  page,
  server,
  signIn,
}) => {
  const { token } = await signedIn(server.url, storeOwner)
  // The expected name and value are read from the server and not written down here, so the test
  // follows the demonstration data.
  const { attribute } = await call<ProductDetail>(server.url, '/manage/goods/index/detail?id=1306', token)
  const { name, value } = attribute![0]!.attribute_options![0]!
  await signIn(storeOwner, singleEditor(1306))
  await button(page, '下一步').click()
  await expect(row(page, name)).toContainText(String(value))
  // The row shows the value as text, but there is no input under that label.
  await expect(fieldIn(top(page), name)).toHaveCount(0)
})

test('a changed spec group keeps the SKUs that survive, and every new one needs its price', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  const before = (await api.detail(roller)).sku_list
  // Over another page, so that the back button stays within the app.
  await signIn(owner)
  await page.goto(`/#${singleEditor(roller)}`)
  await row(page, '产品规格').click()
  await expect(specs(page).getByRole('button', { name: '启动组合规格' })).toBeDisabled()
  await editCard(page, 0)
  // The back button closes the open dialog and leaves the panel and the page in place; the next
  // line can therefore open the same card again.
  await page.goBack()
  await expect(dialog(page)).toBeHidden()
  await editCard(page, 0)
  await dialog(page).getByRole('textbox', { name: '规格值' }).first().fill('绿')
  await closeDialog(page, '确定')
  // Renaming one colour replaces its two SKUs, which start without a price. The panel must not
  // close before both have one.
  await save(page, '请输入成本价和B端供应价')
  for (const place of [0, 1]) await fieldIn(specs(page), 'B端供应价').nth(place).fill('20')
  await closeSpecs(page)
  await button(page, '下一步').click()
  await save(page, '成功编辑单品')
  const after = (await api.detail(roller)).sku_list
  expect(after.slice(0, 2)).toMatchObject([{ name: '颜色:绿;尺寸:大' }, { dealer_price: '20.00' }])
  // The SKUs of the other colour are compared whole, so ids, prices and stock must have survived
  // the change of the group.
  expect(after.slice(2)).toEqual(before.slice(2))
})

test('named specs are added and edited in a dialog, whose closing ends the edit', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  const laminate = 1003
  await api.update(laminate, { specs: 2 })
  const [first, second] = (await api.detail(laminate)).sku_list
  await signIn(owner, singleEditor(laminate))
  await row(page, '产品规格').click()
  await editCard(page, 1)
  await fieldIn(dialog(page), 'B端供应价').fill('160')
  await closeDialog(page, '确定')
  // The first card is edited and then left without confirming. If the dialog still took itself to
  // be editing that card, the spec added next would overwrite it.
  await editCard(page, 0)
  await fieldIn(dialog(page), '规格名称').fill('不要了')
  await closeDialog(page, '关闭')

  await button(page, '添加规格').click()
  await fieldIn(dialog(page), 'B端供应价').fill('99')
  await fieldIn(dialog(page), '规格名称').fill('8mm')
  // Tapped directly, since the dialog has to stay open: 8mm already exists among the specs. The
  // name is then corrected in the same dialog.
  await button(page, '确定').click()
  await expect(toast(page)).toHaveText('商品名称有重复')
  await fieldIn(dialog(page), '规格名称').fill('6mm')
  await closeDialog(page, '确定')
  await closeSpecs(page)
  await button(page, '下一步').click()
  await save(page, '成功编辑单品')
  expect((await api.detail(laminate)).sku_list).toMatchObject([
    first,
    { ...second, dealer_price: '160.00' },
    { name: '6mm', dealer_price: '99.00' },
  ])
})

test('a single product is created from spec groups', async ({ page, server, signIn }) => {
  const api = await asOwner(server.url)
  await signIn(owner, `${pages}/product/create-single-pro`)
  await fillBasics(page, '色卡')
  await button(page, '多规格').click()
  await row(page, '产品规格').click()
  await specs(page).getByRole('button', { name: '启动组合规格' }).click()
  await page.getByRole('dialog').filter({ hasText: '组合规格提示' }).getByRole('button').last().click()
  await button(page, '添加规格组').click()
  await fieldIn(dialog(page), '规格组').fill('颜色')
  // Two quick taps must add one field only; with two of them the fill below would find more than
  // one match and fail.
  await button(page, '添加规格值').click({ clickCount: 2 })
  await dialog(page).getByRole('textbox', { name: '规格值' }).fill('白')
  await closeDialog(page, '确定')
  await save(page, '请输入成本价')
  await fieldIn(specs(page), '成本价').fill('3')
  await closeSpecs(page)
  await button(page, '下一步').click()
  await save(page, '成功添加单品')
  expect(await api.named('色卡')).toMatchObject([
    { is_sales: 2, specs: 2, content: '""', sku_list: [{ name: '颜色:白', cost_price: '3.00' }] },
  ])
  await isAt(page, productList)
  // The form is still in the history after the save, so going back must not offer it for another
  // product.
  await page.goBack()
  await expectSpentForm(page)
})

test('a combination shows what was loaded, and is not saved without being read again', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  // Gives the combination a supplier and takes it off sale, so that the form has both to show and
  // the switch below has something to change.
  await api.update(doorKit, { is_sales: 2, source_type: 2, supplier_id: 13 })
  const before = await api.detail(doorKit)
  await signIn(owner, `${combinationEditor}?productId=${doorKit}`)
  await expect(row(page, '供应商')).toContainText('示范供货')
  await expect(row(page, '销售类型')).toHaveCount(0)
  await button(page, '下一步').click()
  await isAt(page, secondStep)
  await button(page, '上一步').click()
  await isAt(page, combinationEditor)
  await button(page, '是').click()

  await button(page, '添加产品').click()
  await top(page).getByPlaceholder('搜索商品型号/商品名称').fill('羊毛刷')
  await page.keyboard.press('Enter')
  await button(page, '添加羊毛刷').click()
  await button(page, '4寸').click()
  await button(page, '添加').click()
  // The brush is already a member. Adding it again must raise its count and not create a third
  // member, as the expected list with a count of 3 shows.
  await button(page, '选好了(2)').click()
  await members(page).last().getByRole('spinbutton').fill('4')

  await button(page, '下一步').click()
  // Saving reads the product once more first. When that fails, nothing may be sent, because the
  // form could write outdated data over newer; the product is compared whole to prove it.
  await page.route(details, route => route.abort())
  await save(page, '网络错误，请稍后再试')
  expect(await api.detail(doorKit)).toEqual(before)
  await page.unroute(details)
  await save(page, '编辑成功')
  const [brushes, lock] = before.goods_combination!
  expect(await api.detail(doorKit)).toEqual({
    ...before,
    is_sales: 1,
    goods_combination: [
      { ...brushes, goods_count: 3 },
      { ...lock, goods_count: 4 },
    ],
  })
})

test('a new combination lets a member change its SKU', async ({ page, server, signIn }) => {
  const api = await asOwner(server.url)
  await signIn(owner, combinationEditor)
  await button(page, '下一步').click()
  await expect(toast(page)).toHaveText('必填信息没填完整')
  await fillBasics(page, 'A&B=1#套装')
  await fieldIn(top(page), '预计发货天数').fill('2')
  await fieldIn(top(page), '成本价').fill('12.5')
  await button(page, '下架').click()
  await button(page, '添加产品').click()
  await button(page, '添加墙漆').click()
  for (const name of ['红', '大']) await button(page, name).click()
  await top(page).getByRole('spinbutton').fill('2')
  for (const name of ['添加', '选好了(2)']) await button(page, name).click()
  // Two pieces of one SKU stand as two rows. Raising the last must leave the first at 1, so the
  // rows may not share one count.
  await members(page).last().locator('.van-stepper__plus').click()
  await expect(members(page).last().getByRole('spinbutton')).toHaveValue('2')
  await expect(members(page).first().getByRole('spinbutton')).toHaveValue('1')
  await members(page).last().getByRole('button', { name: '删除产品' }).click()
  // Opens the choice of SKU on the remaining row, swaps the colour and goes on. The stored member
  // must carry the name and the price of the new SKU.
  for (const name of ['红-大', '蓝', '确定', '下一步']) await button(page, name).click()
  await save(page, '请添加产品图片')
  await choosePicture(page)
  await expect(button(page, '删除图片')).toBeVisible()
  await save(page, '添加成功')
  expect(await api.named('A&B=1#套装')).toMatchObject([
    {
      create_type: 2,
      cost_price: '12.50',
      goods_combination: [{ sku_name: '颜色:蓝;尺寸:大', payment: '268.00' }],
    },
  ])
  await isAt(page, productList)
  // Both steps are still in the history, the second one nearest. Neither may offer the finished
  // product for saving again.
  for (const step of [secondStep, combinationEditor]) {
    await page.goBack()
    await isAt(page, step)
    await expectSpentForm(page)
  }
})

test('a product of the other kind leads to its own editor', async ({ page, signIn }) => {
  await signIn(owner, `${combinationEditor}?productId=${roller}`)
  await button(page, '去编辑').click()
  // The four specs show that the single editor has loaded this product and was not opened empty.
  await expect(row(page, '产品规格')).toContainText('已填写4个规格')
})

test('somebody without the right to products gets no form', async ({ page, signIn }) => {
  await signIn(partTimer, `${combinationEditor}?productId=${doorKit}`)
  // Without the product there is nothing to fill the form with, so the way to the next step has to
  // be missing too.
  await expect(top(page).getByText('没有取到产品资料')).toBeVisible()
  await expect(button(page, '下一步')).toHaveCount(0)
})
