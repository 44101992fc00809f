import type { PickPlace } from '@/flows/pick'
import { commit, state } from '@/store'
import type { PointTask } from '@/store/records/tasks'
import { TaskModule } from '@/utils/task-codes'

export const tasksPlace: PickPlace<number[]> = {
  hand: present => commit('setTaskList', present),
  read: () => state.taskIntegral.taskList,
  clear: () => commit('clearTaskList'),
}

type ListedTask = Pick<PointTask, 'integral_setting_id' | 'type'>

export interface ModuleTasks<T = ListedTask> {
  title: string
  tasks: T[]
  ids: number[]
}

const moduleNames = ['线索', '客户', '服务']
const placeOf = ({ type }: ListedTask) =>
  type === TaskModule.clue ? 0 : type === TaskModule.customer ? 1 : 2

/** The modules that have tasks, in their fixed order. A title is the module's name and `noun`. */
export const byModule = <T extends ListedTask>(all: T[], noun = '模块'): ModuleTasks<T>[] =>
  moduleNames
    .map((name, place) => {
      const tasks = all.filter(task => placeOf(task) === place)
      return { title: name + noun, tasks, ids: tasks.map(task => task.integral_setting_id) }
    })
    .filter(({ tasks }) => tasks.length)

export const isWhole = (chosen: number[], { ids }: ModuleTasks): boolean =>
  ids.every(id => chosen.includes(id))

export const toggleTask = (chosen: number[], id: number): number[] =>
  chosen.includes(id) ? chosen.filter(other => other !== id) : [...chosen, id]

export function toggleModule(chosen: number[], module: ModuleTasks): number[] {
  const others = chosen.filter(id => !module.ids.includes(id))
  return isWhole(chosen, module) ? others : [...others, ...module.ids]
}

/** The chosen tasks as the list shows them; ids that it doesn't know are left out. */
export const chosenTasks = <T extends ListedTask>(chosen: number[], modules: ModuleTasks<T>[]): T[] =>
  modules.flatMap(({ tasks }) => tasks.filter(task => chosen.includes(task.integral_setting_id)))

/** Module by module, and within each in the order of choosing. */
export const idsToHandBack = (chosen: number[], modules: ModuleTasks[]): number[] =>
  modules.flatMap(({ ids }) => chosen.filter(id => ids.includes(id)))
