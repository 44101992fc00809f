/*
 * Plays the first week of a flooring brand on four phones that share one server: founder, shop
 * manager, dealer and store. The steps build on one another, so none can be moved or dropped
 * alone. Staff, targets, buyers and a product come first, then a sale and two orders, and
 * Saturday's figures must add up to just these events. Script errors and failed calls are gathered
 * on all phones throughout and judged at the very end.
 */
import type { Page } from '@playwright/test'
import type { Server } from '../server/app'
import {
  accountField,
  agree,
  chooseBrandType,
  chooseCapital,
  chooseIndustry,
  openSignIn,
  proveMobile,
  setFirstPassword,
} from './account'
import {
  button,
  chooseInSheet,
  expect,
  field,
  inDialog,
  inSheet,
  isAt,
  row,
  sheet,
  test,
  toast,
  toggle,
  top,
} from './app'
import { watchCalls } from './calls'
import { clockFace, clockResult, setClocks, standAt } from './clock'
import { fillStore, saveAgreedAddress, saveDealer, supplyChain } from './dealers'
import {
  applyForRecharge,
  confirmReceipt,
  passRecharge,
  passReviews,
  placeOrder,
  ship,
  submitOrder,
} from './orders'
import { beginProduct, chooseInMenu, saveOnlyProduct, shelfTab, takeFlooringClasses } from './products'
import { convertLead, passRun, submitCollection, submitContract } from './sales'
import { openFeature, refreshWorkbench, returnToWorkbench, ring, workbench } from './workbench'

// As on most phones, things move here.
test.use({ contextOptions: { reducedMotion: 'no-preference' } })

const mobiles = {
  founder: '13900002101',
  manager: '13900002102',
  dealer: '13900002103',
  store: '13900002104',
}

/** Days of January 2035, the month of `setClocks`. */
const Day = { monday: 8, tuesday: 9, wednesday: 10, thursday: 11, friday: 12, saturday: 13 }

const order = (page: Page, buyer = '') => top(page).locator('.order-card', { hasText: buyer })

/** Each figure of a statistics page begins with its value; its rise may follow. */
async function expectFigures(page: Page, figures: Record<string, string>): Promise<void> {
  // The value must stand at the start and be followed by a space or the end, so '1' accepts "1
  // +5%" but neither "10" nor "1,000". It goes into the pattern unescaped: a value with a dot or a
  // plus sign would need escaping first.
  for (const [name, value] of Object.entries(figures))
    await expect(top(page).locator(`dt:text-is("${name}") + dd`), name).toHaveText(
      new RegExp(`^\\s*${value}(\\s|$)`),
      { useInnerText: true },
    )
}

/** Who was added by somebody else has no password. */
async function signInByCode(page: Page, server: Server, mobile: string): Promise<void> {
  await openSignIn(page)
  await agree(page)
  await proveMobile(page, server, '手机验证', mobile)
  await button(page, '登录').tap()
  await isAt(page, workbench)
}

/** With an invitation code it is a store, which the form takes a company for, and else a brand. */
async function register(page: Page, server: Server, mobile: string, name: string, code = ''): Promise<void> {
  await openSignIn(page)
  await proveMobile(page, server, '一键注册', mobile)
  await accountField(page, '请输入企业名称').fill(name)
  if (!code) await chooseBrandType(page)
  await chooseCapital(page)
  await chooseIndustry(page, '地板')
  await accountField(page, '请输入邀请码').fill(code)
  await agree(page)
  await button(page, '注册').tap()
  await setFirstPassword(page, 'floor2035')
  await isAt(page, workbench)
}

/** Orders at 200 a box, to the address that was agreed, which lacks only who receives there. */
async function orderBoxes(store: Page, boxes: number, address: string, mobile: string): Promise<void> {
  // The buyer needs an agreed address, a product on the shelf and enough money paid in. 20 boxes
  // at 200 come to 4,000, and 5 boxes to 1,000.
  await openFeature(store, '采购', /青禾地板/, '选购橡木地板')
  await sheet(store).getByRole('spinbutton').fill(String(boxes))
  await inSheet(store, '立即订购').tap()
  await button(store, '添加收货人').tap()
  await field(store, '收货人').fill('周北辰')
  await field(store, '手机号码').fill(mobile)
  await button(store, '保存').tap()
  // Both parts must appear in this order, which shows that the new receiver was joined to the
  // agreed address before the order is placed.
  await expect(top(store)).toContainText(RegExp(`${address}.*周北辰`))
  await placeOrder(store)
  await submitOrder(order(store), RegExp(`￥200\\.00\\s*x${boxes}`))
}

test.use({ actionTimeout: 20_000 })

test('a brand registers, and after its first week every figure shows just what it did', async ({
  page: founder,
  browser,
  server,
}) => {
  test.setTimeout(600_000)
  // A page made straight from the browser has a context of its own, so the four people stay signed
  // in side by side. The test has to close these three itself.
  const manager = await browser.newPage()
  const dealer = await browser.newPage()
  const store = await browser.newPage()
  const phones = [founder, manager, dealer, store]

  // An error doesn't stop the step it happens in. It is kept here until the last check, which then
  // shows all of them together.
  const faults: string[] = []
  for (const phone of phones) phone.on('pageerror', error => faults.push(error.message))
  // The watching starts before a phone opens its first page, so that the calls of registration and
  // sign-in count too.
  const calls = phones.map(watchCalls)

  // Moves all four phones to the same morning, also those that have nothing to do that day. If one
  // lagged behind, it would disagree with the others about what belongs to today. The attendance
  // check on Saturday relies on 08:40.
  async function morningOf(day: number): Promise<void> {
    for (const phone of phones) await setClocks(phone, server, day, '08:40')
  }

  await test.step('Monday: the founder registers 青禾地板', async () => {
    await morningOf(Day.monday)
    await register(founder, server, mobiles.founder, '青禾地板')
    // A new brand has neither sales nor a target. This is the starting point for the figures that
    // are compared later.
    await expect(ring(founder, '合同金额')).toContainText(/完成0元\s*目标0元/)
    await expect(button(founder, '累计线索 0')).toBeVisible()
  })

  await test.step('he makes the role of a shop manager, and hires 许晴 for it', async () => {
    await button(founder, '我的').tap()
    await button(founder, '角色管理').tap()
    await button(founder, '添加角色').tap()
    await field(founder, '角色名称').tap()
    // Taking over the ready-made role fills in its functions. The row must list them before
    // saving, as the manager needs leads, customers and contracts from Wednesday on.
    await button(founder, '店长 引用').tap()
    await expect(row(founder, '功能')).toContainText('线索，客户，合同')
    await button(founder, '保存').tap()
    await expect(button(founder, '店长(0)')).toBeVisible()
    await button(founder, '返回').tap()

    await button(founder, '通讯录').tap()
    await button(founder, /^添加成员/).tap()
    await field(founder, '姓名').fill('许晴')
    await field(founder, '手机').fill(mobiles.manager)
    await row(founder, '角色').tap()
    await top(founder).getByText('店长').tap()
    await button(founder, /^确定/).tap()
    await button(founder, '保存').tap()
    await expect(button(founder, /许晴$/)).toBeVisible()
  })

  await test.step('he sets her target, and wants to approve contracts and collections', async () => {
    await returnToWorkbench(founder)
    await button(founder, '制定目标').tap()
    await button(founder, '许晴').tap()
    // These targets come back in Saturday's rings: 4 as 目标4单, 60000 as 目标6万元 and 40000 as 目标4万元.
    await field(founder, '签单数量').fill('4')
    await field(founder, '合同金额').fill('60000')
    await field(founder, '回款金额').fill('40000')
    await inSheet(founder, '保存').tap()
    await expect(toast(founder)).toHaveText('新增成功')

    await openFeature(founder, '客户', '规则')
    for (const rule of ['合同是否审批', '回款是否审批']) {
      // The switch may be disabled at first, and a tap would then change nothing. Both rules must
      // be on before Wednesday, or the contract and the payment would not wait for the founder.
      await expect(toggle(founder, rule)).not.toHaveClass(/disabled/)
      await toggle(founder, rule).tap()
      await expect(toggle(founder, rule)).toBeChecked()
    }
  })

  await test.step('Tuesday: he signs up a dealer with a store', async () => {
    await morningOf(Day.tuesday)
    await openFeature(founder, '经销商', '我的经销商', '新增')
    // The dealer is given to 许晴, who can be picked here because she was hired on Monday.
    await saveDealer(founder, '北辰建材', mobiles.dealer, '许晴')
    await button(founder, '门店管理').tap()
    await isAt(founder, `${supplyChain}/store-list`)
    await button(founder, '新增').tap()
    await fillStore(founder, '北辰商贸', '北辰一店')
    await button(founder, '提交').tap()
    await button(founder, '收货地址').tap()
    // The dealer's order on Thursday looks for this very address, so the two texts must stay the
    // same.
    await saveAgreedAddress(founder, '仓库2号门')
  })

  await test.step('西岭建材 registers with his invitation code, and he takes the store on', async () => {
    await returnToWorkbench(founder)
    await button(founder, '我的').tap()
    await button(founder, '企业管理').tap()
    await button(founder, '企业授权').tap()
    await button(founder, '添加').tap()
    await top(founder).getByText('邀请授权').tap()
    // The digits are read from the page, as the code isn't known beforehand. The store's
    // registration then uses them to join this brand.
    const code = /\d+/.exec((await top(founder).getByText('邀请码：').textContent())!)![0]
    // While the page slides in, the tap can fall on the button beside it.
    await expect(founder.locator('.page-slide-enter-active')).toHaveCount(0)
    await button(founder, '返回').tap()

    await register(store, server, mobiles.store, '西岭建材', code)
    await button(store, '全部功能').tap()
    // This wait comes before the check for 金币. Without it, a page that hasn't drawn its tiles yet
    // would pass as one that lacks the tile. The store gets to use 金币 on Thursday, after the
    // founder has taken it on.
    await expect(button(store, '采购').last()).toBeVisible()
    await expect(button(store, '金币')).toHaveCount(0)

    await top(founder).getByText('我的审批').tap()
    await top(founder).getByText('西岭建材').tap()
    await button(founder, '通过').tap()
    // The dialog's button may read 确定 or 确认, and the pattern takes either.
    await inDialog(founder, /^确[定认]$/).tap()
    await openFeature(founder, '经销商', '我的经销商')
    // Two buyers are listed by now, so the card is found by name before its button is tapped.
    const card = top(founder).locator('.c-card', { hasText: '西岭建材' })
    await card.getByRole('button', { name: '门店管理' }).tap()
    await button(founder, '收货地址').tap()
    await saveAgreedAddress(founder, '西岭仓库')
  })

  await test.step('he puts his first product on the shelf', async () => {
    await openFeature(founder, '产品')
    await takeFlooringClasses(founder)
    await beginProduct(founder, '橡木地板', '箱')
    await field(founder, '专享价').fill('180')
    // The orders on Thursday are charged at this price of 200, not at the 180 above. The balances
    // checked on Friday depend on it.
    await field(founder, '采购价').fill('200')
    await saveOnlyProduct(founder)
    await chooseInMenu(founder, '橡木地板', '上架-销售状态')
    await button(founder, '确认上架').tap()
    await expect(shelfTab(founder, '上架中(1)')).toBeVisible()
  })

  await test.step('Wednesday: 许晴 signs in and clocks on', async () => {
    await morningOf(Day.wednesday)
    // Her position is set before she signs in, so that it is there when the attendance page asks
    // for it. The page must then say that she is within range.
    await standAt(manager, 0)
    await signInByCode(manager, server, mobiles.manager)
    await openFeature(manager, '考勤')
    await expect(top(manager)).toContainText('您已在打卡范围内')
    await clockFace(manager).tap()
    await expect(clockResult(manager).getByRole('heading')).toHaveText('打卡完成')
  })

  // One person passes through all stages here. That is why Saturday counts one lead, one customer
  // and one contract, and why the customer counts as converted and not as self-made.
  await test.step('林晚 walks in: a lead, a customer, and a contract that the founder approves', async () => {
    await openFeature(manager, '线索', '新增')
    await chooseInSheet(manager, '线索类型', 'toc')
    await field(manager, '姓名').fill('林晚')
    await field(manager, '电话').fill('13711110001')
    await chooseInSheet(manager, '线索来源', '自然到店')
    await button(manager, '提交').tap()
    await button(manager, '跟进线索').tap()
    await convertLead(manager)
    await submitContract(manager, '30000')

    await refreshWorkbench(founder)
    await expect(button(founder, /^审批进度（1）.*许晴的合同申请/)).toBeVisible()
    // A contract that still waits for approval adds nothing: the ring stays at 0 of 60,000
    // although 30,000 has been submitted.
    await expect(ring(founder, '合同金额')).toContainText(/完成0元\s*目标6万元/)
    await button(founder, /^审批进度/).tap()
    await passRun(founder, '林晚')
  })

  await test.step('Thursday: 林晚 pays a third, which the founder approves too', async () => {
    await morningOf(Day.thursday)
    await openFeature(manager, '合同')
    // The list opens where her last submission went.
    await top(manager).getByText('生效', { exact: true }).first().tap()
    await top(manager).locator('.c-card', { hasText: '林晚' }).tap()
    await button(manager, '添加收款').tap()
    // The form offers the whole sum that is still owed. Paying 10,000 of the 30,000 leaves the
    // 20,000 that the customer statistics show as 剩余应收款.
    await expect(field(manager, '收款金额')).toHaveValue('30000.00')
    await submitCollection(manager, '10000')
    await openFeature(founder, '审批', '我审批的')
    await passRun(founder, '林晚')
  })

  await test.step('the dealer pays in 5,000 and orders 20 boxes', async () => {
    await signInByCode(dealer, server, mobiles.dealer)
    await openFeature(dealer, '金币')
    // The money has to be applied for by the dealer and passed by the founder before it can be
    // spent. Of the 5,000, the order of 20 boxes takes 4,000.
    await applyForRecharge(dealer, 5000)
    await openFeature(founder, '预存款')
    await passRecharge(founder, 5000)

    await orderBoxes(dealer, 20, '仓库2号门', mobiles.dealer)
  })

  await test.step('so does the store that has registered, with 2,000 and 5 boxes', async () => {
    await openFeature(store, '金币')
    await applyForRecharge(store, 2000)
    await openFeature(founder, '预存款')
    await passRecharge(founder, 2000)
    // Of the 2,000 paid in, 5 boxes at 200 take 1,000. Both buyers thus end with 1,000 left,
    // though they paid in and ordered different amounts.
    await orderBoxes(store, 5, '西岭仓库', mobiles.store)
  })

  await test.step('Friday: the founder passes both orders, and the dealer receives his', async () => {
    await morningOf(Day.friday)
    await openFeature(founder, '供货订单', '全部订单')
    // Both orders are passed, but just the dealer's is shipped and received. The store's balance
    // has gone down to 1,000 all the same, so it doesn't wait for delivery.
    for (const buyer of ['西岭建材', '北辰建材']) await passReviews(order(founder, buyer))
    await ship(order(founder, '北辰建材'), 20, 'WL0001')
    await openFeature(dealer, '采购', '订单中心', '全部订单')
    await confirmReceipt(order(dealer))
    await expect(order(dealer)).toContainText(/已完成.*￥4,000\.00/)
    await openFeature(founder, '预存款', '经销商')
    // The list is compared in order, with 西岭建材 before 北辰建材. The comma in the amounts is optional.
    await expect(top(founder).locator('.c-card')).toContainText([
      /西岭建材.*¥1,?000\.00/,
      /北辰建材.*¥1,?000\.00/,
    ])
  })

  await test.step('Saturday: the rings and the briefing of both workbenches', async () => {
    await morningOf(Day.saturday)
    // Manager and founder must see the same figures, since all sales of the week are hers. The
    // orders of the dealer and the store don't enter the contract amount.
    for (const phone of [manager, founder]) {
      await refreshWorkbench(phone)
      await expect(ring(phone, '签单数量')).toContainText(/完成1单\s*目标4单/)
      await expect(ring(phone, '合同金额')).toContainText(/完成3万元\s*目标6万元/)
      await expect(ring(phone, '回款金额')).toContainText(/完成1万元\s*目标4万元/)
      // Given a list, this check wants exactly six figures in this order. One more or one less on
      // the page fails it.
      await expect(top(phone).locator('.data-briefing li strong')).toHaveText([
        ...['1', '1', '100%'],
        ...['1', '1', '100%'],
      ])
    }
    // Both approvals were given during the week, so nothing may be left waiting. The rings above
    // have shown by now that the workbench is loaded.
    await expect(button(founder, /^审批进度/)).toHaveCount(0)
    await button(founder, '新建线索 1').tap()
    await expectFigures(founder, { 新增线索: '1', 新增客户: '1', 合同金额: '¥30,000', 回款金额: '¥10,000' })
  })

  await test.step('the statistics of leads, customers and attendance', async () => {
    await openFeature(founder, '线索', '统计')
    // The converted lead has moved from one count to the other and must not appear in both.
    await expectFigures(founder, { 跟进中: '0', 已无效: '0', 已转化: '1' })
    await openFeature(founder, '客户', '统计')
    await expectFigures(founder, {
      客户总数: '1',
      自建客户: '0',
      转化客户: '1',
      合同成交单数: '1',
      合同成交额: '30,000',
      收款总数: '10,000',
      剩余应收款: '20,000',
    })
    await openFeature(manager, '考勤', '统计')
    await top(manager).getByRole('tab', { name: '我的统计' }).tap()
    // The day goes into the date without padding. Wednesday is 10 and gives 2035-01-10, whereas
    // Monday's 8 would lack its zero.
    await button(manager, `2035-01-${Day.wednesday}`).tap()
    // She clocked on shortly after 08:40. The open last digit leaves room for the minutes that the
    // steps before it took.
    await expect(button(manager, /^09:00/)).toContainText(/上班打卡（08:4\d）/)
  })

  await test.step('the points, all of them 许晴’s', async () => {
    // The points add up to 10 + 30 + 50 + 15 + 20 = 125. Clocking on and the trade with dealers
    // bring her none.
    const earned = { lead: 10, conversion: 30, contract: 50, contractAmount: 3 * 5, collection: 20 }
    const points = String(Object.values(earned).reduce((sum, each) => sum + each))
    await openFeature(manager, '任务积分')
    await expect(top(manager).getByText('本月积分')).toHaveText(`本月积分${points}`)
    await expect(button(manager, /^第\s*1\s*名$/)).toBeVisible()
    await openFeature(founder, '任务积分', '统计')
    // The whole week lies in January, so the month and the year hold the same points.
    await expectFigures(founder, { 本月积分: points, 本年积分: points })
  })

  // The dealer has a workbench of its own. The brand's contract of 30,000 and its customer must
  // not show up there.
  await test.step('the dealer’s own figures know nothing of the brand’s sales', async () => {
    await refreshWorkbench(dealer)
    await expect(ring(dealer, '合同金额')).toContainText(/完成0元\s*目标0元/)
    await expect(button(dealer, '累计客户 0')).toBeVisible()
  })

  // Refused calls count as faults as well, since nobody in this story asks for something that he
  // may not have.
  for (const { broken, refused } of calls) faults.push(...broken, ...refused)
  expect(faults, 'script errors, broken and refused calls').toEqual([])
  for (const phone of [manager, dealer, store]) await phone.close()
})
