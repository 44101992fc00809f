/*
 * Builds the Hono app that answers for the whole server. A declared call is first admitted by its
 * token, then its input is read, then it is performed, and the outcome is wrapped as `code`, `msg`
 * and `data`, unless it is a download. Refusals and unexpected errors end in the same catch, which
 * turns them into replies of that form. Routes are tried in the order in which they are
 * registered, so the calls come before the catch-all for their paths, and the static files come
 * last.
 */
import { existsSync } from 'node:fs'
import type { HttpBindings } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono, type Context } from 'hono'
import { compress } from 'hono/compress'
import type { DeclaredCall } from './api'
import { admit, perform, type Services } from './calls'
import { Download } from './download'
import { localTools } from './local'
import { Refusal } from './refusal'
import { rawInputOf, receive } from './request'
import { tile } from './tiles'

type Env = { Bindings: HttpBindings }

const apiPaths = ['/account/*', '/manage/*', '/framework/*']

/**
 * `undefined` would vanish from the JSON, so a call that returns nothing answers with `data:
 * null`.
 */
const reply = (code: number, msg: string, data: unknown = null) => ({ code, msg, data: data ?? null })

async function answer(services: Services, declared: DeclaredCall, c: Context<Env>): Promise<Response> {
  const { incoming } = c.env
  const url = new URL(c.req.url)
  const token = c.req.header('Authorization') ?? ''
  try {
    // Nothing is kept in memory for somebody who may not make the call.
    admit(services.db, declared, token)
    // One file field is enough to raise the size limit of the body from 1 to 50 megabytes.
    const takesFile = Object.values(declared.fields).some(({ rules }) => rules.isFile)
    const raw = await rawInputOf(incoming, url, takesFile)
    const writeKey = c.req.header('Write-Key')
    const data = perform(services, declared, raw, { token, origin: url.origin, writeKey })
    // A refusal may also come back as a value; thrown here, it is answered like one that was
    // thrown further down.
    if (data instanceof Refusal) throw data
    return data instanceof Download ? c.body(data.content, 200, data.headers) : c.json(reply(0, '成功', data))
  } catch (error) {
    // Browsers read the answer only after they have sent everything.
    if (incoming.readable) await receive(incoming, 0).catch(() => {})
    // A refusal normally travels with HTTP status 200 and its own `code` in the body. A download
    // has no such body on success, so there the status 400 tells the two apart.
    if (error instanceof Refusal)
      return c.json(reply(error.code, error.message, error.data), declared.isDownload ? 400 : 200)
    console.error(declared.path, error)
    return c.json(reply(500, '服务器出错了，请稍后再试'), 500)
  }
}

/** Everything that the server answers: the calls, the files, and the built app in the folder `dist`. */
export function router(services: Services, dist: string): Hono<Env> {
  const { api, clock, proofs, files } = services
  const app = new Hono<Env>()

  for (const path of apiPaths) app.use(path, compress())
  for (const declared of api.calls) app.on(declared.method, declared.path, c => answer(services, declared, c))
  // This must stay behind the declared calls, or it would answer in their place. Without it an
  // unknown API path would go on to the static files instead of getting a JSON reply.
  for (const path of apiPaths) app.all(path, c => c.json(reply(404, '没有这个接口'), 404))

  app.route('/local', localTools(proofs, clock))
  app.get('/tiles/:file{.+\\.svg}', c => {
    // Cuts off `.svg`: `clue.svg` asks for the tile `clue`.
    const picture = tile(c.req.param('file').slice(0, -4))
    if (!picture) return c.notFound()
    return c.body(picture, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=86400' })
  })
  app.get('/stored-files/:name', files.serve)

  // Without a built app the calls, tiles and stored files still work; only the static route is
  // left out.
  if (!existsSync(dist)) return app
  app.get(
    '*',
    serveStatic({
      root: dist,
      precompressed: true,
      // Files under `assets` may be kept for a year (31536000 seconds) without asking again. The
      // others, such as the start page, must be checked with the server before each reuse, so that
      // a new build is noticed.
      onFound: (file, c) =>
        c.header('Cache-Control', /[\\/]assets[\\/]/.test(file) ? 'max-age=31536000, immutable' : 'no-cache'),
    }),
  )
  return app
}
