/*
 * Drives the app's pages while replies are lost, held back or aborted, and checks that what the
 * user entered is kept, is stored once and shows correctly afterwards. A test puts its
 * interception in place before the tap or page load that it is meant to hit, then repeats the tap
 * or lets the reply through. Where double booking matters, the number of records is read directly
 * from the server, outside the page, so the interceptions don't touch it. Such a test compares
 * with a count taken beforehand, which makes it independent of the rows already there.
 */
import type { Page } from '@playwright/test'
import type { PageData } from '../src/store/records/common'
import {
  button,
  call,
  chooseInSheet,
  detailHead,
  expect,
  field,
  holdBack,
  inDialog,
  isAt,
  loseReply,
  owner,
  queriesTo,
  row,
  salesman,
  sheet,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from './app'
import { api } from './calls'
import { chooseInMenu } from './products'

const leads = '/sub-packages/clues/pages/clues'
const sweepForm = '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-new'
/**
 * One row per page is enough, since only the total of the answer is read.
 */
const collections = '/manage/receivables/mall/getList?status=0&page=1&size=1'
const collectionForm =
  '/sub-packages/collection/pages/collection/collection-update' +
  '?contract_id=209&contract_number=HT209&contract_money=52000&contract_unreceivables=52000'

/**
 * Signs in on its own for a token at each call, so it needs no page and leaves the browser's
 * session alone.
 */
async function countOf(url: string, list: string): Promise<number> {
  const { token } = await signedIn(url, owner)
  return (await call<PageData<unknown>>(url, list, token)).total
}

// Three taps must give one record. The first books 5000 without the page learning of it, the
// second sends 6000 and is told that the earlier content stands, and the third sends 5000 again,
// which agrees with what is stored and leads on to the audit page.
test('a collection whose reply was lost is booked once, and tells when it was changed since', async ({
  page,
  signIn,
  server,
}) => {
  const count = () => countOf(server.url, collections)
  const before = await count()
  await loseReply(page, /receivables\/mall\/addOrUpdate/)
  await signIn(owner, collectionForm)
  await row(page, '收款金额').locator('input').fill('5000')
  await chooseInSheet(page, '客户付款方式', '现金')
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  await row(page, '收款金额').locator('input').fill('6000')
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('上次提交的内容已保存，这次的修改没有保存，请返回查看')
  await row(page, '收款金额').locator('input').fill('5000')
  await button(page, '确定').tap()
  await isAt(page, '/sub-packages/contract/pages/contract/submit-audit')
  expect(await count()).toBe(before + 1)
})

test('a contract does not go on showing no collection when the reload after one is lost', async ({
  page,
  signIn,
}) => {
  await signIn(owner, '/sub-packages/contract/pages/contract/contract-detail?id=209')
  await button(page, '添加收款').tap()
  await row(page, '收款金额').locator('input').fill('100')
  await chooseInSheet(page, '客户付款方式', '现金')
  await button(page, '确定').tap()
  await isAt(page, '/sub-packages/contract/pages/contract/submit-audit')
  // Set only now, because the contract had to load normally at first; what fails is the reload on
  // coming back.
  await page.route(/contract\/mall\/detail/, route => route.abort())
  await page.goBack()
  await expect(top(page)).toContainText('网络连接不上')
  await page.unroute(/contract\/mall\/detail/)
  await button(page, '重新加载').tap()
  await expect(top(page)).toContainText(/收款信息\(\d\)/)
})

/**
 * Returns a function that waits for its page, so the table below can hold these steps before any
 * test has a page.
 */
const tapping =
  (...names: string[]) =>
  async (page: Page) => {
    for (const name of names) await button(page, name).tap()
  }
// Each entry gives the title, the address, the steps that fill something in, the button that
// saves, and the text that proves the save. For the lead, 地暖 must stand directly before the +修改标签
// button.
for (const [what, address, open, confirm, shown] of [
  [
    'the ticked tags of a lead',
    `${leads}/clues-detail?id=101&listType=1`,
    tapping('+修改标签', '地暖'),
    '确定',
    '地暖+修改标签',
  ],
  [
    'the ticked tags of a customer',
    '/sub-packages/client/pages/client/client-detail?id=301',
    tapping('+添加标签', '三居'),
    '确定',
    '三居+修改标签',
  ],
  [
    'the typed prices of a product that was searched for',
    '/sub-packages/product/pages/product/product-search',
    async (page: Page) => {
      await top(page).getByPlaceholder('产品名称/产品型号').fill('桦木浅灰多层地板')
      await chooseInMenu(page, '桦木浅灰多层地板', '上架-销售状态')
      await row(page, '专享价').locator('input').fill('199')
    },
    '确认上架',
    '上架中',
  ],
] as const)
  test(`${what} outlast a save and a reload that are lost`, async ({ page, signIn }) => {
    await signIn(owner, address)
    await open(page)
    let isLost = false
    // The flag turns true at the first POST and stays so. A GET before it goes through, the POST
    // is aborted, and a GET after it is aborted too. The save therefore never reaches the server
    // here, unlike a lost reply.
    await page.route(api, route =>
      (isLost ||= route.request().method() === 'POST') ? route.abort() : route.continue(),
    )
    await button(page, confirm).tap()
    await expect(top(page)).toContainText('网络连接不上')
    await page.unrouteAll()
    // Nothing is ticked or typed again, so this succeeds only if the page kept the user's input
    // through both failures.
    await button(page, confirm).tap()
    await expect(top(page)).toContainText(shown)
  })

for (const [whose, address, names, path] of [
  ['lead', `${leads}/clues-detail?id=101&listType=1`, ['全屋翻新', '精装改造'], /clueRelMultiTag/],
  ['customer', '/sub-packages/client/pages/client/client-detail?id=301', ['两居', '复式或别墅'], /addTag/],
] as const)
  test(`tags of a ${whose} that are confirmed one after the other are all saved`, async ({
    page,
    signIn,
  }) => {
    await signIn(owner, address)
    // The pattern fits both +修改标签 and +添加标签, so it works whether or not tags are set already.
    await button(page, /^\+.*标签$/).tap()
    const release = await holdBack(page, path)
    // The second tag is ticked and confirmed while the first save is still held.
    for (const name of names) await tapping(name, '确定')(page)
    release()
    for (const name of names) await expect(detailHead(page)).toContainText(name)
  })

test('the sources of a lead open when they are asked for while the form still reads other choices', async ({
  page,
  signIn,
}) => {
  const styles = /systemTag\/getList\?type=5/
  const release = await holdBack(page, styles)
  // The wait starts before the page is opened, as the request could otherwise go out unnoticed.
  // Awaiting it later proves that the form is still reading when the row is tapped.
  const asked = page.waitForRequest(styles)
  await signIn(owner, `${leads}/clues-new`)
  await asked
  await row(page, '线索来源').tap()
  release()
  await expect(sheet(page)).toBeVisible()
})

for (const [label, address, list] of [
  ['线索类型', `${leads}-rule/cooperation-edit`, /clue\/type\/getList/],
  ['合作类型', '/sub-packages/partner/pages/partner/partner-update', /partner\/getTagList/],
] as const)
  test(`${label} also opens when it was tapped twice before its list came`, async ({ page, signIn }) => {
    const release = await holdBack(page, list)
    await signIn(owner, address)
    await row(page, label).tap()
    // If the second tap undid the first, the sheet would stay shut once the list arrives.
    await row(page, label).tap()
    release()
    await expect(sheet(page)).toBeVisible()
  })

test('a dealer whose recharge got no reply shows what he has now, not what he had', async ({
  page,
  signIn,
}) => {
  await loseReply(page, /deposit\/preDepositRecharge/)
  await signIn(owner, '/sub-packages/supply-chain/pages/fund-management?id=5')
  await button(page, '充值/扣减').tap()
  await expect(row(page, '调整前预存款')).toContainText('5,000.00')
  await field(page, '数值').fill('1000')
  await button(page, '保存').tap()
  // The first save was booked although its reply was lost: 5,000 + 1,000 = 6,000 is now the
  // balance before the change.
  await expect(row(page, '调整前预存款')).toContainText('6,000.00')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('充值成功')
  // Still 6,000 and not 7,000, so the second save did not add the amount again.
  await expect(top(page).locator('.total')).toContainText('6,000.00')
})

test('a sweep record is not taken for a double of its own first try', async ({ page, signIn, server }) => {
  const count = () => countOf(server.url, '/manage/clue/visit/getPageList?list_type=2&page=1&size=1')
  const before = await count()
  await loseReply(page, /visit\/addOrUpdate/)
  await signIn(owner, sweepForm)
  await field(page, '电话').fill('13912340077')
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  // Listening starts before the tap, so that a quick answer is not missed.
  const answered = page.waitForResponse(/visit\/addOrUpdate/)
  await button(page, '提交').tap()
  expect(await (await answered).json()).toMatchObject({ code: 0 })
  expect(await count()).toBe(before + 1)
})

test('a sweep record that has become a lead is not taken for a double of it', async ({ page, signIn }) => {
  await signIn(owner, `${sweepForm}?id=1&actionType=edit`)
  await field(page, '电话').fill('13912340078')
  await loseReply(page, /visit\/addOrUpdate/)
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  const answered = page.waitForResponse(/visit\/addOrUpdate/)
  // Sends the same number for the same record once more; code 0 shows that the first try's result
  // is no obstacle.
  await button(page, '提交').tap()
  expect(await (await answered).json()).toMatchObject({ code: 0 })
})

test('a cart whose reply was lost is ordered once, and the next try leads to the orders', async ({
  page,
  signIn,
  server,
}) => {
  // Counts with the store owner's token, the same user who places the order, so countOf with its
  // own sign-in does not serve here.
  const { token } = await signedIn(server.url, storeOwner)
  const count = async () =>
    (await call<PageData<unknown>>(server.url, '/manage/purchase/index/getList?size=1', token)).total
  const before = await count()
  await loseReply(page, /purchase\/index\/addCart/)
  await signIn(storeOwner, '/sub-packages/purchase/pages/my-purchase/car-place-order?cartIds=[203]')
  const submit = async () => {
    await button(page, '提交订单').tap()
    await inDialog(page, '确定').tap()
  }
  await submit()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  // What is ordered already has no prices to compare: asking for them would only bring a refusal.
  const priceChecks = queriesTo(page, '/purchase/cart/getOrderDetail')
  await submit()
  await isAt(page, '/sub-packages/purchase/pages/purchase-order-center/store-all-order')
  // Recording began after the first try, so the list holds only what the second one asked for.
  expect(priceChecks).toEqual([])
  expect(await count()).toBe(before + 1)
})

test('a collection is booked when the user goes back within the wait after his tap', async ({
  page,
  signIn,
  server,
}) => {
  const before = await countOf(server.url, collections)
  await signIn(owner)
  // Opened as a second step after signing in, which gives the later step back a page to return to.
  await page.goto(`/#${collectionForm}`)
  await row(page, '收款金额').locator('input').fill('5000')
  await chooseInSheet(page, '客户付款方式', '现金')
  await button(page, '确定').tap()
  await page.goBack()
  // Polls because the page has been left and shows nothing that tells when the booking is done.
  await expect.poll(() => countOf(server.url, collections)).toBe(before + 1)
})

test('leads are saved, and on the list, when the user goes back within the wait after each tap', async ({
  page,
  signIn,
}) => {
  await signIn(salesman, `${leads}/clues`)
  // The first reply is lost when the second lead is on its way already.
  await page.route(
    /clue\/index\/addOrUpdate/,
    async route => {
      // The request is really sent, so the server handles the lead; only its answer is withheld
      // from the page.
      await route.fetch()
      // The handler does not wait for the timer. The abort comes five seconds later, and as the
      // route applies once, the second lead's save is not intercepted.
      setTimeout(() => void route.abort(), 5000)
    },
    { times: 1 },
  )
  for (const [name, phone] of [
    ['司马婉清', '13912340178'],
    ['欧阳婉清', '13912340179'],
  ] as const) {
    await button(page, '新增').tap()
    await isAt(page, `${leads}/clues-new`)
    await chooseInSheet(page, '线索类型', 'toc')
    await field(page, '姓名').fill(name)
    await chooseInSheet(page, '线索来源', '自然到店')
    await field(page, '电话').fill(phone)
    await button(page, '提交').tap()
    // Goes back straight after the tap, without waiting for any message that the lead was saved.
    await page.goBack()
    await isAt(page, `${leads}/clues`)
  }
  await expect(top(page).getByText('司马婉清')).toBeVisible()
  await expect(top(page).getByText('欧阳婉清')).toBeVisible()
})
