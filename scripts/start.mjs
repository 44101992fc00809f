// Installs and builds what is missing, then serves the app and its API at one address of this machine.
import { build, install, keepRunning } from './steps.mjs'

install()
build()
keepRunning('tsx', ['server/main.ts', ...process.argv.slice(2)])
