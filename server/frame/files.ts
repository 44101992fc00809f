import { randomUUID } from 'node:crypto'
import { existsSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import type { MiddlewareHandler } from 'hono'
import { refuse } from './refusal'

export class UploadedFile {
  constructor(
    readonly name: string,
    readonly bytes: Uint8Array,
  ) {}
}

/** What a browser may show in place; everything else is handed over as a file, so that nothing uploaded can run. */
const shown = /\.(jpe?g|png|gif|webp|bmp|mp3|m4a|aac|amr|wav|ogg|mp4|mov|webm|pdf)$/

/** Uploaded files, under names of the server's own. */
export function fileStore(folder: string) {
  /** Keeps a file under a name that stands for its content, which is made only once. */
  const keepAs = (name: string, content: () => Uint8Array): string => {
    const file = path.join(folder, name)
    if (!existsSync(file)) writeFileSync(file, content())
    return `stored-files/${name}`
  }
  const keep = ({ name, bytes }: UploadedFile): string => {
    if (!bytes.length) throw refuse('文件是空的，请重新选择')
    const ending = /\.\w{1,8}$/.exec(name)?.[0].toLowerCase() ?? ''
    return keepAs(randomUUID() + ending, () => bytes)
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
  return { keep, keepAs, serve }
}

export type FileStore = ReturnType<typeof fileStore>
