import { withQuery } from './pages/address'

export interface HttpCall {
  url: string
  method: 'GET' | 'POST'
  /** Travels in the address of a GET, in the body of a POST. */
  data?: Record<string, unknown>
  header: Record<string, string>
  /** In ms. */
  timeout: number
}

export interface HttpTask {
  /** The reply's body, read as JSON where it is JSON, whatever the status. */
  reply: Promise<unknown>
  abort(): void
}

declare global {
  interface Window {
    /** A call that the start page sent before this code was there, by its address. */
    earlyReply?: { url: string; token: string; reply: Promise<Response> }
  }
}

/** Values as form fields: lists and records as JSON, nothing for a missing value. */
function formText(data: Record<string, unknown>): string {
  const fields = new URLSearchParams()
  for (const [key, value] of Object.entries(data)) {
    if (value === undefined || value === null) continue
    fields.append(key, typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  return fields.toString()
}

function send(call: HttpCall, signal: AbortSignal): Promise<Response> {
  const { method, data = {}, header } = call
  if (method === 'POST') {
    const asForm = Object.entries(header).some(
      ([name, value]) => name.toLowerCase() === 'content-type' && value.includes('x-www-form-urlencoded'),
    )
    const body = asForm ? formText(data) : JSON.stringify(data)
    return fetch(call.url, { method, headers: header, body, signal })
  }
  const url = withQuery(call.url, formText(data))
  const early = window.earlyReply
  if (early?.url === url && early.token === header.Authorization) {
    window.earlyReply = undefined
    return early.reply
  }
  return fetch(url, { method, headers: header, signal })
}

/** Sends one call. It fails with "request:fail timeout", "request:fail abort" or "request:fail …". */
export function request(call: HttpCall): HttpTask {
  const controller = new AbortController()
  let reason = ''
  const stop = (why: string) => {
    reason ||= why
    controller.abort()
  }
  const stopped = new Promise<never>((_, reject) =>
    controller.signal.addEventListener('abort', () => reject(new Error(reason))),
  )
  const overdue = setTimeout(() => stop('timeout'), call.timeout)
  const answered = send(call, controller.signal).then(response => response.text())
  const reply = Promise.race([answered, stopped])
    .then(readJson, (error: unknown) => {
      throw new Error(`request:fail ${reason || (error instanceof Error ? error.message : String(error))}`)
    })
    .finally(() => clearTimeout(overdue))
  return { reply, abort: () => stop('abort') }
}

function readJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
