import { get as sendGet, post as sendPost, type ApiReply, type CallOptions } from '@/utils/request'

/** What a call answers: the reply, nothing when it was dropped, null when it was aborted. */
export type Answer<T> = Promise<ApiReply<T> | null | undefined>

// How a server call is declared: method and path with the type of the reply's data, then the names it sends.
//
//   getRecordList: get<Page<HandOver>>('/account/user/index/inheritanceRecordList').send('size', 'page', 'id>user_id')
//
// A name goes out in snake_case; "a>b" sends the payload's a as b. Defaults stand in for what a payload lacks.

type PayloadName<N extends string> = N extends `${infer Own}>${string}` ? Own : N
export type Payload<N extends string> = { [K in PayloadName<N>]?: unknown }

type Settings = Pick<CallOptions, 'header' | 'timeout' | 'isQueue' | 'acts'> & {
  /** Sent when the payload has no value of its own, under the payload's names. */
  defaults?: Record<string, unknown>
}

export const formEncoded = { header: { 'Content-Type': 'application/x-www-form-urlencoded' } }

const snakeCase = (name: string) => name.replace(/[A-Z]/g, letter => `_${letter.toLowerCase()}`)

const routes = new Map<string, readonly [string, string]>()

function split(name: string): readonly [from: string, to: string] {
  let route = routes.get(name)
  if (!route) {
    const [from = name, to = snakeCase(name)] = name.split('>')
    routes.set(name, (route = [from, to]))
  }
  return route
}

/** The request fields of a payload. */
export function mapped(names: readonly string[], payload: Record<string, unknown>): Record<string, unknown> {
  return Object.fromEntries(
    names.map(name => {
      const [from, to] = split(name)
      return [to, payload[from]]
    }),
  )
}

const declare =
  (send: typeof sendGet) =>
  <T = unknown>(url: string, { defaults, ...options }: Settings = {}) => ({
    send:
      <const N extends string>(...names: N[]) =>
      (payload?: Payload<N>): Answer<T> => {
        const given = withDefaults(defaults, payload ?? {})
        return send<T>({ url, ...options, data: mapped(names, given) })
      },
  })

function withDefaults(defaults: Record<string, unknown> = {}, payload: Record<string, unknown>) {
  const given = Object.entries(payload).filter(([, value]) => value !== undefined)
  return { ...defaults, ...Object.fromEntries(given) }
}

export const get = declare(sendGet)
export const post = declare(sendPost)
