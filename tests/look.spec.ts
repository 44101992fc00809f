/*
 * Measures whether things fit and can be reached on small screens, mostly by comparing the boxes
 * of elements in CSS pixels. The first group runs once for each of two phone sizes; the later
 * tests shrink the window themselves where a keyboard or enlarged text matters. A few tests check
 * behaviour instead: what a tap opens, which question is red and where the focus lies.
 */
import type { Locator } from '@playwright/test'
import { button, expect, owner, row, test, toast, top } from './app'

// As on most phones, things move here.
test.use({ contextOptions: { reducedMotion: 'no-preference' } })

const MY = '/sub-packages/my/pages'
/**
 * Written the way browsers report a computed colour, because `toHaveCSS` compares with that text.
 */
const DANGER = 'rgb(201, 36, 36)'

/**
 * An element that isn't visible has no box; the test then fails as soon as a coordinate is read.
 */
const box = async (element: Locator) => (await element.boundingBox())!

for (const viewport of [
  { width: 390, height: 844 },
  { width: 320, height: 568 },
]) {
  test.describe(`on a phone ${viewport.width} px wide`, () => {
    test.use({ viewport })

    test('the consent of the first start can be given', async ({ page }) => {
      await page.goto('/#/sub-packages/login/pages/login')
      // A ratio of 1 asks for the whole button, so one cut off at the edge fails.
      await expect(page.getByRole('button', { name: '同意', exact: true })).toBeInViewport({ ratio: 1 })
    })

    test('the toast leaves the way to try again free', async ({ page, signIn }) => {
      await signIn(owner, `${MY}/setting/setting`)
      await expect(top(page).getByRole('switch')).toBeVisible()
      // Calls are cut only after the settings page stands, so that the failure hits the page
      // opened next.
      await page.route('**/account/**', route => route.abort())
      await top(page).getByText('切换企业').click()
      const retry = await box(button(page, '重新加载'))
      const message = await box(toast(page))
      // The toast has to end above the button: one that starts at 300 and is 40 high needs a
      // button that starts below 340.
      expect(message.y + message.height).toBeLessThan(retry.y)
    })

    test('a switch has its name and its full width', async ({ page, signIn }) => {
      await signIn(owner, `${MY}/setting/setting`)
      const { width } = await box(top(page).getByRole('switch', { name: '接收个性化推送' }))
      expect(width).toBeGreaterThanOrEqual(44)
    })

    test('radios and the buttons of the bar have room for a finger', async ({ page, signIn }) => {
      await signIn(owner, `${MY}/company/apply-authorization?id=13`)
      expect((await box(top(page).getByRole('radio', { name: '经销商' }))).height).toBeGreaterThanOrEqual(44)
      const { y, height } = await box(button(page, '提交申请'))
      expect(height).toBe(44)
      // At least 4 px stay free under the button: it must end at 840 or higher up on the 844 px
      // screen, and at 564 on the 568 px one.
      expect(y + height).toBeLessThanOrEqual(viewport.height - 4)
    })
  })
}

test('a tap on the label of the region opens its wheels', async ({ page, signIn }) => {
  await signIn(owner, `${MY}/company/company-info`)
  // The position counts from the row's upper left corner and so hits the label; a plain click
  // would go to the middle of the row.
  await row(page, '所在区域').click({ position: { x: 30, y: 24 } })
  await expect(page.locator('.van-picker')).toBeVisible()
})

test('only a question that destroys is confirmed in red', async ({ page, signIn }) => {
  // A locator is resolved anew at each use, so this one serves both questions.
  const confirm = page.getByRole('dialog').getByRole('button', { name: '确定' })
  await signIn(owner, `${MY}/setting/setting`)
  await top(page).getByText('注销账号').click()
  await button(page, '注销').click()
  await expect(confirm).toHaveCSS('color', DANGER)
  // Cancelling keeps the account, which the second half of the test needs.
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await button(page, '返回').click()
  await top(page).getByText('退出登录').click()
  await expect(confirm).toBeVisible()
  await expect(confirm).not.toHaveCSS('color', DANGER)
})

test('the counter of a long text stands below its last line', async ({ page, signIn }) => {
  await signIn(owner, '/sub-packages/clues/pages/clues/clues-follow?id=101')
  const text = await box(top(page).locator('.c-textarea textarea'))
  // With a text box from 200 to 320, the counter may start at 320 but not before.
  expect((await box(top(page).locator('.c-textarea small'))).y).toBeGreaterThanOrEqual(text.y + text.height)
})

test('over the keyboard a colleague can be searched for above the button of the page', async ({
  page,
  signIn,
}) => {
  await signIn(owner, '/sub-packages/clues/pages/clues/clues-designate?cluesId=101')
  const field = top(page).getByPlaceholder('员工名')
  await field.tap()
  // The lower height stands for the room that an open keyboard leaves.
  await page.setViewportSize({ width: 360, height: 330 })
  await field.scrollIntoViewIfNeeded()
  const { y, height } = await box(field)
  expect(y + height).toBeLessThan((await box(button(page, /^确定/))).y)
})

test("a company's name is cut only where the whole line is too short for it", async ({ page, signIn }) => {
  await signIn(owner, `${MY}/company/company-distributor?type=2`)
  const name = top(page).locator('.company-card strong').first()
  // A name of 16 characters is put straight into the page, so the test doesn't depend on the names
  // in the data.
  await name.evaluate(name => (name.textContent = '上海市闵行区佳美木地板建材经营部'))
  // The difference is the part of the text that is cut off; zero or less means that it is shown
  // whole.
  expect(await name.evaluate(name => name.scrollWidth - name.clientWidth)).toBeLessThanOrEqual(0)
})

test('with enlarged text, the own name and the contract of a reminder are read whole', async ({
  page,
  signIn,
}) => {
  // Android shows a page with text of 130 % as if the phone were this narrow.
  await page.setViewportSize({ width: 277, height: 600 })
  // For a text 210 px wide in a box of 180 px this gives 30, the pixels that can't be read.
  const hidden = (text: Locator) => text.evaluate(text => text.scrollWidth - text.clientWidth)
  await signIn(owner, '/pages/index/my')
  expect(await hidden(top(page).locator('.user-card strong'))).toBe(0)
  await signIn(owner, '/pages/remind/remind')
  const contract = top(page).getByText(/^合同 - HT/)
  expect(await hidden(contract.first())).toBe(0)
})

test('with enlarged text, the buttons of the first question stay within it', async ({ page }) => {
  await page.setViewportSize({ width: 277, height: 490 })
  await page.goto('/#/sub-packages/login/pages/login')
  const agree = await box(button(page, '同意'))
  const question = await box(page.getByRole('dialog'))
  // Compares right edges: a button at 150 that is 90 wide needs a dialog that reaches beyond 240.
  expect(agree.x + agree.width).toBeLessThan(question.x + question.width)
})

test('the staff search opens ready for typing', async ({ page, signIn }) => {
  await signIn(owner, `${MY}/address-book`)
  await top(page).getByRole('button', { name: '搜索' }).click()
  // Nothing taps the field in between, so the page itself has to set the focus.
  await expect(top(page).locator('.c-search-nav input')).toBeFocused()
})
