/*
 * Starts the server from command-line options, with environment variables as defaults for the port
 * and the data folder, and prints where the app is. A port in use or unusable data ends the
 * process with a short message; any other error is thrown on.
 */
import { parseArgs } from 'node:util'
import { startServer } from './app'
import { UnusableData } from './frame/data-folder'

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: process.env.PORT || '8123' },
    data: { type: 'string', default: process.env.DATA || '.data' },
    fresh: { type: 'boolean', default: false },
    // For working on the app, which is then served elsewhere.
    'api-only': { type: 'boolean', default: false },
  },
})

try {
  const { url, close } = await startServer({
    port: Number(values.port),
    data: values.data,
    fresh: values.fresh,
    tell: line => console.log(line),
  })
  if (!values['api-only']) console.log(`\n  ${url}`)
  console.log('  手机号 13800000007，密码 demo1234\n')
  // A second signal of the same kind finds no handler and ends the process at once, even while
  // close() is pending.
  for (const signal of ['SIGINT', 'SIGTERM'] as const)
    process.once(signal, () => void close().then(() => process.exit()))
} catch (error) {
  if ((error as NodeJS.ErrnoException).code === 'EADDRINUSE')
    console.error(`端口 ${values.port} 已被占用：应用可能已经启动；也可以用 --port 换一个端口`)
  else if (error instanceof UnusableData) console.error(error.message)
  else throw error
  process.exit(1)
}
