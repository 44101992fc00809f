import type { Page } from '@playwright/test'
import type { Server } from '../server/app'
import { button, expect, top } from './app'

// What the tests that register or sign in by hand share.

export const accountField = (page: Page, hint: string) => top(page).getByPlaceholder(hint, { exact: true })
export const agree = (page: Page) => top(page).getByRole('checkbox').tap()

/** A phone on which nobody has signed in yet, but where the privacy notice has been accepted. */
export async function openSignIn(page: Page): Promise<void> {
  await page.addInitScript(() => {
    localStorage.setItem('has_read_privacy', 'true')
    localStorage.setItem('agreementFlag', 'true')
  })
  await page.goto('/')
  await expect(button(page, '登录')).toBeVisible()
}

/** Goes from the sign-in page to a form that asks for an SMS code, and fills in the number and both codes. */
export async function proveMobile(
  page: Page,
  { outbox }: Server,
  form: '一键注册' | '手机验证',
  mobile: string,
): Promise<void> {
  const captcha = page.waitForResponse(/captchas\/captcha/)
  await button(page, form).tap()
  await captcha
  await accountField(page, '请输入图片验证码').fill(outbox.at(-1)!.text)
  await accountField(page, '请输入您的手机号').fill(mobile)
  await button(page, '获取验证码').tap()
  await expect(top(page).getByText(/^重试/)).toBeVisible()
  await accountField(page, '请输入验证码').fill(outbox.at(-1)!.text)
}

export async function chooseBrandType(page: Page): Promise<void> {
  await accountField(page, '请选择企业类型').tap()
  await top(page).getByText('品牌方').tap()
  await button(page, '确定').tap()
  await expect(accountField(page, '请选择企业类型')).toHaveValue('品牌方')
}

export async function chooseCapital(page: Page): Promise<void> {
  await top(page).getByText('请选择企业所在城市').tap()
  await top(page).getByText('北京市').first().tap()
  const cities = top(page).locator('.van-picker:visible .van-picker-column').nth(1)
  await cities.getByText('北京市').tap()
  await button(page, '确定').tap()
  await expect(top(page).getByText(/^北京市，/)).toBeVisible()
}

export async function chooseIndustry(page: Page, name: string): Promise<void> {
  await accountField(page, '请选择行业').tap()
  await top(page).getByText(name, { exact: true }).tap()
  await expect(accountField(page, '请选择行业')).toHaveValue(`装修建材>${name}`)
}

export async function setFirstPassword(page: Page, password: string, repeated = password): Promise<void> {
  await accountField(page, '8～16个字符，且包括字母和数字').fill(password)
  await accountField(page, '请保持与上方密码一致').fill(repeated)
  await button(page, '确定').tap()
}
