/*
 * Walks the two-step product form in a browser and then reads the result back through the server's
 * own interface. A test usually signs in on the first step, fills or corrects it, goes on to the
 * step for single or combined products, saves, and compares the stored detail. The API session of
 * asOwner is separate from the page, so it can also play a colleague who changes the product while
 * the form is open. Products are named by fixed ids of the demonstration data, and the order of
 * steps matters: the second step works only on what the first one has handed over.
 */
import type { Page } from '@playwright/test'
import { attributeGroups } from '../../server/model/product-attributes'
import type { ProductDetail, ProductRecord } from '../../src/store/records/products'
import {
  button,
  call,
  choosePicture,
  choosePictureWith,
  expect,
  isAt,
  loseReply,
  owner,
  partTimer,
  row,
  sheet,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'
import { changeProduct, fieldIn, productList } from '../products'

const oakFloor = 81
const wallPaint = 82
const doorLock = 83

const create = '/sub-packages/product/pages/create-product'
const firstStep = `${create}/create-product-base-info`
const singleStep = `${create}/create-product-specs-info`
const combinationStep = `${create}/create-portfolio-product-specs-info`
const uploads = '**/attachment/index/upload'

/**
 * Opens a session of its own for the owner and returns helpers bound to its token. They bypass the
 * form, so a test can prepare a product, change it behind the page's back, or check what was
 * really stored.
 */
async function asOwner(url: string) {
  const { token } = await signedIn(url, owner)
  const detail = (id: number) => call<ProductDetail>(url, `/manage/goods/index/detail?id=${id}`, token)
  return {
    detail,
    update: (id: number, fields: object) => changeProduct(url, token, id, fields),
    // Reads the product afresh and sends it back whole with the given fields laid over it. Lists
    // such as sku_list are replaced, not merged, so a SKU left out of the list counts as removed.
    async save(id: number, fields: object): Promise<void> {
      const product = { ...(await detail(id)), ...fields, action: 'update' }
      await call(url, '/manage/goods/index/addOrUpdate', token, product)
    },
    // The list gives only records, so the detail of each hit is fetched as well. The name has to
    // be encoded: a raw & or # would cut the query short.
    async named(name: string): Promise<ProductDetail[]> {
      const path = `/manage/goods/index/getList?name=${encodeURIComponent(name)}`
      const { data } = await call<{ data: ProductRecord[] }>(url, path, token)
      return Promise.all(data.map(({ id }) => detail(id)))
    },
  }
}

const cards = (page: Page) => top(page).locator('.sku-card')
/**
 * The pattern is tied to the start of the label because another row, 自定义属性分类, also contains 分类.
 */
const classRow = (page: Page) => button(page, /^\* 分类/)

/**
 * Fills what the first step demands and stays there, so that callers can add more before goOn. The
 * last wait is for the delete button of the picture; tests that cut off uploads still pass it,
 * since it also stands on a picture that failed.
 */
async function fillFirstStep(page: Page, name: string): Promise<void> {
  await fieldIn(top(page), '产品名称').fill(name)
  await row(page, '单位').click()
  await button(page, '箱').click()
  await classRow(page).click()
  await button(page, '涂料').click()
  await button(page, '木器涂料').click()
  await expect(classRow(page)).toContainText('涂料-木器涂料')
  await choosePicture(page)
  await expect(button(page, '删除图片')).toBeVisible()
}

async function goOn(page: Page, step: string): Promise<void> {
  await button(page, '下一步').click()
  await isAt(page, step)
}

/**
 * Waits for the message only, whether it reports success or a refusal. A caller that depends on
 * the page change after a save has to wait for that itself.
 */
async function save(page: Page, told: string): Promise<void> {
  await button(page, '保存').click()
  await expect(toast(page)).toHaveText(told)
}

test('a product is made once, with all that was typed, whatever signs it holds', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  // These signs have a meaning in addresses and encoded forms, so a name that is put into one
  // unescaped would come back changed or cut off.
  const name = '水性漆 A&B=100%#1'
  await signIn(owner, `${firstStep}?type=odd`)
  await button(page, '下一步').click()
  await expect(toast(page)).toHaveText('请填写商品名称')
  await fillFirstStep(page, name)
  await button(page, '热卖').click()
  await row(page, '产品详情').click()
  await top(page).getByLabel('请输入商品详情').fill('净味配方')
  await button(page, '完成').click()
  await expect(row(page, '产品详情')).toContainText('已填写')
  await goOn(page, singleStep)

  await button(page, '多规格').click()
  await button(page, '添加规格').click()
  await button(page, '创建').click()
  await expect(toast(page)).toHaveText('请正确填写规格信息')
  // The fields are filled by their place on the page: 0 is the name of the first group, 1 and 2
  // its values, 3 the name of the second group, 4 and 5 its values. Two values times two give the
  // four cards expected below, with the last group changing fastest.
  for (const [place, text] of ['颜色', '红', '蓝', '比例', '1:1', '1:2'].entries())
    await top(page)
      .getByRole('textbox', { name: /^规格(名称|值)$/ })
      .nth(place)
      .fill(text)
  await button(page, '创建').click()
  await expect(cards(page).locator('h3')).toHaveText([
    '颜色:红;比例:1:1',
    '颜色:红;比例:1:2',
    '颜色:蓝;比例:1:1',
    '颜色:蓝;比例:1:2',
  ])
  await button(page, '批量录入').click()
  await fieldIn(sheet(page), '采购价').fill('12')
  await button(page, '更新').click()
  // The last card is checked because batch entry must reach beyond the first one; the typed 12 is
  // shown with two decimals.
  await expect(fieldIn(cards(page).last(), '采购价')).toHaveValue('12.00')
  await save(page, '成功添加单品')
  await expect(button(page, '保存')).toBeDisabled()

  // The first hit is the product and the rest are twins, so an empty rest means that it was made
  // exactly once.
  const [made, ...twins] = await api.named(name)
  expect(twins).toEqual([])
  expect(made).toMatchObject({ name, tag_id: 3, sales_status: 2, goods_unit: '箱' })
  // The content is stored as a JSON string with the markup and its plain text side by side; the
  // text ends with a line break for the closed paragraph.
  expect(JSON.parse(made!.content!)).toEqual({ html: '<p>净味配方</p>', text: '净味配方\n' })
})

test('a product on the shelf is saved only with its prices, and keeps what was not edited', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  // Taken before the form is opened, so that the pictures, attributes and stock, which are never
  // touched here, can be compared after the save.
  const { photo_paths, attribute, sku_list } = await api.detail(doorLock)
  await signIn(owner, `${firstStep}?type=odd&productId=${doorLock}`)
  await goOn(page, singleStep)
  const card = cards(page).first()
  for (const label of ['采购价', '专享价']) await fieldIn(card, label).fill('')
  await save(page, '请正确输入专享价格')
  await fieldIn(card, '采购价').fill('15')
  await save(page, '成功编辑单品')
  await isAt(page, productList)
  const saved = await api.detail(doorLock)
  expect(saved).toMatchObject({ photo_paths, attribute, sales_status: 1 })
  expect(saved.sku_list[0]).toMatchObject({
    dealer_price: '15.00',
    old_dealer_price: '15.00',
    stock: sku_list[0]!.stock,
  })
})

test('stored attribute values stand in their own fields, and a picked date counts at once', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  const paints = attributeGroups(server.db).find({ name: '涂料参数' })!
  const fields = paints.fields.map(field => (field.name === '执行标准' ? { ...field, status: 2 } : field))
  // Written straight into the server's data before the page loads. With status 2 the field 执行标准
  // must be missing from the form, though it is still part of the group.
  attributeGroups(server.db).update(paints.id, { fields })
  await signIn(owner, `${firstStep}?type=odd&productId=${oakFloor}`)
  // The product has a place of origin but no material. Values matched by position instead of by
  // field could slip into the neighbouring one, hence the check of the empty field too.
  await expect(fieldIn(top(page), '产地')).toHaveValue('佛山')
  await expect(fieldIn(top(page), '材质')).toHaveValue('')

  await row(page, '自定义属性分类').click()
  await button(page, '涂料参数').click()
  await expect(row(page, '执行标准')).toHaveCount(0)
  await row(page, '光泽').click()
  await button(page, '丝光').click()
  await row(page, '适用空间').click()
  for (const name of ['卧室', '阳台']) await top(page).getByRole('checkbox', { name }).click()
  await button(page, '确定').click()
  await expect(row(page, '适用空间')).toContainText('卧室,阳台')
  await row(page, '上市日期').click()
  // Confirmed without turning a wheel: the date that the picker opens with must count as chosen.
  // It depends on the clock, so only its form is checked at the end.
  await top(page).locator('.van-picker__confirm').click()
  await goOn(page, singleStep)
  await save(page, '成功编辑单品')
  const [entry] = (await api.detail(oakFloor)).attribute!
  // The options come in the order of the fields. A single choice is stored as text, a multiple
  // choice as a list and the date as text.
  expect(entry!.attribute_options!.map(({ value }) => value)).toEqual([
    '丝光',
    ['卧室', '阳台'],
    expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
  ])
})

test('a picture that failed to upload stops the form, and a SKU picture lands on its own row', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  await signIn(owner, `${firstStep}?type=odd`)
  await page.route(uploads, route => route.abort())
  await fillFirstStep(page, '断网样品')
  await expect(button(page, '上传失败，重试')).toBeVisible()
  // The next button tries the failed upload again. The wait is set up before the tap, and the
  // route may be lifted only after this second failure, or the retry could get through and the
  // form would go on.
  const retried = page.waitForEvent('requestfailed')
  await button(page, '下一步').click()
  await retried
  await page.unroute(uploads)
  await goOn(page, singleStep)

  await button(page, '添加规格').click()
  // Only the next upload is cut off, which is the one for the last card. The picture of the first
  // card and the later retry reach the server.
  await page.route(uploads, route => route.abort(), { times: 1 })
  await choosePictureWith(cards(page).last().getByLabel('添加图片'))
  await expect(button(page, '上传失败，重试')).toBeVisible()
  await save(page, '规格图还没有上传成功，请重试或删除')
  await choosePictureWith(cards(page).first().getByLabel('添加图片'))
  // Taking the first card's picture away while the other one still waits for its retry shows
  // whether the retried file keeps to its own row.
  await cards(page).first().getByLabel('删除图片').click()
  const stored = page.waitForResponse(uploads)
  await button(page, '上传失败，重试').click()
  await stored
  // The reply has reached the browser, but the form may not have taken it in yet and can still
  // refuse. The save is therefore repeated until the message of success appears.
  await expect(async () => save(page, '成功添加单品')).toPass()
  const [made] = await api.named('断网样品')
  expect(made!.photo_paths).toHaveLength(1)
  // Two SKUs: the first lost its picture again, the last got the retried one.
  expect(made!.sku_list.map(sku => !!sku.photo_path)).toEqual([false, true])
})

test("a photo of a phone's camera is made small enough for a product picture", async ({ page, signIn }) => {
  await signIn(owner, firstStep)
  // The photo is made in the page, so that no large file has to be kept. Random noise compresses
  // badly, and drawing 504 by 378 pixels at eight times the size gives 4032 by 3024 with enough
  // detail to pass three million bytes.
  const photo = await page.evaluate(() => {
    const [small, large] = [504, 4032].map(width =>
      Object.assign(document.createElement('canvas'), { width, height: width * 0.75 }),
    )
    const pixels = new ImageData(504, 378)
    for (let place = 0; place < pixels.data.length; place++)
      pixels.data[place] = place % 4 === 3 ? 255 : Math.random() * 256
    small!.getContext('2d')!.putImageData(pixels, 0, 0)
    large!.getContext('2d')!.drawImage(small!, 0, 0, 4032, 3024)
    return large!.toDataURL('image/jpeg', 0.98).split(',')[1]!
  })
  const buffer = Buffer.from(photo, 'base64')
  expect(buffer.length).toBeGreaterThan(3_000_000)
  const chooser = page.waitForEvent('filechooser')
  await button(page, '添加图片').click()
  const upload = page.waitForRequest(uploads)
  await (await chooser).setFiles({ name: 'IMG_2041.jpg', mimeType: 'image/jpeg', buffer })
  const size = Number(await (await upload).headerValue('content-length'))
  // The length is that of the whole request. The lower bound catches a picture that was shrunk far
  // too much, the upper one a picture that was sent nearly as it came.
  expect(size).toBeGreaterThan(300_000)
  expect(size).toBeLessThan(1_050_000)
  await expect(button(page, '删除图片')).toBeVisible()
})

test('a combination takes members by SKU, shares their price and follows their weight', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  await signIn(owner, `${firstStep}?type=double`)
  await fillFirstStep(page, '刷墙三桶装')
  await goOn(page, combinationStep)
  await save(page, '请添加产品')

  await button(page, '添加产品').click()
  await top(page).getByPlaceholder('搜索商品型号/商品名称').fill('墙漆')
  await page.keyboard.press('Enter')
  await button(page, '添加墙漆').click()
  // 蓝 and 红 belong to the same group, so the last tap swaps the colour and the choice ends at 红
  // with 小. That pair cannot be added, and the button must say so.
  for (const value of ['蓝', '小', '红']) await button(page, value).click()
  await expect(button(page, '无法添加')).toBeDisabled()
  await button(page, '关闭').click()
  await button(page, '添加墙漆').click()
  await button(page, '中').click()
  // Only the size is chosen at this point, so adding has to be refused until a colour is picked as
  // well.
  await button(page, '添加').click()
  await expect(toast(page)).toHaveText('请选择规格')
  await button(page, '红').click()
  await top(page).getByRole('spinbutton').fill('3')
  await button(page, '添加').click()
  await button(page, '选好了(3)').click()

  // Three pieces of the same SKU weigh 6, that is 2 each. They stand as three separate rows, so
  // deleting one brings the weight to 4.
  await expect(fieldIn(cards(page), '重量')).toHaveValue('6')
  const prices = top(page).getByLabel('单价')
  // A price typed on one row goes to the others that hold the same SKU. The second round types a
  // word, and after leaving the field the former 12.00 must be back on all rows.
  for (const typed of ['12', '十二']) {
    await prices.first().fill(typed)
    await prices.first().blur()
    for (const price of await prices.all()) await expect(price).toHaveValue('12.00')
  }
  await button(page, '删除产品').first().click()
  await expect(fieldIn(cards(page), '重量')).toHaveValue('4')
  await save(page, '请正确输入规格名称')
  await fieldIn(cards(page), '规格名称').fill('标准套')
  await save(page, '成功添加组合产品')
  // Each row is stored as a member of its own with a count of 1, so the two that are left appear
  // twice instead of once with a count of 2.
  const member = { goods_id: wallPaint, sku_name: '颜色:红;尺寸:中', goods_count: 1, payment: '12.00' }
  expect(await api.named('刷墙三桶装')).toMatchObject([
    { create_type: 2, specs: 1, is_combination: 2, goods_combination: [member, member] },
  ])
})

test('an edited combination keeps its weight and drops its disabled member; who leaves by himself stays', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  const rentalBundle = 1104
  await signIn(owner, `${firstStep}?type=double&productId=${rentalBundle}`)
  await goOn(page, combinationStep)
  await expect(top(page).getByText('已下架')).toHaveCount(1)
  // Has to come before the save, so that a timer started by the save belongs to the page's
  // controlled clock and can be run forward below.
  await page.clock.install()
  await save(page, '成功编辑组合产品')
  await page.goBack()
  await isAt(page, firstStep)
  // Three seconds pass at once for the page. Somebody who has already gone back must not be
  // carried off by a delayed change of page.
  await page.clock.runFor(3000)
  await isAt(page, firstStep)
  const saved = await api.detail(rentalBundle)
  expect(saved.weight).toBe('269.90')
  // The member marked 已下架 is missing from the stored list, while the weight is still the one
  // expected for the product.
  expect(saved.goods_combination!.map(member => member.goods_count)).toEqual([19, 1])
})

test('the specs of a combination keep their own weights, whatever its members cost', async ({
  page,
  server,
  signIn,
}) => {
  const villaBundle = 1105
  const api = await asOwner(server.url)
  const weights = async () => (await api.detail(villaBundle)).sku_list.map(({ weight }) => Number(weight))
  await signIn(owner, `${firstStep}?type=double&productId=${villaBundle}`)
  await goOn(page, combinationStep)
  // Each spec gets a weight of its own. The price of a member is changed afterwards, because that
  // recalculation must not write over the typed weights.
  for (const [place, weight] of ['2004', '3006'].entries())
    await fieldIn(cards(page).nth(place), '重量').fill(weight)
  await top(page).getByLabel('单价').first().fill('700')
  await save(page, '成功编辑组合产品')
  expect(await weights()).toEqual([2004, 3006])

  // The second round edits nothing: loading the form and saving it again must not work the weights
  // out anew from the members.
  await signIn(owner, `${firstStep}?type=double&productId=${villaBundle}`)
  await goOn(page, combinationStep)
  await save(page, '成功编辑组合产品')
  expect(await weights()).toEqual([2004, 3006])
})

test('a description from elsewhere runs nothing in the editor, and a reload of step 2 cannot wipe it', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  // Mixes what has to be dropped (event attributes, a script, a script address, a fixed position)
  // with what has to stay (the texts and the red colour). Both the image handler and the script
  // would set the page title to hit, which makes it easy to see whether one ran.
  const html =
    '<p onclick="alert(1)"><span style="position:fixed;color:red">耐擦洗</span></p><img src=x onerror="document.title=\'hit\'">' +
    '<script>document.title="hit"</script><a href="javascript:alert(1)">详见</a>'
  await api.update(wallPaint, { content: JSON.stringify({ html }) })
  await signIn(owner, `${firstStep}?type=odd&productId=${wallPaint}`)
  await row(page, '产品详情').click()
  const paper = top(page).getByLabel('请输入商品详情')
  await expect(paper).toHaveText('耐擦洗详见')
  expect(await paper.innerHTML()).not.toMatch(/onerror|onclick|script|fixed/)
  // The colour shares a style attribute with the dropped position, so the style must be filtered
  // by property and not removed as a whole.
  await expect(paper.getByText('耐擦洗')).toHaveCSS('color', 'rgb(255, 0, 0)')
  expect(await page.title()).not.toBe('hit')
  await choosePictureWith(button(page, '插入图片'))
  await expect(paper.locator('img[src*="stored-files"]')).toBeVisible()
  await button(page, '完成').click()

  await goOn(page, singleStep)
  await page.reload()
  // The reload loses what the first step handed over. Without a save button an empty form cannot
  // be stored over the product.
  await expect(top(page).getByText('请先填写基本信息')).toBeVisible()
  await expect(button(page, '保存')).toHaveCount(0)
})

test('the class picker searches on the side to which the product is sold', async ({ page, signIn }) => {
  await signIn(owner, `${firstStep}?type=odd`)
  await classRow(page).click()
  const search = top(page).getByPlaceholder('产品名称/产品型号')
  await search.fill('门')
  // The exact list matters: one match alone may be shown for 门, although other classes could
  // contain the same sign.
  await expect(top(page).locator('nav button')).toHaveText(['门店物料'])
  await search.fill('')
  // This class is complete with a single tap, so the picker returns to the form without asking for
  // a second level.
  await button(page, '五金').click()
  await isAt(page, firstStep)
  await expect(classRow(page)).toContainText('五金')
})

test('a company without classes is told where to add them', async ({ page, signIn }) => {
  await signIn(storeOwner, `${firstStep}?type=odd`)
  await classRow(page).click()
  await expect(top(page).locator('.c-state-view')).toContainText(/暂无分类.*设置/)
})

test('somebody without the right to products gets no form', async ({ page, signIn }) => {
  await signIn(partTimer, `${firstStep}?type=odd&productId=${oakFloor}`)
  await expect(top(page).getByText('没有取到产品资料')).toBeVisible()
  await expect(button(page, '下一步')).toHaveCount(0)
})

test('a product can be edited when the choice of units is refused', async ({ page, server, signIn }) => {
  const api = await asOwner(server.url)
  // The refusal comes as a normal reply with a code, not as a failed request. The unit already
  // stored on the product has to survive although there is no list to choose it from.
  await page.route('**/goods/unit/getList*', route => route.fulfill({ json: { code: 1, msg: '没有权限' } }))
  await signIn(owner, `${firstStep}?type=odd&productId=${doorLock}`)
  await fieldIn(top(page), '型号').fill('MS-9')
  await goOn(page, singleStep)
  await save(page, '成功编辑单品')
  expect(await api.detail(doorLock)).toMatchObject({ number: 'MS-9', goods_unit: '套' })
})

test('a product whose reply was lost is made once, also from a second step that was opened anew', async ({
  page,
  server,
  signIn,
}) => {
  const api = await asOwner(server.url)
  await signIn(owner, `${firstStep}?type=odd`)
  await fillFirstStep(page, '断网清漆')
  await goOn(page, singleStep)
  // The page sees a network error on the first save, and going back and forth then opens the
  // second step anew. The next save must still end with a single product of that name.
  await loseReply(page, /goods\/index\/addOrUpdate/)
  await save(page, '网络错误，请稍后再试')
  await button(page, '上一步').click()
  await isAt(page, firstStep)
  await goOn(page, singleStep)
  await save(page, '成功添加单品')
  expect(await api.named('断网清漆')).toHaveLength(1)
})

test('who corrects the first step finds the second one as he left it', async ({ page, server, signIn }) => {
  const api = await asOwner(server.url)
  // Goes back, changes the model number on the first step and returns. What was typed on the
  // second step has to outlive this round trip and be saved along with the new number.
  const correct = async (number: string, step: string) => {
    // No tap leaves the field first.
    await page.goBack()
    await fieldIn(top(page), '型号').fill(number)
    await goOn(page, step)
  }
  await signIn(owner, `${firstStep}?type=odd&productId=${doorLock}`)
  await goOn(page, singleStep)
  await fieldIn(cards(page), '成本价').fill('31')
  await correct('MS-10', singleStep)
  await save(page, '成功编辑单品')
  expect(await api.detail(doorLock)).toMatchObject({ number: 'MS-10', sku_list: [{ cost_price: '31.00' }] })

  const villaBundle = 1105
  const members = async () => (await api.detail(villaBundle)).goods_combination!
  const stored = await members()
  await signIn(owner, `${firstStep}?type=double&productId=${villaBundle}`)
  await goOn(page, combinationStep)
  await button(page, '删除产品').first().click()
  await top(page).getByLabel('单价').first().fill('701')
  await correct('BS-10', combinationStep)
  await save(page, '成功编辑组合产品')
  // The first member was deleted, so the price typed into the first remaining row belongs to the
  // former second one. With members a, b and c stored, the result is 701.00 for b and the old
  // price for c.
  expect((await members()).map(({ payment }) => payment)).toEqual([
    '701.00',
    ...stored.slice(2).map(({ payment }) => payment),
  ])
})

test('batch entry changes only what was entered', async ({ page, server, signIn }) => {
  const greyLaminate = 1003
  const api = await asOwner(server.url)
  const { sku_list } = await api.detail(greyLaminate)
  await signIn(owner, `${firstStep}?type=odd&productId=${greyLaminate}`)
  await goOn(page, singleStep)
  await button(page, '批量录入').click()
  await fieldIn(sheet(page), '成本价').fill('2')
  // The second tap takes the first one back.
  for (const tapped of ['开启', '关闭', '关闭']) await sheet(page).getByText(tapped).click()
  // An empty count and a zero are refused with the sheet still open, so the loop can simply
  // correct the field and try again.
  for (const [count, told] of [
    ['', '请正确填写规格值数量'],
    ['0', '请正确填写规格值数量'],
    ['2', '成功批量录入'],
  ] as const) {
    await fieldIn(sheet(page), '规格值数量').fill(count)
    await button(page, '更新').click()
    await expect(toast(page)).toHaveText(told)
  }
  await save(page, '成功编辑单品')
  // The values read before the form was opened must return unchanged apart from the cost price;
  // the switch that was tapped back must not have touched the stock settings.
  expect((await api.detail(greyLaminate)).sku_list).toMatchObject(
    sku_list.map(({ id, dealer_price, is_check_stock, stock }) => ({
      ...{ id, dealer_price, is_check_stock, stock },
      cost_price: '2.00',
    })),
  )
})

test('SKUs that a colleague removes or adds while the form is open stay as he left them', async ({
  page,
  server,
  signIn,
}) => {
  const hinge = 1028
  const api = await asOwner(server.url)
  await signIn(owner, `${firstStep}?type=odd&productId=${hinge}`)
  await goOn(page, singleStep)
  await button(page, '添加规格').last().click()
  // The gap in the pattern skips the second SKU, which is the one the colleague removes.
  const [first, , third] = (await api.detail(hinge)).sku_list
  // Without an id the copy is taken as a new SKU; undefined is left out when the product is sent
  // as JSON.
  const added = { ...first, id: undefined, sku_name: '他的' }
  await api.save(hinge, { sales_status: 2, sku_list: [first, third, added] })
  for (const label of ['专享价', '采购价']) await fieldIn(cards(page).last(), label).fill('9')
  await save(page, '成功编辑单品')
  const names = (await api.detail(hinge)).sku_list.map(({ name }) => name)
  // The removed SKU stays away although the form still showed it, the colleague's is kept, and the
  // row added here comes last.
  expect(names).toEqual([first!.name, third!.name, '他的', '规格4'])
})

// Each entry holds a title, the number of SKUs expected after the save and the edit made in the
// form. Both edits replace the former set of SKUs, so the one added by the colleague must not be
// carried over.
for (const [what, count, change] of [
  [
    'other spec groups',
    2,
    async (page: Page) => {
      await button(page, '删除值').last().click()
      await button(page, '创建').click()
    },
  ],
  [
    'a single spec',
    1,
    async (page: Page) => {
      await top(page).getByText('单规格').click()
      for (const label of ['专享价', '采购价']) await fieldIn(cards(page), label).fill('9')
    },
  ],
] as const)
  test(`${what} can be saved though a colleague has added a SKU to the former ones`, async ({
    page,
    server,
    signIn,
  }) => {
    const roller = 502
    const api = await asOwner(server.url)
    await signIn(owner, `${firstStep}?type=odd&productId=${roller}`)
    await goOn(page, singleStep)
    const { sku_unit_data, sku_list } = await api.detail(roller)
    const [colours, sizes] = sku_unit_data!
    const values = [colours!.value[0]!, '他的']
    // The first group takes the place 0 and gets its own first colour, the second takes the place
    // 1 and gets the new size, which is also added to the group's values.
    const sku_data = [colours!, sizes!].map(({ name }, place) => ({ name, value: values[place] }))
    await api.save(roller, {
      sku_unit_data: [colours, { ...sizes, value: [...sizes!.value, '他的'] }],
      sku_list: [...sku_list, { ...sku_list[0], id: undefined, sku_data }],
    })
    await change(page)
    await save(page, '成功编辑单品')
    expect((await api.detail(roller)).sku_list).toHaveLength(count)
  })

test('a price that is changed while a colleague makes other SKUs brings none of the former back', async ({
  page,
  server,
  signIn,
}) => {
  const glassLock = 1006
  const api = await asOwner(server.url)
  await signIn(owner, `${firstStep}?type=odd&productId=${glassLock}`)
  await goOn(page, singleStep)
  await fieldIn(cards(page).first(), '采购价').fill('99')
  const [sku] = (await api.detail(glassLock)).sku_list
  const sizes = { name: '尺寸', value: ['大', '小'] }
  // Copies of one SKU under a wholly different group. None has an id, so saving them removes all
  // former SKUs, including the one whose price is being edited in the form.
  const his = sizes.value.map(value => ({ ...sku, id: undefined, sku_data: [{ name: sizes.name, value }] }))
  await api.save(glassLock, { sku_unit_data: [sizes], sku_list: his })
  await save(page, '成功编辑单品')
  const saved = (await api.detail(glassLock)).sku_list
  expect(saved.map(({ sku_data }) => sku_data)).toEqual(his.map(({ sku_data }) => sku_data))
})

test('a save leads back to the list, on the tab where the new product is', async ({ page, signIn }) => {
  await signIn(owner, productList)
  // The form is reached through the list here, so the return after the save can be checked
  // together with the tab that is shown.
  await button(page, /新增/).click()
  await top(page).getByText('新建单品').click()
  await fillFirstStep(page, '清漆小样')
  await goOn(page, singleStep)
  await save(page, '成功添加单品')
  await isAt(page, productList)
  await expect(top(page).getByText('清漆小样')).toBeVisible()
})
