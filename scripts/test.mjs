// Every check of the project, one after the other where they need each other; ends with one clear line.
import { spawn, spawnSync } from 'node:child_process'
import { bin, build, install, root } from './steps.mjs'

const started = Date.now()
install()

/** Runs a check; what it said is shown in one piece, as others run beside it. */
function check(name, command, args) {
  return new Promise(resolve => {
    const from = Date.now()
    const parts = []
    const child = spawn(bin(command), args, { cwd: root, shell: process.platform === 'win32' })
    child.stdout.on('data', part => parts.push(part))
    child.stderr.on('data', part => parts.push(part))
    // Not "exit", which may come before the last of what it said.
    child.on('close', code => {
      const passed = code === 0
      console.log(
        `\n── ${name}: ${passed ? 'passed' : 'FAILED'} (${Math.round((Date.now() - from) / 1000)} s)`,
      )
      process.stdout.write(Buffer.concat(parts))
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

const results = await Promise.all([
  check('types of the app', 'vue-tsc', ['--noEmit']),
  check('types of server and tests', 'tsc', ['--noEmit', '-p', 'tsconfig.node.json']),
  check('lint', 'eslint', ['.', '--max-warnings', '0', '--cache', '--cache-location', '.cache/eslint']),
  check('unit tests', 'vitest', ['run']),
])
if (results.every(Boolean)) {
  findBrowser()
  build()
  results.push(await check('browser tests', 'playwright', ['test']))
}

const failed = results.filter(passed => !passed).length
const seconds = Math.round((Date.now() - started) / 1000)
console.log(`\nchecks (${seconds} s):\n${results.length - failed} passed, ${failed} failed`)
process.exit(failed ? 1 : 0)
