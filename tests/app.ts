import { readFile } from 'node:fs/promises'
import { expect, test as base, type Locator, type Page } from '@playwright/test'
import { startServer, type Server } from '../server/app'
import type { SignInRecord } from '../src/store/records/account'

let current: { file: string; server: Server } | undefined

/** Every test file has a server with fresh data of its own. */
async function serverFor(file: string): Promise<Server> {
  if (current?.file !== file) {
    await current?.server.close()
    current = { file, server: await startServer({ port: 0, data: ':memory:', dist: process.env.DIST }) }
  }
  return current.server
}

/** What `signIn` does, for a test with a second phone. */
export async function signInOn(
  page: Page,
  url: string,
  mobile: string,
  path = '/pages/index/workbench',
): Promise<void> {
  const record = await signedIn(url, mobile)
  await page.goto('/icons/mark.svg')
  await page.evaluate(record => {
    localStorage.setItem('token', JSON.stringify(record.token))
    localStorage.setItem('loginData', JSON.stringify(JSON.stringify(record)))
    localStorage.setItem('agreementFlag', 'true')
    localStorage.setItem('has_read_privacy', 'true')
  }, record)
  await page.goto(`/#${path}`)
  await top(page).waitFor()
}

interface Fixtures {
  server: Server
  /** Signs a person of the demonstration companies in and opens a page of the app, the workbench by default. */
  signIn: (mobile: string, path?: string) => Promise<void>
}

export const test = base.extend<Fixtures>({
  // Its start is no part of the first test's time.
  server: [async ({}, use, info) => use(await serverFor(info.file)), { timeout: 60_000 }],
  baseURL: async ({ server }, use) => use(server.url),
  // The runner's own option takes a picture after each test and throws most away, which costs each test a second.
  page: async ({ page }, use, info) => {
    await use(page)
    if (info.status !== info.expectedStatus) await page.screenshot({ path: info.outputPath('failed.png') })
    // Pages read again after every write: a changed reply that is still on its way is no fault of the test.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
  },
  signIn: async ({ page, server }, use) => use((mobile, path) => signInOn(page, server.url, mobile, path)),
})

export { expect }
export { leader, owner, partTimer, salesman, storeOwner } from '../server/testing'

/** Covered pages stay in the document: this is the page that the user sees. */
export const top = (page: Page) => page.locator('.page-layer:not(.covered)').last()

export const isAt = (page: Page, path: string) => expect(top(page)).toHaveAttribute('data-path', path)

export const toast = (page: Page) => page.locator('.app-toast')
export const button = (page: Page, name: string | RegExp) =>
  top(page).getByRole('button', { name, exact: true })
export const row = (page: Page, label: string | RegExp) =>
  top(page).locator('.c-form-row', { hasText: label })
export const field = (page: Page, label: string) => row(page, label).locator('input, textarea')
export const tab = (page: Page, name: string) => top(page).getByRole('tab', { name })
export const toggle = (page: Page, name: string) => top(page).getByRole('switch', { name })
export const sheet = (page: Page) => top(page).locator('.c-sheet:visible')
export const inSheet = (page: Page, name: string | RegExp) =>
  sheet(page).getByRole('button', { name, exact: true })
export const inDialog = (page: Page, name: string | RegExp) =>
  page.getByRole('dialog').getByRole('button', { name, exact: true })
export const panel = (page: Page) => top(page).locator('.c-filter-panel')
export const inPanel = (page: Page, name: string | RegExp) =>
  panel(page).getByRole('button', { name, exact: true })
export const person = (page: Page, name: string) => top(page).locator('.c-person-row', { hasText: name })
export const swipeRow = (page: Page, name: string) => top(page).locator('.c-swipe-row', { hasText: name })
export const figureCard = (page: Page, name: string) => top(page).getByRole('region', { name, exact: true })
export const detailHead = (page: Page) => top(page).locator('.c-detail-card')
export const timelineEntries = (page: Page) => top(page).locator('.c-time-line article')
export const fieldErrors = (page: Page) => top(page).getByRole('alert')
export const rankRows = (page: Page) => top(page).locator('.c-rank .row')
export const chosenChips = (page: Page) => top(page).locator('.c-bottom-tag li')

export async function search(page: Page, text: string): Promise<void> {
  await top(page).getByRole('searchbox').fill(text)
  await page.keyboard.press('Enter')
}

/** The app is started by a tap on a message that leads to a page. */
export const startByMessage = (page: Page, path: string, id: number) =>
  page.addInitScript(
    extra => {
      const push = { addListener: (listen: (given: object) => void) => listen({ extra }), init: () => {} }
      Object.assign(window, { phoneShell: { system: 'Android 14', push } })
    },
    { page: path, id },
  )

/** The user goes to another app and comes back. */
export const leaveAndReturn = (page: Page) =>
  page.evaluate(() => {
    for (const hidden of [true, false]) {
      Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })

/** The bodies that the app posts to a path from now on. */
export function postsTo(page: Page, path: string): Record<string, unknown>[] {
  const bodies: Record<string, unknown>[] = []
  page.on('request', request => request.url().endsWith(path) && bodies.push(request.postDataJSON()))
  return bodies
}

/** The queries that the app sends to a path from now on. */
export function queriesTo(page: Page, path: string): Record<string, string>[] {
  const queries: Record<string, string>[] = []
  page.on('request', request => {
    const { pathname, searchParams } = new URL(request.url())
    if (pathname.endsWith(path)) queries.push(Object.fromEntries(searchParams))
  })
  return queries
}

/** The query with which the app asks a path after something was done. */
export async function queryAfter(
  page: Page,
  path: RegExp,
  act: () => Promise<unknown>,
): Promise<Record<string, string>> {
  // Not the next answer: that of an earlier call may still be on its way.
  const asked = page.waitForRequest(path)
  await act()
  const request = await asked
  await request.response()
  return Object.fromEntries(new URL(request.url()).searchParams)
}

export const scrollToEnd = (page: Page) =>
  top(page)
    .locator('.page-body')
    .evaluate(body => body.scrollTo(0, body.scrollHeight))

/** Taps what opens the file chooser, and chooses a picture there. */
export async function choosePictureWith(opener: Locator): Promise<void> {
  const page = opener.page()
  const buffer = await page.screenshot({ clip: { x: 0, y: 0, width: 40, height: 40 } })
  const chooser = page.waitForEvent('filechooser')
  await opener.tap()
  await (await chooser).setFiles({ name: 'room.png', mimeType: 'image/png', buffer })
}

/** Adds a picture to the first grid of the page, or to a later one. */
export const choosePicture = (page: Page, grid = 0) => choosePictureWith(button(page, '添加图片').nth(grid))

/** Taps a row that opens a sheet, and one of the sheet's choices. */
export async function chooseInSheet(
  page: Page,
  label: string | RegExp,
  choice: string | RegExp,
): Promise<void> {
  await row(page, label).last().tap()
  await inSheet(page, choice).first().tap()
  await expect(sheet(page)).toHaveCount(0)
}

/** Finds people in the staff picker, ticks them and confirms. */
export async function pickColleagues(page: Page, ...names: string[]): Promise<void> {
  await isAt(page, '/sub-packages/my/pages/select-contacts')
  for (const name of names) {
    await top(page).getByPlaceholder('搜索').fill(name)
    await page.keyboard.press('Enter')
    await person(page, name).click()
  }
  await button(page, /^确定/).click()
}

/** Exports the report that is set, and reads the file that the phone gets. */
export async function exportedCells(page: Page): Promise<string> {
  const download = page.waitForEvent('download')
  await button(page, '导出报表').tap()
  return (await readFile(await (await download).path(), 'utf8')).replaceAll('"', '')
}

/** Keeps the calls to a path under way until the function that it answers is called. */
export async function holdBack(page: Page, path: RegExp): Promise<() => void> {
  let release!: () => void
  const released = new Promise<void>(resolve => (release = resolve))
  await page.route(path, route => released.then(() => route.continue()))
  return release
}

/** The next call to this path reaches the server, and its reply gets lost. */
export const loseReply = (page: Page, path: RegExp) =>
  page.route(path, route => route.fetch().then(() => route.abort()), { times: 1 })

/** Calls the API itself, as a test that needs something prepared or checked. */
export async function call<T>(url: string, path: string, token: string, body?: object): Promise<T> {
  const response = await fetch(url + path, {
    method: body ? 'POST' : 'GET',
    headers: { Authorization: token, 'Content-Type': 'application/json' },
    body: body && JSON.stringify(body),
  })
  const reply = (await response.json()) as { code: number; msg: string; data: T }
  if (reply.code !== 0) throw new Error(`${path}: ${reply.msg}`)
  return reply.data
}

export const signedIn = (url: string, account: string, password = 'demo1234') =>
  call<SignInRecord>(url, '/account/user/auth/login', '', { type: 1, account, password })

/** Registers a store, or with `type` 1 a brand, without any rows; `signIn(mobile)` then signs its owner in. */
export async function registerCompany({ url, outbox }: Server, mobile: string, type = 2): Promise<void> {
  const lastSent = () => outbox.at(-1)!.text
  const { captcha_key } = await call<{ captcha_key: string }>(url, '/framework/sms/captchas/captcha', '', {})
  const { sms_code_key } = await call<{ sms_code_key: string }>(url, '/framework/sms/index/sendCode', '', {
    phone: mobile,
    scene: 'code_register',
    captcha_key,
    captcha_code: lastSent(),
  })
  const company = {
    name: '佳美地板',
    type,
    staff_size: 1,
    industry_id: 10,
    province_id: 330000,
    city_id: 330400,
  }
  const { token } = await call<SignInRecord>(url, '/account/company/index/register', '', {
    ...company,
    mobile,
    sms_code_key,
    verify_code: lastSent(),
  })
  await call(url, '/account/user/index/setPassword', token, { password: 'demo1234' })
}
