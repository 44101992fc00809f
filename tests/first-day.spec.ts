/*
 * Checks that a setting shows as off but usable before its first save, and that this save lasts.
 * Each case registers its own company, puts the first-day answers in place before signing in, and
 * taps one switch. It then signs in again to read the switch back.
 */
import { button, expect, registerCompany, test, toggle } from './app'
import { watchCalls } from './calls'
import { firstDay } from './production-day'

// A company that has never saved a setting, with an API that has no record of it until then.

const rules = '/sub-packages/clues/pages/clues-rule'

for (const [place, { address, name, confirm }] of [
  { address: `${rules}/configuration`, name: '抢单限制' },
  { address: `${rules}/clues-regulation`, name: '日报' },
  { address: `${rules}/cooperation`, name: '开启协作人' },
  { address: '/sub-packages/client/pages/client/client-rule', name: '合同是否审批' },
  { address: '/sub-packages/sign/pages/edit-outrules', name: '上传图片只能拍照', confirm: '确定' },
].entries())
  test(`${name} takes the first save`, async ({ page, server, signIn }) => {
    // The index keeps the companies apart: the third case, with index 2, signs in as 13900003302.
    // A two-digit index would make the number too long.
    const mobile = `1390000330${place}`
    await registerCompany(server, mobile)
    await firstDay(page)
    const calls = watchCalls(page)
    await signIn(mobile, address)
    const setting = toggle(page, name)
    await expect(setting).not.toBeChecked()
    await expect(setting).not.toHaveClass(/disabled/)
    // The wait begins before the tap, or a quick answer could be missed.
    const saved = page.waitForResponse(response => response.request().method() === 'POST')
    await setting.tap()
    if (confirm) await button(page, confirm).tap()
    expect(await (await saved).json()).toMatchObject({ code: 0 })
    await signIn(mobile, address)
    await expect(setting).toBeChecked()
    await calls.settled()
    await expect(button(page, '重新加载')).toHaveCount(0)
  })
