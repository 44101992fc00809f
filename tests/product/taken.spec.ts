/*
 * Drives the pages on which a company takes a supplier's offers into its own products, and those
 * on which it edits them afterwards. Tests sign in straight at the page in question, work through
 * its form as a user would, and where something was saved read the product back over the API,
 * since the page alone could show what the server never stored. Recorders of requests have to be
 * started before the page that sends them. Held calls bring about the orders of arrival that a
 * slow network can cause, such as a late answer to an older search.
 */
import type { Page } from '@playwright/test'
import type { ProductDetail, ProductRecord } from '../../src/store/records/products'
import {
  button,
  call,
  expect,
  field,
  holdBack,
  isAt,
  leaveAndReturn,
  owner,
  partTimer,
  postsTo,
  queriesTo,
  registerCompany,
  row,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'
import { chooseInMenu, confirmQuestion, productCard, productList, shelfTab } from '../products'

/**
 * These ids have to match the data of the test server. The first stands for the supplier in the
 * addresses, the 900s are his offers, and the 1200s are products that have been taken already:
 * 1201 came from offer 902.
 */
const supplier = 13
const mapleFloor = 901
const floorWithFourSkus = 902
const underlay = 907
const takenWithFourSkus = 1201
const takenWithOneSku = 1202

const pages = '/sub-packages/product/pages/product'
const goods = '/manage/goods/index'
const shop = `${pages}/selection-shop?company_id=${supplier}&name=示范供货`
const offerPage = (id: number) => `${pages}/selection-detail?id=${id}&company_id=${supplier}`
const editor = (id: number) => `${pages}/selection-edit?productId=${id}`
const question = '请确认是否添加该产品'

/**
 * Suppliers and their offers are drawn with the same card, so this finds whichever of them the
 * page on top shows.
 */
const cards = (page: Page) => top(page).locator('.offer-card')

async function searchFor(page: Page, text: string): Promise<void> {
  await top(page).getByPlaceholder('请输入商品名称').fill(text)
  await page.keyboard.press('Enter')
}

/** Turns the open wheels to these names, and confirms. */
async function chooseClass(page: Page, ...names: string[]): Promise<void> {
  // Without names, the wheels are confirmed as they opened, which takes the class they stand on.
  const wheels = top(page).locator('.van-picker')
  // The match is exact because 地板 is also a part of 木地板, and a click that finds two elements
  // fails.
  for (const name of names) await wheels.getByText(name, { exact: true }).click()
  await wheels.getByRole('button', { name: '确定' }).click()
  await expect(wheels).toBeHidden()
}

async function tapToOpen(page: Page, name: string, path: string): Promise<void> {
  await button(page, name).click()
  await isAt(page, path)
}

async function stored(url: string, mobile: string, id: number): Promise<ProductDetail> {
  // Reads with a token of its own sign-in, so the result does not depend on the state of the page.
  return call(url, `${goods}/detail?id=${id}`, (await signedIn(url, mobile)).token)
}

async function storedByName(url: string, mobile: string, name: string): Promise<ProductDetail> {
  const { token } = await signedIn(url, mobile)
  // The name goes into the address as it is, so callers pass a plain part of it without signs such
  // as & or #. The record found serves for its id alone; the SKUs are read from the detail.
  const found = await call<{ data: ProductRecord[] }>(url, `${goods}/getList?name=${name}`, token)
  // Exactly one hit is required: none means that nothing was saved, two that the product was taken
  // twice or that the text is too short to tell products apart.
  expect(found.data).toHaveLength(1)
  return stored(url, mobile, found.data[0]!.id)
}

test('an offer is found, taken once with own class and prices, and stands in the list', async ({
  page,
  signIn,
  server,
}) => {
  const saves = postsTo(page, `${goods}/addOrUpdate`)
  await signIn(owner, productList)
  await button(page, '新增').click()
  await top(page).getByText('我要选品').click()
  await expect(cards(page)).toHaveText([/示范供货\s*品牌商\s*37件商品/])
  await cards(page).click()
  await isAt(page, `${pages}/selection-shop`)
  await expect(cards(page)).toHaveCount(10)
  await searchFor(page, '枫木')
  await expect(cards(page)).toHaveText([/枫木多层地板\s*供货价 ￥228.00/])
  await cards(page).click()
  await button(page, /查看规格\s*1个规格/).click()
  await expect(top(page).getByRole('row', { name: '1210×165×15mm 228.00' })).toBeVisible()
  await tapToOpen(page, '选品', `${pages}/selection-confirm`)

  await row(page, '产品分类').click()
  await chooseClass(page, '地板', '木地板')
  await expect(row(page, '产品分类')).toContainText('地板>木地板')
  await field(page, 'B端供应价').fill('268.5')
  await button(page, 'B端供应').click()
  await button(page, '确定选品').click()
  // The question is declined first. That this sends nothing is shown by the single save counted at
  // the end.
  await button(page, '取消').click()
  await expect(top(page).getByText(question)).toBeHidden()

  // While the save is held, the second click of the double-click falls into the time when the
  // first is still under way. It must not lead to a second product.
  const release = await holdBack(page, /addOrUpdate/)
  await button(page, '确定选品').click()
  await button(page, '确定').dblclick()
  release()
  await isAt(page, productList)
  await expect(productCard(page, '枫木多层地板')).toContainText('268.50')
  expect(saves).toHaveLength(1)
  expect(saves[0]).toMatchObject({ action: 'add', create_type: 3, terminal_b: 2 })
  // The cost is the supplier's price of 228.00, which nobody typed, and the entered 268.5 is
  // stored as 268.50. The class is joined by a hyphen here, where the form shows 地板>木地板.
  expect(await storedByName(server.url, owner, '枫木')).toMatchObject({
    supplier_goods_id: mapleFloor,
    goods_type_name: '地板-木地板',
    sku_list: [{ name: '1210×165×15mm', cost_price: '228.00', dealer_price: '268.50' }],
  })
})

test('search and class stay while an offer is looked at; without hits the tools go', async ({
  page,
  signIn,
}) => {
  const asked = queriesTo(page, `${goods}/getSelectionList`)
  await signIn(owner, shop)
  await expect(cards(page)).toHaveCount(10)
  // Opening the shop sends one query, for the first ten offers. The values are text, as they stand
  // in the address.
  expect(asked).toEqual([{ company_id: '13', size: '10', page: '1' }])

  // Both searches are sent before either gets its answer. The list has to end with the hits of the
  // second, whichever answer comes last.
  const release = await holdBack(page, /getSelectionList/)
  await searchFor(page, '枫木')
  await searchFor(page, '榆木')
  release()
  await expect(cards(page)).toHaveText([/榆木/])

  await button(page, '产品分类').click()
  await chooseClass(page)
  await expect(button(page, '产品分类')).toBeHidden()
  // The query follows the choice with some delay, so it is polled for.
  await expect.poll(() => asked.at(-1)).toHaveProperty('goods_type_id')
  await cards(page).click()
  await isAt(page, `${pages}/selection-detail`)
  // Emptying the array in place keeps it the one the recorder writes to, while its last query,
  // with text and class, is kept for comparison. After going back, the same query must come once
  // more and no other.
  const [filtered] = asked.splice(0).slice(-1)
  await page.goBack()
  await expect.poll(() => asked).toEqual([filtered])

  await searchFor(page, '瓷砖')
  await expect(top(page).getByText('暂无可选商品')).toBeVisible()
  await expect(top(page).getByPlaceholder('请输入商品名称')).toBeHidden()
})

test('a store without classes takes a product that it will not sell, at its own cost', async ({
  page,
  signIn,
  server,
}) => {
  await signIn(storeOwner, offerPage(underlay))
  await tapToOpen(page, '选品', `${pages}/selection-confirm`)
  await row(page, '产品分类').click()
  await expect(toast(page)).toHaveText('暂无产品分类')

  await button(page, '否').click()
  // The whole list of labels is compared, so a price row that stayed after 否 would fail here.
  await expect(top(page).locator('.c-form-row .label')).toHaveText([
    '名称',
    '型号',
    '产品分类',
    '是否销售',
    '成本价',
  ])
  // Not a number, yet the question still opens: the refusal comes after 确定. The question then
  // stands over the form and has to be cancelled before the field can be filled again.
  await field(page, '成本价').fill('5..5')
  await button(page, '确定选品').click()
  await button(page, '确定').click()
  await expect(toast(page)).toContainText('成本价')
  await button(page, '取消').click()
  await field(page, '成本价').fill('55')
  await button(page, '确定选品').click()
  await confirmQuestion(page, question)
  await isAt(page, productList)

  // As the store has no classes to choose from, the product keeps the class of the offer, which
  // the same detail call reads.
  expect(await storedByName(server.url, storeOwner, '珍珠棉')).toMatchObject({
    is_sales: 2,
    sales_status: 2,
    goods_type_id: (await stored(server.url, storeOwner, underlay)).goods_type_id,
    sku_list: [{ cost_price: '55.00' }],
  })
})

test('each of several SKUs is taken with its own code and prices', async ({ page, signIn, server }) => {
  await signIn(storeOwner, offerPage(floorWithFourSkus))
  await tapToOpen(page, '选品', `${pages}/selection-confirm`)
  await expect(row(page, '销售渠道')).toBeHidden()
  // These signs have a meaning in addresses and form data, so a code that was not encoded on its
  // way would arrive cut or changed. Positions count from 0: this is the second SKU, and the price
  // below belongs to the fourth.
  await field(page, '规格型号').nth(1).fill('A&B=#18%')
  await field(page, 'B端供应价').nth(3).fill('350')
  await button(page, '确定选品').click()
  await confirmQuestion(page, question)
  await isAt(page, productList)
  // Arrays must agree in length too, so this also proves that there are four SKUs. The first and
  // third keep their price of 256.00.
  expect((await storedByName(server.url, storeOwner, '亚花梨')).sku_list).toMatchObject([
    { dealer_price: '256.00' },
    { dealer_price: '298.00', number: 'A&B=#18%' },
    { dealer_price: '256.00' },
    { dealer_price: '350.00' },
  ])
})

test('edits survive every way back from the second step, and the SKUs keep their ids', async ({
  page,
  signIn,
  server,
}) => {
  const before = await stored(server.url, owner, takenWithFourSkus)
  const name = '亚花梨 & 50% #1'
  await signIn(owner, productList)
  await shelfTab(page, '已下架').click()
  await chooseInMenu(page, before.name, '编辑')
  await isAt(page, `${pages}/selection-edit`)
  // The second SKU is renamed before the first is deleted, because the deletion moves all
  // positions up by one.
  await field(page, '规格名称').nth(1).fill('亮面加厚')
  await button(page, '删除规格').first().click()
  await tapToOpen(page, '下一步', `${pages}/selection-attribute`)
  await expect(top(page).getByText('暂无视频')).toBeVisible()
  await tapToOpen(page, '上一步', `${pages}/selection-edit`)

  await field(page, '名称').first().fill(name)
  // The ways back are tried in turn: the button 上一步 before this, then leaving and returning, then
  // the browser's own back. Nothing is saved in between, so the edits must live on in the app.
  await leaveAndReturn(page)
  await tapToOpen(page, '下一步', `${pages}/selection-attribute`)
  await page.goBack()
  await isAt(page, `${pages}/selection-edit`)
  await expect(field(page, '名称').first()).toHaveValue(name)
  await tapToOpen(page, '下一步', `${pages}/selection-attribute`)
  await tapToOpen(page, '保存', productList)

  // Skips the deleted first SKU. The others are compared by id and name, so an SKU that was
  // dropped and created anew under the same name would be noticed.
  const [, second, third, fourth] = before.sku_list.map(({ id, name }) => ({ id, name }))
  expect(await stored(server.url, owner, takenWithFourSkus)).toMatchObject({
    name,
    content: before.content,
    attribute: before.attribute,
    supplier_goods_id: floorWithFourSkus,
    sku_list: [{ ...second, name: '亮面加厚' }, third, fourth],
  })
})

test('a class that was picked outlasts the late lookup, and hidden rows are saved as they stand', async ({
  page,
  signIn,
  server,
}) => {
  const saves = postsTo(page, `${goods}/addOrUpdate`)
  // The held call looks up the class the product had when it was opened. Its answer arrives after
  // another class was picked and must not overwrite that one.
  const release = await holdBack(page, /goods\/type\/detail/)
  await signIn(owner, editor(takenWithOneSku))
  await row(page, '产品分类').click()
  await chooseClass(page, '五金')
  // The wait is set up before the release, as the answer could otherwise pass before anyone
  // listens for it.
  const answered = page.waitForResponse(/goods\/type\/detail/)
  release()
  await answered
  // This price is typed while its row is shown. 否 then hides the row, but 299.00 must still be
  // stored.
  await field(page, 'C端零售价').fill('299')
  await button(page, 'B端供应').click()
  await button(page, '否').click()
  await expect(row(page, 'C端零售价')).toBeHidden()
  await expect(row(page, '产品分类')).toContainText('五金')
  await tapToOpen(page, '下一步', `${pages}/selection-attribute`)
  await tapToOpen(page, '保存', productList)

  expect(saves).toMatchObject([{ action: 'update', terminal_b: 0 }])
  expect(await stored(server.url, owner, takenWithOneSku)).toMatchObject({
    goods_type_name: '五金',
    is_sales: 2,
    sku_list: [{ sales_price: '299.00' }],
  })
})

test('the list and the search that lie under the editor show what was saved', async ({ page, signIn }) => {
  const name = '桦木浅灰多层地板'
  await signIn(owner, `${productList}?defaultCurrentTab=1`)
  await tapToOpen(page, '搜索', `${pages}/product-search`)
  // Text is inserted wherever the focus is, so the search field must have it first.
  await expect(top(page).getByPlaceholder('产品名称/产品型号')).toBeFocused()
  await page.keyboard.insertText(name)
  await chooseInMenu(page, name, '编辑')
  await button(page, '是').click()
  await field(page, 'B端供应价').fill('321')
  await tapToOpen(page, '下一步', `${pages}/selection-attribute`)
  await tapToOpen(page, '保存', productList)

  // The list that opens after saving lies on top of the editor, the search and the first list.
  // Going back uncovers these one by one, and the two that show the product must have the new
  // price without a reload.
  await tapToOpen(page, '返回', `${pages}/selection-edit`)
  for (const below of [`${pages}/product-search`, productList]) {
    await tapToOpen(page, '返回', below)
    await expect(productCard(page, name)).toContainText('￥321.00')
  }
})

test('a product without a name or without SKUs is refused, and can be put right', async ({
  page,
  signIn,
}) => {
  await signIn(owner, editor(takenWithFourSkus))
  await field(page, '名称').first().fill('')
  await expect(top(page).getByRole('alert')).toHaveText('请填写姓名')
  // An empty name is marked at once but does not bar the way to the second step. It is the save
  // there that is refused.
  await tapToOpen(page, '下一步', `${pages}/selection-attribute`)
  await button(page, '保存').click()
  await expect(toast(page)).toHaveText('请填写商品名称')
  await tapToOpen(page, '上一步', `${pages}/selection-edit`)

  await field(page, '名称').first().fill('亚花梨')
  // The buttons are counted anew in each round and the first is pressed, since every deletion
  // shifts the rest. With four SKUs this takes four rounds.
  while (await button(page, '删除规格').count()) await button(page, '删除规格').first().click()
  await tapToOpen(page, '下一步', `${pages}/selection-attribute`)
  await button(page, '保存').click()
  await expect(toast(page)).toHaveText('请至少保留一个规格')
})

test('a product that did not load gets no form until it has', async ({ page, signIn }) => {
  // Set before signing in, because that already opens the editor and starts its calls.
  await page.route(/\/manage\/goods\//, route => route.abort())
  await signIn(owner, editor(takenWithOneSku))
  await expect(top(page).getByText('网络连接不上')).toBeVisible()
  await expect(button(page, '下一步')).toBeHidden()
  await page.unroute(/\/manage\/goods\//)
  await button(page, '重新加载').click()
  await expect(field(page, '名称')).toHaveValue('桦木浅灰多层地板')
})

test('a company that has just registered has no suppliers, and sees no offer', async ({
  page,
  signIn,
  server,
}) => {
  await registerCompany(server, '13900001207')
  await signIn('13900001207', `${pages}/product-selection`)
  await expect(top(page).getByText('选品为空')).toBeVisible()
  // Opens an offer by its address, past the empty selection. The server's answer has to keep it
  // from this company, and without a product there is no button to take one.
  await page.goto(`/#${offerPage(mapleFloor)}`)
  await expect(top(page).getByText('没有取到商品')).toBeVisible()
  await expect(button(page, '选品')).toBeHidden()
})

test('staff without the right to products see no offers', async ({ page, signIn }) => {
  // The shop's own address is opened, so it is not enough that menus leave it out.
  await signIn(partTimer, shop)
  await expect(top(page).getByText('没有取到商品')).toBeVisible()
})
