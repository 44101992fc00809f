/*
 * Drives a browser through the ways into an account: password, SMS code, registration, a forgotten
 * password and an outside provider. Each test fills and taps like a user, then waits for a toast
 * or for the address of the next page before it goes on. Codes come from `server.outbox`, whose
 * last entry changes with each request, so it has to be read right after the step that produces
 * it. Where the page alone can't prove the outcome, `signedIn` asks the server with the new
 * password.
 */
import type { Page } from '@playwright/test'
import {
  accountField,
  agree,
  chooseBrandType,
  chooseCapital,
  chooseIndustry,
  openSignIn,
  proveMobile,
  setFirstPassword,
} from '../account'
import {
  button,
  call,
  expect,
  isAt,
  loseReply,
  owner,
  salesman,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'

const atWorkbench = (page: Page) => isAt(page, '/pages/index/workbench')

test('the first start asks for consent, then tells what is missing step by step', async ({ page }) => {
  await page.goto('/')
  await top(page).getByRole('dialog').getByText('<隐私政策>').tap()
  await isAt(page, '/sub-packages/login/pages/privacy-policy')
  await expect(top(page)).toContainText('Lumeo门店助手')
  // A template mark or the word "undefined" in the policy would mean that a value was not filled
  // in.
  await expect(top(page)).not.toContainText(/[{}*]|undefined/)
  await page.goBack()
  await button(page, '同意').tap()
  await expect(top(page).getByText('温馨提示')).toBeHidden()
  await page.reload()
  // The button is awaited first: on a page that is still empty, the check that the question is
  // hidden would pass at once.
  await expect(button(page, '登录')).toBeVisible()
  await expect(top(page).getByText('温馨提示')).toBeHidden()

  // Each call taps the same button and names the next thing that is missing, so the calls must
  // follow the order in which the form checks: agreement, number, password, then the server's
  // answer.
  const next = async (text: string) => {
    await button(page, '登录').tap()
    await expect(toast(page)).toHaveText(text)
  }
  await next('请阅读并勾选底部协议')
  await agree(page)
  await next('请输入您的手机号')
  await accountField(page, '请输入您的手机号').fill('138 0000 0007')
  // The number was typed with spaces, but the field must hold it exactly as `owner` is written.
  await expect(accountField(page, '请输入您的手机号')).toHaveValue(owner)
  await next('请输入密码')
  await accountField(page, '请输入密码').fill('wrong1234')
  await next('手机号或密码不正确')
  await accountField(page, '请输入密码').fill('demo1234')
  await button(page, '登录').tap()
  await atWorkbench(page)
})

test('an SMS code signs in, even while the push setting gets no answer', async ({ page, server }) => {
  // The handler neither answers, continues nor aborts, so the request stays open for the whole
  // test.
  await page.route('**/appPush/getSetting', () => {})
  await openSignIn(page)
  await agree(page)
  await accountField(page, '请输入您的手机号').fill(salesman)
  // The wait begins before the tap, or a quick response would be missed.
  const captcha = page.waitForResponse(/captchas\/captcha/)
  await button(page, '手机验证').tap()
  await captcha
  await accountField(page, '请输入验证码').fill('123456')
  await button(page, '登录').tap()
  // A typed code doesn't count as long as none has been requested.
  await expect(toast(page)).toHaveText('请点击获取验证码')

  await accountField(page, '请输入图片验证码').fill('0')
  await button(page, '获取验证码').tap()
  await expect(toast(page)).toHaveText('图片验证码不正确')
  // Here the newest entry solves the picture; after the next request the same expression yields
  // the SMS code.
  await accountField(page, '请输入图片验证码').fill(server.outbox.at(-1)!.text)
  await button(page, '获取验证码').tap()
  // The countdown shows that the request went through. Three values are allowed because a second
  // or two may pass before the check.
  await expect(top(page).getByText(/^重试\((60|59|58)\)$/)).toBeVisible()
  await accountField(page, '请输入验证码').fill(server.outbox.at(-1)!.text)
  await button(page, '登录').tap()
  await atWorkbench(page)
})

test('a new company registers on a fresh phone and sets its first password', async ({ page, server }) => {
  const mobile = '13900001234'
  await openSignIn(page)
  await proveMobile(page, server, '一键注册', mobile)
  await accountField(page, '请输入企业名称').fill('新的地板店')
  await chooseBrandType(page)

  await button(page, '注册').tap()
  await expect(toast(page)).toHaveText('请选择企业所在城市')
  await chooseCapital(page)
  await chooseIndustry(page, '木门')
  await button(page, '注册').tap()
  await expect(toast(page)).toHaveText('请阅读并勾选底部协议')
  await agree(page)
  await button(page, '注册').tap()

  // Two differing entries are refused and leave the form open for the second attempt.
  await setFirstPassword(page, 'floor2026', 'floor2027')
  await expect(toast(page)).toHaveText('两次输入密码应该保持一致')
  await setFirstPassword(page, 'floor2026')
  await atWorkbench(page)
  await expect(top(page).getByText('新的地板店')).toBeVisible()

  // Signing in anew proves that the server has stored the password, not only that the page moved
  // on.
  const record = await signedIn(server.url, mobile, 'floor2026')
  expect(record.user.company.type).toBe(1)
})

test('who registers, also at the second try, after somebody has signed out gets rings of his own', async ({
  page,
  server,
  signIn,
}) => {
  // Another user goes first so that the phone has held his data before the new one registers.
  await signIn(salesman)
  await page.goto('/')
  await expect(top(page).getByText('常用功能', { exact: true })).toBeVisible()
  await button(page, '我的').tap()
  await button(page, '设置').tap()
  await button(page, '退出登录').tap()
  await page.locator('.van-dialog__confirm').tap()
  await button(page, '同意').tap()

  await proveMobile(page, server, '一键注册', '13900001235')
  await accountField(page, '请输入企业名称').fill('新的门窗店')
  await chooseCapital(page)
  await chooseIndustry(page, '木门')
  await agree(page)
  // `route.fetch()` lets the server carry out the registration, and the abort then withholds its
  // reply. With `times: 1` the second tap passes untouched and meets a company that exists
  // already.
  await page.route(/index\/register/, route => route.fetch().then(() => route.abort()), { times: 1 })
  await button(page, '注册').tap()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  await button(page, '注册').tap()
  await setFirstPassword(page, 'floor2026')

  await atWorkbench(page)
  await expect(
    top(page)
      .getByText(/^完成0/)
      .first(),
  ).toBeVisible()
})

test('a forgotten password is set anew, though the first reply is lost', async ({ page, server }) => {
  // The clock has to be replaced before the page starts its countdown, otherwise the jump would
  // not reach that timer.
  await page.clock.install()
  await openSignIn(page)
  await button(page, '忘记密码？').tap()
  await isAt(page, '/sub-packages/login/pages/forget')
  await accountField(page, '请输入您的手机号').fill(storeOwner)
  await button(page, '获取验证码').tap()
  await expect(top(page).getByText(/^重试/)).toBeVisible()
  // The phone sleeps for a minute; the first code counts all the same.
  await page.clock.fastForward(60_000)
  await expect(button(page, '获取验证码')).toBeVisible()
  await accountField(page, '请输入验证码').fill(server.outbox.at(-1)!.text)
  const password = accountField(page, '密码为8～16个字符，且包括字母和数字')
  await password.fill('onlyletters')
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('密码为8～16个字符，且包括字母和数字')
  await password.fill('store2026')
  await accountField(page, '请保持与上方密码一致').fill('store2026')
  // Only the reply fails, so the second tap repeats a change with a code that was already sent
  // once, and still has to succeed.
  await loseReply(page, /forgotPassword/)
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('修改密码成功, 请登录')
  // After success the button is locked, so no further request can be sent before the page changes.
  await expect(button(page, '确定')).toBeDisabled()
  await isAt(page, '/sub-packages/login/pages/login')
  await signedIn(server.url, storeOwner, 'store2026')
})

// Each row holds the button's label, the provider's name, the type sent when binding, and the
// code; `as const` keeps the exact types for the destructuring.
for (const [way, provider, type, code] of [
  ['微信授权', 'weixin', 12, 'wechat-code'],
  ['苹果授权', 'apple', 14, 'apple-id'],
] as const) {
  test(`${way} signs in whoever has bound that account`, async ({ page, server }) => {
    const { token } = await signedIn(server.url, owner)
    await call(server.url, '/account/user/index/authBinding', token, { type, code })
    // The script runs before the page's own code at every load, so it must be added before the
    // page is opened. It is passed to the browser as text and can't see outer variables; hence the
    // argument.
    await page.addInitScript(
      ([provider, code]) => {
        // `code` and `openId` carry the same value, the one bound above, so either leads to the
        // owner.
        const outside = {
          providers: async () => [provider],
          signIn: async () => ({ code }),
          userInfo: async () => ({ openId: code }),
        }
        Object.assign(window, { phoneShell: { system: 'iOS 17.2', outside } })
      },
      [provider, code],
    )
    await openSignIn(page)
    await button(page, way).tap()
    await atWorkbench(page)
  })
}
