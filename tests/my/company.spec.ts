/*
 * Plays through what a user does with a company and an account: editing the profile, naming
 * administrators, linking companies, and leaving by sign-out, change of company, new password,
 * handover or closure. Steps are taken on the page, while results are often read from the server
 * with `signedIn` and `call`, so a page that merely claims success doesn't pass. The tests on
 * leaving also compare the keys in the phone's storage, after `leaveTraces` has planted old ones.
 * Waits for a request, a response or a file chooser are set up before the tap that causes them.
 */
import type { Page } from '@playwright/test'
import { toBuffer } from 'qrcode'
import { companies, memberOf, members } from '../../server/model/organisation'
import type { AdminRecord, CompanyRecord } from '../../src/store/records/account'
import {
  button,
  call,
  choosePicture,
  expect,
  isAt,
  leaveAndReturn,
  loseReply,
  owner,
  registerCompany,
  row,
  salesman,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'

const company = '/sub-packages/my/pages/company'
const setting = '/sub-packages/my/pages/setting'
const signInPage = '/sub-packages/login/pages/login'

const supplier = '13800000040'
const clerk = '13800000032'

const confirm = (page: Page) => page.locator('.van-dialog__confirm').tap()
/**
 * Sorted because the storage promises no order of its keys, while the tests compare whole lists.
 */
const storedKeys = (page: Page) => page.evaluate(() => Object.keys(localStorage).sort())

/** What an earlier day has left on the phone. */
const leaveTraces = (page: Page) =>
  page.evaluate(() => {
    // The values are JSON texts, hence the inner quotes. Tests then look whether these keys have
    // gone or stayed.
    for (const key of ['uni_tagList', 'uni_userRightList', 'pushSwitchFlag'])
      localStorage.setItem(key, '"old"')
  })

// --------------------------------------------------------------------------------------------- the company

test('the profile is saved once, however often and slowly, and shown again', async ({ page, signIn }) => {
  await signIn(owner, `${company}/company`)
  await button(page, '企业信息').tap()
  // The locator is looked up at each use, so it also finds the field when the form is opened a
  // second time.
  const name = row(page, '企业名称').getByRole('textbox')
  await name.fill('')
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('请输入企业名称')

  await name.fill('示范品牌集团')
  await row(page, '人员规模').tap()
  await top(page).getByText('101~1000人').tap()
  await top(page).getByRole('button', { name: '确定' }).tap()
  let saves = 0
  // Each save is held back for half a second, so the second click of the double click falls while
  // the first request is under way. A form that didn't lock itself would bring the counter to 2.
  await page.route('**/company/index/update', async route => {
    saves++
    await new Promise(resolve => setTimeout(resolve, 500))
    await route.continue()
  })
  const signInRecord = page.waitForResponse(/user\/index\/details/)
  await button(page, '保存').dblclick()
  await expect(toast(page)).toHaveText('修改成功')
  await isAt(page, `${company}/company`)
  expect(saves).toBe(1)
  // The name on the next page is checked only after the user's details have been fetched again.
  await signInRecord
  await button(page, /^注销账号/).tap()
  // The new name must also appear outside the form in which it was changed.
  await expect(top(page)).toContainText('将示范品牌集团')
  await button(page, '返回').tap()
  await button(page, '企业信息').tap()
  await expect(name).toHaveValue('示范品牌集团')
  await expect(row(page, '人员规模')).toContainText('101~1000人')
})

test('the workbench has the name that a colleague gives the company', async ({ page, server, signIn }) => {
  const path = '/account/company/index'
  const mobile = '13900000614'
  // The company is registered for this test alone, so renaming it can't change a name on which
  // others rely.
  await registerCompany(server, mobile)
  const { token } = await signedIn(server.url, mobile)
  await signIn(mobile)
  await expect(top(page).getByRole('heading', { name: '佳美地板' })).toBeVisible()
  const record = await call<CompanyRecord>(server.url, `${path}/details`, token)
  // The whole record goes back with only the name replaced. The change is made past the page,
  // which can learn of it only when the user returns.
  await call(server.url, `${path}/update`, token, { ...record, name: '佳美家居' })
  await leaveAndReturn(page)
  await expect(top(page).getByRole('heading', { name: '佳美家居' })).toBeVisible()
})

test("a bound dealer can't change what its brand keeps", async ({ page, signIn }) => {
  await signIn(storeOwner, `${company}/company`)
  await button(page, '企业信息').tap()
  // This check comes first because it needs the drawn form; the checks for absent fields would
  // pass on an empty page as well.
  await expect(row(page, '企业名称').getByRole('textbox')).toBeEditable()
  await expect(top(page).getByText('LOGO')).toBeHidden()
  for (const label of ['所在区域', '门店地址'])
    await expect(row(page, label).locator('input, button')).toHaveCount(0)
  await page.goBack()
  await button(page, '门店信息').tap()
  // No input at all is expected: the name stands there as text, while the phone number below stays
  // open to change.
  await expect(row(page, '门店名称').locator('input')).toHaveCount(0)
  await expect(row(page, '门店电话').locator('input')).toBeEditable()
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('保存成功')
})

test('a photo of the shop front that could not be stored stops the save until it is', async ({
  page,
  signIn,
}) => {
  await signIn(storeOwner, `${company}/store-info`)
  await button(page, '删除图片').tap()
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('请您上传门头照')
  // Only the first two uploads are cut off; later ones reach the server, so a retry can succeed in
  // the end.
  await page.route('**/attachment/index/upload', route => route.abort(), { times: 2 })
  await choosePicture(page)
  await expect(button(page, '上传失败，重试')).toBeVisible()
  await button(page, '保存').tap()
  // The save must not go through without the picture, even though one has been chosen.
  await expect(toast(page)).toHaveText('上传失败，请稍后再试')
  await button(page, '上传失败，重试').tap()
  // Waits until the failed state has gone, so that the next save meets a stored picture.
  await expect(button(page, '上传失败，重试')).toBeHidden()
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('保存成功')
  await isAt(page, '/pages/index/workbench')
})

test('only who was picked for it becomes an administrator', async ({ page, server, signIn }) => {
  await signIn(owner, `${company}/company-admin`)
  const { token } = await signedIn(server.url, owner)
  // Asks the server each time, because the page's list could differ from what is stored.
  const admins = async () => {
    const list = await call<AdminRecord[]>(server.url, '/account/company/auth/getAdminList', token)
    return list.map(({ name }) => name)
  }
  await button(page, '添加').tap()
  await top(page).getByText('售后部').tap()
  await top(page).getByText('钱四').tap()
  // Going back without confirming has to drop the choice.
  await page.goBack()
  await isAt(page, `${company}/company-admin`)
  // The owner's own entry offers no deletion, so a count of zero means that nobody else was added.
  await expect(button(page, '删除')).toHaveCount(0)
  expect(await admins()).toEqual(['王一'])

  await button(page, '添加').tap()
  await top(page).getByText('售后部').tap()
  await top(page).getByText('钱四').tap()
  await top(page).getByRole('button', { name: /^确定/ }).tap()
  await isAt(page, `${company}/company-admin`)
  await expect(top(page).getByText('钱四')).toBeVisible()
  expect(await admins()).toEqual(['王一', '钱四'])
  await button(page, '删除').tap()
  await confirm(page)
  await expect(button(page, '删除')).toHaveCount(0)
  expect(await admins()).toEqual(['王一'])
})

test('an administrator stands in the list though the reply to his naming was lost', async ({
  page,
  signIn,
}) => {
  await loseReply(page, /auth\/addAdmin/)
  await signIn(owner, `${company}/company-admin`)
  await button(page, '添加').tap()
  await top(page).getByText('售后部').tap()
  await top(page).getByText('钱四').tap()
  await top(page).getByRole('button', { name: /^确定/ }).tap()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  // The toast reports a failure although the server has added him. The list must show what is
  // stored, not what the lost reply suggests.
  await expect(top(page).locator('.person', { hasText: '钱四' })).toBeVisible()
})

// ------------------------------------------------------------------------------------------------- the links

test('a company applies with a scanned code, is passed, and gives the link up again', async ({
  page,
  signIn,
}) => {
  // Feeds a code to the scanner through the album: the text is drawn as a QR picture in memory and
  // handed to the file chooser, so no camera is needed.
  const scan = async (code: string) => {
    await button(page, '添加').tap()
    await top(page).getByText('扫码申请').tap()
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '相册' }).tap()
    const picture = { name: 'code.png', mimeType: 'image/png', buffer: await toBuffer(code, { width: 400 }) }
    await (await chooser).setFiles(picture)
    await isAt(page, `${company}/apply-authorization`)
  }
  await signIn(supplier, `${company}/company-auth`)
  // Holds characters with a meaning in addresses, to show that a scanned text is passed on as one
  // value.
  const odd = '12&id=20#/pages/index/my?a=%2F +"店'
  const asked = page.waitForRequest(/company\/index\/details\?id/)
  await scan(odd)
  // Unescaped, the query would read `id=12&id=20` and end at the `#`; `get('id')` would then
  // return `12` instead of the whole text.
  expect(new URL((await asked).url()).searchParams.get('id')).toBe(odd)
  await expect(top(page).getByText('没有取到企业')).toBeVisible()
  await page.goBack()

  await scan('20')
  await expect(row(page, '当前企业')).toContainText('示范门店')
  await top(page).getByText('经销商').tap()
  await button(page, '提交申请').tap()
  await expect(top(page).getByText('提交申请成功')).toBeVisible()
  await page.goBack()
  // One to the brand has been waiting since before.
  await expect(button(page, '我的申请(2)')).toBeVisible()

  // From here the other side acts: the store has to find and pass the request that the supplier
  // has just made.
  await signIn(storeOwner, `${company}/company-auth`)
  await top(page).getByText('我的审批').tap()
  await isAt(page, `${company}/my-examine-apply`)
  await top(page).getByText('示范供货').tap()
  await expect(row(page, '授权类型')).toContainText('申请成为我的经销商')
  // After a restart of the app the page finds its request again.
  await page.reload()
  await button(page, '通过').tap()
  await confirm(page)
  await isAt(page, `${company}/my-examine-apply`)
  // A request that was decided must leave the list of those still waiting.
  await expect(top(page).getByText('示范供货')).toBeHidden()

  await signIn(supplier, '/pages/index/news')
  await top(page).getByText('授权申请已通过').tap()
  await top(page).getByText('前往查看').first().tap()
  await isAt(page, `${company}/my-examine-apply-detail`)
  await expect(top(page).getByText('已通过')).toBeVisible()

  await signIn(supplier, `${company}/company-auth`)
  // Both the store's name and the kind of link are matched, so another link of the supplier isn't
  // given up by mistake.
  const link = top(page).locator('.link', { hasText: '示范门店的 经销商' })
  await link.getByRole('button').tap()
  await confirm(page)
  await expect(link).toBeHidden()
  await signIn(storeOwner, `${company}/company-distributor?type=2`)
  // The link was given up by the supplier, yet the store still sees it, marked as dissolved.
  await expect(top(page).locator('.dissolved')).toContainText('示范供货')
})

// ---------------------------------------------------------------------------------------------- the ways out

test('signing out leaves nothing but the regions', async ({ page, signIn }) => {
  await signIn(owner, `${setting}/setting`)
  // Set by hand so that the test doesn't depend on whether a page has loaded the regions before.
  await page.evaluate(() => localStorage.setItem('regionAddress', '"regions"'))
  await leaveTraces(page)
  await button(page, '退出登录').tap()
  await confirm(page)
  await isAt(page, signInPage)
  // The sign-in page remembers the phone's system at once, and asks for consent again.
  expect(await storedKeys(page)).toEqual(['osName', 'regionAddress'])
  // The value must be the planted one; a list that was deleted and fetched anew would differ.
  expect(await page.evaluate(() => localStorage.getItem('regionAddress'))).toBe('"regions"')
  await expect(top(page).getByText('温馨提示')).toBeVisible()
})

test('another company begins with its own menu and without the traces of the last one', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await expect(top(page).getByText('示范品牌').first()).toBeVisible()
  await leaveTraces(page)
  await page.goto(`/#${setting}/change-company`)
  await expect(top(page).locator('button', { hasText: '示范品牌' })).toContainText('当前企业')
  await top(page).getByText('示范门店').tap()
  await isAt(page, '/pages/index/workbench')
  await expect(top(page).getByRole('heading', { name: '示范门店' })).toBeVisible()
  // Polled because keys may still be written after the heading has appeared. The exact list also
  // proves that the planted traces are gone.
  await expect
    .poll(() => storedKeys(page))
    .toEqual(['loginData', 'osName', 'regionAddress', 'token', 'uni_companyDetail'])
  expect(await page.evaluate(() => localStorage.getItem('uni_companyDetail'))).toContain('示范门店')
})

test('a new password has to be used at once', async ({ page, server, signIn }) => {
  await signIn(salesman, `${setting}/edit-password`)
  // The three inputs are filled in their order on the page: old password, new one, repetition. It
  // also saves, so each call is one complete attempt.
  const fill = async (old: string, next: string, again: string) => {
    const fields = top(page).locator('input')
    for (const [index, text] of [old, next, again].entries()) await fields.nth(index).fill(text)
    await button(page, '保存').tap()
  }
  // This breaks two rules at once, the form of the password and the repetition; the toast shows
  // that the form is checked first.
  await fill('demo1234', 'onlyletters', 'other')
  await expect(toast(page)).toHaveText('密码为8～16个字符，且包括字母和数字')
  // Only the first letter differs in case, which must already count as a difference.
  await fill('demo1234', 'fresh1234', 'Fresh1234')
  await expect(toast(page)).toHaveText('两次输入密码应该保持一致')
  await fill('wrong1234', 'fresh1234', 'fresh1234')
  await expect(toast(page)).toHaveText('原密码不正确')
  await fill('demo1234', 'fresh1234', 'fresh1234')
  await expect(toast(page)).toHaveText('修改密码成功,请重新登录')
  // The token has to be gone as soon as the toast shows, not only once the sign-in page is open.
  expect(await storedKeys(page)).not.toContain('token')
  await isAt(page, signInPage)
  // The consent is kept here, whereas signing out by the button removes it.
  expect(await storedKeys(page)).toContain('has_read_privacy')
  // Without a third argument `signedIn` uses its default password, which must no longer work; the
  // new one must yield a token.
  await expect(signedIn(server.url, salesman)).rejects.toThrow()
  expect((await signedIn(server.url, salesman, 'fresh1234')).token).toBeTruthy()
})

test('the owner hands the company over with a code, and has to sign in again', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(storeOwner, `${company}/company-admin`)
  await leaveTraces(page)
  await button(page, '移交').tap()
  await top(page).getByText('吴七').tap()
  await top(page).getByRole('button', { name: /^确定/ }).tap()
  await expect(top(page).getByText('已发送至+86 138****0030')).toBeVisible()
  const code = top(page).getByPlaceholder('请输入验证码')
  await code.fill('12345')
  // Five digits are not enough to start; the sixth one unlocks the button.
  await expect(button(page, '开始验证')).toBeDisabled()
  await code.fill('123456')
  await button(page, '开始验证').tap()
  // Six digits satisfy the page, so this refusal comes from checking the code itself.
  await expect(toast(page)).toHaveText('验证码已失效，请重新获取')
  await button(page, '获取验证码').tap()
  await expect(top(page).getByText(/^重试/)).toBeVisible()
  await code.fill(server.outbox.at(-1)!.text)
  await button(page, '开始验证').tap()
  await isAt(page, signInPage)
  const keys = await storedKeys(page)
  // Other keys are allowed here. The handover ends the session and drops the company's data, but
  // consent and push setting stay with the phone.
  expect(keys).toEqual(expect.arrayContaining(['has_read_privacy', 'pushSwitchFlag']))
  for (const gone of ['token', 'loginData', 'uni_tagList']) expect(keys).not.toContain(gone)
  const { token } = await signedIn(server.url, clerk)
  const admins = await call<AdminRecord[]>(server.url, '/account/company/auth/getAdminList', token)
  // In this list type 1 marks the owner, so the handover is proved by the name that stands there.
  expect(admins.find(({ type }) => type === 1)?.name).toBe('吴七')
})

test('only the owner can close the company', async ({ page, server, signIn }) => {
  // Goes through the whole closure up to the last tap but leaves the outcome to the caller, as it
  // is refused for one user and carried out for the other.
  const close = async () => {
    await button(page, '注销').tap()
    await confirm(page)
    await button(page, '获取验证码').tap()
    // The countdown shows that the code has been requested; reading the outbox earlier could yield
    // an older entry.
    await expect(top(page).getByText(/^重试/)).toBeVisible()
    await top(page).getByPlaceholder('请输入验证码').fill(server.outbox.at(-1)!.text)
    await button(page, '开始验证').tap()
  }
  // The company has been handed over: its former owner is an administrator still.
  const [store, heir] = [20, 32]
  // Written straight into the server's data, which spares the test the handover on the page. The
  // company's owner and the heir's role as a member are separate records and have to be changed
  // together.
  companies(server.db).update(store, { user_id: heir })
  members(server.db).update(memberOf(server.db, store, heir)!.id, { role: 1 })
  await signIn(storeOwner, `${company}/company-writeoff`)
  await close()
  await expect(toast(page)).toContainText('所有人')
  // The refusal must leave the user where he was, still signed in.
  await isAt(page, `${company}/company-writeoff`)
  await signIn(clerk, `${company}/company-writeoff`)
  await close()
  await expect(toast(page)).toHaveText('注销成功')
  await isAt(page, signInPage)
  expect(await storedKeys(page)).not.toContain('loginData')
  // With the company closed, its former owner can't sign in any more either.
  await expect(signedIn(server.url, storeOwner)).rejects.toThrow()
})
