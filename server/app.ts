import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import { serve } from '@hono/node-server'
import { Api, type Area } from './frame/api'
import type { Services } from './frame/calls'
import { openFolder, passingFolder } from './frame/data-folder'
import { fileStore } from './frame/files'
import { Proofs, type OutboxEntry } from './frame/proofs'
import { router } from './frame/router'
import { fill, inOrder, seededVersion, type Seed } from './frame/seeds'
import { Clock } from './frame/time'

export interface Options {
  /** 0 takes any that is free. */
  port: number
  /** A folder, or ":memory:" for data that goes with the server. */
  data: string
  /** Forgets what the folder holds and begins with the demonstration companies. */
  fresh?: boolean
  /** The folder of the built app. */
  dist?: string
  /** Areas besides those of the folder, for tests of the frame. */
  moreAreas?: Area[]
  /** The time at which the clock starts, and from which the demonstration rows count their dates. */
  now?: Date | string
  /** Is told what goes to people's phones, and that the data is older than the seeds. */
  tell?: (line: string) => void
}

export interface Server extends Services {
  url: string
  /** What was sent to phones and drawn as captchas; the latest comes last. */
  outbox: readonly OutboxEntry[]
  close(): Promise<void>
}

const here = path.dirname(fileURLToPath(import.meta.url))

/** The modules of a folder by their names: an area or a seed is there as soon as its file is. */
async function modulesIn<T>(folder: string): Promise<Map<string, T>> {
  const files = readdirSync(path.join(here, folder)).filter(file => /^[\w-]+\.ts$/.test(file))
  const modules = files.sort().map(async file => {
    const address = pathToFileURL(path.join(here, folder, file)).href
    return [file.slice(0, -3), (await import(/* @vite-ignore */ address)) as T] as const
  })
  return new Map(await Promise.all(modules))
}

/** A hash of everything in the folder of the seeds. */
function versionOfSeeds(): string {
  const folder = path.join(here, 'seed')
  const hash = createHash('sha256')
  for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' }).sort())
    if (/(?<!\.test)\.ts$/.test(file)) hash.update(readFileSync(path.join(folder, file)))
  return hash.digest('hex')
}

type Fetch = ReturnType<typeof router>['fetch']

/** Answers at a port of this machine. */
const listen = (port: number, fetch: Fetch) =>
  new Promise<ReturnType<typeof serve>>((resolve, reject) => {
    const started = serve(
      {
        fetch,
        hostname: '127.0.0.1',
        port,
        // Who is refused while he still sends a large file is heard out, or he wouldn't get the answer.
        autoCleanupIncoming: false,
        // The client closes an idle connection first, or a call could be sent into one that is just closing.
        serverOptions: { keepAliveTimeout: 10 * 60_000 },
      },
      () => resolve(started),
    )
    started.on('error', reject)
  })

export async function startServer(options: Options): Promise<Server> {
  const { port, data, fresh = false, dist = path.join(here, '../dist'), tell = () => {} } = options
  const [areas, seeds] = await Promise.all([modulesIn<{ default: Area }>('areas'), modulesIn<Seed>('seed')])
  const api = new Api()
  for (const area of areas.values()) area.default(api)
  for (const area of options.moreAreas ?? []) area(api)

  // The port comes first, so that who finds it taken has changed no data. Nothing after it waits: no call can come
  // before there is an answer.
  let app: ReturnType<typeof router>
  const server = await listen(port, (...request) => app.fetch(...request))
  try {
    const { db, uploads, close } =
      data === ':memory:' ? passingFolder() : openFolder(path.resolve(data), fresh)
    const files = fileStore(uploads)
    const clock = new Clock()
    if (options.now) clock.set(options.now)
    const proofs = new Proofs(clock, tell)
    const services = { api, db, clock, proofs, files }

    const version = versionOfSeeds()
    const seededWith = seededVersion(db)
    if (!seededWith) fill(services, inOrder(seeds), version)
    else if (seededWith !== version)
      tell('现有数据来自旧版的演示数据，部分页面可能出错；用 npm start -- --fresh 可以清空数据，重新开始')
    app = router(services, dist)

    const address = server.address()
    return {
      url: `http://127.0.0.1:${typeof address === 'object' ? address?.port : port}`,
      ...services,
      outbox: proofs.outbox,
      async close() {
        await new Promise(resolve => {
          server.close(resolve)
          if ('closeAllConnections' in server) server.closeAllConnections()
        })
        close()
      },
    }
  } catch (error) {
    server.close()
    throw error
  }
}
