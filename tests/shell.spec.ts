/*
 * Tests the frame around the screens: history and the back button, dragging and pulling, start and
 * sign-in, code that fails to load, and use without a network. Most tests sign in, open pages by
 * taps or by the address, and then look at the page on top. Faults are made by routes that abort
 * or hold requests, so these have to be in place before the app asks for the code in question.
 * Where a reply is held, the test first waits for the state in between and then lets it go.
 */
import type { Page } from '@playwright/test'
import {
  button,
  chooseInSheet,
  choosePicture,
  expect,
  field,
  holdBack,
  isAt,
  owner,
  panel,
  row,
  startByMessage,
  test,
  toast,
  top,
} from './app'
import { finger, swipe } from './touch'

// As on most phones, things move here.
test.use({ contextOptions: { reducedMotion: 'no-preference' } })

const my = '/sub-packages/my/pages'
/**
 * Returns the pending check, so a call without await would test nothing.
 */
const title = (page: Page, text: string) => expect(top(page).locator('header').first()).toContainText(text)
/**
 * Pages scroll inside their own body element, so the position of the window would tell nothing.
 */
const scrollTop = (page: Page) =>
  top(page)
    .locator('.page-body')
    .evaluate(body => body.scrollTop)

/** From the workbench over the me tab to the address book and a person in it. */
async function openPerson(page: Page): Promise<void> {
  await top(page).getByRole('button', { name: '我的' }).tap()
  await top(page).getByRole('button', { name: '通讯录' }).tap()
  await title(page, '管理通讯录')
  await top(page).getByRole('button', { name: '王一' }).tap()
  await title(page, '个人信息')
}

test('going back closes page by page, and the lower ones are as they were left', async ({ page, signIn }) => {
  await signIn(owner, `${my}/role-manage/feature-select`)
  // The content has to be there first: a body that is still short could not be scrolled to 700.
  await expect(top(page)).toContainText('业务管理')
  await top(page)
    .locator('.page-body')
    .evaluate(body => (body.scrollTop = 700))
  await page.evaluate(path => (location.hash = path), `${my}/role-rule`)
  await title(page, '角色权限说明')
  await page.goBack()
  await title(page, '选择功能')
  expect(await scrollTop(page)).toBe(700)
})

test('a reload keeps the pages below, also three deep', async ({ page, signIn }) => {
  await signIn(owner)
  await openPerson(page)
  // The workbench with its me tab, the address book and the person are now on the stack, and all
  // of it has to be rebuilt from what outlives a reload.
  await page.reload()
  await title(page, '个人信息')
  await expect(top(page)).toContainText(owner)
  await top(page).getByRole('button', { name: '返回' }).tap()
  await title(page, '管理通讯录')
  // The button in the page and the browser's own way back are both used, as they must agree on the
  // history.
  await page.goBack()
  await title(page, '我的')
  await page.goForward()
  await title(page, '管理通讯录')
})

test('the home button leads to the workbench, and from there no page comes back', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await openPerson(page)
  await top(page).getByRole('button', { name: '回到工作台' }).tap()
  await expect(top(page)).toContainText('常用功能')
  // Forward finds nothing to open: the person and the address book are gone for good.
  await page.goForward()
  await expect(top(page)).toContainText('常用功能')
})

test('the back button closes what is open over a page first', async ({ page, signIn }) => {
  await signIn(owner)
  await openPerson(page)
  await top(page).getByRole('button', { name: '返回' }).tap()
  await top(page).getByRole('button', { name: '通讯录设置' }).tap()
  await top(page).getByRole('button', { name: '更多' }).tap()
  const choice = top(page).getByRole('button', { name: '批量移动成员' })
  await expect(choice).toBeVisible()
  // This step back is spent on the menu, so the address book stays open below it.
  await page.goBack()
  await expect(choice).toBeHidden()
  await title(page, '管理通讯录')
})

test('on the first page the back button closes what is open, once nothing covers it', async ({
  page,
  signIn,
}) => {
  // The browser takes the Escape key for the same wish as the phone's back button.
  const pressBack = () => page.keyboard.press('Escape')
  await signIn(owner, '/sub-packages/clues/pages/clues/clues')
  await button(page, '筛选').tap()
  await row(page, '跟进人/协作人').tap()
  await isAt(page, `${my}/select-contacts`)
  // Pressed on the page that covers the panel. The panel must not take it, and is still open after
  // the return.
  await pressBack()
  await page.goBack()
  await expect(panel(page)).toBeVisible()
  await pressBack()
  await expect(panel(page)).toBeHidden()

  // The same for a map, on another page that is the first one.
  await signIn(owner, '/sub-packages/sign/pages/edit-worktime')
  await row(page, /^位置/).tap()
  const map = page.getByRole('dialog', { name: '选择位置' })
  await expect(map).toBeVisible()
  await pressBack()
  await expect(map).toBeHidden()
})

test('a press that closes a panel gives up the page that is still coming', async ({ page, signIn }) => {
  // The function that would let the script go is not kept, so the page cannot arrive during the
  // test.
  await holdBack(page, /\/assets\/my-.*js/)
  await signIn(owner, '/sub-packages/clues/pages/clues/clues')
  await button(page, '筛选').tap()
  await row(page, '跟进人/协作人').tap()
  const waiting = page.locator('.app-loading')
  await expect(waiting).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(panel(page)).toBeHidden()
  // With the panel the waiting ends too, otherwise the page could still open over the list later
  // on.
  await expect(waiting).toBeHidden()
})

test('a press that closes a picture leaves the dialog that came below it', async ({ page, signIn }) => {
  await signIn(owner, '/sub-packages/clues/pages/clues/clues-new')
  await chooseInSheet(page, '线索类型', 'toc')
  await field(page, '姓名').fill('司马婉清')
  await chooseInSheet(page, '线索来源', '自然到店')
  await field(page, '电话').fill('13911110022')
  await button(page, '展开').tap()
  await choosePicture(page)
  // Holds the reply to the saving, which leaves time to open the picture before the dialog
  // appears.
  const answer = await holdBack(page, /clue\/index\/addOrUpdate/)
  await button(page, '提交').tap()
  await top(page).locator('.page-body img').last().tap()
  const picture = page.locator('.van-image-preview')
  await expect(picture).toBeVisible()
  answer()
  const saved = top(page).getByText('线索创建成功')
  // The press must come only when both are there, with the dialog under the picture.
  await expect(saved).toBeAttached()
  await page.keyboard.press('Escape')
  await expect(picture).toBeHidden()
  await expect(saved).toBeVisible()
})

test('a press that closes a question leaves the panel below it open', async ({ page, signIn }) => {
  await signIn(owner, '/sub-packages/product/pages/product/create-single-pro')
  await button(page, '多规格').tap()
  await row(page, '产品规格').tap()
  const start = top(page).getByText('启动组合规格')
  await start.tap()
  const question = page.getByRole('dialog').filter({ hasText: '组合规格提示' })
  // Escape goes to the element in focus, so the question must have taken the focus before the key
  // is pressed.
  await expect(question).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(question).toBeHidden()
  await expect(start).toBeVisible()
})

test('where the screen shows only a part of the page, a drag past its end moves on to the rest', async ({
  page,
  signIn,
}) => {
  // Serves the start page with a zoom of 2, so the screen shows only part of it. The text replaced
  // has to match the page's own exactly, since replace changes nothing otherwise.
  await page.route(/:\d+\/$/, async route => {
    const response = await route.fetch()
    await route.fulfill({
      response,
      body: (await response.text()).replace('initial-scale=1, maximum-scale=1', 'initial-scale=2'),
    })
  })
  await signIn(owner, `${my}/add-staff`)
  await expect(row(page, '上级')).toBeAttached()
  await swipe(page, [100, 300], [100, 100])
  // pageTop is the offset of the visible part within the page, and grows only if the browser
  // itself has moved on.
  await expect.poll(() => page.evaluate(() => visualViewport!.pageTop)).toBeGreaterThan(0)
})

test('tabs keep what they show, and quick taps open one page', async ({ page, signIn }) => {
  await signIn(owner)
  const rings = top(page).locator('.c-ring').first()
  // A mark on the element itself. It would be missing if the tab were drawn anew on the return.
  await rings.evaluate(ring => ring.setAttribute('data-same', 'yes'))
  await top(page).getByRole('button', { name: '我的' }).tap()
  const entry = (name: string) => top(page).getByRole('button', { name }).elementHandle()
  // Both clicks happen in one go, before a page can open between them. The last one wins, and a
  // single step back returns to the me tab, so 通讯录 was never put on the stack.
  await page.evaluate(
    entries => entries.forEach(entry => (entry as HTMLElement).click()),
    [await entry('通讯录'), await entry('设置')],
  )
  await title(page, '设置')
  await page.goBack()
  await title(page, '我的')
  await top(page).getByRole('button', { name: '工作台' }).tap()
  await expect(top(page).locator('.c-ring').first()).toHaveAttribute('data-same', 'yes')
})

test('a list that was scrolled is pulled down again once it is back at its top', async ({ page, signIn }) => {
  await signIn(owner, '/sub-packages/client/pages/client/client-list')
  await expect(top(page).locator('.c-card')).toHaveCount(10)
  await top(page)
    .locator('.page-body')
    .evaluate(async body => {
      // Waits for the scroll event after each step. Browsers merge quick scrolling into one event,
      // and the page might then never notice that it had left the top.
      for (const to of [300, 0]) {
        body.scrollTo(0, to)
        await new Promise(scrolled => body.addEventListener('scroll', scrolled, { once: true }))
      }
    })
  // Listens before the swipe, as the request could be over by the time a later listener started.
  const reloaded = page.waitForRequest(/mall\/getList/)
  await swipe(page, [200, 300], [200, 600])
  await reloaded
})

test('a pull ends with the finger, also when the list has come under it', async ({ page, signIn }) => {
  const answer = await holdBack(page, /mall\/getList/)
  await signIn(owner, '/sub-packages/client/pages/client/client-list')
  const touch = await finger(page)
  // The pull begins while the list is still empty, and the finger stays down until after the cards
  // have come.
  await touch('touchStart', { x: 200, y: 500 })
  await touch('touchMove', { x: 200, y: 550 })
  // 200 pixels below the start, enough for the hint to let go.
  await touch('touchMove', { x: 200, y: 700 })
  await expect(top(page)).toContainText('松开刷新')
  answer()
  await expect(top(page).locator('.c-card')).toHaveCount(10)
  // The first request has been answered by now, so only a new one can fulfil this.
  const reloaded = page.waitForRequest(/mall\/getList/)
  await touch('touchEnd')
  await reloaded
  await expect(top(page)).not.toContainText('松开刷新')
})

test('a page with nothing to refresh is not pulled down', async ({ page, signIn }) => {
  await signIn(owner, '/sub-packages/sweep-floor/page/sweep-floor/sweep-floor-rules')
  await expect(top(page)).toContainText('流入线索池')
  await swipe(page, [200, 300], [200, 600])
  await expect(top(page).getByText('正在刷新')).toBeHidden()
})

test('without a token every way in leads to the sign-in page', async ({ page }) => {
  await page.goto(`/#${my}/address-book`)
  await isAt(page, '/sub-packages/login/pages/login')
})

test('a token that the server no longer knows leads to the sign-in page', async ({ page, signIn }) => {
  await signIn(owner)
  await page.evaluate(() => {
    // The record is JSON within a JSON string, so it is parsed twice here and packed twice again.
    // Only the token changes, so the app still takes itself to be signed in.
    const record = JSON.parse(JSON.parse(localStorage.loginData))
    localStorage.loginData = JSON.stringify(JSON.stringify({ ...record, token: 'gone' }))
  })
  await page.reload()
  await isAt(page, '/sub-packages/login/pages/login')
})

// ------------------------------------------------------------------------------------------- a weak network

/** Lets no request for a piece of the app's code through until it is let go. */
async function cutOff(page: Page, piece: RegExp) {
  // Playwright asks the route added last first. That is why the later one, which continues, wins
  // over this one, which aborts.
  await page.route(piece, route => route.abort())
  // To take the route away could lose another script that is on its way.
  return () => page.route(piece, route => route.continue())
}

/** What has been imported in vain: many browsers don't try that again before the next start. */
function failedImports(page: Page): string[] {
  const failed: string[] = []
  // Fills the list as events arrive, so it should be read only after the page has shown the
  // failure.
  page.on('requestfailed', request => request.resourceType() === 'script' && failed.push(request.url()))
  return failed
}

test('without its own code the app says so and can be started again', async ({ page }) => {
  const letGo = await cutOff(page, /\/assets\/app-.*js/)
  await page.goto('/')
  const again = page.getByRole('button', { name: '网络连接不上，点此重试' })
  await expect(again).toBeVisible()
  await letGo()
  await again.tap()
  await expect(top(page).getByRole('button', { name: '同意', exact: true })).toBeVisible()
  await expect(again).toBeHidden()
})

test('a page whose code does not come is told, and comes with a later tap', async ({ page, signIn }) => {
  const code = /\/assets\/my\.setting-.*js/
  const failed = failedImports(page)
  await cutOff(page, code)
  await signIn(owner, '/pages/index/my')
  await top(page).getByRole('button', { name: '设置' }).tap()
  await expect(toast(page)).toHaveText('页面打开失败，请检查网络后重试')
  // The toast has come although no request of type script failed, so the loss was noticed before
  // anything was imported.
  expect(failed).toEqual([])
  // The network is back, but slow: what is asked for now comes once the wait has been seen.
  let arrive = () => {}
  const arrival = new Promise<void>(resolve => (arrive = resolve))
  // Added after the route that aborts, so it takes over from it, and holds the code until arrive
  // is called.
  await page.route(code, async route => {
    await arrival
    await route.continue()
  })
  await top(page).getByRole('button', { name: '设置' }).tap()
  await expect(page.locator('.app-loading')).toBeVisible()
  arrive()
  await title(page, '设置')
  await expect(page.locator('.app-loading')).toBeHidden()
})

for (const [bar, start, tab, code] of [
  ['of the app', '/pages/index/workbench', '我的', /\/assets\/index\.my-.*js/],
  ['of an area', '/sub-packages/clues/pages/clues/clues', '设置', /\/assets\/clues\.clues-rule-.*js/],
] as const)
  test(`a tab bar ${bar} tells when its page does not come`, async ({ page, signIn }) => {
    // Cut off before signing in, so that nothing can fetch the code early.
    await cutOff(page, code)
    await signIn(owner, start)
    await top(page).locator('.c-tab-row').getByRole('button', { name: tab }).tap()
    await expect(toast(page)).toHaveText('页面打开失败，请检查网络后重试')
  })

test('styles that do not come are asked for again', async ({ page }) => {
  const letGo = await cutOff(page, /\/assets\/.*css/)
  const lost = page.waitForEvent('requestfailed')
  await page.goto('/')
  // The first attempt must really have failed. Restored too soon, the styles would come at once
  // and nothing would be asked for again.
  await lost
  await letGo()
  // Browsers give the body a margin of 8px by themselves, so 0px proves that the styles have
  // arrived.
  await expect(page.locator('body')).toHaveCSS('margin', '0px')
})

// Each entry holds the name for the title, the start of the script's file name, the page, the
// label of the button to retry, and an element that exists once the piece is there.
for (const [name, piece, path, retry, shown] of [
  // What lies around this one opens another page.
  [
    'a chart',
    'chart-library',
    'statistics/pages/sign/pages/month-report?type=team',
    /点击重试/,
    '.drawing > div',
  ],
  [
    'the editor',
    'rich-editor',
    'product/pages/create-product/edit-text/edit-text',
    '重新加载',
    '.ProseMirror',
  ],
  ['a map', 'map', 'sign/pages/clock-details?id=1&type=outSide', /点击重试/, '.leaflet-container'],
] as const)
  test(`${name} that does not come is told, and comes with the next try`, async ({ page, signIn }) => {
    await signIn(owner)
    const failed = failedImports(page)
    const letGo = await cutOff(page, new RegExp(`/assets/${piece}-.*js`))
    await page.evaluate(path => (location.hash = `/sub-packages/${path}`), path)
    const again = top(page).getByRole('button', { name: retry }).first()
    await expect(again).toBeVisible()
    expect(failed).toEqual([])
    await letGo()
    await again.tap()
    await expect(top(page).locator(shown).first()).toBeVisible()
    // A page opens a little after its tap.
    await page.waitForTimeout(500)
    // The tap was meant for the retry alone, so the page is still the one opened above.
    await isAt(page, `/sub-packages/${path.split('?')[0]}`)
  })

test('wheels that do not come are told, and come when the network is back', async ({ page, signIn }) => {
  const letGo = await cutOff(page, /\/assets\/wheels-.*js/)
  await signIn(owner)
  await top(page).getByRole('button', { name: '本月' }).tap()
  await page.getByText('自定义开始时间').tap()
  await expect(toast(page)).toHaveText('打开失败，请检查网络后重试')
  await letGo()
  // No second tap: the wheels that were asked for come by themselves.
  await expect(page.locator('.van-picker')).toBeVisible()
})

for (const [start, shown] of [
  ['/pages/index/workbench', '.feature-grid li:nth-child(2)'],
  ['/sub-packages/clues/pages/clues/clues', '.c-clue-card'],
] as const)
  test(`a start on ${start} asks ahead of the app, and for nothing twice`, async ({ page, signIn }) => {
    await signIn(owner, '/pages/index/my')
    // A picture has the same origin but runs no app, so the stored data can be changed without
    // anything writing it back. Going to the start page from here is also a full load.
    await page.goto('/icons/mark.svg')
    await page.evaluate(() => localStorage.removeItem('uni_companyDetail'))
    // An early reply must not grow old on a busy machine.
    await page.addInitScript(() => (performance.now = () => 0))
    let arrive = () => {}
    const arrival = new Promise<void>(resolve => (arrive = resolve))
    // While the app's script is held, whatever is requested comes from the part that runs ahead of
    // it.
    await page.route(/\/assets\/app-.*js/, route => arrival.then(() => route.continue()))
    const asked: string[] = []
    page.on('request', request => asked.push(new URL(request.url()).pathname))
    const reads = () => asked.filter(path => /^\/(account|manage|framework)\//.test(path))

    // Goes on as soon as the reply begins, because the load event could wait for the script that
    // is being held.
    await page.goto(`/#${start}`, { waitUntil: 'commit' })
    await expect.poll(() => asked.join()).toMatch(/\/assets\/(home|clues)/)
    await expect.poll(() => reads().length).toBeGreaterThan(1)
    const early = reads()
    arrive()
    await expect(top(page).locator(shown).first()).toBeVisible()
    // Compares paths without their queries. A path read early and once more by the app would give
    // two entries instead of one and fail.
    for (const path of early) expect(reads().filter(other => other === path)).toEqual([path])
  })

// Signs in through the form, since the workbench is expected to fail right after it.
test('who has signed in is not held up by a workbench that does not come', async ({ page }) => {
  const letGo = await cutOff(page, /\/assets\/home-.*js/)
  await page.goto('/')
  await top(page).getByRole('button', { name: '同意', exact: true }).tap()
  await top(page).getByPlaceholder('请输入您的手机号').fill(owner)
  await top(page).getByPlaceholder('请输入密码').fill('demo1234')
  await top(page).getByRole('checkbox').tap()
  await top(page).getByRole('button', { name: '登录', exact: true }).tap()
  const again = top(page).getByRole('button', { name: '重新加载' })
  await expect(again).toBeVisible()
  await letGo()
  await again.tap()
  await expect(top(page)).toContainText('常用功能')
})

test('the message that starts the app opens its page over the workbench', async ({ page, signIn }) => {
  await startByMessage(page, '/pages/remind/remind', 12)
  await signIn(owner)
  await title(page, '预约提醒')
  await page.goBack()
  await expect(top(page)).toContainText('常用功能')
})

test('an old phone runs the app without the newer methods', async ({ page, signIn }) => {
  const errors: string[] = []
  page.on('pageerror', error => errors.push(String(error)))
  await page.addInitScript(() => {
    // Pairs the name of a method with the object it is deleted from: findLast goes from
    // Array.prototype, timeout from AbortSignal.
    const newer = { hasOwn: Object, findLast: Array.prototype, findLastIndex: Array.prototype }
    // Here owner is that object, not the imported phone number. The function runs in the browser,
    // where the imports do not reach.
    for (const [name, owner] of Object.entries({ ...newer, timeout: AbortSignal, reportError: window }))
      Reflect.deleteProperty(owner, name)
  })
  await signIn(owner)
  await top(page).getByRole('button', { name: '线索', exact: true }).first().tap()
  await expect(top(page).locator('.c-clue-card').first()).toBeVisible()
  // A call of a deleted method would end up here as an uncaught error, even if the page looked
  // right.
  expect(errors).toEqual([])
})

test('a browser that is too old says so', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'at'))
  await page.goto('/')
  await expect(page.getByText('浏览器版本过低')).toBeVisible()
  // The notice takes the place of the app, whose root element is not there at all.
  await expect(page.locator('#app')).toHaveCount(0)
})

test.describe('on a phone that keeps the app', () => {
  test.use({ serviceWorkers: 'allow' })

  // Polls for up to 20 seconds, as the pages are stored in the background after the app has
  // started.
  const isKept = (page: Page) =>
    expect
      .poll(() => page.evaluate(async () => (await caches.match('/')) !== undefined), { timeout: 20_000 })
      .toBe(true)

  test('it starts without a network after one visit, whatever came of a later download', async ({
    page,
    signIn,
  }) => {
    await signIn(owner)
    await isKept(page)
    // An empty cache with a later name stands for a download that got nowhere. The start must
    // still find the filled one.
    await page.evaluate(async () => void (await caches.open(`app-${Date.now()}`)))
    // Empties the browser's ordinary cache, so that what appears offline can only come from the
    // worker's store.
    await (await page.context().newCDPSession(page)).send('Network.clearBrowserCache')
    await page.context().setOffline(true)
    await page.reload()
    await expect(top(page)).toContainText('网络连接不上，有内容没有取到')
    await expect(top(page)).toContainText('常用功能')
  })

  async function fill(page: Page, origin: string): Promise<void> {
    // Leaves the origin a quota of one byte, so that nothing more can be stored.
    const phone = await page.context().newCDPSession(page)
    await phone.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1 })
  }

  test('a page that no longer finds room there opens all the same', async ({ page, signIn, server }) => {
    await signIn(owner)
    // The app has to be stored before the room is taken away, otherwise this would be the case of
    // the next test.
    await isKept(page)
    await fill(page, server.url)
    await signIn(owner, '/sub-packages/product/pages/product/my-product')
    await expect(top(page)).toContainText('上架中')
  })

  test('its worker is renewed also when nothing can be kept', async ({ page, signIn, server }) => {
    await fill(page, server.url)
    await signIn(owner)
    // ready is fulfilled only once a worker is active. If the failed storing stopped it, the test
    // would run out of time here.
    await page.evaluate(async () => void (await navigator.serviceWorker.ready))
  })
})
