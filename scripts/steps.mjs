// What the commands of the project have in common: installing, building, running.
import { spawn, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import path from 'node:path'

// An older one would end in an error that doesn't say so.
const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`需要 Node 20.19 或更高的版本，现在是 ${process.version}`)
  process.exit(1)
}

export const root = path.resolve(import.meta.dirname, '..')
export const bin = name => path.join(root, 'node_modules', '.bin', name)

function run(command, args) {
  const { status } = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status !== 0) process.exit(status ?? 1)
}

/** Starts what runs until somebody stops it: it ends with this process, and this process with it. */
export function keepRunning(command, args, env = {}) {
  const child = spawn(bin(command), args, {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
    env: { ...process.env, ...env },
  })
  child.on('exit', code => process.exit(code ?? 0))
  process.on('exit', () => child.kill())
  process.on('SIGTERM', () => process.exit())
  // The terminal tells the child of Ctrl-C too, which then ends in its own time.
  process.on('SIGINT', () => {})
}

function digest(...places) {
  const hash = createHash('sha256')
  const add = place => {
    if (!existsSync(place)) return
    if (statSync(place).isDirectory())
      for (const name of readdirSync(place).sort()) add(path.join(place, name))
    else hash.update(path.relative(root, place)).update(readFileSync(place))
  }
  for (const place of places) add(path.join(root, place))
  return hash.digest('hex')
}

const readLock = place => {
  const file = path.join(root, place)
  return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : undefined
}

/** Whether all packages that the lock file names are there; some are for other machines only. */
function isInstalled() {
  const installed = readLock('node_modules/.package-lock.json')
  return (
    installed !== undefined &&
    Object.entries(readLock('package-lock.json')).every(
      ([name, { version, optional }]) => !name || optional || installed[name]?.version === version,
    )
  )
}

/** Installs the packages that the lock file names, if they aren't there yet. */
export function install() {
  if (isInstalled()) return
  console.log('正在安装依赖…')
  run('npm', ['ci', '--ignore-scripts', '--no-audit', '--no-fund', '--loglevel=error'])
}

/** Builds the app, if anything that goes into it has changed since the last build. */
export function build() {
  const settings = JSON.stringify(Object.entries(process.env).filter(([name]) => name.startsWith('VITE_')))
  const state =
    digest('src', 'public', 'build', 'index.html', 'vite.config.ts', 'package-lock.json') + settings
  const stamp = path.join(root, 'node_modules', '.stamps', 'build')
  const isBuilt = existsSync(path.join(root, 'dist', 'index.html')) && existsSync(stamp)
  if (isBuilt && readFileSync(stamp, 'utf8') === state) return
  console.log('正在构建应用…')
  run(bin('vite'), ['build', '--logLevel', 'warn'])
  mkdirSync(path.dirname(stamp), { recursive: true })
  writeFileSync(stamp, state)
}
