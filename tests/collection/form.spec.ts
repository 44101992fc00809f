/*
 * Checks how a collection is booked against a contract: the contract is chosen in a picker, the
 * form fills in the amount, and a save leads on to approval or, where none is needed, back to the
 * list. The tests reach the form through the list, by an address carrying the contract, or by the
 * id of an existing collection. `postsTo` gathers the saves sent by the page, and most tests
 * compare that list at the end to prove what was sent and how often.
 */
import type { Page } from '@playwright/test'
import type { Named } from '../../src/store/records/common'
import type { CollectionList } from '../../src/store/records/contracts'
import {
  button,
  call,
  chooseInSheet,
  choosePicture,
  chosenChips,
  expect,
  holdBack,
  isAt,
  owner,
  postsTo,
  queriesTo,
  registerCompany,
  row,
  search,
  signedIn,
  test,
  toast,
  top,
} from '../app'

const pages = '/sub-packages/collection/pages/collection'
const list = `${pages}/collection-list`
const form = `${pages}/collection-update`
const picker = `${pages}/collection-related-contract`
const submission = '/sub-packages/contract/pages/contract/submit-audit'
/**
 * Used as plain text for `postsTo` and turned into a pattern where a save is held back or awaited.
 */
const SAVE = 'receivables/mall/addOrUpdate'
const decoratorOwner = '13800000051'

/**
 * Puts the contract into the address, so the form opens with it already chosen. `rest` is what is
 * still owed and can differ from the fixed total of 52000; '0.00' gives a contract with nothing
 * left.
 */
const formFor = (id: number, rest: string) =>
  `${form}?contract_id=${id}&contract_number=HT${id}&contract_money=52000&contract_unreceivables=${rest}`
const amount = (page: Page) => row(page, '收款金额').locator('input')
const cards = (page: Page) => top(page).locator('.c-list-card')

/**
 * Returns right after the tap without waiting for an outcome, because callers expect different
 * ones: approval, a refusal or a failed upload.
 */
async function pay(page: Page, yuan: string): Promise<void> {
  await amount(page).fill(yuan)
  await chooseInSheet(page, '客户付款方式', '现金')
  await button(page, '确定').tap()
}

test('a contract stays chosen over a later search; its collection is saved once and found under 审批中', async ({
  page,
  signIn,
}) => {
  // Both recorders start before the sign-in, so they see the page's requests from the beginning
  // and keep filling while the test runs.
  const saves = postsTo(page, SAVE)
  const searches = queriesTo(page, 'contract/mall/getList')
  await signIn(owner)
  await button(page, '回款').tap()
  await button(page, '新增').tap()
  await isAt(page, picker)
  await search(page, '办公区 强化')
  await expect(cards(page)).toHaveCount(1)
  // Leaving the field with the same text must not take the row away from under the finger.
  await top(page).getByRole('searchbox').focus()
  await cards(page).tap()
  await search(page, '周甲')
  await expect(cards(page)).toHaveCount(2)
  // Three searches in all: the first load without a title, then the two typed ones. The space in
  // '办公区 强化' is dropped, and focusing the unchanged field added no request.
  expect(searches.map(({ title }) => title)).toEqual([undefined, '办公区强化', '周甲'])
  await expect(chosenChips(page)).toHaveText('R&D #1 部')
  await button(page, '确定 · 1').tap()

  await isAt(page, form)
  await expect(amount(page)).toHaveValue('52000.00')
  await amount(page).fill('1234.5')
  await chooseInSheet(page, '客户付款方式', '微信')
  await top(page).getByPlaceholder('客户相关备注').fill('首期款')
  // Three clicks in one go inside the page leave no time for the button to be redrawn as disabled
  // between them. The list of saves below must still hold one entry.
  await button(page, '确定').evaluate((save: HTMLElement) => [1, 2, 3].forEach(() => save.click()))
  await isAt(page, submission)
  expect(saves).toEqual([
    {
      id: '',
      contract_id: 209,
      money: '1234.50',
      type: 5,
      return_time: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d$/),
      file_path: [],
      remark: '首期款',
    },
  ])
  await button(page, '提交').tap()
  await isAt(page, list)
  await expect(button(page, /^审批中/)).toHaveAttribute('aria-pressed', 'true')
  await expect(cards(page).first()).toContainText('￥1,234.50')

  // Two filters are tapped while the answers are held. The list must end up with the one tapped
  // last, whatever arrives afterwards.
  const release = await holdBack(page, /receivables\/mall\/getList/)
  await button(page, /^审批通过/).tap()
  await button(page, /^已撤销/).tap()
  release()
  await expect(cards(page)).toHaveText([/已撤销/])
})

test('a saved form that was left for the picker goes on to its approval, saved once', async ({
  page,
  signIn,
}) => {
  const saves = postsTo(page, SAVE)
  await signIn(owner, formFor(209, '52000.00'))
  const release = await holdBack(page, new RegExp(SAVE))
  await pay(page, '3')
  await page.waitForRequest(new RegExp(SAVE))
  // Leaves the form while its save is still under way, so the answer arrives with the picker on
  // top.
  await button(page, '重新选择').tap()
  await isAt(page, picker)
  release()
  await expect(toast(page)).toHaveText('提交成功')
  await expect(toast(page)).toBeHidden()

  // Going back from the picker must lead to the approval page, not to the form, where the same
  // collection could be saved a second time.
  await page.goBack()
  await isAt(page, submission)
  expect(saves).toMatchObject([{ id: '' }])
})

test('a form that is wrong, or asks for more than is owed, stays and can be saved again', async ({
  page,
  signIn,
}) => {
  const saves = postsTo(page, SAVE)
  await signIn(owner, formFor(209, '0.00'))
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('校验失败')
  await expect(top(page).getByRole('alert')).toHaveText(['请填写回款金额', '请选择付款方式'])

  // One cent above 52000.00. The attempt appears in `saves`, so the form did send it and the
  // refusal came with the answer.
  await pay(page, '52000.01')
  await expect(toast(page)).toContainText('收款金额不能超过应收款')
  await amount(page).fill('1')
  await row(page, '客户付款时间').tap()
  await top(page).locator('.van-picker__confirm').tap()
  await top(page).locator('.page-foot').getByRole('button').tap()
  await isAt(page, submission)
  // Confirming the date picker leaves a plain date of ten characters, while an untouched time is
  // sent with hours and minutes.
  expect(saves).toMatchObject([{ money: '52000.01' }, { return_time: expect.stringMatching(/^[\d-]{10}$/) }])
})

test('nothing is saved while the approval setting is unknown or a picture is not stored', async ({
  page,
  signIn,
}) => {
  const saves = postsTo(page, SAVE)
  await page.route(/config\/detail/, route => route.abort())
  await page.route(/index\/upload/, route => route.abort())
  await signIn(owner, formFor(209, '52000.00'))
  await choosePicture(page)
  await pay(page, '2')
  await expect(button(page, '上传失败，重试')).toBeVisible()

  await page.unroute(/index\/upload/)
  // Listening starts before the tap, so the request for the setting cannot slip by. The button
  // being enabled again then marks the end of the failed attempt, and only after that does an
  // empty list of saves mean something.
  const asked = page.waitForRequest(/config\/detail/)
  await button(page, '确定').tap()
  await asked
  await expect(button(page, '确定')).toBeEnabled()
  expect(saves).toEqual([])

  await page.unroute(/config\/detail/)
  await button(page, '确定').tap()
  await isAt(page, submission)
  // The saved path must be the one the upload returned, not the local preview or a full address.
  expect(saves).toMatchObject([{ money: '2.00', file_path: [expect.not.stringMatching(/^(blob|http)/)] }])
})

test('a refused collection is corrected only once it has loaded, and keeps its picture', async ({
  page,
  signIn,
}) => {
  const saves = postsTo(page, SAVE)
  await page.route(/receivables\/mall\/detail/, route => route.abort())
  await signIn(owner, `${form}?id=302`)
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '确定')).toHaveCount(0)
  await page.unroute(/receivables\/mall\/detail/)
  await button(page, '重新加载').tap()
  await expect(amount(page)).toHaveValue('12000.00')

  await pay(page, '1200')
  await isAt(page, submission)
  // The id makes this a correction of collection 302. No picture was chosen in this test, so the
  // one in `file_path` comes from the loaded record.
  expect(saves).toMatchObject([
    { id: 302, contract_id: 206, money: '1200.00', file_path: [expect.any(String)] },
  ])
})

test('only a confirmed choice changes the contract, and the amount with it', async ({ page, signIn }) => {
  await signIn(owner, `${form}?id=303`)
  await button(page, '重新选择').tap()
  await search(page, '周甲')
  await expect(chosenChips(page)).toHaveText('周甲')
  await button(page, '移除周甲').tap()
  await button(page, '确定 · 0').tap()
  await expect(toast(page)).toHaveText('请选择合同')
  await cards(page).first().tap()
  // A contract was tapped but not confirmed, so going back must leave the old amount of 5000.00.
  await page.goBack()
  await expect(amount(page)).toHaveValue('5000.00')

  await button(page, '重新选择').tap()
  await search(page, '复式楼')
  await expect(cards(page)).toHaveCount(1)
  await cards(page).tap()
  await button(page, '确定 · 1').tap()
  await expect(row(page, '合同金额')).toContainText('128,000.00')
  // The amount follows what is still owed, not the total: of 128,000.00, 38,400.00 is already
  // accounted for and 89,600.00 remains.
  await expect(amount(page)).toHaveValue('89600.00')
})

test('a decorator knows the contract by its customer', async ({ page, signIn }) => {
  await signIn(decoratorOwner, form)
  await row(page, '请选择合同').tap()
  await cards(page).first().tap()
  await expect(chosenChips(page)).toHaveText(/.+的合同$/)
  await button(page, '确定 · 1').tap()
  await expect(row(page, '应收款')).toBeVisible()
  await expect(row(page, '关联合同')).toHaveCount(0)
})

test('a store that has just registered books its first collection, once and without approval', async ({
  page,
  server,
  signIn,
}) => {
  const mobile = '13700009021'
  await registerCompany(server, mobile)
  await signIn(mobile, list)
  await expect(top(page).getByText('暂无审批通过的收款')).toBeVisible()
  await button(page, '新增').tap()
  await expect(top(page).getByText('没有可以收款的合同')).toBeVisible()
  await page.goBack()

  const { token, user } = await signedIn(server.url, mobile)
  const send = <T>(path: string, body?: object) => call<T>(server.url, `/manage/${path}`, token, body)
  // A customer needs a source and a contract needs a customer, so the three are created in this
  // order, each using an id from the step before.
  const [source] = await send<Named[]>('clue/systemTag/getList?type=1')
  await send('customer/mall/addOrUpdate', { name: '首位客户', mobile, type: 1, source_type_id: source!.id })
  const [customer] = (await send<{ list: Named[] }>('customer/mall/getList')).list
  const terms = { type: 4, money: '900', sign_id: user.id, sign_at: '2020-01-01', is_first: 1, no_approve: 1 }
  await send('contract/mall/addOrUpdate', { ...terms, customer_id: customer!.id })

  await button(page, '新增').tap()
  await cards(page).tap()
  await button(page, '确定 · 1').tap()
  const release = await holdBack(page, new RegExp(SAVE))
  await pay(page, '300')
  await page.waitForRequest(new RegExp(SAVE))
  await expect(button(page, '确定')).toBeDisabled()
  release()
  await expect(page.getByText('正在提交回款')).toBeVisible()
  // What was answered before the save must not take it away.
  await page.waitForTimeout(1500)
  await expect(page.getByText('正在提交回款')).toBeVisible()
  await expect(button(page, '确定')).toBeDisabled()
  await isAt(page, list)

  const booked = (await send<CollectionList>('receivables/mall/getList')).list
  // The collection already has its final entry in the list, though the test never passed through
  // the approval page.
  expect(booked).toMatchObject([{ money: '300.00', status: 4 }])
  await signIn(mobile, `${pages}/collection-detail?id=${booked[0]!.id}`)
  await expect(top(page).getByText('该收款没有审批记录')).toBeVisible()
  await expect(top(page).locator('.page-foot').getByRole('button')).toHaveCount(0)
})
