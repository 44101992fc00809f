/*
 * Builds the app with chosen environment settings, serves each result from a server with an
 * in-memory database and walks through it in the browser. A call of `testBuild` replaces the
 * `server` fixture: the build runs first, the test gets a server on its output, and both are
 * cleared away afterwards. One test looks at the names and legal texts of a build, the other sends
 * the calls meant for the remote API to the local server and gathers every request that tried to
 * go elsewhere.
 */
import { execFile } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { promisify } from 'node:util'
import type { Page } from '@playwright/test'
import { startServer } from '../server/app'
import { entryPagePath, signInPagePath } from '../src/page-config'
import { button, chooseInSheet, expect, inDialog, isAt, owner, row, tab, test, toast, top } from './app'

// All other tests run on the maker's build for the local server. These make the other builds and open them, one
// after the other: the build tool takes one build of a project at a time.

/** Tests with a server that serves the app as it is built with these settings. */
const testBuild = (settings: Record<string, string>) =>
  test.extend({
    server: [
      async ({}, use) => {
        // The output goes to a fresh directory outside the project, which Vite only empties when
        // told to by --emptyOutDir.
        const dist = await mkdtemp(path.join(tmpdir(), 'store-assistant-build-'))
        const command = ['node_modules/vite/bin/vite.js', 'build', '--outDir', dist, '--emptyOutDir']
        // The settings come last, so they win over variables of the same name in the environment.
        // A build that exits with an error rejects here, before a server is started. The path to
        // Vite is relative, so the tests have to run from the project's root.
        await promisify(execFile)(process.execPath, command, { env: { ...process.env, ...settings } })
        // Port 0 lets the system pick a free port, so the address has to be read from
        // `server.url`.
        const server = await startServer({ port: 0, data: ':memory:', dist })
        await use(server)
        await server.close()
        await rm(dist, { recursive: true })
      },
      { scope: 'test', timeout: 300_000 },
    ],
  })

const testGrid = (page: Page) => top(page).getByText('测试环境常用功能')

testBuild({ VITE_PLATFORM: '2' })("the brand's build goes by its own names", async ({ page, signIn }) => {
  await page.goto('/')
  await isAt(page, signInPagePath)
  await expect(top(page)).toContainText('欢迎登录【Dorvik门店助手】')
  await expect(top(page)).not.toContainText('微信授权')
  await expect(page).toHaveTitle('Dorvik门店助手')
  // These are fetched as plain text, without running the app, so the names must already be right
  // in the files as served.
  for (const file of ['/', '/manifest.webmanifest']) {
    const text = await (await page.request.get(file)).text()
    expect(text).toContain('Dorvik门店助手')
    expect(text).not.toMatch(/lumeo/i)
  }

  await signIn(owner)
  await expect(testGrid(page)).toBeVisible()
  for (const legalText of ['user-agreement', 'privacy-policy']) {
    await page.goto(`/#/sub-packages/login/pages/${legalText}`)
    await isAt(page, `/sub-packages/login/pages/${legalText}`)
    await expect(top(page)).toContainText('Dorvik家居有限公司')
    await expect(top(page)).not.toContainText(/lumeo/i)
  }
})

testBuild({ VITE_API: 'production' })(
  'the production build talks to its API alone and has no test screens',
  async ({ page, context, server, signIn }) => {
    test.slow()
    const productionApi = 'https://api.lumeo.example'
    const strays: string[] = []
    // The local server answers in the place of the production API; nothing leaves this machine.
    await context.route(
      ({ origin, pathname }) => origin !== server.url || /^\/(account|manage|framework)\//.test(pathname),
      async route => {
        const url = route.request().url()
        // A request gets here if it goes to another origin or has an API path on the page's own.
        // An API call sent straight to the local server is therefore a stray too.
        if (!url.startsWith(`${productionApi}/`)) {
          strays.push(url)
          return route.abort()
        }
        const response = await route.fetch({ url: url.replace(productionApi, server.url) })
        // The page comes from the local server but calls another origin, so the browser withholds
        // the reply unless this header names the page's origin.
        const headers = { ...response.headers(), 'access-control-allow-origin': server.url }
        await route.fulfill({ response, headers })
      },
    )

    await page.goto('/')
    await expect(top(page)).toContainText('欢迎登录【Lumeo门店助手】')
    await expect(top(page)).toContainText('微信授权')

    await signIn(owner)
    await expect(button(page, '线索').first()).toBeVisible()
    await expect(testGrid(page)).toHaveCount(0)

    await test.step('a save without a reply is asked about, one without a network is not', async () => {
      const form =
        '/sub-packages/collection/pages/collection/collection-update' +
        '?contract_id=209&contract_number=HT209&contract_money=52000&contract_unreceivables=52000'
      const save = /receivables\/mall\/addOrUpdate/
      async function fillAndLose(hasNetwork: boolean): Promise<void> {
        // A change of the hash alone keeps the running app. Going by way of a picture forces a
        // full load, and with it a fresh `navigator`: the property defined below cannot be
        // redefined in the same document.
        await page.goto('/icons/mark.svg')
        await page.goto(`/#${form}`)
        await row(page, '收款金额').locator('input').fill('5000')
        await chooseInSheet(page, '客户付款方式', '现金')
        await page.evaluate(value => Object.defineProperty(navigator, 'onLine', { value }), hasNetwork)
        // A route of the page goes before those of the context. It drops the first save only, so
        // the second tap can reach the server.
        await page.route(save, route => route.abort(), { times: 1 })
        await button(page, '确定').tap()
        await expect(toast(page)).toHaveText('网络错误，请稍后再试')
        await button(page, '确定').tap()
      }
      // Online, the lost save may have arrived, so the second tap asks the user to check the list
      // first. Offline it cannot have, and the second tap saves at once.
      await fillAndLose(true)
      await expect(page.getByRole('dialog')).toContainText('请先查看回款列表')
      await inDialog(page, '先去查看').tap()
      await fillAndLose(false)
      await isAt(page, '/sub-packages/contract/pages/contract/submit-audit')
    })

    await page.goto('/icons/mark.svg')
    await page.goto('/#/sub-packages/get-task/pages/all-functions?headTabVal=1')
    await expect(button(page, '积分')).toHaveAttribute('aria-current', 'page')
    await expect(tab(page, '指令任务')).toHaveCount(0)

    for (const testScreen of [
      '/pages/index/bottom-bar',
      '/sub-packages/clues/pages/clues/parent-page',
      '/sub-packages/stock/pages/stock/more',
      '/sub-packages/get-task/pages/send-task-home',
    ]) {
      await page.goto('/icons/mark.svg')
      await page.goto(`/#${testScreen}`)
      await isAt(page, entryPagePath)
    }
    // Here the hash changes inside the running app, so the way back to the entry page must also
    // work without a load.
    await page.evaluate(() => (location.hash = '/sub-packages/stock/pages/stock/warehouse'))
    await expect(page).toHaveURL(`/#${entryPagePath}`)
    await isAt(page, entryPagePath)

    expect(strays).toEqual([])
    // Calls may still be in the handler when the test ends; their errors are of no interest by
    // then.
    await context.unrouteAll({ behavior: 'ignoreErrors' })
  },
)
