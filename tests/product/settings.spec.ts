/*
 * Exercises the product settings in a browser: classes, units and custom attributes, each with a
 * list page and an editor that returns to it. The small locators find lines by name or by
 * position, and save and drag wait for a visible result before the test goes on. Recorders keep
 * the posted bodies, so a test can also prove that nothing was sent. Several tests abort requests,
 * delay them or lose their replies, to show that the page keeps to what the server really holds.
 */
import type { Locator, Page } from '@playwright/test'
import { units } from '../../server/model/product-units'
import type { Named } from '../../src/store/records/common'
import type { ProductAttributeDetail } from '../../src/store/records/products'
import {
  button,
  call,
  chooseInSheet,
  choosePicture,
  expect,
  field,
  holdBack,
  inDialog,
  isAt,
  loseReply,
  owner,
  postsTo,
  queriesTo,
  row,
  salesman,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'
import { confirmQuestion, productCards, productList } from '../products'

const setting = '/sub-packages/product/pages/setting'
const classList = `${setting}/product-class-list`
const unitList = `${setting}/unit-manage`
const attributeList = `${setting}/attribute-custom`

/**
 * The exact match on the inner text keeps 地板 from also finding 木地板.
 */
const classLine = (page: Page, name: string) =>
  top(page).locator('.class-line', { has: page.getByText(name, { exact: true }) })
const unitNames = (page: Page) => top(page).locator('.unit button')
const menuEntry = (page: Page, name: string) =>
  top(page).locator('.c-list-picker').getByRole('button', { name, exact: true })

async function chooseForClass(page: Page, name: string, entry: string): Promise<void> {
  await classLine(page, name).getByLabel('更多操作').click()
  await menuEntry(page, entry).click()
}

/**
 * Waiting for the page below makes this helper fail when a save is refused. Tests that expect a
 * refusal click 保存 themselves.
 */
async function save(page: Page, below: string): Promise<void> {
  await button(page, '保存').click()
  await isAt(page, below)
}

/**
 * The target's box is read before the mouse goes down, because rows may shift during the drag. The
 * pointer aims at the target's middle, and the button is released only once the dragged handle
 * lies within 5 pixels of the target's former top.
 */
async function drag(page: Page, from: Locator, to: Locator): Promise<void> {
  await from.hover()
  const { x, y, height } = (await to.boundingBox())!
  await page.mouse.down()
  await page.mouse.move(x, y + height / 2)
  await expect.poll(async () => Math.abs((await from.boundingBox())!.y - y)).toBeLessThan(5)
  await page.mouse.up()
}
/**
 * Finds a handle by its present place, counted from zero, so after a reorder the same locator
 * points at another row.
 */
const handle = (page: Page, place: number) => top(page).getByLabel('拖动排序').nth(place)

test('a store without classes takes those of its brand', async ({ page, signIn }) => {
  const asked = queriesTo(page, '/type/getSelectionList')
  await signIn(storeOwner, productList)
  await button(page, '设置').click()
  await button(page, /^产品分类/).click()
  await isAt(page, `${setting}/product-class`)
  await expect(button(page, /^选择行业产品分类/)).toContainText('已选：地板')
  await button(page, /^一键复用/).click()
  await button(page, '示范供货').click()
  await button(page, '确认').click()
  await top(page).getByRole('checkbox', { name: '配件' }).click()
  // One request, for the company picked as the source.
  expect(asked).toEqual([{ company_id: '91' }])
  await button(page, '一键初始化').click()
  await isAt(page, classList)
  await classLine(page, '配件').click()
  // An array asks for exactly these lines in this order: the class that was taken over and the two
  // children that the click unfolds. A further class would fail it.
  await expect(top(page).locator('.class-line')).toHaveText([/配件/, /收边条/, /防潮垫/])
})

test('a class is added, given a child, disabled and deleted', async ({ page, signIn }) => {
  const saved = postsTo(page, '/type/addOrUpdate')
  await signIn(owner, `${setting}/product-setting`)
  await button(page, /^产品分类/).click()
  await button(page, '新增').click()
  await field(page, '一级名称').fill('灯具')
  await button(page, '保存').click()
  await expect(toast(page)).toHaveText('请添加排序序号')
  // Zero is a valid number here and must not be treated like the empty field refused just before.
  await field(page, '排序序号').fill('0')
  await button(page, 'C端零售').click()
  await save(page, classList)
  // Just one body is expected, so the refused attempt sent nothing. The tap on C端零售 shows up as
  // is_show 2, while is_show_b stays 1.
  expect(saved).toMatchObject([{ action: 'add', level: 1, sort: 0, is_show: 2, is_show_b: 1 }])

  await chooseForClass(page, '灯具', '新增下级')
  await expect(row(page, '一级名称')).toContainText('灯具')
  await field(page, '二级名称').fill('筒灯')
  await field(page, '排序序号').fill('1')
  await save(page, classList)

  await chooseForClass(page, '灯具', '关闭')
  await expect(classLine(page, '灯具')).toHaveClass(/disabled/)
  await button(page, '状态').click()
  await menuEntry(page, '禁用').click()
  await expect(classLine(page, '五金')).toHaveCount(0)
  await chooseForClass(page, '灯具', '删除')
  await confirmQuestion(page, '目前分组有1个二级分类')
  await expect(classLine(page, '灯具')).toHaveCount(0)

  // The filter shows one of the four that would go: no question before they are counted.
  const release = await holdBack(page, /type\/getList/)
  await chooseForClass(page, '地板', '删除')
  await expect(page.locator('.app-loading')).toBeVisible()
  await expect(top(page).getByText('目前分组有')).toBeHidden()
  release()
  await expect(top(page).getByText('目前分组有4个二级分类')).toBeVisible()
  // Cancelling keeps the class, which the next case tries to delete again.
  await inDialog(page, '取消').click()

  // Nor over the menu of another class, which is opened meanwhile.
  const releaseAgain = await holdBack(page, /type\/getList/)
  await chooseForClass(page, '地板', '删除')
  await classLine(page, '往年停产系列').getByLabel('更多操作').click()
  releaseAgain()
  // Once the loading sign is gone the late count has been dealt with; checking for the question
  // earlier would prove nothing.
  await expect(page.locator('.app-loading')).toBeHidden()
  await expect(top(page).getByText('目前分组有')).toBeHidden()
})

test('the picture of a class is saved as it is seen, and not at all while its upload fails', async ({
  page,
  signIn,
}) => {
  const saved = postsTo(page, '/type/addOrUpdate')
  // Needs 地板 folded, because its click has to unfold 木地板, and needs a picture to remove: at first
  // the one already stored, the second time the one uploaded in between.
  const edit = async () => {
    await classLine(page, '地板').click()
    await chooseForClass(page, '木地板', '编辑')
    await expect(row(page, '一级名称')).toContainText('地板')
    await button(page, '删除图片').click()
  }
  await signIn(owner, classList)
  await edit()
  await page.route('**/attachment/index/upload', route => route.abort())
  await choosePicture(page)
  await expect(button(page, '上传失败，重试')).toBeVisible()
  // The wait is set up before the click so that a quick failure is not missed. It shows that
  // saving tries the upload again.
  const retry = page.waitForEvent('requestfailed')
  await button(page, '保存').click()
  await retry
  // The button is enabled again when the attempt is over; only then does an empty record mean that
  // no class was saved.
  await expect(button(page, '保存')).toBeEnabled()
  expect(saved).toEqual([])

  await page.unrouteAll()
  const reload = page.waitForResponse(/type\/getList/)
  await save(page, classList)
  // The reloaded list starts folded. Without this wait the next edit could click 地板 while it is
  // still open and close it.
  await reload
  await expect(classLine(page, '木地板')).toHaveCount(0)
  await edit()
  await save(page, classList)
  // The path itself cannot be foreseen, so only its presence counts: the first save has the new
  // picture, the second has none.
  expect(saved.map(({ photo_path }) => !!photo_path)).toEqual([true, false])
})

test('units are dragged into another order; a move that fails goes back', async ({ page, signIn }) => {
  const moves = postsTo(page, '/unit/updateSort')
  await signIn(owner, unitList)
  await drag(page, handle(page, 2), handle(page, 0))
  await expect(unitNames(page).first()).toHaveText('套')
  // Places count from zero but sorts from one: dragging place 2 to place 0 is sent as node_sort 3
  // and target_sort 1.
  expect(moves).toEqual([{ id: 63, action: 'prependChild', node_sort: 3, target_sort: 1 }])

  await page.route('**/unit/updateSort', route => route.abort())
  const place = (await handle(page, 0).boundingBox())!.y
  await drag(page, handle(page, 0), handle(page, 1))
  await expect(toast(page)).toContainText('网络错误')
  // The row may still be sliding back when the toast appears, so its position is polled until it
  // is no lower than before the drag.
  await expect.poll(async () => (await handle(page, 0).boundingBox())!.y).toBeLessThanOrEqual(place)
})

test('a unit is added, switched without saving and deleted; a refusal keeps the form', async ({
  page,
  signIn,
}) => {
  // The characters &, = and # have a meaning in web addresses, so this name shows whether it
  // reaches the editor whole.
  const name = '组&件=#1'
  await signIn(owner, unitList)
  await button(page, '新增').click()
  await field(page, '单位名称').fill('箱')
  await button(page, '保存').click()
  await expect(toast(page)).toHaveAttribute('data-icon', 'error')
  // Filling the same field again works only because the refusal left the form open.
  await field(page, '单位名称').fill(name)
  await save(page, unitList)

  await button(page, name).click()
  await expect(field(page, '单位名称')).toHaveValue(name)
  // No 保存 follows: the switch sends its own request. Its reply is awaited before going back, so
  // that the list can show the new status.
  const switched = page.waitForResponse(/unit\/switch/)
  await top(page).getByRole('switch').click()
  await switched
  await button(page, '返回').click()
  await expect(top(page).locator('.unit', { hasText: name })).toHaveClass(/disabled/)

  await button(page, name).click()
  await button(page, '删除').click()
  await isAt(page, unitList)
  await expect(button(page, name)).toHaveCount(0)
})

test('a unit that is renamed stays disabled by a colleague', async ({ page, server, signIn }) => {
  await signIn(owner, unitList)
  const { token } = await signedIn(server.url, owner)
  // The list must be on the page before the status changes on the server; otherwise it would
  // already know the new status and the test would prove nothing.
  await expect(button(page, '桶')).toBeVisible()
  const [drum] = units(server.db).list({ company_id: 12, name: '桶' })
  await call(server.url, '/manage/goods/unit/switch', token, { ids: [drum!.id], status: 2 })
  await button(page, '桶').click()
  await field(page, '单位名称').fill('大桶')
  await save(page, unitList)
  // The rename must not write back the enabled status that the page had read earlier.
  await expect(top(page).locator('.unit', { hasText: '大桶' })).toHaveClass(/disabled/)
})

test('a unit shows the status that it has when the reply to its switch was lost', async ({
  page,
  signIn,
}) => {
  await signIn(owner, unitList)
  await button(page, '根').click()
  const status = top(page).getByRole('switch')
  await expect(status).toBeChecked()
  await loseReply(page, /unit\/switch/)
  await status.click()
  await expect(toast(page)).toContainText('网络错误')
  // The server did carry out the switch, though the page was told of a failure. Jumping back to
  // the old position would therefore show a wrong status.
  await expect(status).not.toBeChecked()
})

test('options reach the value that they were opened for, and only when they are saved', async ({
  page,
  signIn,
}) => {
  const saved = postsTo(page, '/attribute/addOrUpdate')
  const editor = `${setting}/attribute-add-edit`
  const option = (number: number) => top(page).getByRole('textbox', { name: `选项${number}` })
  await signIn(owner, attributeList)
  await button(page, '新增').click()
  await field(page, '属性名称').fill('灯光')
  await button(page, '新增属性值').click()
  await field(page, '属性值2').fill('色温')
  // Deleting the first value moves 色温 up to first place, so the options set next must end up with
  // it and not with a former position.
  await button(page, '删除属性值1').click()
  await chooseInSheet(page, '属性类型', '下拉单选')
  await row(page, '选项设置').click()
  for (const [place, name] of ['暖&白', '冷=白#'].entries()) {
    await button(page, '新增选项').click()
    await option(place + 1).fill(name)
  }
  // Puts the second option before the first; reopening the page below must show this order.
  await drag(page, handle(page, 1), handle(page, 0))
  await save(page, editor)

  await row(page, '选项设置').click()
  await expect(option(1)).toHaveValue('冷=白#')
  await button(page, '删除选项1').click()
  // Cancelling drops the removal, so both options are still expected in the saved body.
  await button(page, '取消').click()
  await isAt(page, editor)
  await save(page, attributeList)
  // The index becomes the sort number: 冷=白# gets 0 and 暖&白 gets 1, which is the order after the
  // drag.
  const attribute_options = ['冷=白#', '暖&白'].map((name, sort) => ({ name, sort }))
  const attribute_values = [{ name: '色温', attribute_type: 2, status: 1, attribute_options }]
  // A single body: saving the options page only hands them back to the editor, and the attribute
  // save sends everything at once.
  expect(saved).toEqual([{ action: 'add', name: '灯光', status: 1, attribute_values }])

  await button(page, /^灯光/).click()
  await menuEntry(page, '删除').click()
  await expect(button(page, /^灯光/)).toHaveCount(0)
})

test('a value that is renamed again after a lost reply stays one, though each save renumbers the values', async ({
  page,
  signIn,
}) => {
  const sent = postsTo(page, '/attribute/addOrUpdate')
  await page.route(/attribute\/detail/, async route => {
    const response = await route.fetch()
    const reply = (await response.json()) as { data: Required<ProductAttributeDetail> }
    // Imitates a server that gives values new ids at each save: before the first post the ids stay
    // as they are, after one they are 100 higher. The page therefore cannot recognise a value by
    // the id it loaded.
    for (const value of reply.data.attribute_value_json) value.id += 100 * sent.length
    await route.fulfill({ response, json: reply })
  })
  await signIn(owner, `${setting}/attribute-add-edit?type=edit&id=2`)
  await expect(field(page, '属性值1')).toHaveValue('执行标准')
  // Set only after the form has loaded. The first save reaches the server, but the page sees a
  // network error and the user renames the value once more.
  await loseReply(page, /attribute\/addOrUpdate/)
  await field(page, '属性值1').fill('标准')
  await button(page, '保存').click()
  await expect(toast(page)).toContainText('网络错误')
  await field(page, '属性值1').fill('国标')
  await button(page, '保存').click()
  await expect.poll(() => sent.length).toBe(2)
  const [first, second] = sent.map(body => (body.attribute_values as Named[]).map(({ name }) => name))
  // The second body has the same values with only the first renamed, so 标准 does not stay behind as
  // an extra value beside 国标.
  expect(second).toEqual(['国标', ...first!.slice(1)])
})

test('an attribute group in use stays, and one that failed to load cannot be saved', async ({
  page,
  signIn,
}) => {
  await signIn(owner, attributeList)
  await button(page, /^板材/).click()
  await menuEntry(page, '删除').click()
  await expect(toast(page)).toContainText('不能删除')
  await page.route('**/attribute/detail*', route => route.abort())
  // The menu is still open after the refused deletion, so it is not opened again here.
  await menuEntry(page, '编辑').click()
  await expect(button(page, '重新加载')).toBeVisible()
  // With nothing loaded there is nothing valid to save, so the button has to be absent, not merely
  // fail.
  await expect(button(page, '保存')).toHaveCount(0)
})

test('who lacks the right to the settings has no way to them and changes nothing', async ({
  page,
  signIn,
}) => {
  await signIn(salesman, productList)
  // Waits for the cards first, since a button is also missing from a page that has not been drawn
  // yet.
  await expect(productCards(page).first()).toBeVisible()
  await expect(button(page, '设置')).toHaveCount(0)

  // Goes straight to the address, past the hidden button. The page opens, but the server's refusal
  // has to leave the line enabled.
  await signIn(salesman, classList)
  await chooseForClass(page, '五金', '关闭')
  await expect(toast(page)).toContainText('权限')
  await expect(classLine(page, '五金')).not.toHaveClass(/disabled/)
})
