import { ref } from 'vue'
import { withQuery } from './pages/address'

export interface HttpCall {
  url: string
  method: 'GET' | 'POST'
  /** It changes nothing on the server. */
  isRead: boolean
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

/** The reply to a read that was sent before anybody waited for it. */
interface EarlyReply {
  url: string
  token: string | undefined
  /** By `performance.now()`. */
  sentAt: number
  text: Promise<string>
}

declare global {
  interface Window {
    /** They stand here because the start page sends the first one before this code is there. */
    earlyReplies?: EarlyReply[]
  }
}

/** For how long after it was asked for an early reply counts as news, in ms. */
const FRESH_FOR = 3000

/** Only after them does a read tell what they have changed. */
export const writesUnderWay = new Set<Promise<string>>()

/** Rises when the server may have changed something for this phone, also when its reply was lost. */
export const writesEnded = ref(0)

/** Values as form fields: lists and records as JSON, nothing for a missing value. */
function formText(data: Record<string, unknown>): string {
  const fields = new URLSearchParams()
  for (const [key, value] of Object.entries(data)) {
    if (value === undefined || value === null) continue
    fields.append(key, typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  return fields.toString()
}

const addressOf = ({ url, data = {} }: HttpCall) => withQuery(url, formText(data))
const textOf = (response: Response) => response.text()

function freshReplies(): EarlyReply[] {
  const isFresh = ({ sentAt }: EarlyReply) => performance.now() - sentAt < FRESH_FOR
  return (window.earlyReplies = window.earlyReplies?.filter(isFresh) ?? [])
}

const answers = (call: HttpCall) => (early: EarlyReply) =>
  early.url === addressOf(call) && early.token === call.header.Authorization

/** Sends a read whose reply is kept for the next identical call. Beside a write it might bring the old state. */
export function sendEarly(call: HttpCall): void {
  if (!call.isRead || call.method === 'POST' || writesUnderWay.size || freshReplies().some(answers(call)))
    return
  const url = addressOf(call)
  const signal = AbortSignal.timeout(FRESH_FOR + call.timeout)
  const text = fetch(url, { headers: call.header, signal }).then(textOf)
  text.catch(() => {})
  freshReplies().push({ url, token: call.header.Authorization, sentAt: performance.now(), text })
}

function send(call: HttpCall, signal: AbortSignal): Promise<string> {
  const { method, data = {}, header } = call
  if (method === 'GET') return fetch(addressOf(call), { method, headers: header, signal }).then(textOf)
  const asForm = Object.entries(header).some(
    ([name, value]) => name.toLowerCase() === 'content-type' && value.includes('x-www-form-urlencoded'),
  )
  const body = asForm ? formText(data) : JSON.stringify(data)
  return fetch(call.url, { method, headers: header, body, signal }).then(textOf)
}

function read(call: HttpCall, signal: AbortSignal): Promise<string> {
  if (call.method === 'POST') return send(call, signal)
  const replies = freshReplies()
  const place = replies.findIndex(answers(call))
  if (place < 0) return send(call, signal)
  return replies.splice(place, 1)[0]!.text.catch(() => send(call, signal))
}

async function write(call: HttpCall, signal: AbortSignal): Promise<string> {
  window.earlyReplies = []
  let hasLeft = navigator.onLine
  const sent = send(call, signal)
  writesUnderWay.add(sent)
  try {
    const text = await sent
    hasLeft = true
    return text
  } catch (error) {
    throw hasLeft ? error : new Error('unsent')
  } finally {
    writesUnderWay.delete(sent)
    if (hasLeft) writesEnded.value++
  }
}

/**
 * Sends one call. It fails with "request:fail timeout", "request:fail abort", "request:fail unsent" for a write that
 * never left the phone, or "request:fail …".
 */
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
  const answered = (call.isRead ? read : write)(call, controller.signal)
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
