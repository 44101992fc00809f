import { computed, isRef, toRaw, watch } from 'vue'
import approve from './modules/approve'
import client from './modules/client'
import clues from './modules/clues'
import collection from './modules/collection'
import common from './modules/common'
import contract from './modules/contract'
import login, { nobody } from './modules/login'
import my from './modules/my'
import news from './modules/news'
import partner from './modules/partner'
import product from './modules/product'
import purchase from './modules/purchase'
import referrer from './modules/referrer'
import remind from './modules/remind'
import setting from './modules/setting'
import signIn from './modules/sign-in'
import supplyChain from './modules/supply-chain'
import sweepFloor from './modules/sweep-floor'
import target from './modules/target'
import taskIntegral from './modules/task-integral'

/** Names are global: what several modules define under one name runs in all of them, in this order. */
const modules = {
  common,
  remind,
  login,
  my,
  approve,
  clues,
  client,
  collection,
  contract,
  setting,
  sweepFloor,
  signIn,
  taskIntegral,
  product,
  target,
  referrer,
  partner,
  news,
  purchase,
  supplyChain,
}

type Modules = typeof modules
type Module = Modules[keyof Modules]
/** All members of a union's types in one type: the compiler finds a name in it at once. */
type Joined<T> = (T extends unknown ? (part: T) => void : never) extends (whole: infer W) => void ? W : never
type Actions = Joined<Module['actions']>
type Mutations = Joined<Module['mutations']>

export type ActionName = keyof Actions
type MutationName = keyof Mutations
type DefinedTwice = keyof typeof my.actions & keyof typeof sweepFloor.actions
export type ActionPayload<N extends ActionName> = Parameters<Actions[N]>
export type ActionResult<N extends ActionName> = N extends DefinedTwice
  ? Promise<Awaited<ReturnType<Actions[N]>>[]>
  : ReturnType<Actions[N]>

type Run = (...payload: unknown[]) => unknown

function definitions(kind: 'actions' | 'mutations', name: string): Run[] {
  const found = Object.values(modules).flatMap(
    module => (module[kind] as Partial<Record<string, Run>>)[name] ?? [],
  )
  if (!found.length) console.warn(`the store has no ${kind} of the name ${name}`)
  return found
}

/** Runs a server call or another action; answers with a list when two modules define the name. */
export function dispatch<N extends ActionName>(name: N, ...payload: ActionPayload<N>): ActionResult<N> {
  const results = definitions('actions', name).map(run => run(...payload))
  return (results.length > 1 ? Promise.all(results) : Promise.resolve(results[0])) as ActionResult<N>
}

/** Changes the shared state at once. */
export function commit<N extends MutationName>(name: N, ...payload: Parameters<Mutations[N]>): void {
  for (const run of definitions('mutations', name)) run(payload[0])
}

type State = { [M in keyof Modules]: Modules[M]['state'] }

export const state = Object.fromEntries(
  Object.entries(modules).map(([name, module]) => [name, module.state]),
) as State

export const getters = my.getters

/** The sign-in record, with empty fields while nobody is signed in. */
export const signedIn = computed(() => state.login.loginData || nobody())

/** What holds for the app, whoever uses it. */
const lasting = ['loginData', 'official', 'theme']
const untouched = Object.values(modules).map(({ state }) => {
  const values = Object.entries(toRaw(state)).filter(
    ([name, value]) => !lasting.includes(name) && !isRef(value),
  )
  return { state, values: JSON.stringify(Object.fromEntries(values)) }
})

// What pages share belongs to who loaded it: after a sign-in or in another company it begins anew.
watch(
  () => signedIn.value.token,
  token => {
    if (token) for (const { state, values } of untouched) Object.assign(state, JSON.parse(values))
  },
  { flush: 'sync' },
)
