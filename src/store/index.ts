import { computed } from 'vue'
import common from './modules/common'
import login from './modules/login'
import my from './modules/my'
import news from './modules/news'
import remind from './modules/remind'
import setting from './modules/setting'
import type { SignInRecord } from './records/account'

/** Names are global: what several modules define under one name runs in all of them, in this order. */
const modules = { common, remind, login, my, setting, news }

type Modules = typeof modules
type ModuleName = keyof Modules
type Kind = 'actions' | 'mutations'
type Names<K extends Kind> = { [M in ModuleName]: keyof Modules[M][K] }[ModuleName] & string
type Named<K extends Kind, N> = {
  [M in ModuleName]: N extends keyof Modules[M][K] ? Modules[M][K][N] : never
}[ModuleName]
type Arguments<F> = F extends (...given: infer A) => unknown ? A : never

export type ActionName = Names<'actions'>
export type MutationName = Names<'mutations'>
export type ActionResult<N extends ActionName> =
  Named<'actions', N> extends (...given: never[]) => infer R ? R : never

type Run = (payload?: unknown) => unknown

function definitions(kind: Kind, name: string): Run[] {
  const found = Object.values(modules).flatMap(module => {
    const defined = module[kind] as Record<string, Run>
    return Object.hasOwn(defined, name) ? [defined[name]!] : []
  })
  if (!found.length) console.warn(`the store has no ${kind} of the name ${name}`)
  return found
}

/** Runs a server call or another action; answers with a list when several modules define the name. */
export function dispatch<N extends ActionName>(
  name: N,
  ...payload: Arguments<Named<'actions', N>>
): ActionResult<N> {
  const runs = definitions('actions', name)
  const results = runs.map(run => run(payload[0]))
  return (results.length > 1 ? Promise.all(results) : Promise.resolve(results[0])) as ActionResult<N>
}

/** Changes the shared state at once. */
export function commit<N extends MutationName>(name: N, ...payload: Arguments<Named<'mutations', N>>): void {
  for (const run of definitions('mutations', name)) run(payload[0])
}

type State = { [M in ModuleName]: Modules[M]['state'] }

export const state = Object.fromEntries(
  Object.entries(modules).map(([name, module]) => [name, module.state]),
) as State

export const getters = my.getters

/** The sign-in record, with empty fields while nobody is signed in. */
export const signedIn = computed(() => state.login.loginData || ({ user: { company: {} } } as SignInRecord))
