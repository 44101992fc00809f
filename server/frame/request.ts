import type { IncomingMessage } from 'node:http'
import { UploadedFile } from './files'
import { isRecord, type RawInput } from './reader'
import { refuse } from './refusal'

const MEGABYTE = 1024 * 1024
const UPLOAD_MEGABYTES = 50
const MAX_DEPTH = 8

const unreadable = () => refuse('请求的内容无法读取', 400)

/** Fields with names such as "user_id[0]" or "item[0][num]" as lists and records. */
export function nested(fields: Iterable<readonly [string, unknown]>): RawInput {
  const raw: RawInput = {}
  for (const [name, value] of fields) {
    const path = name.split(/\]?\[|\]$/).filter((part, index) => part !== '' || index === 0)
    if (path.length > MAX_DEPTH) throw unreadable()
    if (path.includes('__proto__')) continue
    const last = path.pop()!
    let place = raw
    for (const part of path) {
      const next = Object.hasOwn(place, part) ? place[part] : undefined
      place = place[part] = isRecord(next) && !(next instanceof UploadedFile) ? next : {}
    }
    place[last] = value
  }
  return raw
}

/** The body, or nothing when it is too large. It is heard out even then: browsers read no answer before that. */
export async function receive(incoming: IncomingMessage, maxBytes: number): Promise<Buffer | undefined> {
  const chunks: Buffer[] = []
  let size = 0
  try {
    for await (const chunk of incoming as AsyncIterable<Buffer>) {
      size += chunk.length
      if (size <= maxBytes) chunks.push(chunk)
    }
  } catch {
    throw unreadable()
  }
  return size <= maxBytes ? Buffer.concat(chunks) : undefined
}

async function formFields(body: Buffer, type: string): Promise<RawInput> {
  const form = await new Response(body as BodyInit, { headers: { 'Content-Type': type } }).formData()
  const fields: [string, unknown][] = []
  for (const [name, value] of form)
    if (typeof value === 'string') fields.push([name, value])
    else fields.push([name, new UploadedFile(value.name, new Uint8Array(await value.arrayBuffer()))])
  return nested(fields)
}

async function bodyFields(incoming: IncomingMessage, takesFile: boolean): Promise<RawInput> {
  const body = await receive(incoming, (takesFile ? UPLOAD_MEGABYTES : 1) * MEGABYTE)
  if (!body) throw refuse(takesFile ? `文件不能超过${UPLOAD_MEGABYTES}M` : '提交的内容过多')
  if (!body.length) return {}
  const type = incoming.headers['content-type'] ?? ''
  try {
    const fields: unknown = /form/.test(type) ? await formFields(body, type) : JSON.parse(body.toString())
    if (isRecord(fields)) return fields
    // A body that is nothing but a list is read as the field `list`.
    if (Array.isArray(fields)) return { list: fields }
  } catch {
    // Refused below, like a body that holds no fields.
  }
  throw unreadable()
}

/** What arrived with a call, from its address and its body. */
export async function rawInputOf(incoming: IncomingMessage, url: URL, takesFile: boolean): Promise<RawInput> {
  const query = nested(url.searchParams)
  return incoming.method === 'POST' ? { ...query, ...(await bodyFields(incoming, takesFile)) } : query
}
