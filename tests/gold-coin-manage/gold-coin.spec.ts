/*
 * Follows coins between a brand and its stores: a store applies for a recharge, the brand audits
 * it into a wallet, and the brand also adds, deducts or changes credit by itself. The recurring
 * concern is that an amount is booked once, whatever happens to taps and replies. To test this,
 * requests are held back, cut off or robbed of their reply, and the outcome is compared with
 * captured posts, with the balances on the page or with the dealer's record on the server. Amounts
 * build on the balances the accounts start with, so the expected sums are fixed.
 */
import type { Page } from '@playwright/test'
import type { DistributorRecord } from '../../src/store/records/dealers'
import {
  button,
  call,
  chooseInSheet,
  choosePicture,
  expect,
  field,
  holdBack,
  inDialog,
  inSheet,
  isAt,
  loseReply,
  owner,
  postsTo,
  registerCompany,
  row,
  salesman,
  scrollToEnd,
  sheet,
  signedIn,
  storeOwner,
  tab,
  test,
  toast,
  top,
} from '../app'

const finance = '/sub-packages/gold-coin-manage/pages'
const coins = '/sub-packages/recharge-gold-coin/pages'

const cards = (page: Page) => top(page).locator('.c-card')
const radio = (page: Page, name: string) => top(page).getByRole('radio', { name })

/**
 * Reads the dealer from the server with the owner's token, so a balance can be checked apart from
 * what the page displays. Amounts come back as strings with two decimals, which is why callers
 * that calculate convert them first.
 */
async function dealerRecord(url: string, id: number): Promise<DistributorRecord> {
  return call(url, `/account/company/dealer/detail?id=${id}`, (await signedIn(url, owner)).token)
}

test('a store files one recharge however often it taps, and the brand passes it into the chosen wallet', async ({
  page,
  signIn,
  server,
}) => {
  await signIn(storeOwner, `${coins}/gold-coin`)
  await button(page, '充值').tap()
  await button(page, '提交').tap()
  // The three messages must appear together and in this order, not one after another at repeated
  // taps.
  await expect(top(page).getByRole('alert')).toHaveText([
    '请选择收款账号',
    '请填写正确金币值',
    '请上传转账凭证',
  ])

  await field(page, '充值金币').fill('7.126')
  await row(page, '收款账号').tap()
  await inSheet(page, '确定').tap()
  // By now the field has been left, and 7.126 has been rounded to two decimals: 7.13.
  await expect(field(page, '充值金币')).toHaveValue('7.13')
  await choosePicture(page)
  const filed = postsTo(page, '/preDepositRecharge')
  // While the post is held, the second tap of the double click falls into the time when the first
  // has no reply yet. That is when a second application could be filed.
  const release = await holdBack(page, /preDepositRecharge/)
  await button(page, '提交').dblclick()
  await expect.poll(() => filed.length).toBe(1)
  await expect(button(page, '提交')).toBeDisabled()
  release()
  await expect(page.getByRole('dialog')).toContainText('充值成功，即将跳转充值记录')
  await page.getByRole('dialog').getByRole('button').tap()
  await isAt(page, `${coins}/recharge-record`)
  await expect(cards(page).filter({ hasText: '+7.13' })).toContainText('待财务审核')
  // Two are waiting: the application just filed and one that was there before.
  await expect(tab(page, '待财务审核(2)')).toBeVisible()

  await signIn(owner, `${finance}/gold-coin-manage`)
  const application = cards(page).filter({ hasText: '+7.13' })
  await application.getByRole('button', { name: '审核' }).tap()
  await expect(row(page, '收款账号')).toContainText('示范品牌账户')
  await expect(row(page, '充值到账时间')).toHaveCount(0)
  await button(page, '通过').tap()
  await inDialog(page, '专享价钱包（旧钱包）').tap()
  await inDialog(page, '确定充值').tap()
  await expect(application).toContainText('已通过')
  // The 7.13 went into the chosen wallet, 1000 + 7.13 = 1007.13, and the other wallet is
  // untouched.
  expect(await dealerRecord(server.url, 5)).toMatchObject({
    activity_pre_deposit: '1007.13',
    pre_deposit: '5000.00',
  })
})

test('only a loaded, waiting recharge can be audited, and the store reads why it was refused', async ({
  page,
  signIn,
}) => {
  await page.route(/deposit\/detail/, route => route.abort())
  await signIn(owner, `${finance}/examine?id=501&title=1`)
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '通过')).toHaveCount(0)
  // The block must be lifted before the reload button is tapped, or the detail would fail again.
  await page.unroute(/deposit\/detail/)
  await button(page, '重新加载').tap()
  await button(page, '驳回').tap()
  // The ampersand and the spaces test that the reason arrives whole; the store reads the same text
  // at the end.
  await page.getByPlaceholder('请写出反驳理由（选填）').fill('未到账 & 凭证模糊')
  await inDialog(page, '确定驳回').tap()
  await expect(toast(page)).toHaveText('操作成功')

  await signIn(owner, `${finance}/examine?id=501&title=1`)
  await expect(top(page).getByText('已驳回')).toBeVisible()
  await expect(button(page, '通过')).toHaveCount(0)

  // The tab is tapped while the rows of all statuses are still on their way.
  const release = await holdBack(page, /deposit\/list/)
  await signIn(storeOwner, `${coins}/recharge-record`)
  await tab(page, '充值失败').tap()
  release()
  // Two cards exactly: the late reply with all statuses must not replace or extend the rows of the
  // chosen tab.
  await expect(cards(page)).toHaveText([/驳回原因：未到账 & 凭证模糊/, /充值失败/])
})

test('a recharge whose audit got no reply shows what was decided', async ({ page, signIn, server }) => {
  const deposit = async () => Number((await dealerRecord(server.url, 15)).pre_deposit)
  const before = await deposit()
  await signIn(owner, `${finance}/gold-coin-manage`)
  // The server books the audit but the page gets no answer, so it has to find out the state by
  // itself and must not offer 通过 again.
  await loseReply(page, /deposit\/audit/)
  await cards(page).filter({ hasText: '济南泉城' }).getByRole('button', { name: '审核' }).tap()
  await button(page, '通过').tap()
  await inDialog(page, '确定充值').tap()
  await expect(top(page).getByText('已通过')).toBeVisible()
  await expect(button(page, '通过')).toHaveCount(0)
  // Compared with the balance read before the audit, so 15000 booked twice would be noticed.
  expect(await deposit()).toBe(before + 15000)
})

test('coins can be added also when the present balance is not to be had', async ({ page, signIn }) => {
  await page.route(/dealer\/detail/, route =>
    route.fulfill({ json: { code: 1, msg: '没有权限', data: null } }),
  )
  await signIn(owner, `${finance}/distributor`)
  await cards(page).filter({ hasText: '苏州吴中' }).getByRole('button', { name: '充值' }).tap()
  await isAt(page, `${finance}/wallet-todo`)
  // With the detail refused, the page still has a balance to show, and the form stays usable.
  await expect(cards(page)).toContainText('¥20,000.00')
  await radio(page, '专享价钱包').tap()
  await field(page, '充值金币').fill('8')
  await chooseInSheet(page, '记账科目', '赠送')
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('充值成功')
})

test('a wallet is changed from what it holds now, not from what the list has shown', async ({
  page,
  signIn,
  server,
}) => {
  await signIn(owner, `${finance}/distributor`)
  const dealer = cards(page).filter({ hasText: '宁波甬江' })
  await expect(dealer).toContainText('¥17,500.00')
  const { token } = await signedIn(server.url, owner)
  // Adds 100 behind the back of the open list, which still shows 17,500.00. The wallet page must
  // therefore read the balance anew to arrive at 17,600.00.
  const recharge = { id: 7, amount: 100, type: 1, wallet_type: 1, flow_type: 2 }
  await call(server.url, '/account/company/deposit/preDepositRecharge', token, recharge)
  await dealer.getByRole('button', { name: '充值' }).tap()
  await isAt(page, `${finance}/wallet-todo`)
  await expect(cards(page)).toContainText('¥17,600.00')
})

test('the brand deducts coins once, never more than a wallet holds, and finds them in the statement', async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${finance}/gold-coin-manage`)
  await top(page).getByText('经销商', { exact: true }).tap()
  await isAt(page, `${finance}/distributor`)
  await top(page).getByPlaceholder('经销商名称/ID').fill('示范经销商')
  await page.keyboard.press('Enter')
  // Waits for the search to narrow the list; with several cards 扣款 would not name a single button.
  await expect(cards(page)).toHaveCount(1)
  await button(page, '扣款').tap()
  await button(page, '提交').tap()
  await expect(top(page).getByRole('alert')).toHaveText([
    '请选择扣减钱包类型',
    '请输入金币',
    '请选择记账科目',
  ])
  await radio(page, '采购价钱包').tap()
  // The wallet holds 5000.00, so this is the smallest amount above it.
  await field(page, '扣减金币').fill('5000.01')
  await chooseInSheet(page, '记账科目', '扣罚')
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('您当前的扣减金币大于采购价钱包')

  await field(page, '扣减金币').fill('120.5')
  // Capturing starts after the refused attempt, so the list is about the second deduction alone.
  const changes = postsTo(page, '/preDepositRecharge')
  const release = await holdBack(page, /preDepositRecharge/)
  await button(page, '提交').dblclick()
  // He is back on the list before the reply is there.
  await button(page, '返回').tap()
  await isAt(page, `${finance}/distributor`)
  release()
  // 5000.00 - 120.50 = 4,879.50. The list must take over the new balance although the reply came
  // after the form was left.
  await expect(cards(page)).toContainText('¥4,879.50')
  expect(changes).toMatchObject([{ id: 5, amount: '120.5', type: 2, wallet_type: 1, flow_type: 3 }])

  // Tap and check are repeated as a pair until the statement is open, so a tap without effect is
  // made again. The short timeouts keep one failed round from using up the time of the test.
  await expect(async () => {
    await button(page, '明细').tap({ timeout: 500 })
    await expect(button(page, '全部')).toBeVisible({ timeout: 1000 })
  }).toPass()
  await expect(cards(page).filter({ hasText: '-120.50' })).toContainText('采购价钱包余额:4,879.50')
  await scrollToEnd(page)
  await expect(cards(page)).toHaveCount(20)
  await expect(cards(page).filter({ hasText: '+3,000.00' })).toContainText('已驳回')
  await button(page, '全部').tap()
  await inSheet(page, '专享价钱包').tap()
  await expect(cards(page).last()).toContainText('专享价钱包余额:1,000.00')
  await expect(cards(page).filter({ hasText: '采购价钱包' })).toHaveCount(0)
})

test('the brand changes a credit line against a voucher, and an addition pays back used credit', async ({
  page,
  signIn,
}) => {
  await signIn(owner, '/sub-packages/supply-chain/pages/fund-management?id=6')
  await expect(top(page)).toContainText('可用合计：¥ 8,300.00')
  await button(page, /^信用额度/).tap()
  await radio(page, '减少').tap()
  // One above the credit line of 10000: the field falls back to 10000 and says why. The reduction
  // by 1000 that follows takes the available total from 8,300.00 to 7,300.00.
  await field(page, '数值').fill('10001')
  await expect(field(page, '数值')).toHaveValue('10000')
  await expect(sheet(page).getByRole('alert')).toHaveText('须少于或等于信用额度')
  await field(page, '数值').fill('1000')
  await inSheet(page, '保存').tap()
  await expect(sheet(page).getByRole('alert')).toHaveText('请上传审核凭证')
  await choosePicture(page)
  await inSheet(page, '保存').tap()
  await expect(top(page)).toContainText('可用合计：¥ 7,300.00')
  await expect(sheet(page)).toHaveCount(0)

  const changes = postsTo(page, '/preDepositRecharge')
  await button(page, '充值/扣减').tap()
  await sheet(page).getByRole('textbox').fill('3000')
  // Of the 3000, 2500 pay back used credit and 500 remain for the deposit, which rises from 800 to
  // 1,300.00.
  await expect(sheet(page)).toContainText('其中2,500.00用于偿还信用')
  await inSheet(page, '保存').dblclick()
  await expect(cards(page).last()).toHaveText('预存款余额1,300.00')
  expect(changes).toHaveLength(1)
})

test('what the network lost stays in its sheet, and counts once', async ({ page, signIn, server }) => {
  const creditOf = async () => Number((await dealerRecord(server.url, 8)).credit_line)
  await signIn(owner, '/sub-packages/supply-chain/pages/fund-management?id=8')
  await button(page, /^信用额度/).tap()
  await field(page, '数值').fill('500')
  await choosePicture(page)
  await loseReply(page, /updateCreditLine/)
  // The lookup after the lost reply is cut as well, so the page cannot tell whether the change was
  // booked. It must keep the sheet open with the typed 500 for another attempt.
  await page.route(/dealer\/detail/, route => route.abort(), { times: 1 })
  await inSheet(page, '保存').tap()
  await expect(top(page)).toContainText('网络连接不上')
  await expect(field(page, '数值')).toHaveValue('500')
  await inSheet(page, '保存').tap()
  await expect(sheet(page)).toHaveCount(0)
  // The credit line is 500 and not 1000, so the repeated save was not booked on top of the first.
  expect(await creditOf()).toBe(500)

  // Offered again, it would be booked a second time.
  await button(page, /^信用额度/).tap()
  await field(page, '数值').fill('100')
  await choosePicture(page)
  await loseReply(page, /updateCreditLine/)
  await inSheet(page, '保存').tap()
  // This time the lookup gets through: 500 + 100 = 600.00 shows that the change was booked despite
  // the lost reply.
  await expect(sheet(page)).toContainText('600.00')
  await inSheet(page, '关闭').tap()
  await button(page, /^信用额度/).tap()
  await expect(field(page, '数值')).toHaveValue('')
})

test('a salesman reads no recharges, and a new store is told why it cannot recharge yet', async ({
  page,
  signIn,
  server,
}) => {
  await signIn(salesman, `${finance}/gold-coin-manage`)
  await expect(top(page)).toContainText('没有取到充值申请')

  await registerCompany(server, '13900000777')
  await signIn('13900000777', `${coins}/recharge`)
  await expect(top(page)).toContainText('暂无收款账号')
  await expect(button(page, '提交')).toHaveCount(0)
})
