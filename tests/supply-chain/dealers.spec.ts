/*
 * Takes dealers and their stores through adding, editing, searching and the assignment of staff,
 * and checks what is posted as well as what is shown. Tests sign in, then move by taps or by open,
 * which changes the hash in the running app, and edits are saved through saveEdit. postsTo
 * collects what the page itself posts; a request made with call goes past it, so a test can play a
 * colleague without adding to that list. Many checks concern what must not happen: a second
 * record, a lost field or a save too early.
 */
import type { Page } from '@playwright/test'
import {
  button,
  call,
  expect,
  field,
  fieldErrors,
  isAt,
  owner,
  pickColleagues,
  postsTo,
  registerCompany,
  row,
  salesman,
  scrollToEnd,
  search,
  sheet,
  signedIn,
  storeOwner,
  tab,
  test,
  toast,
  top,
} from '../app'
import { confirmSheet, fillStore, saveAgreedAddress, saveDealer, supplyChain } from '../dealers'

const cards = (page: Page) => top(page).locator('.c-card')
const open = (page: Page, address: string) =>
  page.evaluate(hash => (location.hash = hash), `${supplyChain}/${address}`)

/** 保存 takes no taps for half a second after 编辑, and nothing on the page tells when that is over. */
async function saveEdit(page: Page, success: string): Promise<void> {
  await page.waitForTimeout(500)
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText(success)
}

test('a new brand adds a dealer, his store and its agreed address, each once', async ({
  page,
  signIn,
  server,
}) => {
  await registerCompany(server, '13900001233', 1)
  await signIn('13900001233')
  await button(page, '上下游').last().tap()
  await button(page, '我的经销商').tap()
  await expect(top(page)).toContainText('暂无经销商')

  await button(page, '新增').tap()
  await button(page, '保存').tap()
  // With an array, toHaveText demands exactly these messages in this order, so a missing or an
  // extra one fails.
  await expect(fieldErrors(page)).toHaveText([
    '请输入经销商名称',
    '请输入手机号码',
    '请选择所在区域',
    '请选择合同期限',
    '请选择销售员',
  ])
  await saveDealer(page, '北辰建材', '13900001234', '1233')
  // Disabled after the save, so that a further tap can't add the dealer again. The single card
  // found below confirms it.
  await expect(button(page, '保存')).toBeDisabled()

  await isAt(page, `${supplyChain}/my-distributor`)
  // The spaces before and inside the name must not keep the dealer from being found.
  await search(page, ' 北辰 建材')
  await expect(cards(page)).toHaveCount(1)
  await button(page, '门店管理').tap()
  await expect(top(page)).toContainText('暂无门店')
  await button(page, '新增').tap()
  await expect(row(page, '管理员账号')).toContainText('13900001234')
  await fillStore(page, '北辰商贸', '北辰一店')
  // Two clicks in quick succession must make one store: the array with a single pattern below
  // allows just one card.
  await button(page, '提交').dblclick()
  await isAt(page, `${supplyChain}/store-list`)
  await expect(cards(page)).toHaveText([/已启用.*北辰一店.*北京市/])

  await button(page, '收货地址').tap()
  await expect(top(page)).toContainText('新增收货地址')
  await saveAgreedAddress(page, '仓库2号门')
  await expect(button(page, '保存')).toBeDisabled()
  // Leaving and opening the page again makes the field show what was kept, not what was just
  // typed.
  await button(page, '返回').last().tap()
  await button(page, '收货地址').tap()
  await expect(field(page, '约定收货地址')).toHaveValue('仓库2号门')
  await expect(button(page, '修改')).toBeVisible()
})

test('an edited dealer is saved whole, over what a colleague has saved meanwhile', async ({
  page,
  signIn,
  server,
}) => {
  const saves = postsTo(page, '/dealer/addOrUpdate')
  await signIn(owner, `${supplyChain}/new-distributor?id=5`)
  await expect(row(page, '所在区域')).toContainText('浙江省，杭州市，西湖区')
  // The second click must not count as 保存: the list of posts is still empty once the field has
  // been filled.
  await button(page, '编辑').dblclick()
  await field(page, '第三方ID').fill('A&B 7')
  expect(saves).toEqual([])

  // The colleague's version differs from the one on the open page, for instance in its region:
  // 330200 here, 杭州市 there. The page's post must have these values plus the one field that was
  // changed on it.
  const dealer = {
    id: '5',
    name: '示范经销商',
    phone: storeOwner,
    region_ids: '330000,330200,0',
    address: '新仓库1号',
    contract_start_time: '2026-01-01',
    contract_end_time: '2027-12-31',
    sale_id: '16',
  }
  const { token } = await signedIn(server.url, owner)
  // Sent after the page has loaded the dealer and before it saves, so the page's copy is out of
  // date by then.
  await call(server.url, '/account/company/dealer/addOrUpdate', token, { ...dealer, third_id: '' })
  await saveEdit(page, '操作成功')
  expect(saves).toEqual([{ ...dealer, third_id: 'A&B 7' }])
})

test('the list of dealers grows at its end and finds a dealer by his store', async ({ page, signIn }) => {
  await signIn(owner, `${supplyChain}/my-distributor`)
  await expect(top(page)).toContainText('共15条数据')
  await scrollToEnd(page)
  // nth counts from 0, so this is the sixteenth card, one beyond the 15 that were there before
  // scrolling.
  await expect(cards(page).nth(15)).toBeVisible()
  // The words belong to a store, not to the dealer's name, and the dealer must be the sole result.
  await search(page, '番禺大石')
  await expect(cards(page)).toHaveText([/甲经销商/])
})

test('an industry is taken from the group whose industries are on the wheel', async ({ page, signIn }) => {
  // Installed before the page loads, so that its timers run on the test's clock and runFor below
  // can pass two seconds of them without a real wait.
  await page.clock.install()
  await signIn(owner, `${supplyChain}/add-store?distributorId=5`)
  await row(page, '所在行业').tap()
  await sheet(page).getByText('家居家具').click()
  await page.clock.runFor(2000)
  await expect(sheet(page)).toContainText('全屋定制')
  await confirmSheet(page)
  // Just the group was tapped, no industry, so the value has to come from the list that is on the
  // wheel when the sheet is confirmed.
  await expect(row(page, '所在行业')).toContainText('橱柜衣柜')
})

test('a store is put on the map, loses its facade and is disabled', async ({ page, signIn, context }) => {
  // Permission and position are set before the page opens, so the map has a place to start from
  // when it asks.
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 23.13, longitude: 113.36 })
  const saves = postsTo(page, '/addOrUpdateStore')
  await signIn(owner, `${supplyChain}/store-list?id=6`)
  await cards(page).filter({ hasText: '广州天河体验店' }).tap()
  await expect(row(page, '精准定位')).toContainText('未定位')
  await button(page, '编辑').tap()
  await row(page, '精准定位').tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(row(page, '精准定位')).toContainText('已定位')
  await button(page, '删除图片').tap()
  await tab(page, '合作情况').tap()
  await expect(row(page, '合作状态')).toBeInViewport()
  await top(page).getByRole('radio', { name: '禁用' }).tap()
  await saveEdit(page, '修改成功')
  // The whole store is posted, not just the changes. An empty text clears the facade, and the
  // patterns for the position accept '23.13' but neither '' nor '0'.
  expect(saves).toEqual([
    {
      id: expect.any(String),
      dealer_id: '6',
      name: '广州甲家建材有限公司',
      industry_id: '10',
      phone: expect.stringMatching(/^1370571/),
      contacts: expect.any(String),
      store_name: '广州天河体验店',
      region_ids: '[440000,440100,440106]',
      address: '黄埔大道中309号首层',
      latitude: expect.stringMatching(/^[1-9]/),
      longitude: expect.stringMatching(/^[1-9]/),
      service_phone: '',
      shop_facade_path: '',
      status: '2',
    },
  ])
  await expect(cards(page).filter({ hasText: '广州天河体验店' })).toContainText('已停用')
})

test('a store can be edited only once it has loaded, and keeps what was not changed', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await open(page, 'store-list?id=5')
  await expect(cards(page).first()).toBeVisible()
  // times: 1 stops just the first request for the details, so 重新加载 gets its answer without a route
  // to remove.
  await page.route(/storeDetail/, route => route.abort(), { times: 1 })
  await open(page, 'store-details?id=20')
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '编辑')).toHaveCount(0)
  await button(page, '重新加载').tap()
  await expect(button(page, '编辑')).toBeVisible()
  // No input fields before 编辑 is tapped: the loaded store is shown for reading first.
  await expect(top(page).locator('input')).toHaveCount(0)
  // Kept as innerText for the last check, which sets useInnerText so that both sides are read the
  // same way; textContent can differ in its line breaks.
  const company = await top(page).locator('.c-form-card').first().innerText()

  await button(page, '编辑').tap()
  await field(page, '门店名称').fill('改名门店')
  await saveEdit(page, '修改成功')
  await isAt(page, `${supplyChain}/store-list`)
  await open(page, 'store-details?id=20')
  await expect(row(page, '门店名称')).toContainText('改名门店')
  await expect(top(page).locator('.c-form-card').first()).toHaveText(company, { useInnerText: true })
})

test('provinces get the staff that was confirmed, and nothing from a picker that was left', async ({
  page,
  signIn,
}) => {
  const province = (name: string) => top(page).locator('.province', { hasText: name })
  const saves = postsTo(page, '/policies/addOrUpdate')
  await signIn(owner)
  await open(page, 'setting')
  await button(page, /内部策略分配/).tap()
  await button(page, '分配人员').first().tap()
  await expect(toast(page)).toHaveText('请选择省份区域')

  for (const name of ['广东省', '浙江省', '北京市']) await province(name).tap()
  await button(page, '移除北京市').tap()
  await expect(province('北京市').getByRole('checkbox')).not.toBeChecked()
  // Three provinces were ticked and one was taken off again: 3 - 1 = 2.
  await button(page, '添加人员 · 2').tap()
  await expect(button(page, '确定 · 2')).toBeVisible()
  // Left without confirming. The ticks must remain, since 分配人员 works next without a new choice,
  // and the single save counted further down shows that leaving posted nothing.
  await page.goBack()
  await isAt(page, `${supplyChain}/in-plan`)

  await button(page, '分配人员').first().tap()
  await pickColleagues(page, '王一')
  await expect(province('浙江省')).toContainText('李二,赵三,王一')
  // Saving clears the ticks, so the count is back at 0 and the next assignment starts afresh.
  await expect(button(page, '添加人员 · 0')).toBeVisible()
  expect(saves).toHaveLength(1)
  // A colleague's name finds the provinces assigned to him, so one that was ticked but taken off
  // before the save must not appear.
  await search(page, '赵三')
  await expect(province('北京市')).toHaveCount(0)
  await expect(province('广东省')).toBeVisible()
})

test('a salesman without the right sees no entry and no dealers', async ({ page, signIn }) => {
  await signIn(salesman)
  // Both pages are opened by address, so it is tested what they show him themselves, not just
  // whether a way there is missing.
  await open(page, 'index')
  await expect(top(page)).toContainText('暂无可用的功能')
  await open(page, 'my-distributor')
  await expect(top(page)).toContainText('没有取到经销商')
})
