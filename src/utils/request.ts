import { hideLoading, showLoading, showModal, showToast } from '@/platform/feedback'
import { request, sendEarly, type HttpCall, type HttpTask } from '@/platform/http'
import { getCurrentPages, reLaunch, withQuery } from '@/platform/pages'
import { getStorageSync } from '@/platform/storage'
import { openOutside } from '@/platform/system'
import { signInPagePath } from '@/page-config'
import { isProductionApi, settings } from '@/settings'
import { newEntry, type Entry } from './entry'
import { withReadableValues } from './reply-values'
import { tokenToSend } from './sign-in-token'
import { getParamsStr } from './text'

/** Every reply of the business API: `code` 0 is a success, 100 an invalid token, others carry a `msg` to show. */
export interface ApiReply<T = unknown> {
  code: number
  msg: string
  data: T
}

export interface CallOptions {
  /** An API path, or a full address. */
  url: string
  data?: object
  /** Replaces the default header; the token is always added. */
  header?: Record<string, string>
  /** How long one attempt waits for its reply, in ms. */
  timeout?: number
  /** Runs alone: everything else waits until it has ended. */
  isQueue?: boolean
  /** It changes something on the server, so it is never sent twice: as a rule a POST does, and a GET doesn't. */
  acts?: boolean
  /** For what makes something new, or moves something on, each time it is sent. */
  entry?: Entry
  /** It books money or goods: the user is also asked when he begins the same anew before its reply, or soon after that was lost. */
  books?: boolean
  /** Where the user finds out whether the server has taken an entry whose reply was lost. */
  lookAt?: string
}

/** What became of a call; a dropped one never left, because its path was busy. */
type Outcome = 'answered' | 'dropped' | 'aborted' | 'failed'

export interface CallTrace {
  path: string
  outcome?: Outcome
}

/** The network failed, and the user has been told so. */
export class NetworkFailure extends Error {
  constructor() {
    super('网络错误，请稍后再试')
  }
}

type Method = 'GET' | 'POST'
type Params = Record<string, unknown>
interface Sending extends CallOptions {
  method: Method
  data: Params
  config?: { retry: number }
}

/** The server refused; the user has been shown its message, if it sent one. */
export class BusinessError extends Error {
  constructor(readonly body: ApiReply) {
    super(body.msg)
  }
}

let hiding: ReturnType<typeof setTimeout> | undefined
/** Some time after the last answer any loading indicator goes, whoever has shown it, so that none stays for good. */
function hideLoadingLater(): void {
  clearTimeout(hiding)
  hiding = setTimeout(hideLoading, 3000)
}

const PATHS_AT_ONCE = 10
let limit = PATHS_AT_ONCE

class RequestQueue {
  requestList: string[] = []
  waitList: { url: string; options: Sending; cb: () => void }[] = []
  private waitingForPath: { path: string; told: () => void }[] = []

  pushRequest(path: string): void {
    if (!this.requestList.includes(path)) this.requestList.push(path)
  }

  pushWait(path: string, options: Sending, cb: () => void): void {
    this.waitList.push({ url: path, options, cb })
  }

  /** Whether a call to this path has to be dropped: one is under way, or waits to be. */
  checkRequest(path: string): boolean {
    return this.requestList.includes(path) || this.waitList.some(entry => entry.url === path)
  }

  canStart(path: string): boolean {
    return this.requestList.length < limit || this.requestList.includes(path)
  }

  requestNext(path: string): void {
    this.requestList = this.requestList.filter(busy => busy !== path)
    while (this.waitList.length && this.requestList.length < limit) this.waitList.shift()!.cb()
    // All of them: the first may no longer want it, and who comes too late waits again.
    const waiting = this.waitingForPath
    this.waitingForPath = waiting.filter(other => other.path !== path)
    for (const other of waiting) if (other.path === path) other.told()
  }

  whenFree(path: string): Promise<void> {
    if (!this.checkRequest(path)) return Promise.resolve()
    return new Promise(told => this.waitingForPath.push({ path, told }))
  }
}

class RequestTaskMap {
  private requestTaskMap = new Map<string, HttpTask[] | 'cancel'>()

  push(key: string, task: HttpTask): void {
    const tasks = this.requestTaskMap.get(key)
    if (Array.isArray(tasks)) tasks.push(task)
    else this.requestTaskMap.set(key, [task])
  }

  cancel(key: string): void {
    const tasks = this.requestTaskMap.get(key)
    if (!Array.isArray(tasks)) return
    tasks.forEach(task => task.abort())
    this.requestTaskMap.set(key, 'cancel')
  }

  /** Takes on a new task, in place of any that still runs for the same path and parameters. */
  start(path: string, data: Params, task: HttpTask): HttpTask {
    const key = keyOf(path, data)
    this.cancel(key)
    this.push(key, task)
    return task
  }

  isCancelled(path: string, data: Params): boolean {
    return this.requestTaskMap.get(keyOf(path, data)) === 'cancel'
  }

  finish(path: string, data: Params): void {
    this.requestTaskMap.delete(keyOf(path, data))
  }
}

const queue = new RequestQueue()
const tasks = new RequestTaskMap()
const keyOf = (path: string, data: Params) => path + JSON.stringify(data)

/** Whether an address belongs to the app's own server: nobody else is given the sign-in token. */
export function isOwnServer(url: string): boolean {
  const own = new URL(settings.apiBaseUrl || location.href, location.href)
  return new URL(url, own).origin === own.origin
}

export const fullAddress = (url: string): string =>
  /^(http|\/\/)/.test(url) ? url : settings.apiBaseUrl + url

export function authorization(url: string): string {
  return isOwnServer(fullAddress(url)) ? tokenToSend() : ''
}

function httpCall(options: Sending): HttpCall {
  const { url, method, data, entry, timeout = 3000 } = options
  const token = authorization(url)
  const isOwn = isOwnServer(fullAddress(url))
  return {
    url: fullAddress(url),
    method,
    isRead: isRead(options),
    data,
    header: {
      ...(options.header ?? { 'Content-Type': 'application/json;charset=utf-8;' }),
      ...(isOwn && { Authorization: token }),
      // The production API lets no call through that has a header it doesn't know.
      ...(isOwn && entry && !isProductionApi && { 'Write-Key': entry.key }),
    },
    // What is sent only once waits as long as a read with all its attempts.
    timeout: isRead(options) ? timeout : timeout * (1 + RETRIES),
  }
}

/** One attempt; waits for its turn when too many paths are in flight. */
function sendRequest(options: Sending): Promise<ApiReply> {
  const { url, data } = options
  if (!url) return Promise.reject(new Error('url不允许为空'))
  if (!queue.canStart(url)) {
    return new Promise((resolve, reject) =>
      queue.pushWait(url, options, () => sendRequest(options).then(resolve, reject)),
    )
  }
  queue.pushRequest(url)
  const token = authorization(url)
  const task = tasks.start(url, data, request(httpCall(options)))
  return task.reply.then(body => judge(body, token, isRead(options)))
}

/** Lets only a success pass; else tells the user, or has him sign in anew. */
export function judge(body: unknown, token = getStorageSync('token'), ofRead = false): ApiReply {
  const reply = withReadableValues(typeof body === 'object' && body !== null ? body : {}) as ApiReply
  // It may come without a word.
  reply.msg ??= reply.code === 0 ? '成功' : ''
  if (reply.code === 0) return reply
  // That a former token has ended, by a company switch for one, says nothing about the present one.
  if (reply.code === 100 && token !== getStorageSync('token')) throw new BusinessError(reply)
  const route = getCurrentPages().at(-1)?.route ?? ''
  if (reply.code === 100 && !route.includes('pages/login')) void reLaunch(signInPagePath)
  else if (reply.msg) showToast(reply.msg, { duration: 3000, waits: ofRead })
  throw new BusinessError(reply)
}

const RETRIES = 2
const isRead = ({ method, acts = method === 'POST' }: Sending) => !acts

/** Sends a read again when it got no answer in time. */
class RetryRequest {
  constructor(
    private request: typeof sendRequest,
    private options: Sending,
  ) {}

  async start(error: unknown): Promise<ApiReply> {
    const { url, data } = this.options
    const timedOut = error instanceof Error && error.message === 'request:fail timeout'
    if (!timedOut || !isRead(this.options) || tasks.isCancelled(url, data)) throw error
    this.options.config ??= { retry: RETRIES }
    if (this.options.config.retry <= 0) throw error
    this.options.config.retry--
    return this.tryRequest()
  }

  tryRequest(): Promise<ApiReply> {
    return this.request(this.options).catch((error: unknown) => this.start(error))
  }
}

let tracing: CallTrace[] | undefined

/** Runs a function and tells which calls it made; each says what became of it by the time it has resolved. */
export function traceCalls<T>(run: () => T): { answer: T; calls: CallTrace[] } {
  const outer = tracing
  const calls: CallTrace[] = (tracing = [])
  try {
    return { answer: run(), calls }
  } finally {
    tracing = outer
  }
}

let isEarly = false

/**
 * Runs a function only to send its reads early. None of its calls ever answers, so nothing that would follow on them
 * happens; its writes don't leave.
 */
export function sendReadsOf(run: () => void): void {
  isEarly = true
  try {
    run()
  } finally {
    isEarly = false
  }
}

/** Resolves as soon as a call to this path has ended; another one may have been quicker to take it. */
export const whenFree = (path: string): Promise<void> => queue.whenFree(path)

const isTransportError = (error: unknown) =>
  error instanceof BusinessError || (error instanceof Error && error.message.startsWith('request:fail'))

const withoutMissing = (data: object, alsoEmpty: boolean): Params =>
  // A body may also be a list.
  Array.isArray(data)
    ? (data as object as Params)
    : Object.fromEntries(
        Object.entries(data).filter(
          ([, value]) => value !== undefined && value !== null && !(alsoEmpty && value === ''),
        ),
      )

/** Asked where the server can't tell a repeated write from a new one. */
function isToBeRepeated({ lookAt = '对应的记录' }: CallOptions): Promise<boolean> {
  // That of the first try would lie over the question.
  hideLoading()
  return showModal({
    title: '可能已经保存',
    content: `上次提交没有收到结果，可能已经保存。请先查看${lookAt}，确认没有保存再提交。`,
    confirmText: '仍要提交',
    cancelText: '先去查看',
  })
}

const REMEMBERED_FOR = 10 * 60_000
/** What was booked of late without a reply, and until when that counts. */
const unanswered = new Map<string, number>()
/** Who enters the same again uploads its pictures anew, and the phone fills in another time. */
const bookingOf = ({ url, data }: Sending) =>
  url + JSON.stringify(data, (name, value: unknown) => (/path|picture|time/.test(name) ? undefined : value))

/** The writes under way, so that a second tap is known, and what they book, in case it is begun anew meanwhile. */
const writing = new Set<string>()

async function makeCall(options: CallOptions, method: Method): Promise<ApiReply | null | undefined> {
  const { url, isQueue, entry } = options
  const sending: Sending = {
    ...options,
    method,
    data: withoutMissing(options.data ?? {}, method === 'GET'),
    // What is read meanwhile may begin a new entry, and this call still belongs to the old one.
    entry: entry && { ...entry },
  }
  if (isEarly) {
    if (queue.canStart(url)) sendEarly(httpCall(sending))
    return new Promise(() => {})
  }
  const trace: CallTrace = { path: url }
  tracing?.push(trace)
  const tap = isRead(sending) ? '' : keyOf(url, sending.data) + entry?.key
  const isSecondTap = writing.has(tap)
  const booking = entry && options.books ? bookingOf(sending) : ''
  // What else is to be saved waits for its turn.
  if (tap && !isSecondTap) {
    writing.add(tap)
    const isRepeat = entry?.mayBeSaved
      ? isProductionApi
      : writing.has(booking) || Date.now() < (unanswered.get(booking) ?? 0)
    if (isRepeat && !(await isToBeRepeated(options))) {
      writing.delete(tap)
      trace.outcome = 'aborted'
      return null
    }
    if (booking) writing.add(booking)
    while (queue.checkRequest(url)) await queue.whenFree(url)
  }
  if (isQueue) limit = 1
  if (isSecondTap || queue.checkRequest(url)) {
    trace.outcome = 'dropped'
    return undefined
  }
  if (method === 'POST') showLoading('加载中')

  const end = (outcome: Outcome) => {
    trace.outcome = outcome
    writing.delete(tap)
    writing.delete(booking)
    tasks.finish(url, sending.data)
    if (isQueue) limit = PATHS_AT_ONCE
    queue.requestNext(url)
  }
  try {
    const reply = await sendRequest(sending).catch((error: unknown) =>
      new RetryRequest(sendRequest, sending).start(error),
    )
    // What else is shown belongs to whoever waits for it.
    if (method === 'POST') hideLoading()
    hideLoadingLater()
    if (entry) Object.assign(entry, newEntry())
    unanswered.delete(booking)
    end('answered')
    return reply
  } catch (error) {
    if (error instanceof BusinessError && error.body.code) {
      hideLoadingLater()
      end('answered')
      return error.body
    }
    hideLoading()
    const reason = error instanceof Error ? error.message : ''
    if (entry && reason !== 'request:fail unsent') {
      Object.assign(entry, sending.entry, { mayBeSaved: true })
      if (booking) unanswered.set(booking, Date.now() + REMEMBERED_FOR)
    }
    if (reason === 'request:fail abort') {
      end('aborted')
      return null
    }
    end('failed')
    if (!isTransportError(error)) console.error(error)
    const failure = new NetworkFailure()
    showToast(failure.message, { waits: isRead(sending) })
    throw failure
  }
}

/** Answers with the reply, with nothing when the call was dropped, with null when it was aborted. */
export const get = <T>(options: CallOptions) =>
  makeCall(options, 'GET') as Promise<ApiReply<T> | null | undefined>

/** Like `get`; shows the loading indicator until the reply is there. */
export const post = <T>(options: CallOptions) =>
  makeCall(options, 'POST') as Promise<ApiReply<T> | null | undefined>

export function cancel(path: string, data: object = {}): void {
  tasks.cancel(keyOf(path, data as Params))
  queue.requestNext(path)
  hideLoading()
}

/** Opens the address of an export file outside the app. */
export function download({ url, data = {} }: { url: string; data?: object }): void {
  openOutside(withQuery(fullAddress(url), getParamsStr(data)))
}

export default { post, get, cancel, download }
