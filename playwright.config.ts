import { accessSync, constants } from 'node:fs'
import { availableParallelism } from 'node:os'
import path from 'node:path'
import { defineConfig, devices } from '@playwright/test'

const onPath = (name: string) =>
  (process.env.PATH ?? '')
    .split(path.delimiter)
    .map(folder => path.join(folder, name))
    .find(file => {
      try {
        accessSync(file, constants.X_OK)
        return true
      } catch {
        return false
      }
    })

const executablePath =
  process.env.CHROMIUM || onPath('chromium-headless-shell') || onPath('chromium') || onPath('google-chrome')

// The browser and the server that the tests start live in one time zone, as on a person's machine.
process.env.TZ = 'Asia/Shanghai'

export default defineConfig({
  testDir: 'tests',
  outputDir: 'test-results',
  workers: Math.min(6, availableParallelism() - 1 || 1),
  fullyParallel: false,
  // A test that passes only the second time is listed as flaky.
  retries: 1,
  timeout: 60_000,
  expect: { timeout: 10_000 },
  reporter: 'dot',
  use: {
    ...devices['Pixel 7'],
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 1,
    // Tests of what moves turn this off.
    contextOptions: { reducedMotion: 'reduce' },
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    serviceWorkers: 'block',
    launchOptions: {
      executablePath,
      args: [
        '--no-sandbox',
        '--disable-quic',
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
      ],
    },
  },
})
