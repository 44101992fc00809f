import { randomUUID } from 'node:crypto'
import { writeFileSync } from 'node:fs'
import path from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import type { MiddlewareHandler } from 'hono'
import { refuse, type UploadedFile } from './api'

/** What a browser may show in place; everything else is handed over as a file, so that nothing uploaded can run. */
const shown = /\.(jpe?g|png|gif|webp|bmp|mp3|m4a|aac|amr|wav|ogg|mp4|mov|webm|pdf)$/

/** Uploaded files, under names of the server's own. */
export function fileStore(folder: string) {
  const keep = ({ name, bytes }: UploadedFile): string => {
    if (!bytes.length) throw refuse('文件是空的，请重新选择')
    const kind = /\.\w{1,8}$/.exec(name)?.[0].toLowerCase() ?? ''
    const own = randomUUID() + kind
    writeFileSync(path.join(folder, own), bytes)
    return `stored-files/${own}`
  }
  const serve: MiddlewareHandler = serveStatic({
    root: folder,
    rewriteRequestPath: address => address.replace(/^\/stored-files/, ''),
    onFound: (file, c) => {
      c.header('X-Content-Type-Options', 'nosniff')
      c.header('Cache-Control', 'private, max-age=31536000, immutable')
      if (!shown.test(file)) c.header('Content-Disposition', 'attachment')
    },
  })
  return { keep, serve }
}
