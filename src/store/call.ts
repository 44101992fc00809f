import type { Entry } from '@/utils/entry'
import { get as sendGet, post as sendPost, type ApiReply, type CallOptions } from '@/utils/request'

/** What a call answers: the reply, nothing when it was dropped, null when it was aborted. */
export type Answer<T> = Promise<ApiReply<T> | null | undefined>

// How a server call is declared: method and path with the type of the reply's data, then the names it sends.
//
//   getRecordList: get<PageData<InheritRecord>>('/account/user/index/inheritanceRecordList').send('size', 'id>user_id')
//
// A name goes out in snake_case; "a>b" sends the payload's a as b; "...a" sends every member of the payload's a
// under its own name. Defaults, by payload name, stand in for what a payload lacks. A payload may hold anything and
// lack anything, unless its type stands beside the reply's, as for whatever moves money or goods:
//
//   updateMoney: entry<unknown, Waiver>('/manage/contract/mall/updateMoney', '合同').send('id', 'reductionMoney')
//
// What names can't say, a function does:
//
//   deletePurchaseCart: post('/manage/purchase/cart/delete').sendAs((ids: number[]) => ({ ids }))

type PayloadName<N extends string> = N extends `...${infer Own}` | `${infer Own}>${string}` | `${infer Own}?`
  ? Own
  : N
export type Payload<N extends string> = { [K in PayloadName<N>]?: unknown }
type NameOf<K extends string> = K | `...${K}` | `${K}>${string}`
/** What is saved is saved whole: only a name that ends in "?" may be missing. */
type Whole<N extends string> = Record<PayloadName<Exclude<N, `${string}?`>>, unknown> & Payload<N>
type Given<P, N extends string> = [P] extends [never] ? Whole<N> : P
type Names<P, N extends string> = [P] extends [never] ? N[] : (N & NameOf<keyof P & string>)[]
/** Names that would lose a field of the payload on the way are refused where they stand. */
type Complete<P, N extends string> = [Lost<P, N>] extends [never] ? unknown : { missing: Lost<P, N> }
type Lost<P, N extends string> = [P] extends [never] ? never : Exclude<keyof P, PayloadName<N>>

/** What an action takes: a payload of its own type, or any of the names. */
type Taken<P, N extends string> = [P] extends [never] ? [payload?: Payload<N>] : [payload: P]

type Settings = Pick<CallOptions, 'header' | 'timeout' | 'isQueue' | 'acts' | 'books'> & {
  defaults?: Record<string, unknown>
}

export const formEncoded = { header: { 'Content-Type': 'application/x-www-form-urlencoded' } }

const snakeCase = (name: string) => name.replace(/[A-Z]/g, letter => `_${letter.toLowerCase()}`)

function mapped(names: string[], payload: object, defaults: Record<string, unknown>) {
  const values: Record<string, unknown> = { ...payload }
  const fields: Record<string, unknown> = {}
  for (const name of names) {
    const [from = '', to = snakeCase(from)] = name.replace('?', '').split('>')
    if (from.startsWith('...')) Object.assign(fields, values[from.slice(3)])
    else fields[to] = values[from] ?? defaults[from]
  }
  return fields
}

const declare =
  (call: typeof sendGet) =>
  <T = unknown, P extends object = never>(url: string, { defaults = {}, ...options }: Settings = {}) => {
    const sendAs =
      <A extends unknown[]>(fields: (...payload: A) => object) =>
      (...payload: A): Answer<T> =>
        call<T>({ url, ...options, data: fields(...payload) })
    return {
      sendAs,
      send: <const N extends string>(...names: Names<P, N> & Complete<P, N>) =>
        sendAs((...[payload = {}]: Taken<P, N>) => mapped(names, payload, defaults)),
    }
  }

/** In an address a list travels as its members, joined by commas. */
const withJoinedLists = (data: object = {}) =>
  Object.fromEntries(
    Object.entries(data).map(([name, value]) => [name, Array.isArray(value) ? value.join() : value]),
  )

export const get = declare(options => sendGet({ ...options, data: withJoinedLists(options.data) }))
export const post = declare(sendPost)

/** A record that has an id already is edited, which as a rule does no harm a second time. */
const isEdit = (url: string, data: { id?: unknown }) =>
  !!data.id && /\/(addOrUpdate|conditionUpdate)/.test(url)

/**
 * A post that makes something new, or moves something on, each time it is sent. Who dispatches it gives his entry as
 * well, by which a second try after a lost reply is known. `lookAt` names where the user can see whether the first one
 * was taken. `editsMoveOn` is for a record that an edit may turn into something else.
 */
export function entry<T = unknown, P extends object = never>(
  url: string,
  lookAt: string,
  { defaults = {}, editsMoveOn = false, ...options }: Settings & { editsMoveOn?: boolean } = {},
) {
  const sendAs =
    <A>(fields: (payload: A) => object) =>
    (payload: A, entry: Entry): Answer<T> => {
      const data = fields(payload)
      const isHarmless = isEdit(url, data) && !editsMoveOn
      return sendPost<T>({ url, ...options, data, lookAt, entry: isHarmless ? undefined : entry })
    }
  return {
    sendAs,
    send: <const N extends string>(...names: Names<P, N> & Complete<P, N>) =>
      sendAs((payload: Given<P, N>) => mapped(names, payload, defaults)),
  }
}
