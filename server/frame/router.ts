import { existsSync } from 'node:fs'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono, type Context } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { compress } from 'hono/compress'
import { holds, menuFor } from '../model/organisation'
import {
  NOT_SIGNED_IN,
  Refusal,
  refuse,
  type Api,
  type Call,
  type Declared,
  type Needs,
  type OpenCall,
} from './api'
import type { Database } from './database'
import { fileStore } from './files'
import { localTools } from './local'
import { nested, type Params } from './params'
import type { Proofs } from './proofs'
import { whoHolds, type SignedIn } from './sign-in'
import { tile } from './tiles'
import type { Clock } from './time'

interface Parts {
  api: Api
  db: Database
  clock: Clock
  proofs: Proofs
  /** The folder of the uploaded files. */
  files: string
  /** The folder of the built app. */
  dist: string
}

const MOST_BYTES = 50 * 1024 * 1024

const reply = (code: number, msg: string, data: unknown = null) => ({ code, msg, data: data ?? null })

/** What a call was sent, from its address and its body. */
async function paramsOf({ req }: Context): Promise<Params> {
  const type = req.header('Content-Type') ?? ''
  const query = Object.entries(req.queries()).map(([name, values]) => [name, values.at(-1)] as const)
  if (req.method === 'GET') return nested(query)
  if (/form/.test(type)) {
    const fields: [string, unknown][] = []
    for (const [name, value] of (await req.formData()).entries())
      fields.push([
        name,
        typeof value === 'string'
          ? value
          : { name: value.name, bytes: new Uint8Array(await value.arrayBuffer()) },
      ])
    return nested([...query, ...fields])
  }
  const body = await req.text()
  const sent: unknown = body ? JSON.parse(body) : {}
  return { ...nested(query), ...(typeof sent === 'object' ? sent : {}) }
}

function checkRights(needs: Needs, { user, company, member }: SignedIn, may: Call['may']): void {
  const granted =
    (!needs.owner || company.user_id === user.id) &&
    (!needs.admin || member.role > 0) &&
    (!needs.right || may(needs.right))
  if (!granted) throw refuse(needs.owner ? '只有企业所有人可以操作' : '您没有权限进行此操作，请联系管理员')
}

export function router({ api, db, clock, proofs, files, dist }: Parts): Hono {
  const app = new Hono()
  const stored = fileStore(files)

  function run({ needs, run }: Declared, params: Params, token: string, origin: string): unknown {
    const open: OpenCall = {
      db,
      now: clock.now(),
      proofs,
      link: path => (path ? `${origin}/${path}` : ''),
      store: stored.keep,
    }
    if (!needs) return run(params, open as Call)
    const who = whoHolds(db, token)
    if (!who) throw refuse('登录已过期，请重新登录', NOT_SIGNED_IN)
    let menu: ReturnType<typeof menuFor> | undefined
    const may = (right: string) => holds((menu ??= menuFor(db, who.member)), right)
    checkRights(needs, who, may)
    return run(params, { ...open, ...who, token, may })
  }

  const answer = (declared: Declared) => async (c: Context) => {
    try {
      const params = await paramsOf(c)
      const token = c.req.header('Authorization') ?? ''
      const data = db.write(() => run(declared, params, token, new URL(c.req.url).origin))
      return c.json(reply(0, '成功', data))
    } catch (error) {
      if (error instanceof Refusal) return c.json(reply(error.code, error.message, error.data))
      if (error instanceof SyntaxError) return c.json(reply(400, '请求的内容无法读取'), 400)
      console.error(declared.path, error)
      return c.json(reply(500, '服务器出错了，请稍后再试'), 500)
    }
  }

  const paths = ['/account/*', '/manage/*', '/framework/*']
  const limit = bodyLimit({
    maxSize: MOST_BYTES,
    async onError(c) {
      // Browsers read the answer only after they have sent everything.
      const { body } = c.req.raw
      if (body && !body.locked) await body.pipeTo(new WritableStream())
      return c.json(reply(1, '文件不能超过50M'))
    },
  })
  for (const path of paths) app.use(path, compress(), limit)
  for (const declared of api.declared) app.on(declared.method, declared.path, answer(declared))
  for (const path of paths) app.all(path, c => c.json(reply(404, '没有这个接口'), 404))

  app.route('/local', localTools(proofs, clock))
  app.get('/tiles/:file{.+\\.svg}', c => {
    const picture = tile(c.req.param('file').slice(0, -4))
    if (!picture) return c.notFound()
    return c.body(picture, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=86400' })
  })
  app.get('/stored-files/:name', stored.serve)

  if (!existsSync(dist)) return app
  app.get(
    '*',
    serveStatic({
      root: dist,
      precompressed: true,
      onFound: (file, c) =>
        c.header('Cache-Control', /[\\/]assets[\\/]/.test(file) ? 'max-age=31536000, immutable' : 'no-cache'),
    }),
  )
  return app
}
