// Checks some areas or files, whatever state the rest of the checkout is in: they are laid over the last commit
// in a folder of this run's own.
//
//   npm run check -- clues src/components/tab    an area (its pages, server files and tests) and a path
//   npm run check -- clues --only types,browser  some of format, lint, types, unit, browser
//   npm run check -- clues -g "grabs a lead"     the browser tests with this title
//   npm run check -- clues --serve               serves that state with fresh data on a free port
import { execFileSync } from 'node:child_process'
import { cpSync, existsSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { parseArgs } from 'node:util'
import { check, checkBuild, checkInBrowser, finish, hasPassed, runFolder } from './checks.mjs'
import { install, keepRunning, root } from './steps.mjs'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    only: { type: 'string', default: 'format,lint,types,unit,browser' },
    grep: { type: 'string', short: 'g' },
    serve: { type: 'boolean', default: false },
    port: { type: 'string', default: '0' },
  },
})

const git = (args, env = {}) =>
  execFileSync('git', args, { cwd: root, encoding: 'utf8', env: { ...process.env, ...env } })

/** How the server's files of an area begin, where they have names of their own. */
const serverNames = {
  approve: ['approval', 'claims'],
  client: ['customer'],
  clues: ['clue', 'cloud-call', 'communities', 'default-helpers', 'region-staff', 'sources', 'system-tags'],
  export: ['exports'],
  'get-task': ['point', 'task', 'team-tasks', 'instructions', 'rewards'],
  'gold-coin-manage': ['wallet'],
  login: ['account'],
  my: ['company', 'departments', 'hand-over', 'links', 'organisation', 'roles', 'staff'],
  news: ['messages', 'push', 'reminders'],
  purchase: ['order', 'cart', 'purchas', 'delivery-addresses', 'trade'],
  'recharge-gold-coin': ['wallet'],
  sign: ['attendance', 'clock'],
  'supply-chain': ['dealer', 'supply-chain'],
  'sweep-floor': ['sweeps'],
}

const placesOf = name =>
  /[/.]/.test(name) || existsSync(path.join(root, name))
    ? [name]
    : [
        `src/sub-packages/${name}`,
        `tests/${name}`,
        `tests/addresses/${name}*`,
        ...(serverNames[name] ?? [name]).map(begin => `server/*/${begin}*`),
      ]

/** Lays the last commit into the run's folder and the named files over it; answers with those that exist. */
function layOut(names) {
  const index = { GIT_INDEX_FILE: path.join(runFolder, '.index') }
  git(['read-tree', 'HEAD'], index)
  git(['checkout-index', '--all', `--prefix=${runFolder}/`], index)
  symlinkSync(path.join(root, 'node_modules'), path.join(runFolder, 'node_modules'), 'junction')
  if (!names.length) return []
  const listing = ['ls-files', '-z', '--cached', '--others', '--exclude-standard', '--']
  const named = git([...listing, ...names.flatMap(placesOf)], index).split('\0')
  return named.filter(Boolean).filter(file => {
    const isThere = existsSync(path.join(root, file))
    if (isThere) cpSync(path.join(root, file), path.join(runFolder, file))
    else rmSync(path.join(runFolder, file))
    return isThere
  })
}

install()
const files = layOut(positionals)
const among = pattern => files.filter(file => pattern.test(file))
const there = { cwd: runFolder }
const everyPage = 'tests/every-page.spec.ts'

/** Nothing outside an area depends on it, so its files can be checked alone. */
function checkAppTypes() {
  const sources = among(/^src\/.*\.(ts|vue)$/)
  if (!sources.length) return
  const isShared = sources.some(file => !file.startsWith('src/sub-packages/'))
  const globals = ['src/*.d.ts', 'src/platform/stand-ins.ts', 'src/utils/globals.ts']
  const config = { extends: './tsconfig.json', include: isShared ? ['src'] : [...globals, ...sources] }
  writeFileSync(path.join(runFolder, 'tsconfig.check.json'), JSON.stringify(config))
  return check('types of the app', 'vue-tsc', ['--noEmit', '-p', 'tsconfig.check.json'], there)
}

async function checkFiles() {
  const steps = values.grep ? ['browser'] : values.only.split(',')
  const wants = (step, found) => steps.includes(step) && found.length > 0
  const scripts = among(/\.(m?js|ts|vue)$/)
  const unitTests = among(/\.test\.ts$/)
  const browserTests = among(/\.spec\.ts$/)
  const pages = among(/^src\/(pages|sub-packages\/[\w-]+\/pages?)\/.*\.vue$/)
  await Promise.all([
    wants('format', files) &&
      check('format', 'prettier', ['--check', '--ignore-unknown', '--log-level', 'warn', ...files], there),
    wants('lint', scripts) && check('lint', 'eslint', ['--max-warnings', '0', ...scripts], there),
    wants('types', files) && checkAppTypes(),
    wants('types', among(/^(server|tests|build|src\/store\/records)\//)) &&
      check('types of server and tests', 'tsc', ['--noEmit', '-p', 'tsconfig.node.json'], there),
    wants('unit', unitTests) && check('unit tests', 'vitest', ['run', '--maxWorkers=2', ...unitTests], there),
  ])
  if (hasPassed() && wants('browser', [...browserTests, ...pages]))
    await checkInBrowser(
      [
        ...browserTests,
        ...(pages.length ? [everyPage] : []),
        ...(values.grep ? ['--grep', values.grep] : []),
        '--workers=2',
      ],
      { ...there, env: browserTests.includes(everyPage) ? {} : { PAGES: pages.join(',') } },
    )
}

if (values.serve) {
  if (!(await checkBuild(there))) process.exit(1)
  keepRunning('tsx', [path.join(runFolder, 'server/main.ts'), '--port', values.port, '--data', ':memory:'])
} else if (files.length) {
  await checkFiles()
  finish()
} else {
  console.error('Name an area or a path, for example: npm run check -- clues')
  process.exitCode = 1
}
