// Every check of the project, one after the other where they need each other.
import { check, checkInBrowser, finish, hasPassed } from './checks.mjs'
import { install } from './steps.mjs'

install()
await Promise.all([
  check('format', 'prettier', ['--check', '--log-level', 'warn', '.']),
  check('types of the app', 'vue-tsc', ['--noEmit']),
  check('types of server and tests', 'tsc', ['--noEmit', '-p', 'tsconfig.node.json']),
  check('lint', 'eslint', ['.', '--max-warnings', '0', '--cache', '--cache-location', '.cache/eslint']),
  check('unit tests', 'vitest', ['run']),
])
if (hasPassed()) await checkInBrowser()
finish()
