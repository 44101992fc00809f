// What the check of the whole project and that of a single area have in common.
import { spawn, spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { bin, root } from './steps.mjs'

const started = Date.now()
const results = []

/** This run's own folder, so that several runs can share a checkout. */
export const runFolder = mkdtempSync(path.join(tmpdir(), 'store-assistant-run-'))
const dist = path.join(runFolder, 'dist')
const testResults = path.join(root, 'test-results', path.basename(runFolder))
process.on('exit', () => rmSync(runFolder, { recursive: true, force: true }))

export const hasPassed = () => results.every(Boolean)

/** Runs a check. What it says is shown when it fails, in one piece as others run beside it, or `live`. */
export function check(name, command, args, { cwd = root, env = {}, live = false } = {}) {
  return new Promise(resolve => {
    const from = Date.now()
    const parts = []
    const child = spawn(bin(command), args, {
      cwd,
      env: { ...process.env, ...env },
      shell: process.platform === 'win32',
      stdio: live ? 'inherit' : 'pipe',
    })
    child.stdout?.on('data', part => parts.push(part))
    child.stderr?.on('data', part => parts.push(part))
    // Not "exit", which may come before the last of what it said.
    child.on('close', code => {
      const passed = code === 0
      console.log(`── ${name}: ${passed ? 'passed' : 'FAILED'} (${Math.round((Date.now() - from) / 1000)} s)`)
      if (!passed) process.stdout.write(Buffer.concat(parts))
      results.push(passed)
      resolve(passed)
    })
  })
}

/** The browser tests take the browser on PATH, Debian's package, or the test runner's own download. */
function findBrowser() {
  const known = ['chromium-headless-shell', 'chromium', 'google-chrome']
  const has = name => spawnSync(name, ['--version'], { stdio: 'ignore' }).status === 0
  if (process.env.CHROMIUM || known.some(has)) return
  console.log('No browser found, installing one…')
  const packages = ['chromium-headless-shell', 'fonts-noto-cjk']
  const asRoot =
    process.getuid?.() === 0 && spawnSync('apt-get', ['--version'], { stdio: 'ignore' }).status === 0
  if (asRoot) {
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'inherit' })
    spawnSync('apt-get', ['install', '-y', '-qq', ...packages], { stdio: 'inherit' })
  }
  if (!known.some(has)) spawnSync(bin('playwright'), ['install', 'chromium'], { cwd: root, stdio: 'inherit' })
}

export const checkBuild = (options = {}) =>
  check('build', 'vite', ['build', '--logLevel', 'warn', '--outDir', dist, '--emptyOutDir'], options)

/** Builds the app and tests that build in a browser. */
export async function checkInBrowser(args = [], { cwd, env } = {}) {
  findBrowser()
  if (!(await checkBuild({ cwd }))) return
  await check('browser tests', 'playwright', ['test', '--output', testResults, ...args], {
    cwd,
    env: { ...env, DIST: dist },
    live: true,
  })
}

/** Ends the run with one clear line. */
export function finish() {
  const failed = results.filter(passed => !passed).length
  const seconds = Math.round((Date.now() - started) / 1000)
  console.log(`\nchecks (${seconds} s):\n${results.length - failed} passed, ${failed} failed`)
  process.exitCode = failed ? 1 : 0
}
