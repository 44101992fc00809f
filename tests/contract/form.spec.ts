/*
 * Checks the form in which contracts are drawn up and edited, from the choice of a customer to the
 * approval page or, for a store without approval, straight to a signed contract. What was typed on
 * the screen is compared with what the server stored, read back through the API. Several tests
 * break one request on purpose, to see that a failure neither saves twice, nor saves half a
 * contract, nor opens a form whose settings or record are missing. Each new contract has an amount
 * of its own, by which it is found again.
 */
import type { ContractDetail, ContractList } from '../../src/store/records/contracts'
import {
  button,
  call,
  chooseInSheet,
  choosePicture,
  expect,
  field,
  holdBack,
  isAt,
  owner,
  pickColleagues,
  postsTo,
  registerCompany,
  row,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'
import { addFirstCustomer } from '../new-store'
import { firstDay } from '../production-day'

const pages = '/sub-packages/contract/pages/contract'
const form = `${pages}/contract-update`
/**
 * The customer is given in the address, so the form has no need to ask for one.
 */
const formOfZhou = `${form}?customer_id=101&is_customer=1`
const SAVE = 'contract/mall/addOrUpdate'

/**
 * Lower and upper bound are the same, so just contracts over exactly this amount come back. That
 * works as a key as long as no two tests use the same amount. The mobile decides whose contracts
 * are searched.
 */
async function contractsOver(url: string, money: number, mobile = owner) {
  const { token } = await signedIn(url, mobile)
  const path = `/manage/contract/mall/getList?money_mini=${money}&money_max=${money}`
  return (await call<ContractList>(url, path, token)).list
}

test('a contract is drawn up from the list, goes into approval, and is found under 审批中', async ({
  page,
  signIn,
  server,
}) => {
  await signIn(owner, `${pages}/my-contract`)
  await button(page, '新增').tap()
  await isAt(page, `${pages}/contract-related`)
  await top(page).getByText('更新于').first().tap()
  await button(page, /^确定/).tap()
  await isAt(page, form)

  await row(page, '服务小区/乡村').tap()
  await isAt(page, '/sub-packages/clues/pages/clues/select-community')
  await top(page).getByRole('searchbox').fill('阳光小区')
  await page.keyboard.press('Enter')
  await button(page, /^阳光小区/).tap()
  await expect(field(page, '详细地址')).toHaveValue('阳光路1号')
  await field(page, '详细地址').fill('阳光路1号302室')
  await row(page, '签约人').tap()
  await pickColleagues(page, '李二')
  await expect(row(page, '签约人')).toContainText('李二')
  // Choosing the signer leads away from the form and back. The address edited by hand must survive
  // that and not fall back to the one of the community.
  await expect(field(page, '详细地址')).toHaveValue('阳光路1号302室')

  // With the switch turned, a first payment and a way of paying are demanded too; the tests below
  // that leave it alone submit with a total only.
  await top(page).getByRole('switch').tap()
  await button(page, '提交审批').tap()
  await expect(top(page).getByRole('alert')).toHaveText([
    '请填写合同总金额',
    '请输入定金/首笔收款',
    '请选择客户付款方式',
  ])
  const deposit = field(page, '定金/首笔收款')
  // Tapped and left again without typing, which turns the empty field into 0.00.
  await deposit.tap()
  await field(page, '合同总金额').fill('12345.6')
  // What is typed takes the place of the 0 that an empty field has become.
  await expect(deposit).toHaveValue('0.00')
  await deposit.tap()
  // Keys go to the focused field as it is. fill would clear it first and so hide a 0 that had
  // stayed in front.
  await page.keyboard.type('2000')
  await chooseInSheet(page, '客户付款方式', '现金')
  await expect(field(page, '合同总金额')).toHaveValue('12,345.60')
  await expect(deposit).toHaveValue('2000.00')
  await button(page, '提交审批').tap()

  await isAt(page, `${pages}/submit-audit`)
  await button(page, '添加抄送人').tap()
  await pickColleagues(page, '赵三')
  // The colleague who gets a copy comes after those already listed, and the button to add another
  // one stays last.
  await expect(top(page).locator('.approval-steps .name')).toHaveText(['王一', '钱四', '赵三', '添加'])
  const started = page.waitForRequest(/run\/add/)
  await button(page, '提交').tap()
  expect((await started).postDataJSON().to_user_data).toMatchObject([
    { user_id: 16 },
    { id: 33, user_id: 15 },
  ])

  await isAt(page, `${pages}/my-contract`)
  // The list opens on the tab where the new contract now is, not on the one it was left with.
  await expect(button(page, /^审批中/)).toHaveAttribute('aria-pressed', 'true')
  await expect(top(page).locator('.c-list-card', { hasText: '12,345.60' })).toContainText(
    '详细地址:阳光路1号302室',
  )
  expect(await contractsOver(server.url, 12345.6)).toMatchObject([
    { status: 2, sign_id: 5, first_price: '2000.00', pay_type: 2 },
  ])
})

test('a failure after the save never makes a second contract', async ({ page, signIn, server }) => {
  await signIn(owner, formOfZhou)
  await expect(top(page).getByText('关联客户')).toBeHidden()
  const saves = postsTo(page, SAVE)
  // The save gets through, but the step after it fails, so the contract exists without being in
  // approval.
  await page.route(/getApproveInfo/, route => route.abort())
  const submitInVain = async () => {
    // Waits for a failed request of this very attempt; the toast alone could still be the one from
    // the attempt before.
    const failed = page.waitForEvent('requestfailed')
    await button(page, '提交审批').tap()
    await failed
    await expect(toast(page)).toContainText('已保存，但可能没有进入审批')
    await expect(button(page, '提交审批')).toBeEnabled()
  }
  await field(page, '合同总金额').fill('701')
  await submitInVain()
  await submitInVain()
  // The second attempt had nothing new to store and went on with the contract already saved.
  expect(saves).toHaveLength(1)

  await page.unrouteAll()
  await field(page, '合同总金额').fill('702')
  await button(page, '提交审批').tap()
  await isAt(page, `${pages}/submit-audit`)
  // The changed amount went into the same contract: none is left over 701, and there is one over
  // 702.
  expect(await contractsOver(server.url, 701)).toHaveLength(0)
  expect(await contractsOver(server.url, 702)).toHaveLength(1)
})

test('who goes back during a slow save stays on the list, and his contract goes into approval', async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${pages}/my-contract`)
  await button(page, '新增').tap()
  await top(page).getByText('更新于').first().tap()
  await button(page, /^确定/).tap()
  await field(page, '合同总金额').fill('707')
  const release = await holdBack(page, new RegExp(SAVE))
  await button(page, '提交审批').tap()
  // The save has to be on its way before the user goes back, or there would be nothing to finish
  // in the background.
  await page.waitForRequest(new RegExp(SAVE))
  await page.goBack()
  await isAt(page, `${pages}/my-contract`)
  const waiting = button(page, /^审批中/).locator('strong')
  // Read while the save is still held, so that the new contract cannot be in the count yet.
  const before = Number(await waiting.textContent())
  release()
  await expect(toast(page)).toHaveText('提交审批成功')
  await expect(waiting).toHaveText(String(before + 1))
  // Checked again after the success: the form that was left must not pull the user to another
  // page.
  await isAt(page, `${pages}/my-contract`)
  await button(page, /^审批中/).tap()
  await expect(top(page).locator('.c-list-card', { hasText: '707.00' })).toBeVisible()
})

test('a store submits without approval, once, and only when the setting is known', async ({
  page,
  signIn,
  server,
}) => {
  // While the setting is unknown, the form offers neither submitting nor a contract type, just the
  // reload.
  await page.route(/config\/detail/, route => route.abort())
  await signIn(storeOwner, `${form}?customer_id=401`)
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, /^提交/)).toBeHidden()
  await expect(button(page, /^合同类型/)).toBeHidden()

  await page.unrouteAll()
  await button(page, '重新加载').tap()
  await field(page, '合同总金额').fill('703')
  const saved = page.waitForResponse(new RegExp(SAVE))
  await button(page, '提交合同').tap()
  await saved
  // Saved but not yet gone from the page: both buttons stay disabled, so a second tap cannot
  // submit again.
  await expect(top(page).locator('.c-bottom-bar button:disabled')).toHaveCount(2)
  await isAt(page, '/pages/index/workbench')
  // Status 5 at once, where the contract that went through approval above was stored with status
  // 2.
  expect(await contractsOver(server.url, 703, storeOwner)).toMatchObject([{ status: 5 }])
})

test('a picture that cannot be uploaded stops the save', async ({ page, signIn, server }) => {
  await signIn(owner, formOfZhou)
  const saves = postsTo(page, SAVE)
  await field(page, '合同总金额').fill('704')
  await choosePicture(page)
  await expect(top(page).getByText('(1/9)')).toBeVisible()
  // Set after the picture was chosen and shown, and still it makes the save fail: the upload takes
  // place when the form is saved.
  await page.route(/attachment\/index\/upload/, route => route.abort())
  await button(page, '保存草稿').tap()
  await expect(button(page, '上传失败，重试')).toBeVisible()
  // The pictures go first. If one fails, no contract is sent, and so none is stored without its
  // picture.
  expect(saves).toEqual([])

  await page.unrouteAll()
  await button(page, '保存草稿').tap()
  await expect(toast(page)).toHaveText('保存草稿成功')
  expect(await contractsOver(server.url, 704)).toMatchObject([
    { status: 1, basics_file_path: [expect.any(String)] },
  ])
})

test('an agency has a region and may run into the future', async ({ page, signIn, server }) => {
  await signIn(owner)
  // The region wheel needs this list, so the form is opened once it has been stored.
  await page.waitForFunction(() => localStorage.getItem('regionAddress'))
  await page.goto(`/#${formOfZhou}`)
  await chooseInSheet(page, '合同类型', '代理合同')
  await field(page, '合同总金额').fill('705')
  await field(page, '详细地址').fill('示范路1号')
  const wheel = (text: string) => top(page).locator('.van-picker:visible').getByText(text, { exact: true })
  // Without a text the proposed value is confirmed as it stands. Waiting until the wheel is gone
  // keeps the next call from hitting the old one.
  const turnTo = async (label: string, text?: string) => {
    await row(page, label).tap()
    if (text) await wheel(text).tap()
    await wheel('确定').tap()
    await expect(wheel('确定')).toBeHidden()
  }
  // Counted from today, so that the date still lies in the future in later years.
  const nextYear = new Date().getFullYear() + 1
  await turnTo('代理地区', '北京市')
  await turnTo('合同开始时间', `${nextYear}年`)
  await turnTo('合同结束时间')
  await button(page, '保存草稿').tap()
  await expect(toast(page)).toHaveText('保存草稿成功')
  const [saved] = await contractsOver(server.url, 705)
  // The fields of an agency are stored in this order: region, address, start and end. The start
  // equals the date of signing, and the end was confirmed as proposed.
  expect(saved!.data_list!.map(({ value }) => value)).toEqual([
    '北京市',
    '示范路1号',
    saved!.sign_at,
    expect.stringContaining(`${nextYear}-`),
  ])
})

test('an edit waits for its record, and keeps all that was not touched', async ({ page, signIn, server }) => {
  const { token } = await signedIn(server.url, owner)
  const stored = () => call<ContractDetail>(server.url, '/manage/contract/mall/detail?id=206', token)
  const before = await stored()
  await page.route(/contract\/mall\/detail/, route => route.abort())
  await signIn(owner, `${form}?id=206&type=edit`)
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '保存草稿')).toBeHidden()

  await page.unrouteAll()
  await button(page, '重新加载').tap()
  // The remark shows that the record has reached the form. An amount typed earlier could be
  // overwritten by it.
  await expect(top(page).getByPlaceholder('客户相关备注')).toHaveValue(before.remark)
  await expect(button(page, /^提交/)).toBeHidden()
  await field(page, '合同总金额').fill('31000')
  await button(page, '保存草稿').tap()
  await expect(toast(page)).toHaveText('保存草稿成功')
  // 10,000 has been received, so a total of 31,000 leaves 21,000 open. Everything else is compared
  // with the record read before, so a field the form drops or resets fails the test.
  const changes = { money: '31000.00', unreceivables: '21000.00', operate_count: before.operate_count + 1 }
  expect(await stored()).toEqual({ ...before, ...changes })
})

test('the platform asks for its fees, and for nothing about service or first payment', async ({
  page,
  signIn,
}) => {
  await signIn('13800000050', `${form}?customer_id=1`)
  await expect(top(page).locator('h2')).toHaveText(['合同基础信息'])
  // Each tap takes the focus from the field before, which is thereby left empty; the last one
  // needs the blur. The full amount may be 0, the two fees may not.
  for (const label of ['品牌服务费', '市场保证金', '合同全款']) await field(page, label).tap()
  await field(page, '合同全款').blur()
  await expect(field(page, '合同全款')).toHaveValue('0')
  await expect(top(page).getByRole('alert')).toHaveText([
    '请填写品牌服务费并大于0',
    '请填写市场保证金并大于0',
  ])
  await chooseInSheet(page, '合同类型', '采购合同')
  await expect(row(page, '品牌服务费')).toBeHidden()
})

test('a store that has just registered signs its first contract', async ({ page, signIn, server }) => {
  const mobile = '13700009010'
  await registerCompany(server, mobile)
  const customer = await addFirstCustomer(server.url, mobile)
  await firstDay(page)
  await signIn(mobile, `${pages}/my-contract`)
  await expect(top(page).getByText('暂无合同')).toBeVisible()
  await button(page, '新增').tap()
  await top(page).getByText(customer.name).tap()
  await button(page, /^确定/).tap()
  await expect(row(page, '客户手机号')).toContainText(customer.mobile)
  await field(page, '合同总金额').fill('706')
  await button(page, '提交合同').tap()
  // The form was reached from the list, so it returns there; the store's form that was opened by
  // its address ended on the workbench.
  await isAt(page, `${pages}/my-contract`)
  await expect(top(page).locator('.c-list-card')).toContainText('已签约')
})
