import { refuse, type Call } from '../frame/api'
import * as read from '../frame/read'
import { peopleIn, teamOf, viewsOf } from './organisation'

// Whose figures a statistics call counts.

/** The modules that have statistics; the right `<module>_data` opens the whole company's. */
export const countedModules = ['clue', 'customer', 'task_integral', 'target_manage', 'workon'] as const
type CountedModule = (typeof countedModules)[number]

/** What `data_type`, `stat_type` or `type` asks for. Only leads are counted by region. */
export const View = { own: 1, team: 2, region: 3 } as const

export const viewField = read.oneOf([View.own, View.team]).or(View.own)

const viewKeys = { [View.own]: 'person', [View.team]: 'team', [View.region]: 'region' } as const

/** The views of a module that are open to the user, in the order of their tabs. */
export const viewsIn = ({ db, member, may }: Call, module: CountedModule) =>
  viewsOf(db, member, may(`${module}_data`)).filter(key => key !== 'region' || module === 'clue')

export function checkView(call: Call, module: CountedModule, view: keyof typeof viewKeys): void {
  if (!viewsIn(call, module).includes(viewKeys[view]))
    throw refuse(view === View.region ? '您没有权限查看管辖区域数据' : '您没有权限查看团队数据')
}

/** Everybody whose figures the user may see, those who left included; for most staff only he himself. */
export const visiblePeople = ({ db, member, may }: Call, module: CountedModule): Set<number> =>
  teamOf(db, member, may(`${module}_data`))

/** The people whose leads, customers or contracts the user may read wherever they are told: none without that right. */
export const readablePeople = (
  { db, member, may }: Call,
  module: 'clue' | 'customer' | 'contract',
): Set<number> => (may(`${module}_use`) ? teamOf(db, member, may(`${module}_data`)) : new Set())

/** The people whom a view counts; refuses a user to whom it isn't open. */
export function peopleInView(call: Call, module: CountedModule, view: 1 | 2): Set<number> {
  if (view === View.own) return new Set([call.user.id])
  checkView(call, module, view)
  return visiblePeople(call, module)
}

export interface Narrowing {
  user_ids?: readonly number[]
  /** With the departments below them. */
  dept_ids?: readonly number[]
}

/** Those of the people who were chosen by name or department; all of them when nobody was. */
export function narrowed(
  { db, company }: Call,
  people: ReadonlySet<number>,
  { user_ids = [], dept_ids = [] }: Narrowing,
): Set<number> {
  if (!user_ids.length && !dept_ids.length) return new Set(people)
  const chosen = [...user_ids, ...peopleIn(db, company.id, dept_ids)]
  return new Set(chosen.filter(user_id => people.has(user_id)))
}
