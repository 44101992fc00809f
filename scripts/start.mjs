// Installs and builds what is missing, then serves the app and its API at one address of this machine.
import { spawn } from 'node:child_process'
import { bin, build, install, root } from './install.mjs'

install()
build()
spawn(bin('tsx'), ['server/main.ts', ...process.argv.slice(2)], {
  cwd: root,
  stdio: 'inherit',
  shell: process.platform === 'win32',
}).on('exit', code => process.exit(code ?? 0))
