// For working on the app: the local server beside a build that follows every change.
import { spawn } from 'node:child_process'
import { bin, install, root } from './install.mjs'

install()
const start = (command, args, env = {}) =>
  spawn(bin(command), args, {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
    env: { ...process.env, ...env },
  }).on('exit', () => process.exit())

start('tsx', [
  'watch',
  '--clear-screen=false',
  'server/main.ts',
  '--api-only',
  '--port',
  '8124',
  ...process.argv.slice(2),
])
start('vite', [])
