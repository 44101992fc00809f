/*
 * Fills in the customer form in the browser, for new and for stored customers, and compares what
 * it posts with what is expected. Recording of the posts starts before the form is used, so a
 * refused submit that posted after all would show up in the final comparison. Data that a test
 * needs beforehand, or wants to check afterwards, goes straight through the server's API or model.
 * Much turns on the source, which has two levels: the second depends on the first and must not
 * outlive it.
 */
import type { Page } from '@playwright/test'
import type { Server } from '../../server/app'
import { customers } from '../../server/model/customers'
import type { CustomerDetail } from '../../src/store/records/customers'
import {
  button,
  call,
  chooseInSheet,
  expect,
  field,
  fieldErrors,
  holdBack,
  isAt,
  owner,
  postsTo,
  queriesTo,
  registerCompany,
  row,
  sheet,
  signedIn,
  test,
  toast,
  top,
} from '../app'

const pages = '/sub-packages/client/pages/client'
const newForm = `${pages}/new-client`
const editForm = (id: number) => `${pages}/client-message?editShow=true&customer_id=${id}`
const savePath = '/customer/mall/addOrUpdate'

/**
 * The pattern finds the first level only. The row of the second level is labelled with the source
 * chosen, so the tests look for it as /^线上推广/ and the like.
 */
const chooseSource = (page: Page, name: string) => chooseInSheet(page, /^来源/, name)

/**
 * Calls the API directly with the owner's token, so customers can be prepared and read back
 * without touching the form under test.
 */
async function asOwner<T>({ url }: Server, path: string, body?: object): Promise<T> {
  return call<T>(url, `/manage/customer/mall/${path}`, (await signedIn(url, owner)).token, body)
}

/**
 * The given fields come last and replace the defaults: `source_type_id: 33` takes the place of 31.
 * An empty object leaves a customer with a WeChat name but no phone.
 */
async function addCustomer(server: Server, fields: object): Promise<number> {
  const customer = { name: '何九', wechat: 'hejiu', source_type_id: 31, ...fields }
  return (await asOwner<{ id: number }>(server, 'addOrUpdate', customer)).id
}

async function fillContact(page: Page, name: string): Promise<void> {
  await field(page, '姓名').fill(name)
  await field(page, '微信').fill('wx_demo')
}

test('a new customer is checked step by step, saved once, and stands in the list', async ({
  page,
  signIn,
}) => {
  const saves = postsTo(page, savePath)
  await signIn(owner, `${pages}/client-list`)
  await button(page, '新增').tap()
  await isAt(page, newForm)
  const submit = button(page, '提交')

  // The checks come in steps. An empty form complains of the name alone, then a toast asks for a
  // way of contact, then the short number 13612 is reported together with the missing source. The
  // second level is asked for once there is a first.
  await submit.tap()
  await expect(fieldErrors(page)).toHaveText(['请输入名字!'])
  await field(page, '姓名').fill('林先生')
  await submit.tap()
  await expect(toast(page)).toHaveText('请输入微信或者手机号码')
  await field(page, '电话').fill('13612')
  await submit.tap()
  await expect(fieldErrors(page)).toHaveText(['手机号格式不正确!', '请选择来源!'])
  await field(page, '电话').fill('13612340000')
  await chooseSource(page, '线上推广')
  await submit.tap()
  await expect(fieldErrors(page)).toHaveText(['请选择二级来源!'])
  await chooseInSheet(page, /^线上推广/, '短视频')
  await top(page).getByPlaceholder('客户相关备注').fill('周末来看样')

  await row(page, '客户标签').tap()
  await button(page, '两居').tap()
  // Going back closes the sheet without confirming, so 两居 must not be among the tags saved below.
  await page.goBack()
  await expect(sheet(page)).toHaveCount(0)
  await row(page, '客户标签').tap()
  // 三居 is tapped before 高意向. The row shows them the other way round, while the post keeps the
  // order of the taps: [21, 11].
  for (const name of ['三居', '高意向', '确定']) await button(page, name).tap()
  await expect(row(page, '客户标签')).toHaveText('客户标签高意向,三居')

  // Two quick taps must lead to a single post, which the comparison with a list of one confirms.
  await submit.dblclick()
  await isAt(page, `${pages}/client-list`)
  await expect(top(page).locator('.c-page-list', { hasText: '林先生' })).toContainText('高意向')
  expect(saves).toEqual([
    {
      name: '林先生',
      mobile: '13612340000',
      wechat: '',
      remark: '周末来看样',
      type: 1,
      tag: [21, 11],
      source_type_id: 32,
      source_type_name: '线上推广',
      source_id: 321,
      source_name: '短视频',
    },
  ])
})

test('a customer is the source of a firm whose name has punctuation', async ({ page, signIn }) => {
  const saves = postsTo(page, savePath)
  await signIn(owner, newForm)
  await fillContact(page, '木石（上海）')
  await expect(fieldErrors(page)).toHaveText(['请输入名字!'])
  await chooseSource(page, '老客户介绍')
  await row(page, /^老客户介绍/).tap()
  // The old customer is chosen on a page of its own. Name and WeChat are not typed again after the
  // return, so the form has to have kept them.
  await isAt(page, '/sub-packages/contract/pages/contract/contract-related')
  await top(page).getByText('更新于').first().tap()
  await button(page, /^确定/).tap()
  await isAt(page, newForm)
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('添加成功！')
  expect(saves).toMatchObject([{ source_type_id: 33, source_id: expect.any(Number) }])
})

test('partners who come late are not offered under the source chosen since', async ({ page, signIn }) => {
  await signIn(owner, newForm)
  const release = await holdBack(page, /partner\/getList/)
  await chooseSource(page, '合作伙伴')
  await chooseSource(page, '线上推广')
  // The wait is set up before the release, or the reply could pass unnoticed. Only after it has
  // come does the sheet show whether late partners have slipped in among the entries of 线上推广.
  const partners = page.waitForResponse(/partner\/getList/)
  release()
  await partners
  await row(page, /^线上推广/).tap()
  await expect(sheet(page).getByRole('button')).toHaveText([
    '短视频',
    '公众号',
    '本地生活平台',
    '业主群团购',
    '关闭',
  ])
})

test('opening the sources asks for the second level anew', async ({ page, signIn }) => {
  await signIn(owner, newForm)
  await chooseSource(page, '线上推广')
  await chooseInSheet(page, /^线上推广/, '短视频')
  // Closing the sheet keeps the source 线上推广, but the second level chosen before, 短视频, is already
  // gone.
  await chooseSource(page, '关闭')
  await expect(row(page, /^线上推广/)).toContainText('请选择')
})

test('a namesake gives his name, and typing closes the panel', async ({ page, signIn }) => {
  await signIn(owner, newForm)
  const panel = top(page).locator('.c-namesakes')
  // In a query string a bare & would end the value, leaving a search for R; the # in the
  // namesake's name is as delicate.
  await field(page, '姓名').fill('R&D')
  await button(page, '查重').tap()
  await expect(panel).toContainText('搜索“R&D”相关客户1条')
  await button(page, 'R&D #1 部').tap()
  await expect(field(page, '姓名')).toHaveValue('R&D #1 部')

  await button(page, '查重').tap()
  await expect(panel).toBeVisible()
  await field(page, '电话').fill('1')
  await expect(panel).toHaveCount(0)
})

test('a store that has just registered enters its first customer', async ({ page, server, signIn }) => {
  await registerCompany(server, '13900009110')
  await signIn('13900009110', `${pages}/client-list`)
  await button(page, '新增').tap()
  await fillContact(page, '第一位')
  // It has no referrers yet, so none is asked for.
  await chooseSource(page, '推荐官')
  await expect(row(page, /^推荐官/)).toHaveCount(0)
  await button(page, '提交').tap()
  await expect(top(page).locator('.c-page-list')).toContainText('第一位')
})

test("a customer's information is only shown when it is opened from his menu", async ({ page, signIn }) => {
  await signIn(owner, `${pages}/client-detail?id=101`)
  await button(page, '客户信息').tap()
  await expect(row(page, '来源')).toHaveText('来源短视频')
  await expect(row(page, '协作人')).toHaveText('协作人李二/赵三')
  // A disabled text area is allowed, so a remark can still be displayed. Inputs, text areas open
  // to typing and buttons at the foot are not.
  await expect(top(page).locator('input, textarea:enabled, .page-foot button')).toHaveCount(0)
  await button(page, '查重').tap()
  await expect(top(page).locator('.c-namesakes')).toContainText('搜索“周甲”相关客户')
})

test('an emptied phone is cleared, but one way of contact remains', async ({ page, server, signIn }) => {
  const id = await addCustomer(server, {
    mobile: '13612340001',
    tag: [11],
    source_type_id: 32,
    source_id: 322,
  })
  await signIn(owner, editForm(id))
  await expect(row(page, /^线上推广/)).toContainText('公众号')
  await field(page, '电话').clear()
  // Blanks do not count as a WeChat name, so with the phone emptied no way of contact is left and
  // the save is refused.
  await field(page, '微信').fill('  ')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('请输入微信或者手机号码')

  await field(page, '微信').fill('he_new')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('保存成功！')
  await expect(button(page, '保存')).toBeDisabled()
  // The customer is read back from the server: the phone must be stored as empty rather than keep
  // its old value, and the source and tag that were not touched must survive.
  expect(await asOwner<CustomerDetail>(server, `detail?id=${id}`)).toMatchObject({
    mobile: '',
    wechat: 'he_new',
    source_id: 322,
    tag_list: [{ id: 11 }],
  })
})

test('who came from a lead without a number, WeChat or source can be edited', async ({
  page,
  server,
  signIn,
}) => {
  const saves = postsTo(page, savePath)
  const id = await addCustomer(server, {})
  // `addCustomer` sends a WeChat name and a source by default, so the bare state is written into
  // the model directly. A source of 0 is then saved as it is, without the demand for one that a
  // new customer meets.
  customers(server.db).update(id, { mobile: '', wechat: '', source_type_id: 0, source_id: 0 })
  await signIn(owner, editForm(id))
  await top(page).getByPlaceholder('客户相关备注').fill('周六来看样')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('保存成功！')
  expect(saves).toMatchObject([{ source_type_id: 0, source_type_name: '', remark: '周六来看样' }])
})

test('another source needs its second level, unless it has none', async ({ page, server, signIn }) => {
  const saves = postsTo(page, savePath)
  await signIn(owner, editForm(await addCustomer(server, { source_type_id: 33, source_id: 101 })))
  await expect(row(page, /^老客户介绍/)).toContainText('周甲')
  // Picking the placeholder changes nothing: the source and its second level stay.
  await chooseSource(page, '请选择')
  await expect(row(page, /^老客户介绍/)).toContainText('周甲')

  await chooseSource(page, '线上推广')
  await expect(fieldErrors(page)).toHaveText(['请选择二级来源!'])
  // This tap must post nothing, as the second level is missing; `saves` holds one entry in the
  // end. 家博会 has no second level and goes out with `source_id: 0`.
  await button(page, '保存').tap()
  await chooseSource(page, '家博会')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('保存成功！')
  expect(saves).toMatchObject([{ source_type_id: 37, source_id: 0, source_name: '' }])
})

test('a customer is saved whole once he is there, over what others have saved meanwhile', async ({
  page,
  server,
  signIn,
}) => {
  const saves = postsTo(page, savePath)
  await page.route(/customer\/mall\/detail|systemTag\/getList/, route => route.abort())
  await signIn(owner, editForm(102))
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '保存')).toHaveCount(0)

  // The route added last is asked first, so the customer now loads while the tags still fail. The
  // form has to open without them.
  await page.route(/customer\/mall\/detail/, route => route.continue())
  await button(page, '重新加载').tap()
  await expect(row(page, '来源')).toContainText('周甲')
  const { name, wechat, source_type_id, source_id } = await asOwner<CustomerDetail>(server, 'detail?id=102')
  const stored = { id: 102, name, wechat, source_type_id, source_id }
  // Someone else stores a phone number while the form is open. It was neither loaded nor typed
  // here, yet the post must contain it, so the form has to read the customer again before it
  // saves.
  await asOwner(server, 'addOrUpdate', { ...stored, mobile: '13612340002' })
  await top(page).getByPlaceholder('客户相关备注').fill('周六来看样')
  await page.unrouteAll()
  await button(page, '保存').tap()
  const source = { source_type_name: '老客户介绍', source_name: '周甲' }
  // No toast is awaited after the tap, so the comparison is repeated until the post has gone out.
  await expect
    .poll(() => saves)
    .toEqual([{ ...stored, ...source, type: 1, tag: [], mobile: '13612340002', remark: '周六来看样' }])
})

test("a customer's referrals list his leads and the customers he has brought", async ({
  page,
  server,
  signIn,
}) => {
  // Source type 33 with source 101 makes the new customer one whom customer 101 has brought.
  await addCustomer(server, { name: '邻居老马', source_type_id: 33, source_id: 101 })
  const leadQueries = queriesTo(page, '/clue/index/getPageList')
  const cards = top(page).locator('.c-page-list')
  const tab = (name: RegExp) => top(page).getByRole('tab', { name })
  await signIn(owner, `${pages}/client-detail?id=101`)
  await button(page, '转介绍').tap()
  await expect(top(page)).toContainText('周甲的转介绍')
  await button(page, '抢单').first().tap()
  await expect(toast(page)).toHaveText('抢单成功')
  expect(leadQueries[0]).toMatchObject({
    list_type: '8',
    sub_type: '2',
    source_type: '2',
    source_rel_id: '101',
  })

  await tab(/关联客户/).tap()
  await expect(cards.filter({ hasText: '邻居老马' })).toBeVisible()
  await expect(tab(/关联客户/)).toHaveText(`关联客户(${await cards.count()})`)
  await tab(/成交客户/).tap()
  // The total only appears with the loaded list. Without waiting for it, the check below could
  // pass on a list that is still empty.
  await expect(top(page).getByText(/^共\d+条数据$/)).toBeVisible()
  await expect(cards.filter({ hasText: '邻居老马' })).toHaveCount(0)
})
