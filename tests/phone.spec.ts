/*
 * Checks what depends on timing on a phone: returning from the background, second taps during an
 * animation, dialogs that outlive their page, and a map that is still moving. Animations are left
 * on and often slowed by an added style, which widens the moment in which a wrong tap could land.
 * Requests are counted, aborted or held back to fix the order of events. Fixed waits stand before
 * checks that something did not happen, since an absence can't be awaited.
 */
import {
  button,
  expect,
  holdBack,
  inDialog,
  inSheet,
  isAt,
  leaveAndReturn,
  owner,
  postsTo,
  queriesTo,
  row,
  sheet,
  storeOwner,
  test,
  toast,
  top,
} from './app'

// As on most phones, things move here.
test.use({ contextOptions: { reducedMotion: 'no-preference' } })

const my = '/sub-packages/my/pages'
const storeInfo = `${my}/company/store-info`

// ----------------------------------------------------------------------------------------------- background

test('a page shows again after the background, but not after the file chooser', async ({ page, signIn }) => {
  const loads = queriesTo(page, '/account/user/index/details')
  await signIn(owner, `${my}/staff-info?id=7`)
  await expect(top(page)).toContainText(owner)
  // Counted after the page has shown its data, so the loads of the start are not taken for a
  // reload.
  const before = loads.length

  // Waiting begins before the tap, as the chooser's event could otherwise pass unnoticed.
  const chooser = page.waitForEvent('filechooser')
  await top(page).getByText('头像').tap()
  await chooser
  await leaveAndReturn(page)
  // Gives a wrong reload time to show up; without the pause the count would pass too early.
  await page.waitForTimeout(300)
  expect(loads).toHaveLength(before)

  // The chooser excuses just one return. This one has no chooser before it and has to load exactly
  // once more.
  await leaveAndReturn(page)
  await expect.poll(() => loads.length).toBe(before + 1)
})

test('the background ends no pick and undoes nothing that was typed', async ({ page, signIn }) => {
  await signIn(owner, `${my}/add-staff`)
  const name = top(page).getByRole('textbox').first()
  await name.fill('李二二')
  await row(page, '上级').tap()
  // Once before the picker has opened, and once in it.
  await leaveAndReturn(page)
  await isAt(page, `${my}/select-contacts`)
  await leaveAndReturn(page)
  await top(page).getByPlaceholder('搜索').fill('周六')
  await page.keyboard.press('Enter')
  await top(page).locator('.c-person-row', { hasText: '周六' }).tap()
  await button(page, /^确定/).tap()
  await expect(row(page, '上级')).toContainText('周六')
  // The form was left for the picker and went through the background, and still has to hold what
  // was typed before.
  await expect(name).toHaveValue('李二二')
})

test('a new version asks for a restart on a tab page, and not over a form', async ({ page, signIn }) => {
  await signIn(owner)
  await page.goto(`/#${my}/add-staff`)
  const question = page.getByText('新版本已经准备好')
  // Matches the start document alone, whose address ends with the port and a slash, and not the
  // scripts beside it. It is set after the app has loaded, so the running app has the real entry.
  await page.route(/:\d+\/$/, async route => {
    const response = await route.fetch()
    const text = await response.text()
    // Takes the address of the module script out of the real document. Replacing it makes the
    // document look like that of a newer build.
    const entry = /<script type="module"[^>]*src="([^"]+)"/.exec(text)![1]!
    await route.fulfill({ response, body: text.replaceAll(entry, '/assets/newer.js') })
  })
  // The request for newer.js shows that the app has noticed the new entry. The half second after
  // it gives the question time to appear wrongly over the form.
  const looked = page.waitForResponse(/newer\.js$/, { timeout: 20_000 })
  await leaveAndReturn(page)
  await looked
  await page.waitForTimeout(500)
  await expect(question).toBeHidden()
  // No further return from the background is needed: the question was put off and comes once the
  // tab page shows.
  await page.goBack()
  await expect(question).toBeVisible()
})

// -------------------------------------------------------------------------------------------- quick taps

test('a second tap while a sheet slides away does nothing', async ({ page, signIn }) => {
  await signIn(storeOwner, '/sub-packages/purchase/pages/my-purchase/product-list/product-list?id=12')
  // Two seconds of sliding leave time for the second tap. The doubled :root makes this rule more
  // specific than a plain :root one, whatever their order.
  await page.addStyleTag({ content: ':root:root { --m-slide: 2s }' })
  await top(page).getByPlaceholder('搜索产品名称/产品型号').fill('净味底漆')
  await button(page, '选购净味底漆').click()
  await sheet(page).getByRole('spinbutton').last().fill('10')
  const added = postsTo(page, '/cart/add')
  const add = inSheet(page, '加入采购车')
  await add.tap()
  await expect(toast(page)).toHaveText('成功加入购物车')
  // Forced, because an ordinary tap first waits for the button to stand still, and by then the
  // sheet would be gone.
  await add.tap({ force: true })
  await expect(sheet(page)).toHaveCount(0)
  expect(added).toHaveLength(1)
})

test('the second of two quick taps does not answer the question that the first one brings', async ({
  page,
  signIn,
}) => {
  // An aborted request leaves open whether the order was saved, which is what the later question
  // is about. The recording still counts the attempt.
  await page.route(/index\/addCart/, route => route.abort())
  const orders = postsTo(page, '/index/addCart')
  await signIn(storeOwner)
  await page.addStyleTag({ content: '.van-dialog > * { animation-duration: 2s !important }' })
  const checkout = '/sub-packages/purchase/pages/my-purchase/car-place-order?cartIds=[203]'
  // Opens the checkout and confirms the order, then returns the same tap for repeating. It works
  // by screen position, so the repeat hits whatever has come to lie there, not the button it was
  // measured on.
  async function order() {
    await page.evaluate(address => (location.hash = address), checkout)
    await button(page, '提交订单').tap()
    const confirm = inDialog(page, '确定')
    // Not even the first dialog since the start takes it.
    await confirm.tap({ force: true })
    // A trial tap waits until the button could be tapped but doesn't tap. The box is thus measured
    // after the animation, at the button's resting place.
    await confirm.tap({ trial: true })
    const { x, y } = (await confirm.boundingBox())!
    const tap = () => page.touchscreen.tap(x + 20, y + 20)
    await tap()
    return tap
  }
  // The first order fails on the network, which makes the next one ask before it sends anything.
  await order()
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  await page.goBack()
  await isAt(page, '/pages/index/workbench')

  const tapAgain = await order()
  // Waits just until the question is in the document, not until it is visible, so that the
  // repeated tap comes as early as possible.
  await page.getByText('可能已经保存').first().waitFor({ state: 'attached' })
  await tapAgain()
  await expect(inDialog(page, '仍要提交')).toBeVisible()
  // The one request is that of the first order. A second would mean that the quick tap had
  // answered 仍要提交.
  expect(orders).toHaveLength(1)
})

for (const reducedMotion of ['reduce', 'no-preference'] as const)
  test(`no quick tap answers a question that follows another: ${reducedMotion}`, async ({ page, signIn }) => {
    // Overrides the setting for the whole file, so the protection is tested with and without
    // reduced motion.
    await page.emulateMedia({ reducedMotion })
    await signIn('13800000050', '/sub-packages/client/pages/client/client-list')
    await page.addStyleTag({ content: '.van-dialog > * { animation-duration: 3s !important }' })
    await top(page).locator('.c-page-list').getByRole('heading').first().tap()
    await button(page, /^1\d{10}$/).tap()
    await inDialog(page, '云电话呼叫').tap()
    await inDialog(page, '确定').tap()
    // Picked out by its text, as the dialog just answered may still be in the document while it
    // fades.
    const next = page.getByRole('dialog').filter({ hasText: '是否确定使用云电话呼叫？' })
    await next.waitFor()
    // With an animation of 3 seconds the dialog is still arriving after these 200 ms, and the
    // forced tap must have no effect.
    await page.waitForTimeout(200)
    await next.getByRole('button', { name: '确定' }).tap({ force: true })
    // It is still there to be answered.
    await next.getByRole('button', { name: '取消' }).tap()
  })

test('the second of two quick taps on a row neither closes its sheet nor chooses there', async ({
  page,
  signIn,
}) => {
  await signIn(owner, '/sub-packages/collection/pages/collection/collection-update?id=302')
  const payment = row(page, '客户付款方式')
  await expect(payment).toContainText('支付宝')
  // On the lower screen the sheet comes over the row.
  for (const height of [844, 460]) {
    await page.setViewportSize({ width: 390, height })
    await payment.tap({ trial: true })
    const { x, y } = (await payment.boundingBox())!
    // Raw taps at one point: the first opens the sheet, and the second, 120 ms later, meets what
    // now covers the row. On the tall screen that could close the sheet, on the low one choose
    // from it.
    await page.touchscreen.tap(x + 200, y + 20)
    await page.waitForTimeout(120)
    await page.touchscreen.tap(x + 200, y + 20)
    // Being able to tap 关闭 shows that the second tap didn't close the sheet.
    await inSheet(page, '关闭').tap()
    await expect(sheet(page)).toHaveCount(0)
    await expect(payment).toContainText('支付宝')
  }
})

// -------------------------------------------------------------------------------- what goes with its page

test('a question goes when the sign-in has ended', async ({ page, signIn }) => {
  let endSignIn = () => {}
  // Takes the promise's resolve function out, so the test decides when the held answer arrives.
  // The question has to be open before the server reports the ended sign-in.
  const hasEnded = new Promise<void>(resolve => (endSignIn = resolve))
  await page.route('**/appPush/getSetting*', async route => {
    await hasEnded
    await route.fulfill({ json: { code: 100, msg: '请重新登录' } })
  })
  await signIn(owner, `${my}/setting/setting`)
  await button(page, /退出/).tap()
  const question = page.getByText('是否确认退出当前账号？')
  await expect(question).toBeVisible()
  endSignIn()
  await isAt(page, '/sub-packages/login/pages/login')
  await expect(question).toBeHidden()
})

test('a chosen photo is released some minutes after its page, and no sooner', async ({ page, signIn }) => {
  // Installed before the app starts, so that its timers run on the clock that is moved forward
  // below.
  await page.clock.install()
  await signIn(owner, `${my}/role-rule`)
  // Changing the hash opens the page without a reload, leaving the role page below it in the
  // history.
  await page.evaluate(path => (location.hash = path), `${my}/staff-info?id=7`)
  // Wraps the browser's two functions to keep the number of unreleased files on the body, where
  // the test can read it: 1 after a photo is chosen, 0 after its release. A reload would lose the
  // wrappers.
  await page.evaluate(() => {
    const { createObjectURL, revokeObjectURL } = URL
    const held = new Set<string>()
    const count = () => (document.body.dataset.files = String(held.size))
    URL.createObjectURL = file => {
      const address = createObjectURL(file)
      held.add(address)
      count()
      return address
    }
    URL.revokeObjectURL = address => {
      revokeObjectURL(address)
      held.delete(address)
      count()
    }
  })
  const chooser = page.waitForEvent('filechooser')
  await top(page).getByText('头像').tap()
  const stored = page.waitForResponse('**/addOrUpdate')
  await (await chooser).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await stored
  const body = page.locator('body')

  // The page below may have been handed the photo.
  await page.goBack()
  await isAt(page, `${my}/role-rule`)
  // Ten minutes with the lower page still open must not release the photo.
  await page.clock.fastForward('10:00')
  await expect(body).toHaveAttribute('data-files', '1')

  await button(page, '返回').tap()
  await isAt(page, '/pages/index/workbench')
  await expect(body).toHaveAttribute('data-files', '1')
  // The time counts from the leaving of that last page: still 1 right after it, and 0 ten minutes
  // later.
  await page.clock.fastForward('10:00')
  await expect(body).toHaveAttribute('data-files', '0')
})

test('a store that starts on the page of all functions keeps its coins, also without a network', async ({
  page,
  signIn,
}) => {
  const details = '**/account/company/index/details*'
  await signIn(storeOwner, '/sub-packages/workbench/pages/workbench/workbench-all')
  await expect(button(page, '金币').last()).toBeVisible()
  // After the reload the details can't be fetched, so the coins can appear only from what the
  // first visit left behind.
  await page.route(details, route => route.abort())
  await page.reload()
  await expect(button(page, '金币').last()).toBeVisible()
})

// --------------------------------------------------------------------------------------------------- places

test('the map names the place under the pin, and never shows the address of the one before', async ({
  page,
  signIn,
}) => {
  await signIn(storeOwner, storeInfo)
  await row(page, '精准定位').tap()
  const map = page.getByRole('dialog', { name: '选择位置' })
  await expect(map).toContainText('古墩路701号')
  await expect(map.getByLabel('地点名称')).toHaveValue('建材家居广场')

  // Holds the answers to later lookups until answer() is called, so both drags happen with no
  // address known.
  const answer = await holdBack(page, /getReverseAddress/)
  for (let drags = 0; drags < 2; drags++) {
    await map.locator('.map-ground').hover({ position: { x: 100, y: 200 } })
    await page.mouse.down()
    await page.mouse.move(200, 400, { steps: 5 })
    await page.mouse.up()
    await expect(map).toContainText('正在查找地址')
  }
  // While the lookup is open the name must be empty rather than that of the old place, which could
  // be confirmed by mistake.
  await expect(map.getByLabel('地点名称')).toHaveValue('')
  answer()
  await expect(map.getByLabel('地点名称')).toHaveValue('建材家居广场附近')
  await map.getByRole('button', { name: '确定' }).tap()
  await expect(map).toBeHidden()
})

test('the place under the pin keeps its name over the keyboard, and a map that glides stops for 确定', async ({
  page,
  signIn,
}) => {
  await signIn(owner, '/sub-packages/sign/pages/edit-worktime')
  await row(page, /^位置/).tap()
  const map = page.getByRole('dialog', { name: '选择位置' })
  await expect(map.getByLabel('地点名称')).toHaveValue('示范品牌上海展厅')
  // Starts after the first name has arrived, so the lookup for it isn't counted.
  const lookups = queriesTo(page, '/getReverseAddress')
  // Lowers the screen as an opening keyboard does. The pin's place must not count as moved, so no
  // lookup may follow.
  await page.setViewportSize({ width: 390, height: 501 })
  await page.waitForTimeout(500)
  expect(lookups).toEqual([])
  await expect(map).not.toContainText('米')
  await map.locator('.map-ground').hover({ position: { x: 100, y: 200 } })
  await page.mouse.down()
  await page.mouse.move(200, 400, { steps: 5 })
  await page.mouse.up()
  // Comes right after the release, with no wait for the map to settle. 附近 in the row shows that
  // the dragged place was taken.
  await map.getByRole('button', { name: '确定' }).click()
  await expect(row(page, /^位置/)).toContainText('附近')
})
