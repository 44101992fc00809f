import { Hono } from 'hono'
import type { Proofs } from './proofs'
import type { Clock } from './time'

const thisMachine = new Set(['localhost', '127.0.0.1', '[::1]'])

/** Whether a call comes from this machine itself and not from a site that a browser on it shows. */
function isLocal(url: string, origin: string | undefined): boolean {
  const asked = new URL(url)
  return thisMachine.has(asked.hostname) && (!origin || origin === asked.origin)
}

/** What people on this machine need to test the app: the text messages sent, and a clock that can be set. */
export function localTools(proofs: Proofs, clock: Clock): Hono {
  const app = new Hono()
  app.use(async (c, next) => {
    if (!isLocal(c.req.url, c.req.header('Origin'))) return c.text('only for this machine', 403)
    await next()
    c.header('Cache-Control', 'no-store')
  })
  app.get('/outbox', c => c.json(proofs.outbox))
  app.get('/clock', c => c.json({ now: clock.now() }))
  // {"now": "2026-10-01 09:00"} sets the clock, which then goes on; an empty body sets it right again.
  app.post('/clock', async c => {
    try {
      const { now } = JSON.parse((await c.req.text()) || '{}') as { now?: string }
      if (now) clock.set(now)
      else clock.reset()
    } catch (error) {
      return c.json({ error: String(error) }, 400)
    }
    return c.json({ now: clock.now() })
  })
  return app
}
