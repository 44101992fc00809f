// For working on the app: the local server beside a build that follows every change.
import { parseArgs } from 'node:util'
import { install, keepRunning } from './steps.mjs'

const given = process.argv.slice(2)
const { port = '8124' } = parseArgs({ options: { port: { type: 'string' } }, strict: false }).values

install()
const server = ['server/main.ts', '--api-only', ...given, '--port', port]
keepRunning('tsx', ['watch', '--clear-screen=false', ...server])
keepRunning('vite', ['--clearScreen', 'false'], { API_PORT: port })
