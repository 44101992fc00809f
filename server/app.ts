import { mkdirSync, mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import { serve } from '@hono/node-server'
import { Api, type Area, type Seed } from './frame/api'
import { Database, type Row } from './frame/database'
import { Proofs, type Sent } from './frame/proofs'
import { router } from './frame/router'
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
  /** Is told what goes to people's phones. */
  tell?: (line: string) => void
}

export interface Server {
  url: string
  clock: Clock
  /** What was sent to phones and drawn as captchas; the latest comes last. */
  outbox: readonly Sent[]
  db: Database
  close(): Promise<void>
}

const here = path.dirname(fileURLToPath(import.meta.url))

/** The files of a folder with what each exports, by name: an area is there as soon as its file is. */
async function all<T>(folder: string): Promise<[name: string, exported: T][]> {
  const files = readdirSync(path.join(here, folder)).filter(file => /^[\w-]+\.ts$/.test(file))
  return Promise.all(
    files.sort().map(async file => {
      const address = pathToFileURL(path.join(here, folder, file)).href
      const { default: exported } = (await import(/* @vite-ignore */ address)) as { default: T }
      return [file.slice(0, -3), exported] as [string, T]
    }),
  )
}

interface Seeded extends Row {
  area: string
}

/** Every area's rows are laid out once, also when the area is newer than the data. */
function seed(db: Database, seeds: [string, Seed][], now: Date): void {
  db.write(() => {
    const done = db.collection<Seeded>('seeded')
    for (const [area, fill] of seeds) {
      if (done.find({ area })) continue
      fill({ db, now })
      done.insert({ area })
    }
  })
}

export async function startServer(options: Options): Promise<Server> {
  const { port, data, fresh = false, dist = path.join(here, '../dist'), tell = () => {} } = options
  const passing = data === ':memory:'
  const folder = passing ? mkdtempSync(path.join(tmpdir(), 'store-assistant-')) : path.resolve(data)
  const files = path.join(folder, 'files')
  const file = path.join(folder, 'data.db')
  if (fresh)
    for (const old of [files, file, `${file}-wal`, `${file}-shm`])
      rmSync(old, { recursive: true, force: true })
  mkdirSync(files, { recursive: true })

  const [areas, seeds] = await Promise.all([all<Area>('areas'), all<Seed>('seed')])
  const db = new Database(passing ? ':memory:' : file)
  const clock = new Clock()
  seed(db, seeds, clock.now())

  const api = new Api()
  for (const [, declare] of areas) declare(api)
  const proofs = new Proofs(clock, tell)
  const app = router({ api, db, clock, proofs, files, dist })

  const server = await new Promise<ReturnType<typeof serve>>((resolve, reject) => {
    const started = serve(
      // Who is refused while he still sends a large file is heard out, or he wouldn't get the answer.
      { fetch: app.fetch, hostname: '127.0.0.1', port, autoCleanupIncoming: false },
      () => resolve(started),
    )
    started.on('error', reject)
  })
  const address = server.address()
  return {
    url: `http://127.0.0.1:${typeof address === 'object' ? address?.port : port}`,
    clock,
    outbox: proofs.outbox,
    db,
    async close() {
      await new Promise(resolve => {
        server.close(resolve)
        if ('closeAllConnections' in server) server.closeAllConnections()
      })
      db.close()
      if (passing) rmSync(folder, { recursive: true, force: true })
    },
  }
}
